// The floor's geometry and the field's whole-number maths.
#pragma once

#include <optional>

#include "field/file.h"
#include "field/globals.h"

// Products of lengths outgrow 32 bits on large maps.
struct Wide3 {
    int64_t x, y, z;
};
constexpr Wide3 wide(auto point) { return {point.x, point.y, point.z}; }
constexpr Wide3 operator-(Wide3 a, Wide3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr int64_t dot(Wide3 a, Wide3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

int fld_dir_sin(int direction);  // 4096 = 1.0
int fld_dir_cos(int direction);

struct Bearing {
    uint8_t direction;
    int distance;
};
// In whole units, without regard to z. Equal points give direction 0.
Bearing fent_direction_to(Point32 from, Point32 to);

// Over 0 steps both are at their end at once.
int fld_interp_linear(int start, int end, int steps, int step);
int fld_interp_smooth(int start, int end, int steps, int step);
inline int fld_interp(FieldCurve curve, int start, int end, int steps, int step) {
    return (curve == CURVE_SMOOTH ? fld_interp_smooth : fld_interp_linear)(start, end, steps, step);
}

// Counts a step, or finishes the curve when the last has been taken.
void fld_curve_advance(FieldCurve& curve, auto& step, int steps) {
    if (step == steps) {
        curve = CURVE_FINISHED;
    } else {
        step++;
    }
}

Wide3 fld_triangle_normal(const WalkTriangle& triangle);

// The height of the triangle's plane at a point, in whole units.
int fld_plane_z_at(const WalkTriangle& triangle, int x, int y);

// The floor's triangle of that number. Scripts and exits may name one that the floor lacks: then one that lies under
// the point, in whole units, if there is any.
std::optional<uint16_t> fwalk_triangle(uint16_t number, int x, int y);

constexpr int WALK_SIDE_STEP = 8;  // as a direction

// Walks from `triangle` across the loaded floor to the one under `point`, whose x and y have fraction bits, and sets
// its z to the height there in whole units. Answers 0, or at an edge that can't be crossed a side step to the side
// to which `motion` runs along that edge.
int fwalk_locate(uint16_t& triangle, Point32& point, Point32 motion);

struct ClosestPoint {
    Point32 point;
    int64_t distance_squared;  // -1 when the point lies beyond an end, or the segment has no length
};
ClosestPoint fld_segment_closest(const FieldSegment& segment, Point32 point);
