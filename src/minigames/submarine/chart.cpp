/*
 * Shapes a mission's seabed and lays the paths of its craft. A greater level is deeper: digging
 * only ever deepens a cell and raising only ever lifts it, so where both touch a cell their order
 * counts. Paths must be added before they are dug along or craft are posted on them. The border
 * belongs after all digging, which would open it again.
 */
#include "minigames/submarine/chart.h"

#include <algorithm>

#include "minigames/submarine/roots.h"

namespace {

constexpr int DEEPEST_LEVEL = SUB_DEEPEST / SUB_CELL_SIZE - SUB_LEVEL_OFFSET;

// By how many levels the ground at a cell has left the landform's.
int levels_off(const SubLandform& form, int cell) {
    const PsxVector from = PsxVector{form.from.x, 0, form.from.z} * SUB_CELL_SIZE;
    const PsxVector line = PsxVector{form.to.x, 0, form.to.z} * SUB_CELL_SIZE - from;
    const PsxVector point = submarine_cell_centre(cell, 0) - from;
    const int squared = line.x * line.x + line.z * line.z, along = point.x * line.x + point.z * line.z;
    // How far along the line the nearest point lies, in 4096ths, and held between its ends. The
    // product outgrows an int, hence the 64 bits. A line of no length leaves zero, and the
    // distance is then that from its one point.
    const int share = squared ? int(int64_t{PSX_ONE} * std::clamp(along, 0, squared) / squared) : 0;
    const int distance = submarine_length(point - (line * share >> 12));
    // The slope counts half levels, hence the two. Five cells from a line of width 2, a slope of 4
    // makes 3 * 4 / 2 = 6 levels.
    return std::max(distance - form.width * SUB_CELL_SIZE, 0) * form.slope / (2 * SUB_CELL_SIZE);
}

int reach_at(int speed) { return speed > 14000 ? 256 : speed > 10000 ? 192 : 128; }

int close_loop(SubMission& mission, int first) {
    mission.waypoints.back().next = first;
    return first;
}

void add_waypoint(SubMission& mission, const PsxVector& cells, int speed) {
    // Points to the waypoint that will be added next. For the last one of a path that index is
    // wrong until the loop is closed.
    mission.waypoints.push_back({cells, reach_at(speed), speed, int(mission.waypoints.size()) + 1});
}

// Half a unit is added before the shift, which alone would round down.
int nearest_whole(int fixed) { return (fixed + PSX_ONE / 2) >> 12; }

}  // namespace

void submarine_chart_dig(SubMission& mission, std::initializer_list<SubLandform> hollows) {
    for (const SubLandform& hollow : hollows)
        for (int cell = 0; uint8_t & level : mission.levels)
            level = std::max<int>(level, hollow.level - levels_off(hollow, cell++));
}

void submarine_chart_raise(SubMission& mission, std::initializer_list<SubLandform> heights) {
    for (const SubLandform& height : heights)
        for (int cell = 0; uint8_t & level : mission.levels)
            level = std::min<int>(level, height.level + levels_off(height, cell++));
}

void submarine_chart_dig_paths(SubMission& mission, int width, int clearance, int slope) {
    for (const SubWaypoint& waypoint : mission.waypoints) {
        const PsxVector &from = waypoint.cells, &to = mission.waypoints[waypoint.next].cells;
        // The whole stretch is dug for the deeper of its two ends, so the clearance holds along
        // all of it, unless the deepest level cuts it short.
        const int level = std::min(std::max(from.y, to.y) - SUB_LEVEL_OFFSET + clearance, DEEPEST_LEVEL);
        submarine_chart_dig(mission, {{{from.x, from.z}, {to.x, to.z}, width, level, slope}});
    }
}

void submarine_chart_close_border(SubMission& mission) {
    constexpr int LAST = SUB_GRID - 1;
    for (int i = 0; i < SUB_GRID; i++)
        for (int cell : {i, LAST * SUB_GRID + i, i * SUB_GRID, i * SUB_GRID + LAST}) mission.levels[cell] = 0;
}

int submarine_chart_loop(SubMission& mission, int speed, std::initializer_list<PsxVector> points) {
    const int first = int(mission.waypoints.size());
    for (const PsxVector& point : points) add_waypoint(mission, point, speed);
    return close_loop(mission, first);
}

int submarine_chart_ring(SubMission& mission, const SubRing& ring) {
    const int first = int(mission.waypoints.size());
    for (int i = 0; i < ring.points; i++) {
        // Multiplied before it is divided, so that rounding errors don't add up round the ring.
        const int turned = i * PSX_TURN / ring.points;
        const int bearing = ring.first_bearing + (ring.clockwise ? turned : -turned);
        add_waypoint(mission,
                     {ring.centre.x + nearest_whole(ring.half_width * psx_sin(bearing)),
                      ring.depth + nearest_whole(ring.swing * psx_sin(2 * turned)),
                      ring.centre.z + nearest_whole(ring.half_height * psx_cos(bearing))},
                     ring.speed);
    }
    return close_loop(mission, first);
}

void submarine_chart_post(SubMission& mission, std::initializer_list<SubPosting> craft) {
    for (const auto& [slot, waypoint, strength, model] : craft) {
        const SubWaypoint &here = mission.waypoints[waypoint], &next = mission.waypoints[here.next];
        const int heading = submarine_atan2(next.cells.x - here.cells.x, next.cells.z - here.cells.z);
        // The craft stands on one waypoint but has the following one as its goal and that one's
        // speed as its own, just as if it had passed the first.
        mission.starts[slot] = {here.cells, strength, heading, 0, next.speed, true, model, here.next};
    }
}
