// A course as "zandrel.wat" holds it: the track's points, and what is to be seen from each. y runs up.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "minigames/zandrel/course_tables.h"
#include "platform/bytes.h"

constexpr int ZAN_LANE_COLUMNS = 4;  // of the lane table: the cleverer the bird, the lower its column

struct ZanTrackPoint {
    PsxSVector left, right;  // its line across the track
    int terrain = 0;         // 1 and 2 slow those who mind them

    // From 1, within the course's tables; 0: none.
    int sound_event = 0, camera_event = 0, object = 0;
    int trigger = 0;  // an object's own number, plus ZAN_TRIGGER_BACKWARDS to play it backwards

    int look_ahead = 0;  // points that the follow view shows
    bool shows_dome = false;
    std::optional<uint32_t> tint;

    std::array<uint8_t, ZAN_LANE_COLUMNS> lanes = {};
    std::array<int8_t, ZAN_LANE_COLUMNS> speed_factors = {};  // in 1024ths
};
constexpr int ZAN_TRIGGER_BACKWARDS = 128;

template <size_t CORNERS>
struct ZanPolygon {
    std::array<Vec3, CORNERS> corners;
    std::array<uint32_t, CORNERS> colours;
    bool blended = false;
};

struct ZanSprite {
    PsxSVector base;
    int width = 0, height = 0;  // in fours; it reaches from its base down, or up for a negative height
};

struct ZanDrawEntry {
    enum Kind { Triangle, Quad, Sprite, Nothing, End };
    Kind kind = Nothing;
    int index = 0;
    bool ends_point = false;  // the next entry is the next point's
    bool operator==(const ZanDrawEntry&) const = default;
};

struct ZanCourse {
    const ZanCourseTables* tables = nullptr;
    std::vector<ZanTrackPoint> points;
    std::vector<size_t> draw_index;  // where each point's entries begin
    std::vector<ZanDrawEntry> draw_list;
    std::vector<ZanPolygon<3>> dome, triangles;
    std::vector<ZanPolygon<4>> quads;
    std::vector<ZanSprite> sprites;

    int point_count() const { return int(points.size()); }
    int wrapped(int point) const { return (point % point_count() + point_count()) % point_count(); }
    const ZanTrackPoint& at(int point) const { return points[wrapped(point)]; }
};

// Nothing for a file that is cut short. Numbers that name nothing are dropped.
std::optional<ZanCourse> zan_course_load(ByteView file, bool short_course);

// A lane runs from 0 at the right edge to 256 at the left.
PsxSVector zan_lane_position(const ZanTrackPoint& point, int lane);
bool zan_line_reached(const ZanTrackPoint& point, const PsxSVector& position);

// The points whose surroundings are drawn. Either may lie outside the lap.
struct ZanWindow {
    int first = 0, last = 0;
};
// Their polygons and sprites, both ends included, and the points themselves, less the last.
std::vector<ZanDrawEntry> zan_window_entries(const ZanCourse& course, ZanWindow window);
std::vector<int> zan_window_points(const ZanCourse& course, ZanWindow window);
