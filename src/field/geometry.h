// The floor's geometry and the field's whole-number maths.
#pragma once

#include "field/file.h"
#include "field/globals.h"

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

// The height of the triangle's plane at a point, in whole units.
int fld_plane_z_at(const WalkTriangle& triangle, int x, int y);

// Walks from `triangle` across the loaded floor to the one under `point`, whose x and y have fraction bits, and sets
// its z to the height there in whole units. Answers 0, or at an edge that can't be crossed 8 or -8: the side to which
// `motion` runs along that edge.
int fwalk_locate(uint16_t& triangle, Point32& point, Point32 motion);

struct ClosestPoint {
    Point32 point;
    int64_t distance_squared;  // -1 when the point lies beyond an end, or the segment has no length
};
ClosestPoint fld_segment_closest(const FieldSegment& segment, Point32 point);
