// The sonar, the torpedoes of both sides, and what is heard of them.
#include <gtest/gtest.h>

#include "minigames/submarine/rules.h"
#include "sound/sound.h"
#include "tests/minigames/submarine/dive.h"

namespace {

using enum SubSonar;
using enum SubTorpedoState;

// Checks the hunt at three levels: single sonar updates on a hand-made craft, whole launches
// stepped through Dive, and the sound requests that threats cause. A ping raises a craft's sonar
// state, a locked craft lets the player launch, and the torpedo then runs until something ends it.
// Most launches skip the pings through lock. In the sonar table a ping covers a craft from its
// range up to 512 beyond it, hence 812 and 813 at range 300. Timers set by a ping have already
// lost a step (59, 44), while an expired state hands over a full 45.
TEST(SubSonar, StatesRiseWithPingsAndDecay) {
    constexpr int OVER = 400, ELSEWHERE = 100, NO_PING = 0;
    const struct {
        SubSonar from;
        int timer, range, radius;
        SubSonar to;
        int timer_after;
    } CASES[] = {
        {None, 0, 300, OVER, Pinged, 59},       {None, 0, 300, ELSEWHERE, None, 0},
        {None, 0, 300, 812, Pinged, 59},        {None, 0, 300, 813, None, 0},
        {Pinged, 30, 300, OVER, Pinged, 29},    {Pinged, 30, 300, ELSEWHERE, Fading, 44},
        {Pinged, 30, 300, NO_PING, Pinged, 29}, {Pinged, 0, 300, OVER, None, 0},
        {Fading, 3, 300, OVER, Tracked, 44},    {Fading, 0, 300, ELSEWHERE, None, 0},
        {Tracked, 3, 300, OVER, Tracked, 44},   {Tracked, 0, 300, ELSEWHERE, Fading, 45},
        {Locked, 3, 512, 600, Locked, 44},      {Locked, 0, 300, ELSEWHERE, Tracked, 45},
        {Locked, 30, 513, 600, None, 0},
    };
    SubState state = Dive(1).state;
    for (const auto& row : CASES) {
        // A radius of 0 stands for no ping at all, which leaves a Pinged craft as it is, whereas a
        // ping elsewhere turns it to Fading.
        state.ping = {row.radius != NO_PING, row.radius};
        SubEnemy craft = {.bearing = {.range = row.range}, .sonar = row.from, .sonar_timer = row.timer};
        submarine_sonar_update(state, craft);
        EXPECT_EQ(std::pair(craft.sonar, craft.sonar_timer), std::pair(row.to, row.timer_after)) << &row - CASES;
    }
}

TEST(SubSonar, TheSecondPingLocksTheNearestCraftAhead) {
    Dive dive = Dive::in_open_water();
    // The craft abeam is the nearest by distance, about 224 units, but lies too far to the side to
    // be locked. The other two differ by only 4 units, so the choice between them rests on range.
    const SubEnemy &abeam = dive.put_craft(0, {200, 0, 100}), &far = dive.put_craft(1, {0, 0, 304});
    SubEnemy& near = dive.put_craft(2, {0, 0, 300});
    // The button goes down in the first step, when nothing is locked, and holding it makes no
    // further press.
    dive.step(80, BUTTON_SWITCH);
    EXPECT_EQ(near.sonar, Fading);
    EXPECT_EQ(dive.state.player.tubes[0].state, SubTubeState::Ready) << "no lock, no launch";
    dive.step(10);
    EXPECT_EQ((std::array{abeam.sonar, far.sonar, near.sonar}), (std::array{Tracked, Tracked, Locked}));

    // Mirrored to behind the player: the lock has to pass to the farther craft in the very next
    // step.
    near.place.z *= -1;
    dive.step();
    EXPECT_EQ((std::array{far.sonar, near.sonar}), (std::array{Locked, Fading}));
}

// Sonar states are set by hand: the first ping of a mission hasn't come far yet.
SubEnemy& lock(Dive& dive, const PsxVector& offset) {
    SubEnemy& craft = dive.put_craft(0, offset);
    craft.sonar = Locked;
    // Long enough to outlast the ten steps in which TubesLieRightAndLeftAndReload presses the
    // button five times.
    craft.sonar_timer = 45;
    return craft;
}

// Each row changes the world just after the launch. Only a Spent torpedo counts as a miss; rock,
// mine and map edge don't. The 2000 damage of the sinking target is the row's own doing.
TEST(SubTorpedo, EndsInManyWays) {
    const struct {
        const char* what;
        void (*after_launch)(SubState&);
        SubTorpedoState end;
        int steps, damage, misses;
    } CASES[] = {
        {"a hit", [](SubState&) {}, Hit, 24, 512, 0},
        {"rock", [](SubState& s) { s.cells[29 * SUB_GRID + 32].depth = 512; }, Exploded, 13, 0, 0},
        {"a mine",
         [](SubState& s) {
             // On the way to the target, which is why the run ends after 13 steps and not 24. The
             // mine hangs at 576 and is set off by a torpedo launched at 516.
             s.cells[29 * SUB_GRID + 32] = {1024, SubMine::Live, 576};
         },
         Exploded, 13, 0, 0},
        {"out of reach", [](SubState& s) { s.enemies[0].place.z = 900 * SUB_UNIT; }, Spent, 48, 0, 1},
        {"the target slips behind", [](SubState& s) { s.enemies[0].place.z *= -1; }, Spent, 34, 0, 1},
        {"the target sinks", [](SubState& s) { s.enemies[0].strength = 0; }, Spent, 32, 2000, 1},
        {"the map's edge", [](SubState& s) { s.torpedoes[0].place.z = 2047 * SUB_UNIT; }, Free, 1, 0, 0},
    };
    for (const auto& row : CASES) {
        SCOPED_TRACE(row.what);
        Dive dive = Dive::in_open_water();
        // 16 units to the right, level with the first tube, so the torpedo has a straight run.
        const SubEnemy& craft = lock(dive, {16, 0, 300});
        const SubTorpedo& torpedo = dive.state.torpedoes[0];
        dive.step(1, BUTTON_SWITCH);
        row.after_launch(dive.state);
        while (torpedo.runs()) dive.step();
        EXPECT_EQ(torpedo.state, row.end);
        // The launching step isn't counted.
        EXPECT_EQ(dive.steps - 1, row.steps);
        EXPECT_EQ(2000 - craft.strength, row.damage);
        EXPECT_EQ(dive.state.torpedo_misses, row.misses);
        // Open water has no mines, so this checks that the one in the mine row is used up.
        EXPECT_EQ(std::ranges::count(dive.state.cells, SubMine::Live, &SubCell::mine), 0);
        // Whatever the end, the slot must be free for another launch within 12 steps.
        dive.step(12);
        EXPECT_EQ(torpedo.state, Free);
    }
}

TEST(SubTorpedo, TubesLieRightAndLeftAndReload) {
    Dive dive = Dive::in_open_water();
    // Strong enough to survive all four hits, so that the lock keeps a target.
    lock(dive, {0, 0, 400}).strength = 9999;
    for (int tube = 0; tube < 4; tube++) {
        dive.press(BUTTON_SWITCH);
        EXPECT_EQ(dive.state.torpedoes[tube].trail[0], (PsxVector{tube % 2 ? -16 : 16, 516, 0}));
    }
    dive.press(BUTTON_SWITCH);
    // The fifth press finds no tube loaded and launches nothing.
    EXPECT_EQ(dive.state.torpedoes[4].state, Free);
    // The first tube fired in step 1 and the five presses took 10 steps. It is still loading in
    // step 96 and ready in step 97.
    dive.step(86);
    EXPECT_EQ(dive.state.player.tubes[0].state, SubTubeState::Loading);
    dive.step();
    EXPECT_EQ(dive.state.player.tubes[0].state, SubTubeState::Ready);
    EXPECT_EQ(dive.state.enemies[0].strength, 9999 - 4 * 512);
}

// The craft faces along z, so the player lies ahead of it only when it starts at a negative z. At
// -400 it is too far off to fire.
TEST(SubTorpedo, TheEnemyFiresAfterTheGraceAtWhatLiesAheadOfIt) {
    for (auto [z, damage] : {std::pair{-150, 4 * 512}, {150, 0}, {-400, 0}}) {
        Dive dive = Dive::in_open_water();
        dive.state.waypoints = {{{0, 8, 30}}};
        dive.put_craft(0, {0, 0, z});
        dive.step(17 * SUB_STEPS_PER_SECOND);
        EXPECT_EQ(dive.state.player.status, SUB_STATUS_ENEMY_SENSED);
        dive.step(5);
        // A torpedo on its way adds 58 to the 48 that the craft alone causes.
        EXPECT_EQ(dive.state.alarm_level, z < 0 ? 48 + 58 : 48);
        dive.step(60);
        EXPECT_EQ(SUB_FULL_HULL - dive.state.player.hull, damage) << z;
        // Misses are counted for the player's torpedoes only.
        EXPECT_EQ(dive.state.torpedo_misses, 0);
    }
}

TEST(SubTorpedo, AStallDoesNotSkipTheEndOfTheGrace) {
    SubState state = Dive(1).state;
    // The jump from 16.9 to 18.1 seconds leaves no step within second 17, so waiting for exactly
    // that second would miss it. Dive can't make such a gap, hence the direct calls.
    for (uint32_t now_ms : {16900, 18100, 18130}) submarine_step(state, {.now_ms = now_ms});
    EXPECT_TRUE(state.enemy_fire_enabled);
}

// Pan runs from 0 at the left over 64 in the middle. One source at 1 unit and one at 320 give 49,
// half of what a lone near one gives. Past the reach, at 330, the pan returns to the middle.
TEST(SubThreats, AreHeardFromTheirSide) {
    const struct {
        std::vector<PsxVector> sources;
        int volume, pan;
    } CASES[] = {{{}, 0, 64},
                 {{{160, 0, 0}}, 25, 104},
                 {{{-1, 0, 0}}, 99, 0},
                 {{{0, 0, 1}, {0, 0, -320}}, 49, 64},
                 {{{330, 0, 0}}, 0, 64}};
    std::vector<SoundRequest> heard;
    snd_command_listen([&](const SoundRequest& request) { heard.push_back(request); });
    for (const auto& [sources, volume, pan] : CASES) {
        SubState state;
        for (int i = 0; i < std::ssize(sources); i++) {
            const SubBearing bearing = submarine_bearing(state.player, sources[i] * SUB_UNIT);
            state.enemies[i] = {.course = SubCourse::Moving, .bearing = bearing};
            state.torpedoes[i] = {.state = Straight, .bearing = bearing};
        }
        // Drops the previous row's requests, since the whole list is compared.
        heard.clear();
        submarine_torpedo_sound(state);
        submarine_enemy_sound(state);
        // At volume 0 one request asks for level 1 with a first value of 8 instead of 2; the other
        // volume stays 24 above, so it doesn't fall below 24.
        EXPECT_EQ(heard, (std::vector<SoundRequest>{{166, {volume ? 2 : 8, std::max(volume, 1)}},
                                                    {174, {2, pan}},
                                                    {165, {2, volume + 24}},
                                                    {173, {2, pan}}}))
            << volume;
    }
    // The listener writes to a local vector and must not outlive it.
    snd_command_listen(nullptr);
}

}  // namespace
