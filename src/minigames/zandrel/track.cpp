#include "minigames/zandrel/track.h"

#include <numbers>

namespace {

PsxVector difference(const PsxSVector& a, const PsxSVector& b) { return psx_long(a) - psx_long(b); }

int arc_cosine(int cosine) {
    return int(std::lround(std::acos(double(cosine) / PSX_ONE) * PSX_TURN / (2 * std::numbers::pi)));
}

// For a direction of the length 4096.
int zan_angle_of(int x, int z) {
    if (std::abs(x) >= PSX_ONE) return x > 0 ? QUARTER_TURN : PSX_TURN * 3 / 4;
    return (z > 0 ? arc_cosine(x) + QUARTER_TURN : arc_cosine(-x) + PSX_TURN * 3 / 4) % PSX_TURN;
}

void creep(int way, int& rest, int16_t& coordinate) {
    rest += way;
    coordinate += rest / PSX_ONE;
    rest %= PSX_ONE;
}

}  // namespace

int zan_angle_between(const PsxSVector& from, const PsxSVector& to) {
    PsxVector direction;
    psx_vector_normal({to.x - from.x, 0, to.z - from.z}, direction);
    return zan_angle_of(direction.x, direction.z);
}

void zan_mover_place(int point, const ZanCourse& course, ZanMover& mover) {
    mover.point = course.wrapped(point);
    mover.next = course.wrapped(point + 1);
    mover.position = zan_lane_position(course.at(point), mover.lane);
    mover.heading_target = zan_angle_between(mover.position, zan_lane_position(course.at(mover.next), mover.lane));
}

void zan_mover_pass_line(int first_tried, int count, const ZanCourse& course, ZanMover& mover) {
    int line = first_tried;
    while (line < first_tried + count && zan_line_reached(course.at(line), mover.position)) line++;
    mover.point = std::exchange(mover.next, course.wrapped(line));
}

void zan_mover_aim(const ZanCourse& course, ZanMover& mover) {
    mover.heading_target = zan_angle_between(mover.position, zan_lane_position(course.at(mover.next + 1), mover.lane));
}

void zan_mover_advance(int speed, int inertia, ZanMover& mover) {
    constexpr int LONG_WAY_ROUND = 3000;
    if (mover.heading - mover.heading_target > LONG_WAY_ROUND) mover.heading -= PSX_TURN;
    if (mover.heading - mover.heading_target < -LONG_WAY_ROUND) mover.heading += PSX_TURN;
    mover.heading = (mover.heading * (inertia - 1) + mover.heading_target) / inertia;
    creep(psx_sin(mover.heading) * speed / 64, mover.rest_x, mover.position.x);
    creep(-psx_cos(mover.heading) * speed / 64, mover.rest_z, mover.position.z);
}

std::optional<int> zan_track_height(int through, const ZanCourse& course, const ZanMover& mover) {
    const ZanTrackPoint &behind = course.at(mover.point), &ahead = course.at(mover.next);
    const PsxVector normal =
        psx_outer_product12(difference(ahead.left, behind.left), difference(ahead.right, ahead.left));
    if (normal.y == 0) return std::nullopt;
    const PsxSVector& edge = course.at(through).left;
    const PsxVector way = difference(edge, mover.position);
    return int16_t((int64_t{way.x} * normal.x + int64_t{way.z} * normal.z + int64_t{edge.y} * normal.y) / normal.y);
}

void zan_object_trigger(int trigger, ZanState& race) {
    if (trigger > ZAN_TRIGGER_BACKWARDS)
        race.object_steps[trigger - ZAN_TRIGGER_BACKWARDS] = -1;
    else if (trigger != 0)
        race.object_steps[trigger] = 1;
}
