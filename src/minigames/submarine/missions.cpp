// After a change here, the tests tell whether every craft still keeps its path and every mission can be won.
#include "minigames/submarine/missions.h"

#include <algorithm>
#include <string_view>

#include "minigames/submarine/chart.h"

namespace {

using enum SubModel;

// The channel begins at the x and z of SUB_PLAYER_START. That start is 8 cells deep, which is also
// where the ground of level 0 lies, so a mission that shapes its own seabed has to dig here or the
// player begins on the ground itself.
constexpr SubLandform START_CHANNEL = {{-27, -27}, {-26, -8}, 2, 5};

// Three sounds between two islands, which meet in a basin in the south.
void dig_the_sounds(SubMission& mission) {
    submarine_chart_dig(mission, {{{-27, -27}, {-27, 26}, 3, 5, 5},
                                  {{-25, 2}, {-25, 14}, 1, 7, 6},
                                  {{-26, 20}, {-26, 26}, 3, 7, 4},
                                  {{-21, 29}, {22, 29}, 2, 7, 6},
                                  {{-10, 22}, {-10, 24}, 5, 7, 4},
                                  {{-8, 19}, {-2, 12}, 4, 7, 6},
                                  {{-2, 10}, {-2, -12}, 4, 7, 5},
                                  {{24, 27}, {24, -12}, 6, 7, 6},
                                  {{-12, -18}, {18, -14}, 6, 6, 2},
                                  {{12, -2}, {12, -2}, 6, 6, 3},
                                  {{-26, -14}, {-14, -19}, 3, 5, 3}});
    // Both rises stand in water that the digging has just opened, the second at the very cell (12,
    // -2) of one of the digs, so they have to come after it.
    submarine_chart_raise(mission, {{{-1, -12}, {-1, -12}, 0, 1, 4}, {{12, -2}, {12, -2}, 0, 2, 4}});

    // Each string is a row of levels, one digit to a cell from the row's first cell on: '7'
    // becomes level 7, whose ground lies 8 + 7 = 15 cells down. A string longer than SUB_GRID
    // would run on into the next row.
    constexpr std::pair<int, std::string_view> SOUNDED_ROWS[] = {
        {1, "0000222244444444444444444444444444444444444444444444444444322220"},
        {2, "0000222477777777777777777777777777777777777777777777777774332220"},
        {8, "0477777774444224777777777774442220000000000000004477777777777740"},
        {20, "0344447744000000000000004777777777751100000000000477777777777740"},
    };
    // The rows come last and replace what the landforms left in them, so a dig or rise that
    // crosses row 1, 2, 8 or 20 has no effect there.
    for (auto [row, digits] : SOUNDED_ROWS)
        std::ranges::transform(digits, &mission.levels[row * SUB_GRID], [](char digit) { return digit - '0'; });
}

// The paths of the empty slots are there too, so that a slot can be manned by its flag alone.
void lay_paths_in_the_sounds(SubMission& mission) {
    // The number beside a path is the index of its first waypoint. The starts, the next fields and
    // the changes at the end all use such plain indices, so a point added to a path or taken from
    // it shifts the later paths, and those numbers have to shift too.
    std::vector<SubWaypoint>& waypoints = mission.waypoints;
    // The lead craft's way in: 0 leads to 1, and 1 into the loop at 2.
    waypoints = {{{-27, 10, -6}, 128, 21000, 1}, {{-24, 12, 9}, 128, 20000, 2}};
    // clang-format off
    submarine_chart_loop(mission, 10000, {  // 2: the lead craft's, round the western island
        {-25, 8, 25}, {-21, 8, 29}, {-14, 9, 29}, {-9, 10, 25}, {-8, 10, 19}, {-4, 11, 14}, {-3, 11, 8}, {-4, 11, 1},
        {-6, 10, -7}, {-9, 10, -14}, {-14, 10, -19}, {-20, 10, -18}, {-24, 10, -13}, {-24, 10, -6}});
    // These are 16 to 28. The last one gets another successor below, so 16, 17 and 18 are passed
    // on the first round only.
    submarine_chart_loop(mission, 10000, {  // 16: high above the eastern island
        {-28, 4, 8}, {-25, 5, 15}, {-18, 5, 18}, {-11, 6, 20}, {-3, 6, 22}, {5, 5, 22}, {13, 5, 20}, {20, 6, 16},
        {23, 7, 9}, {22, 8, 3}, {17, 8, -1}, {10, 8, 1}, {3, 8, 4}});
    submarine_chart_loop(mission, 10000, {  // 29
        {-6, 10, -7}, {-8, 11, -14}, {-2, 12, -20}, {6, 12, -17}, {6, 11, -9}, {0, 10, -4}});
    submarine_chart_loop(mission, 4096, {{25, 10, -6}, {26, 11, -13}, {20, 12, -16}, {15, 11, -10}, {19, 10, -3}});  // 35
    // The number before the speed is the count of waypoints: the 7 here fill 40 to 46, and the
    // next path begins at 47.
    submarine_chart_ring(mission, {{-2, 8}, 3, 6, 10, 0, 7, 6144});                       // 40
    submarine_chart_ring(mission, {{-10, 23}, 4, 5, 13, 0, 11, 3000, 1024, false});       // 47
    submarine_chart_ring(mission, {{0, -3}, 4, 4, 12, 0, 4, 6144, 1024});                 // 58
    submarine_chart_ring(mission, {{12, -2}, 5, 5, 10, 1, 8, 2457, -512, false});         // 62
    submarine_chart_ring(mission, {{15, -14}, 11, 5, 12, 0, 17, 4096, 1024});             // 70
    submarine_chart_ring(mission, {{6, 6}, 18, 20, 5, 1, 11, 14000, 900});                // 87
    // Two waypoints make a path to and fro, here 10 cells along x.
    submarine_chart_loop(mission, 4096, {{15, 12, -9}, {25, 12, -9}});                    // 98
    // clang-format on
    waypoints.push_back({{-4, 7, 6}, 192, 10000, 101});
    waypoints.push_back({{-12, 6, 12}, 192, 8000, 19});
    // From 28 the way now goes over 100 at (-4, 7, 6) and 101 at (-12, 6, 12) back into the loop
    // at 19, which is (-11, 6, 20). The two get these indices only because the paths before them
    // fill 0 to 99.
    waypoints[28].next = 100;
    // The two ends of the lead craft's loop depart from its common speed of 10000: a craft heads
    // faster for 2, and slower for 15.
    waypoints[2].speed = 14000;
    waypoints[15].speed = 6192;
}

SubMission the_chase() {
    SubMission mission;
    dig_the_sounds(mission);
    lay_paths_in_the_sounds(mission);
    // The last number is the waypoint that a craft heads for first, and has to agree with the
    // paths laid above. Slot 0 starts one cell from the player, at z -28 against -27. Slots 5, 7,
    // 9 and 11 are empty but filled in; 9 and 11 share a place, so manned together they would
    // begin in the same cell.
    mission.starts = {{
        {{-27, 8, -28}, 6000, 0, 300, 14000, true, Lead, 0},
        {{-28, 10, -15}, 2000, 0, 300, 10000, true, Patrol, 2},
        {{-28, 4, 0}, 2000, 0, 300, 6000, true, Patrol, 16},
        {{0, 10, -4}, 2000, -1024, 0, 10000, true, Patrol, 29},
        {{20, 10, -2}, 2000, 1536, 0, 4096, true, Patrol, 35},
        {{-2, 10, 11}, 2000, 0, 0, 6144, false, Patrol, 40},
        {{-9, 13, 17}, 2000, 0, 0, 3000, true, Patrol, 47},
        {{-2, 12, 0}, 2000, 1024, 4096, 10000, false, Patrol, 58},
        {{12, 10, 3}, 2000, -1024, 0, 2000, true, Patrol, 62},
        {{25, 12, -9}, 2000, 2048, 4096, 4096, false, Raider, 70},
        {{20, 5, 27}, 100, 2048, 6192, 20000, true, Patrol, 87},
        {{25, 12, -9}, 3000, -1024, 4096, 10000, false, Raider, 98},
    }};
    return mission;
}

// The same waters with faster craft, all of which must be sunk.
SubMission the_sounds() {
    // Built anew by the first mission's function, so a change to its seabed, starts or paths shows
    // here too, and the slots and indices below have to follow it.
    SubMission mission = the_chase();
    // Slots 7 and 11 get their speeds as well, though they stay inactive.
    for (auto [slot, speed] : {std::pair{1, 11000}, {2, 7000}, {3, 12000}, {7, 16000}, {10, 19000}, {11, 16000}})
        mission.starts[slot].cruising_speed = speed;
    for (int slot : {1, 2, 10}) mission.starts[slot].model = Raider;
    // This is the speed at the start, which was 100; the cruising speed is the one set above.
    mission.starts[10].speed = 8192;
    mission.starts[11].strength = 2000;

    // A fifth more for each waypoint, rounded down: 10000 becomes 12000, and 6192 becomes 7430.
    // The speeds set singly come afterwards, or they would be raised as well.
    for (SubWaypoint& waypoint : mission.waypoints) waypoint.speed += waypoint.speed / 5;
    for (auto [index, speed] : {std::pair{0, 19000}, {3, 14000}, {4, 16000}}) mission.waypoints[index].speed = speed;
    // One point of the loop that slot 2 follows, lifted from 5 cells below the surface to 3.
    mission.waypoints[21].cells.y = 3;
    return mission;
}

// The craft keep to the bottom of four canyons, and of a fifth that runs round them.
SubMission the_canyons() {
    SubMission mission;
    // A ring answers the index of its first waypoint. The outer one has 17, so north is 17, and
    // then east is 29, south 41 and west 53. Craft are posted by an offset from these, which has
    // to stay below the ring's count to keep the craft on its own path.
    const int outer = submarine_chart_ring(mission, {{0, 0}, 26, 26, 11, 1, 17, 12000});
    const int north = submarine_chart_ring(mission, {{0, 14}, 10, 8, 12, 1, 12, 8000});
    const int east = submarine_chart_ring(mission, {{14, 0}, 8, 10, 11, 1, 12, 9000, 0, false});
    const int south = submarine_chart_ring(mission, {{0, -14}, 10, 8, 12, 1, 12, 7000});
    const int west = submarine_chart_ring(mission, {{-14, 0}, 8, 10, 11, 1, 12, 6000, 0, false});
    submarine_chart_dig(mission, {START_CHANNEL});
    // Cuts the canyons along the waypoints, so the rings have to be laid before. Apart from the
    // start channel nothing else is dug in this mission.
    submarine_chart_dig_paths(mission, 1, 3, 5);
    // Slots 6 and 8 are left out and keep the defaults of SubEnemyStart, by which they are
    // inactive.
    submarine_chart_post(mission, {{0, outer + 14, 5400, Lead},
                                   {1, outer + 3, 2400, Raider},
                                   {2, north, 2400},
                                   {3, north + 6, 2400},
                                   {4, east, 2400, Raider},
                                   {5, east + 6, 2400},
                                   {7, south, 2400},
                                   {9, south + 6, 2400},
                                   {10, west, 2400},
                                   {11, west + 6, 2400}});
    return mission;
}

// Frail and fast craft in one wide bowl.
SubMission the_basin() {
    SubMission mission;
    const int rim = submarine_chart_ring(mission, {{0, 0}, 21, 21, 7, 2, 13, 18000});
    const int across = submarine_chart_ring(mission, {{0, 4}, 18, 10, 10, 1, 10, 14000, 0, false});
    const int along = submarine_chart_ring(mission, {{4, 0}, 10, 18, 5, 1, 10, 15000});
    const int bottom = submarine_chart_ring(mission, {{0, 0}, 9, 9, 12, 1, 10, 12000, 0, false});
    // Nothing is dug along the paths here, so the bowl itself has to give them room, even the rim
    // at 21 cells from the middle. Whoever moves a ring has to look at the bowl too.
    submarine_chart_dig(mission, {{{0, 0}, {0, 0}, 16, 7, 1}, START_CHANNEL});
    // A rise in the very middle of the bowl, inside the lowest ring, which runs 9 cells out. It
    // has to follow the digging at the same place.
    submarine_chart_raise(mission, {{{0, 0}, {0, 0}, 0, 2, 3}});
    submarine_chart_post(mission, {{0, rim + 10, 700, Lead},
                                   {1, rim + 3, 700, Raider},
                                   {2, across, 700, Raider},
                                   {3, across + 5, 700},
                                   {4, along, 700, Raider},
                                   {5, along + 5, 700},
                                   {6, bottom, 700},
                                   {7, bottom + 5, 700}});
    return mission;
}

// Four rings, one in each quarter of the map, with pillars inside them and between them.
SubMission the_pillars() {
    SubMission mission;
    const int north_west = submarine_chart_ring(mission, {{-14, 14}, 11, 11, 11, 1, 15, 9000});
    const int north_east = submarine_chart_ring(mission, {{14, 14}, 11, 11, 9, 2, 14, 11000, 0, false});
    const int south_east = submarine_chart_ring(mission, {{14, -14}, 11, 11, 12, 1, 14, 7000});
    const int south_west = submarine_chart_ring(mission, {{-12, -12}, 10, 10, 10, 1, 14, 8000, 0, false});
    submarine_chart_dig(mission, {{{-13, 13}, {13, 13}, 15, 4, 4}, {{-13, -13}, {13, -13}, 15, 4, 4}, START_CHANNEL});
    submarine_chart_dig_paths(mission, 0, 3, 2);
    // The paths pass by the pillars: (-17, 16) is under 4 cells from the middle of the north-west
    // ring, whose radius is 11, and (0, 0) lies between all four rings.
    constexpr SubChartPoint PILLARS[] = {{-17, 16},  {-11, 11}, {11, 17}, {17, 11}, {10, -12}, {17, -11}, {14, -19},
                                         {-12, -12}, {0, 0},    {0, 26},  {26, 0},  {1, -25},  {-21, 0}};
    for (SubChartPoint at : PILLARS) submarine_chart_raise(mission, {{at, at, 1, 0, 8}});
    // The paths are dug a second time because a pillar raised since the first pass may have filled
    // ground that they need.
    submarine_chart_dig_paths(mission, 1, 2, 8);
    submarine_chart_post(mission, {{0, north_west, 4480, Lead},
                                   {1, north_west + 5, 2240},
                                   {2, north_west + 10, 2240},
                                   {3, north_east, 2240, Raider},
                                   {4, north_east + 5, 2240, Raider},
                                   {5, north_east + 9, 2240, Raider},
                                   {6, south_east, 2240},
                                   {7, south_east + 5, 2240},
                                   {8, south_east + 9, 2240},
                                   {9, south_west, 2240},
                                   {10, south_west + 5, 2240, Raider},
                                   {11, south_west + 9, 2240}});
    return mission;
}

// Long walls across a deep plain; the paths lead through passes in them.
SubMission the_ridges() {
    SubMission mission;
    const int wide = submarine_chart_ring(mission, {{0, 0}, 23, 23, 9, 1, 19, 15000, 0, false});
    const int north = submarine_chart_ring(mission, {{2, 12}, 15, 8, 11, 1, 13, 11000});
    const int south = submarine_chart_ring(mission, {{2, -12}, 15, 8, 11, 1, 13, 10000, 0, false});
    const int middle = submarine_chart_ring(mission, {{0, 0}, 9, 9, 6, 2, 12, 12000});
    submarine_chart_dig(
        mission, {{{-13, 13}, {13, 13}, 15, 5, 3}, {{-13, -13}, {13, -13}, 15, 5, 3}, {{-14, -22}, {22, 10}, 2, 7, 1}});
    // The ridges are raised across the plain just dug, so they have to come after it.
    submarine_chart_raise(
        mission, {{{-30, 8}, {-6, 30}, 0, 0, 4}, {{-20, -16}, {20, 16}, 0, 2, 3}, {{4, -30}, {30, -6}, 0, 0, 4}});
    // Dug after the ridges, so that none of them can close the player's start.
    submarine_chart_dig(mission, {START_CHANNEL});
    // This opens the passes, and therefore needs both the paths and the finished ridges.
    submarine_chart_dig_paths(mission, 1, 2, 4);
    // Without level 1 the ground drops from level 0 to level 2 or lower at once, from 8 cells down
    // to at least 10. It goes over the whole map, and has to follow the last dig or rise, which
    // could leave new cells of level 1.
    std::ranges::replace(mission.levels, 1, 0);  // the crests end in cliffs
    submarine_chart_post(mission, {{0, wide + 4, 6415, Lead},
                                   {1, wide + 11, 2300, Raider},
                                   {2, wide + 17, 2300, Raider},
                                   {3, north, 2300, Raider},
                                   {4, north + 6, 2300},
                                   {5, south, 2300},
                                   {6, south + 4, 2300, Raider},
                                   {7, south + 9, 2300},
                                   {8, middle, 2300, Raider},
                                   {9, middle + 6, 2300, Raider}});
    return mission;
}

}  // namespace

// The number indexes the table directly, so it has to be in range. Each call builds the mission
// afresh, and the caller may change its copy.
SubMission submarine_mission(int number) {
    // The order is that of the mission numbers, and the chase has to stay at SUB_FIRST_MISSION,
    // which is won by sinking the lead craft. One function too many doesn't compile, but one too
    // few would leave a null pointer at the end.
    constexpr SubMission (*MISSIONS[SUB_MISSIONS])() = {the_chase, the_sounds,  the_canyons,
                                                        the_basin, the_pillars, the_ridges};
    SubMission mission = MISSIONS[number]();
    // Done last and for all missions alike, so that no dig of theirs can leave the border open.
    submarine_chart_close_border(mission);
    return mission;
}
