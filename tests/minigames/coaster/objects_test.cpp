// The kinds of objects, and shooting at them.
#include "minigames/coaster/objects.h"

#include "sound/sound.h"
#include "tests/minigames/coaster/rides.h"
#include "tests/support/log.h"

namespace {

using Parameters = std::map<int, int32_t>;
// At this path speed an object covers half the way between two path points in a step. On PATH_LINE
// three steps thus end midway between the second and third points, and six on the fourth, which is
// the last.
constexpr int MODEL = 7, HALF = COASTER_POINT / 2;

// The car stands, two blocks have been entered, and one object is in slot 0.
struct Range : Rider {
    CoasterObject& object = state.objects[0];

    // The entry is filled in before the spawn, which takes the object's path and parameters from
    // it. With the car at rest no further block is entered, so an object ends by its block only if
    // the case says so; without a P_LAST_BLOCK of its own it gets 9, well past block 2.
    Range(const CoasterData& data, int kind, Parameters parameters, int path = PATH_AHEAD, int path_speed = 0)
        : Rider(data) {
        state.speed = 0;
        state.block_counter = state.last_block = 2;
        state.last_entry = {.path = uint8_t(path), .path_speed = path_speed};
        parameters.try_emplace(P_LAST_BLOCK, 9);
        for (auto [number, value] : parameters) state.last_entry.parameters[number] = value;
        coaster_spawn(state, {}, kind, MODEL);
    }
    // The default kind of -1 in a case finds no object, which agrees with its number of 0.
    int count(int kind) const {
        return std::ranges::count_if(state.objects, [=](const CoasterObject& o) { return o.in_use && o.kind == kind; });
    }
};

struct Pose {
    PsxVector place;
    PsxSVector angles = {};
};

struct KindCase {
    const char* what;
    int kind;
    Parameters parameters;
    // The path and its speed go into the spawn entry. The steps are run before anything is
    // compared.
    int path, path_speed, steps;
    std::optional<Pose> pose;               // nothing: it has ended
    std::pair<int, int> spawned = {-1, 0};  // kind and number
    // The same as the score that the test sets, so a case names one only if its object changes it.
    int score = 20;
};

// The generator's first numbers are 41, 18467 and 6334.
// clang-format off
const KindCase KIND_CASES[] = {
    {"follows, spinning", OBJ_PATH, {{3, 1}, {4, 2}, {5, 3}}, PATH_LINE, HALF, 3, Pose{{100, -50, 1050}, {3, 6, 9}}},
    {"reaches the last point", OBJ_PATH, {}, PATH_LINE, HALF, 6, Pose{{0, -100, 1100}}},
    {"runs off", OBJ_PATH, {}, PATH_LINE, HALF, 7, {}},
    {"loops", OBJ_PATH, {{P_LOOPS, 1}}, PATH_LINE, HALF, 7, Pose{{50, 0, 1000}}},
    {"loops on one point", OBJ_PATH, {{P_LOOPS, 1}}, PATH_HIGH, HALF, 7, Pose{{0, -100, 1000}}},
    {"in its last block", OBJ_PATH, {{P_LAST_BLOCK, 2}}, PATH_HIGH, 0, 2, Pose{{0, -100, 1000}}},
    {"past its last block", OBJ_PATH, {{P_LAST_BLOCK, 1}}, PATH_HIGH, 0, 1, {}},
    {"has no path", OBJ_PATH, {}, 3, 0, 1, {}},
    {"faces up and away", OBJ_PATH_FACING, {}, PATH_LINE, HALF, 2, Pose{{100, 0, 1000}, {-512, -2048, 0}}},
    {"faces on one point", OBJ_PATH_FACING, {}, PATH_HIGH, 0, 2, Pose{{0, -100, 1000}, {0, -1024, 0}}},
    {"leans", OBJ_SWAY, {{3, 100}, {4, 6}}, PATH_LINE, HALF / 8, 2, Pose{{12, 0, 1000}, {-10, 12, 0}}},
    {"has leant", OBJ_SWAY, {{3, 100}}, PATH_HIGH, 0, 30, Pose{{0, -100, 1000}, {-20, 0, 0}}},
    {"may not lean", OBJ_SWAY, {}, PATH_HIGH, 0, 5, Pose{{0, -100, 1000}}},
    {"never loops", OBJ_SWAY, {{P_LOOPS, 1}}, PATH_LINE, HALF, 7, {}},
    {"above the eye", OBJ_FOLLOW_CAMERA, {{P_LAST_BLOCK, 0}}, 3, 0, 2, Pose{{0, -2500, 0}}},
    {"hangs", OBJ_RISER, {{3, 2}}, PATH_HIGH, 0, 5, Pose{{0, -100, 1000}}},
    {"falls", OBJ_RISER, {{3, 1}}, PATH_HIGH, 0, 7, Pose{{0, 12, 1000}}},
    {"has fallen", OBJ_RISER, {{3, 1}}, PATH_HIGH, 0, 8, {}},
    {"spins", OBJ_SPINNER, {{3, 100}, {4, 200}, {5, 300}, {6, 1}, {7, 2}, {8, 3}}, PATH_LINE, HALF, 2, Pose{{100, 0, 1000}, {102, 204, 306}}},
    {"no kind", 6, {{P_LAST_BLOCK, 0}}, PATH_LINE, HALF, 9, Pose{}},
    {"waits", OBJ_TURNER, {{3, 10}, {4, 20}, {5, 2}, {6, 7}, {7, 3}}, PATH_HIGH, 0, 9, Pose{{0, -100, 1000}, {10, 20, 0}}},
    {"swings", OBJ_TURNER_ALT, {{3, 10}, {4, 20}, {5, 1}, {6, 7}, {7, 3}}, PATH_HIGH, 0, 9, Pose{{0, -100, 1000}, {31, 20, 0}}},
    {"climbs", OBJ_ROCKET, {{3, 30}, {4, 10}}, PATH_HIGH, 0, 3, Pose{{0, -160, 1000}}, {OBJ_DEBRIS, 0}},
    {"has burst", OBJ_ROCKET, {{3, 30}, {4, 10}}, PATH_HIGH, 0, 5, {}, {OBJ_DEBRIS, 20}},
    {"flies", OBJ_DEBRIS, {}, 0, 0, 99, Pose{{11 * 99, 17 * 99, 4 * 99}, psx_short(990, 39600, 19800)}},
    {"is gone", OBJ_DEBRIS, {}, 0, 0, 100, {}},
    {"runs ahead", OBJ_CART, {}, 3, 0, 1, Pose{{0, 110, 159}}},
    {"sprays", OBJ_BURST, {{3, 5}}, 0, 0, 1, {}, {OBJ_SPRAY, 5}},
    {"fills the pool", OBJ_BURST, {{3, INT32_MAX}}, 0, 0, 1, {}, {OBJ_SPRAY, 98}},
    {"is thrown", OBJ_SPRAY, {}, 0, 0, 2, Pose{{22, -66 - 65, 8}, {20, 800, 400}}},
    {"leaps", OBJ_JUMPER, {{3, 4}}, PATH_HIGH, 0, 4, Pose{{0, -370, 1000}, {0, 80, 0}}, {OBJ_DROP, 0}},
    {"splashes", OBJ_JUMPER, {{3, 4}}, PATH_HIGH, 0, 5, Pose{{0, -435, 1000}, {0, 100, 0}}, {OBJ_DROP, 4}},
    {"is back", OBJ_JUMPER, {}, PATH_HIGH, 0, 150, {}, {OBJ_RING, 1}},
    {"is thrown", OBJ_DROP, {}, 0, 0, 2, Pose{{2, -53 - 52, 54}, {960, 80, 1220}}},
    {"rests, then rises", OBJ_RING, {}, 0, 0, 23, Pose{{0, -60 - 59, 0}}},
    {"waits", OBJ_DELAYED_PATH, {{3, 2}}, PATH_LINE, HALF, 9, Pose{{0, 0, 1000}}},
    {"stops short", OBJ_DELAYED_PATH, {{3, 1}}, PATH_LINE, HALF, 9, Pose{{100, -50, 1050}}},
    {"half-way", OBJ_HOMING, {}, 0, 0, 65, Pose{{0, 0, 59}}},
    {"has arrived", OBJ_HOMING, {}, 0, 0, 131, {}, {-1, 0}, 15},
    {"smokes", OBJ_SMOKE, {}, 0, 0, 20, {}, {OBJ_SPARK, 20}},
    {"flies", OBJ_SPARK, {}, 0, 0, 49, Pose{{-9 * 49, 7 * 49, 4 * 49}, {490, 4900, 980}}},
    {"flies", OBJ_CHIP, {}, 0, 0, 2, Pose{{-118, -66, 68}, {0, 600, 0}}},
    {"stays", OBJ_TIMED, {}, PATH_LINE, HALF, 9, Pose{}},
    {"is over", OBJ_TIMED, {{P_LAST_BLOCK, 1}}, 0, 0, 1, {}},
    {"lets pass", OBJ_SCORE_GATE, {{0, 20}}, 0, 0, 1, {}, {OBJ_BRAKE, 0}},
    {"brakes", OBJ_SCORE_GATE, {{0, 21}}, 0, 0, 1, {}, {OBJ_BRAKE, 1}},
    {"has started", OBJ_RIDE_START, {}, 0, 0, 127, {}, {OBJ_FOLLOW_CAMERA, 1}},
};
// clang-format on

TEST(CoasterObjects, EachKindDoesItsThing) {
    const CoasterData data = straight_ride();
    // As plain numbers, so that a failure prints both poses.
    auto numbers = [](const Pose& p) {
        return std::array<int, 6>{p.place.x, p.place.y, p.place.z, p.angles.x, p.angles.y, p.angles.z};
    };
    for (const KindCase& test : KIND_CASES) {
        SCOPED_TRACE(std::to_string(test.kind) + " " + test.what);
        Range range(data, test.kind, test.parameters, test.path, test.path_speed);
        // Chosen to lie on the edge for the score gate: a gate of 20 lets the car pass, and one of
        // 21 brakes it.
        range.state.score = 20;
        range.step(test.steps);
        // Exactly one object of the kind is left, or none if the case has no pose.
        EXPECT_EQ(range.count(test.kind), test.pose.has_value());
        EXPECT_EQ(range.count(test.spawned.first), test.spawned.second);
        EXPECT_EQ(range.state.score, test.score);
        // The slot has been freed, so there is no pose to compare.
        if (!test.pose) continue;
        EXPECT_EQ(numbers({range.object.position, range.object.angles}), numbers(*test.pose));
    }
}

TEST(CoasterObjects, TheScriptSetsSpeedAndFade) {
    // The car starts at 900, and parameter 0 of a brake comes off in a step. With 400 the speed
    // goes 500, 100 and then 0, not below it; with 300 it meets 0 exactly. With 100 and a limit of
    // 250 it stops at 200, the first value under the limit.
    const struct {
        int kind;
        Parameters parameters;
        int steps, speed, fade;
        bool over = false;
    } cases[] = {
        {OBJ_RIDE_START, {}, 126, 0, 5},
        {OBJ_RIDE_START, {}, 128, 16384, -1},
        {OBJ_RIDE_END, {}, 128, 0, 254},
        {OBJ_RIDE_END, {}, 129, 16384, 0, true},
        {OBJ_HOLD_AND_GO, {{0, 119}, {1, 100}, {2, 4}}, 121, 0, -1},  // two whole seconds
        {OBJ_HOLD_AND_GO, {{0, 119}, {1, 100}, {2, 4}}, 200, 500, -1},
        {OBJ_HOLD_AND_GO, {{0, 1 << 24}, {1, 100}, {2, 4}}, 3700, 500, -1},  // days are cut to a minute
        {OBJ_BRAKE, {{0, 100}, {1, 2}, {2, 0}}, 50, 500, -1},
        {OBJ_BRAKE, {{0, 100}, {1, 40}, {2, 250}}, 50, 200, -1},
        {OBJ_BRAKE, {{0, 400}, {1, 40}, {2, 0}}, 4, 0, 2},
        {OBJ_BRAKE, {{0, 300}, {1, 40}, {2, 0}}, 4, 0, 2},  // to exactly 0
    };
    const CoasterData data = straight_ride();
    for (const auto& test : cases) {
        Range range(data, test.kind, test.parameters);
        range.state.speed = 900;
        range.step(test.steps);
        // -1 stands for no fade, which differs from a fade that has come to 0.
        const int fade = range.state.fade_alpha ? *range.state.fade_alpha : -1;
        EXPECT_EQ(std::tuple(range.state.speed, fade, coaster_is_over(range.state)),
                  std::tuple(test.speed, test.fade, test.over))
            << "row " << &test - cases;
    }
}

TEST(CoasterObjects, ACarThatIsBrakedOnADescentEndsTheRideOnce) {
    // An eighth of a turn, with 4096 to the full circle, along the whole rail.
    CoasterData data = straight_ride();
    for (PsxSVector& angles : data.rail_angles) angles.x = -512;
    Range range(data, OBJ_BRAKE, {{0, 400}, {1, 40}, {2, 0}});
    // The car already stands, so the brake finds it at 0 again and again, and still only one
    // ending may be spawned.
    range.step(20);
    EXPECT_EQ(range.count(OBJ_RIDE_END), 1);
    // One ending fades by about 2 in a step, as its 254 after 128 steps shows, so within 20 steps
    // it stays below 40.
    EXPECT_LT(range.state.fade_alpha, 40);
}

TEST(CoasterObjects, TheSlotFreedLastIsTakenFirstWithTheLastEntrysParameters) {
    CoasterData data = straight_ride();
    // The first two objects end after block 1 and free their slots. The last entry is there for
    // its 77, which has to be found again in an object spawned by hand.
    data.spawns = {{OBJ_TIMED, 1, 0, 0, {0, 0, 1}},
                   {OBJ_TIMED, 2, 0, 0, {0, 0, 1}},
                   {OBJ_TIMED, 100},
                   {OBJ_TIMED, -1, 0, 0, {77}}};
    // One count is below zero and one goes far beyond the four entries; reading must cope with
    // both.
    data.spawn_counts = {2, -3, 100};
    LogCapture log;
    Rider rider(data);
    // Fast enough to enter the blocks within the five steps.
    rider.state.speed = 4 * COASTER_POINT;
    rider.step(5);
    EXPECT_EQ(log.take(), "Coaster: an index lies beyond the models\n");
    // Slot 0 was freed first and slot 1 after it, so model 11 goes into slot 1, 12 into slot 0,
    // and 13 into slot 2, the next one. Spawning by hand does not touch the last entry, so its
    // parameters are used once more.
    for (int model : {11, 12, 13}) coaster_spawn(rider.state, {}, OBJ_SPARK, model);
    const auto& objects = rider.state.objects;
    EXPECT_EQ(std::tuple(objects[0].model, objects[1].model, objects[2].model, objects[0].parameters[0]),
              std::tuple(12, 11, 13, 77));
}

TEST(CoasterShooting, DamageGoesByTheChargeThatIsLeft) {
    // A held step takes 1 from the charge, down to 8, and a step without fire gives 1 back. A shot
    // takes effect one step later, with a 32nd of the charge at that time, but at least 1. From
    // 128, six held steps hit at 126, 124 and 122, for 3 each and 9 in all. Letting go after one
    // step brings the charge back to 128 before the hit, which then does 4.
    const struct {
        int charge, held, let_go, charge_after, damage;
    } cases[] = {{128, 1, 1, 128, 4}, {128, 2, 0, 126, 3}, {128, 6, 0, 122, 9}, {98, 2, 0, 96, 3}, {97, 2, 0, 95, 2},
                 {66, 2, 0, 64, 2},   {65, 2, 0, 63, 1},   {10, 6, 0, 8, 3},    {8, 0, 5, 13, 0}};
    const CoasterData data = straight_ride();
    for (const auto& test : cases) {
        // Strong enough to outlast all the hits, so the loss can be read from what is left.
        Range range(data, OBJ_PATH, {{P_STRENGTH, 100}});
        range.state.guns.charge = test.charge;
        range.step(test.held, BUTTON_CONFIRM);
        range.step(test.let_go);
        EXPECT_EQ(std::pair(range.state.guns.charge, 100 - range.object.parameters[P_STRENGTH]),
                  std::pair(test.charge_after, test.damage))
            << "row " << &test - cases;
        // A shot goes off in every second step, beginning with the first, and leaves one spark:
        // six held steps make three.
        EXPECT_EQ(range.count(OBJ_SPARK), (test.held + 1) / 2);
    }
}

TEST(CoasterShooting, EachReactionPays) {
    // Four steps are enough for two hits. HIT_TILT leaves its object standing, so it pays 30 twice
    // and tilts by 9 twice. The other reactions destroy it at the first hit and pay once. An
    // object without a reaction cannot be hit. HIT_SHATTER throws as many chips as the pool has
    // room for.
    const struct {
        int reaction, score, sparks, chips, points_model;
        std::vector<int> sounds;
    } cases[] = {{HIT_SPARKS, 30, 3, 0, MODEL, {24}},   {HIT_CHIPS, 30, 0, 3, MODEL, {24}},
                 {HIT_TILT, 60, 0, 0, 0, {}},           {HIT_QUIET, 30, 0, 0, MODEL, {24}},
                 {HIT_SHATTER, 30, 0, 98, MODEL, {24}}, {0, 0, 0, 0, 0, {}}};
    const CoasterData data = straight_ride();
    for (const auto& test : cases) {
        SCOPED_TRACE(test.reaction);
        std::vector<int> sounds;
        // Keeps the second argument of the two effect commands and passes over all other requests.
        snd_command_listen([&](const SoundRequest& request) {
            if (request.op == SOUND_EFFECT_CHANNEL || request.op == SOUND_EFFECT_CHANNEL + 1)
                sounds.push_back(request.args[1]);
        });
        Range range(data, OBJ_PATH,
                    {{P_POINTS, 30}, {P_REACTION, test.reaction}, {P_TILT, 9}, {P_STRENGTH, 2}, {P_DESTROY_SOUND, 24}});
        range.step(4, BUTTON_CONFIRM);
        // The listener refers to the local list, so it must be gone before the list is.
        snd_command_listen(nullptr);
        EXPECT_EQ(std::tuple(range.state.score, range.count(OBJ_SPARK), range.count(OBJ_CHIP), range.state.points.model,
                             sounds),
                  std::tuple(test.score, test.sparks, test.chips, test.points_model, test.sounds));
        // The points take the model of a destroyed object. A model of 0 therefore means that the
        // object is still there.
        EXPECT_EQ(range.count(OBJ_PATH), test.points_model == 0);
        EXPECT_EQ(range.object.angles.x, test.reaction == HIT_TILT ? 18 : 0);
    }
}

TEST(CoasterShooting, ThePointsStandThenBlinkThenGo) {
    const CoasterData data = straight_ride();
    Range range(data, OBJ_PATH, {{P_POINTS, 30}, {P_REACTION, HIT_QUIET}});
    // Without a P_STRENGTH the first hit is enough to destroy the object.
    range.step(2, BUTTON_CONFIRM);
    std::string shown;
    for (int step = 0; step < 104; step++) {
        range.step();
        shown += range.state.shown_points && range.state.shown_points->value == 30 ? '#' : '.';
    }
    // The points stand up to index 50. After that they show at even indices only, for the last
    // time at 98.
    EXPECT_EQ(shown.substr(46, 9), "#####.#.#");
    EXPECT_EQ(shown.substr(96), "#.#.....");
}

TEST(CoasterShooting, ASpinnerThatShattersFlashesButIsHarmedOnlyFromASlowCar) {
    const CoasterData data = straight_ride();
    // The two speeds lie on either side of the limit: at 16404 one hit takes 3 from 50, at 16405
    // nothing.
    for (auto [speed, strength] : {std::pair{16404, 47}, {16405, 50}}) {
        Range range(data, OBJ_SPINNER, {{P_REACTION, HIT_SHATTER}, {P_STRENGTH, 50}});
        range.state.speed = speed;
        range.step(2, BUTTON_CONFIRM);
        EXPECT_EQ(range.object.parameters[P_STRENGTH], strength);
        // The flash lasts one step and comes at both speeds. The plus sign turns the enumerator
        // into an int, as the list needs a single type.
        for (int look : {MODEL_SPINNER + 1, +MODEL_SPINNER}) {
            range.step();
            EXPECT_EQ(range.object.instance.model, look);
        }
    }
}

TEST(CoasterShooting, TheSightMustBeInsideTheBoxAndTheOriginBetweenTheSidePlanes) {
    // At 2900 the box reaches from pixel 140 to 179. At 600 it is wide enough to reach in from outside the planes.
    const struct {
        // The first four rows test the edges of the box, which do not count as inside. In the next
        // two the sight stays at 300 and the object moves by 4, which puts its origin outside the
        // side plane although the box still reaches into the picture. The last row has the object
        // behind the camera.
        int x, z, sight_x;
        bool hit;
    } cases[] = {{0, 2900, 140, false}, {0, 2900, 141, true},   {0, 2900, 178, true},   {0, 2900, 179, false},
                 {372, 600, 300, true}, {376, 600, 300, false}, {-376, 600, 20, false}, {0, -2900, 160, false}};
    CoasterData data = straight_ride();
    for (const auto& test : cases) {
        // The path has a single point, so the object stays put. Distance ahead of the camera is
        // negative in the path's own numbers, hence the sign.
        data.paths[PATH_AHEAD] = {psx_short(test.x, 0, -test.z)};
        Range range(data, OBJ_PATH, {});
        range.state.guns = {.sight_x = test.sight_x, .sight_y = 160};
        // One step is enough to mark the object as hit; the damage would follow in the next.
        range.step(1, BUTTON_CONFIRM);
        EXPECT_EQ(range.object.hit, test.hit) << "row " << &test - cases;
    }
}

}  // namespace
