// The six missions as data, and played from start to end.
#include <gtest/gtest.h>

#include <set>

#include "tests/minigames/submarine/dive.h"

namespace {

// Compares each mission's data with a table of known values, then plays it through Dive under
// different pilots. This one holds a single button and leaves the enemy alone, so the clock has to
// end the mission while the craft's paths are watched. The other pilots come from pilot.h and are
// expected to win, or to lose the hull on mines.
uint32_t keep_to_the_surface(const SubState&) { return BUTTON_PAGE_UP; }

class SubMissions : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(, SubMissions, testing::Range(0, SUB_MISSIONS));

TEST_P(SubMissions, HasItsCraftPathsAndLevels) {
    const struct {
        std::string slots;
        int strength;
        size_t waypoints;
        std::string levels;
    } MISSIONS[] = {{"#####.#.#.#.", 18100, 102, "01234567"}, {"#####.#.#.#.", 18100, 102, "01234567"},
                    {"######.#.###", 27000, 65, "012345678"}, {"########....", 5600, 43, "01234567"},
                    {"############", 29120, 57, "012345678"}, {"##########..", 27115, 57, "0234567"}},
      &expected = MISSIONS[GetParam()];
    const SubMission mission = submarine_mission(GetParam());
    std::string slots, levels;
    for (const SubEnemyStart& start : mission.starts) slots += start.active ? '#' : '.';
    // The set sorts the levels and drops repeats, so the text lists each level once. One digit a
    // level works up to 9.
    for (int level : std::set(mission.levels.begin(), mission.levels.end())) levels += char('0' + level);
    EXPECT_EQ(slots, expected.slots);
    EXPECT_EQ(levels, expected.levels);
    EXPECT_EQ(mission.waypoints.size(), expected.waypoints);

    const SubState state = Dive(GetParam()).state;
    EXPECT_EQ(state.target_strength_total, expected.strength);
    EXPECT_EQ(state.player.cell, 59 * SUB_GRID + 5);
    // Column 5 is the player's starting column, from the starting row 59 up to row 45.
    for (int row = 45; row <= 59; row++) EXPECT_GE(mission.levels[row * SUB_GRID + 5], 3) << "the way out";
    int mines = 0;
    for (int index = 0; const SubCell& cell : state.cells) {
        // The declarators run in order: row uses the index before the increment, and so does
        // column.
        const int row = index / SUB_GRID, column = index++ % SUB_GRID;
        // A remainder of 0 by 63 means row or column 0 or 63, the rim of the map, where the ground
        // must stand at 512.
        ASSERT_TRUE(cell.depth == 512 || (row % 63 && column % 63));
        if (cell.mine == SubMine::None) continue;
        mines++;
        // Keeps the five by five cells around the player's start free of mines.
        EXPECT_TRUE(std::abs(row - 59) > 2 || std::abs(column - 5) > 2);
        EXPECT_TRUE(cell.mine_depth >= 512 && cell.mine_depth <= cell.depth);
    }
    EXPECT_EQ(mines, 350);
}

// A craft that misses a waypoint has to come round again, which takes it 512 steps.
TEST_P(SubMissions, CraftKeepTheirPathsUntilTheClockEndsTheMission) {
    Dive dive(GetParam());
    std::array<int, SUB_ENEMIES> waypoint, steps_left;
    // No waypoint has this number, so the first step sees a change and fills steps_left before it
    // is read.
    waypoint.fill(-1);
    while (!dive.state.is_over()) {
        dive.step(1, keep_to_the_surface(dive.state));
        for (int slot = 0; slot < SUB_ENEMIES; slot++) {
            const SubEnemy& craft = dive.state.enemies[slot];
            if (craft.course == SubCourse::Gone) continue;
            // Stores the new waypoint and compares the old one, so the allowance is renewed only
            // on a change.
            if (std::exchange(waypoint[slot], craft.waypoint) != craft.waypoint) {
                const PsxVector way = submarine_place_of(dive.state.waypoints[craft.waypoint].cells) - craft.place;
                // The steps for the straight way plus 100 for turning, well short of the 512 that
                // a second approach would cost.
                steps_left[slot] = submarine_length(submarine_units(way)) * SUB_UNIT / craft.wanted_speed + 100;
            }
            const bool clear = submarine_units(craft.place).y < dive.state.cells[submarine_cell_at(craft.place)].depth;
            // The count goes down only while the craft is moving and clear of the ground.
            if (craft.course == SubCourse::Moving && clear && steps_left[slot]-- > 0) continue;
            FAIL() << "slot " << slot << (clear ? " misses waypoint " : " is aground before ") << craft.waypoint;
        }
    }
    EXPECT_EQ(dive.state.outcome, SubOutcome::TimeUp);
    // The loop stops when the outcome is set, before the ending plays, one second after the ten
    // minutes are up.
    EXPECT_EQ(dive.steps, 601 * SUB_STEPS_PER_SECOND);
}

TEST_P(SubMissions, APilotWinsWithTimeToSpare) {
    Dive dive(GetParam());
    dive.play_out(pilot_buttons);
    EXPECT_EQ(dive.state.outcome, SubOutcome::Won);
    // At least two minutes must be left on the clock.
    EXPECT_GT(dive.state.time_bonus, 2 * 60 * SUB_CLOCK_RATE);
}

TEST(SubMission, HuntingForMinesLosesTheHull) {
    Dive dive(2);
    dive.play_out(mine_hunter_buttons);
    EXPECT_EQ(dive.state.outcome, SubOutcome::HullLost);
}

TEST(SubMission, ANumberBeyondTheLastIsTheLast) {
    // The sum of the sixth mission in the table above.
    EXPECT_EQ(Dive(200).state.target_strength_total, 27115);
    // The first two missions share one map.
    EXPECT_EQ(submarine_mission(1).levels, submarine_mission(0).levels);
}

}  // namespace
