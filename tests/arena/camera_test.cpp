#include "arena/action.h"
#include "arena/camera/intros.h"
#include "arena/screen.h"
#include "arena/tasks.h"
#include "model/projection.h"
#include "sample/formats/battle_camera.h"
#include "sound/sound.h"
#include "state/save_record.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/arena/printing.h"
#include "tests/support/log.h"

namespace {

// A script's bytes; a Word is two of them.
struct Word {
    int value;
};
template <class... Items>
Bytes code(Items... items) {
    sample::Writer out;
    const auto put = [&]<class Item>(Item item) {
        if constexpr (std::is_same_v<Item, Word>)
            out.u16(item.value);
        else
            out.u8(item);
    };
    (put(items), ...);
    return out.bytes;
}
#define XYZ(x, y, z) \
    Word{x}, Word{y}, Word { z }

const Bytes STOP = {0xFF};
constexpr PsxSVector HOME_EYE = {0, -1000, 8000}, HOME_FOCUS = {0, 0, 100};

class Camera : public testing::Test {
protected:
    // The attacker in row 0 and the target in row 4, neither of them posed.
    void SetUp() override {
        psx_set_column_vector_mode(true);
        btl_formation.cameras = {{{{0, -1000, 8000}, {0, 0, 100}},
                                  {{11, 12, 13}, {1, 1, 1}},
                                  {{21, 22, 23}, {2, 2, 2}},
                                  {{31, 32, 33}, {3, 3, 3}}}};
        btl_actor(0) = {.position = {0, 0, 1000}, .rotation = {0, 1024, 0}, .size = 300};
        btl_actor(4) = {.position = {500, -200, -1000}, .direction = 2048, .size = 100};
        btl_actor(4).framing = {{512, 256, 1024}, {{{{1, 2, 3}, {4, 5, 6}}, {{10, 20, 30}, {40, 50, 60}}}}, -400};
        btl_actor(5).position = {-100, 0, -3000};
        btl_hit_results = {{.row = 5}, {.row = 4}};
        btl_target_masks_build();
    }

    void start(const Bytes& eye, const Bytes& focus) {
        const sample::CameraShot shot = {eye, focus}, still = {STOP, STOP};
        btl_camera_script_data =
            bcam_scripts_parse(sample::encode_camera_file({{shot, still, still}}, {still, shot, still}), "cam");
        btl_action_aim_at(4);
        bcam_reset();
        bcam_restart(0);
    }

    void run(int frames) {
        for (int i = 0; i < frames; i++) bcam_frame(bcam_selector);
    }

    const PsxSVector& eye = bcam_position_streams[0].point;
    const PsxSVector& focus = bcam_focus_streams[0].point;
};

struct ScriptCase {
    const char* what;
    Bytes script;
    int frames;
    PsxSVector point;
};

TEST_F(Camera, ScriptsMoveTheEye) {
    const ScriptCase CASES[] = {
        {"a wait", code(0xF5, 5, 0xF4, 0xF9, XYZ(1, 2, 3), 0xFF), 5, HOME_EYE},
        {"after it", code(0xF5, 5, 0xF4, 0xF9, XYZ(1, 2, 3), 0xFF), 6, {1, 2, 3}},
        {"a negative wait", code(0xF5, -1, 0xF4, 0xF9, XYZ(1, 2, 3), 0xFF), 300, HOME_EYE},
        {"no command", code(0x00, 0xE8, 0xF9, XYZ(1, 2, 3), 0xFF), 2, HOME_EYE},
        {"behind it", code(0x00, 0xE8, 0xF9, XYZ(1, 2, 3), 0xFF), 3, {1, 2, 3}},
        {"a loop", code(0xF9, XYZ(1, 1, 1), 0, 0xF9, XYZ(2, 2, 2), 0, 0xFE, 0xC0), 41, {1, 1, 1}},
        {"easing begins", code(0xF9, XYZ(0, 0, 0), 0xE6, XYZ(0, 0, 4096), 60, 0xFF), 1, {0, 0, 0}},
        {"a quarter on", code(0xF9, XYZ(0, 0, 0), 0xE6, XYZ(0, 0, 4096), 60, 0xFF), 16, {0, 0, 600}},
        {"and lands", code(0xF9, XYZ(0, 0, 0), 0xE6, XYZ(0, 0, 4096), 60, 0xFF), 60, {0, 0, 4096}},
        {"linear", code(0xDB, 0xF9, XYZ(0, 0, 0), 0xE6, XYZ(0, 0, 4096), 60, 0xFF), 15, {0, 0, 1020}},
        {"a long step", code(0xDB, 0xF9, XYZ(0, 0, 0), 0xE6, XYZ(0, 0, 9000), 2, 0xFF), 1, {0, 0, 4500}},
        {"no frames", code(0xE6, XYZ(7, 8, 9), 0, 0xFF), 1, {7, 8, 9}},
        {"the older move wins", code(0xE6, XYZ(7, 8, 9), 9, 0xE6, XYZ(1, 1, 1), 2, 0xFF), 9, {7, 8, 9}},
        {"a placement", code(0xDD, 2, 0xE1, 0xFF), 1, {21, 22, 23}},
        {"a move to one", code(0xDD, 3, 0xE2, 4, 0xFF), 4, {31, 32, 33}},
        {"one that isn't", code(0xF9, XYZ(1, 1, 1), 0xDD, 9, 0xE1, 0xFF), 1, HOME_EYE},
        {"the last view", code(0xF9, XYZ(1, 1, 1), 0xD9, 0xFF), 1, HOME_EYE},
        {"at the attacker", code(0xF0, 0, XYZ(0, -50, 100), 0xF9, XYZ(1, 1, 1), 0xFF), 1, {0, -50, 1100}},
        {"turned with him", code(0xDC, 0xF0, 0, XYZ(0, -50, 100), 0xFF), 1, {100, -50, 1000}},
        {"not turned", code(0xDC, 0xF1, 0xE4, 0, XYZ(0, -50, 100), 200, 0xFF), 200, {0, -50, 1100}},
        {"scaled to the target", code(0xF7, 0, XYZ(10, 10, 10), 0xFF), 1, {520, -190, -960}},
        {"by its direction", code(0xDC, 0xE5, 0, XYZ(0, 0, 10), 1, 0xFF), 1, {500, -200, -1040}},
        {"by its facing", code(0xDC, 0xEF, 4, 0, XYZ(0, 0, 10), 0xFF), 1, {500, -200, -960}},
        {"a named one", code(0xE3, 5, 99, XYZ(0, 0, 10), 1, 0xFF), 1, {-100, 0, -2990}},
        {"a listed one", code(0xDC, 0xD8, 1, 0, XYZ(0, 0, 10), 1, 0xFF), 1, {500, -200, -1040}},
        {"all targets", code(0xDC, 0xDF, 0xE9, 0, XYZ(3, 4, 5), 2, 0xFF), 1, {203, 4, -1995}},
        {"the creature", code(0xDE, 1, 0xF7, 0, XYZ(3, 4, 5), 0xFF), 1, {3, 4, 5}},
        {"its own first shot", code(0xE0, 0, 1, 0xFF), 1, {501, 2, -997}},
        {"and second", code(0xE0, 1, 1, 0xFF), 1, {510, -180, -970}},
        {"beside the attacker", code(0xF2, 2, Word{0}, Word{700}, 0xFF), 1, {-1600, -700, 1000}},
        {"beside the target", code(0xF3, 0, Word{2048}, Word{0}, 0xFF), 1, {500, 0, -600}},
        {"an orbit", code(0xF8, XYZ(256, 100, 0), XYZ(10, -5, 4), 0xFF), 9, {1040, -1020, 100}},
    };
    for (const auto& [what, script, frames, point] : CASES) {
        start(script, STOP);
        run(frames);
        EXPECT_TRUE(within(1, eye, point)) << what;
    }

    btl_actor(4).scale = 2048;
    start(code(0xF7, 0, XYZ(10, 10, 10), 0xFF), STOP);
    run(1);
    EXPECT_EQ(eye, (PsxSVector{510, -190, -980}));
}

TEST_F(Camera, ScriptsMoveTheFocus) {
    const ScriptCase CASES[] = {
        {"a point", code(0xFA, XYZ(1, 2, 3), 0xFF), 1, {1, 2, 3}},
        {"the attacker", code(0xF9, 0, XYZ(1, 2, 3), 0xFF), 1, {1, 2, 1003}},
        {"the target's height", code(0xF8, 0, XYZ(10, 10, 10), 0xFF), 1, {510, -590, -990}},
        {"a named one", code(0xF0, 5, 0, XYZ(0, 0, 0), 0xFF), 1, {-100, 0, -3000}},
        {"its own shot", code(0xE0, 1, 1, 0xFF), 1, {540, -150, -940}},
        {"a listed one's feet", code(0xD8, 1, 0, XYZ(0, 0, 0), 1, 0xFF), 1, {500, 0, -1000}},
        {"and later ones'",
         code(0, 0xD8, 0, 0, XYZ(0, 0, 0), 1, 0, 0xE5, 0, XYZ(0, 0, 0), 1, 0xFF),
         3,
         {500, 0, -1000}},
        {"linear", code(0xDC, 0xE6, XYZ(0, 0, 500), 4, 0xFF), 1, {0, 0, 200}},
        {"eased again", code(0xDC, 0xDB, 0xE6, XYZ(0, 0, 500), 4, 0xFF), 1, HOME_FOCUS},
    };
    for (const auto& [what, script, frames, point] : CASES) {
        start(STOP, script);
        run(frames);
        EXPECT_EQ(focus, point) << what;
    }
}

TEST_F(Camera, AFollowWritesItsPointsUnlessTheCameraIsFrozen) {
    start(code(0xE7, 0, XYZ(0, 0, 0), 3, 0xFF), code(0xE8, 0, XYZ(0, 0, 0), 0, 0xFF));
    for (int frame = 1; frame <= 6; frame++) {
        btl_camera_frozen = frame == 2;
        btl_actor(0).position.x = int16_t(frame);
        run(1);
    }
    EXPECT_EQ(std::pair(eye.x, focus.x), (std::pair<int16_t, int16_t>(4, 6)));
    bcam_restart(CAMERA_KEEP);
    EXPECT_EQ(bcam_pool.live, 1);
    bcam_restart(CAMERA_DEFAULT);
    EXPECT_EQ(bcam_pool.live, 0);
}

TEST_F(Camera, AScriptThatIsNoGoodStopsLetsGoOfTheFightAndIsLoggedOnce) {
    const std::pair<Bytes, int> CASES[] = {
        {code(0xD7, 0, 1, 0xFE, 0xC0), 0},
        {Bytes(300, 0xDA), 0},
        {STOP, 1},  // would be the focus's table
        {STOP, 30000},
    };
    for (const auto& [script, selector] : CASES) {
        start(script, code(0xFA, XYZ(1, 2, 3), 0xFF));
        LogCapture log;
        for (int shot = 0; shot < 2; shot++) {
            bcam_restart(selector);
            run(3);
        }
        EXPECT_EQ(log.text(), eng_format("ERROR: CAMERA SCRIPT %d OF cam IS MISSING OR DAMAGED\n", selector));
        EXPECT_EQ(eye, HOME_EYE);
        EXPECT_FALSE(btl_hold_flag);
    }
}

TEST_F(Camera, APlaceThatIsNotUsedHidesNoneBehindIt) {
    const sample::CameraShot shot = {code(0xF9, XYZ(1, 2, 3), 0xFF), STOP};
    Bytes file = sample::encode_camera_file({{shot, shot, shot}, {shot, shot, shot}}, {shot, shot, shot});
    std::fill_n(&file[16], 3 * sizeof(uint32_t), 0);
    btl_camera_script_data = bcam_scripts_parse(file, "cam");
    bcam_restart(1);
    run(1);
    EXPECT_EQ(eye, (PsxSVector{1, 2, 3}));
}

TEST_F(Camera, TheFramesNumberPicksTheShot) {
    start(code(0xF9, XYZ(1, 2, 3), 0xFF), STOP);
    for (auto [tick, stream] : {std::pair{6, 2}, {7, 2}, {8, 0}, {9, 1}}) {
        btl_frame_tick = uint8_t(tick);
        bcam_restart(CAMERA_VICTORY);
        EXPECT_EQ(bcam_stream, stream) << tick;
    }
    run(1);
    EXPECT_EQ(bcam_position_streams[1].point, (PsxSVector{1, 2, 3}));
    EXPECT_EQ(eye, HOME_EYE);
}

TEST_F(Camera, EveryIntroEndsAtItsPlacementAndLetsTheFightBegin) {
    const std::map<int, int> PLACEMENTS = {{49, 1}, {50, 2}, {57, 1}, {58, 1}, {59, 2}, {61, 1}, {62, 2},
                                           {63, 3}, {68, 2}, {69, 1}, {71, 1}, {72, 2}, {73, 3}, {75, 1},
                                           {77, 2}, {81, 1}, {82, 2}, {83, 3}, {91, 1}, {92, 2}, {93, 3}};
    int thunders = 0;
    snd_effect_listen([&](int effect) { thunders += effect == 268; });
    LogCapture log;
    for (bcam_intro_id = 0; bcam_intro_id <= BCAM_INTRO_COUNT; bcam_intro_id++) {
        SCOPED_TRACE(bcam_intro_id);
        bcam_reset();
        bcam_restart(CAMERA_INTRO);
        run(1);
        if (bcam_intro_id == 1) {
            EXPECT_EQ(std::pair(eye, focus), std::pair(PsxSVector{5000, -100, 8000}, PsxSVector{1000, -1000, 5000}));
        }
        run(250);
        EXPECT_EQ(btl_hold_flag, bcam_intro_id == 88);
        run(2);
        EXPECT_EQ(bcam_placement, PLACEMENTS.contains(bcam_intro_id) ? PLACEMENTS.at(bcam_intro_id) : 0);
        EXPECT_EQ(eye, bcam_placement_point(CameraPoint::Eye));
        EXPECT_EQ(focus, bcam_placement_point(CameraPoint::Focus));
        EXPECT_FALSE(btl_hold_flag);
    }
    snd_effect_listen(nullptr);
    EXPECT_EQ(thunders, 8 * BCAM_STREAM_COUNT);
    EXPECT_EQ(log.text(), "");
}

TEST_F(Camera, TheViewGoesByTheSettingAndByWhatIsHappening) {
    enum Shown { STREAM = 7000, PLACEMENT = 0, HALF_WAY_HOME = 500 };  // the eye's x
    enum { FIXED = 1, IDLE = 2, CHOOSING = 4, SEQUENCE = 8, OVER = 16, LAST_DUEL = 32 };
    const struct {
        int selector, state;
        Shown shown;
    } CASES[] = {
        {3, 0, STREAM},
        {3, IDLE, HALF_WAY_HOME},
        {3, FIXED, PLACEMENT},
        {60, FIXED, STREAM},
        {60, FIXED | IDLE, HALF_WAY_HOME},
        {CAMERA_DEFAULT, 0, HALF_WAY_HOME},
        {CAMERA_DEFAULT, FIXED, PLACEMENT},
        {CAMERA_INTRO, FIXED | IDLE, STREAM},
        {CAMERA_INTRO, CHOOSING, HALF_WAY_HOME},
        {3, CHOOSING | SEQUENCE, STREAM},
        {CAMERA_VICTORY, OVER | CHOOSING | IDLE, STREAM},
        {CAMERA_VICTORY, OVER | FIXED, PLACEMENT},
        {3, LAST_DUEL | FIXED | IDLE, STREAM},
    };
    for (auto [selector, state, shown] : CASES) {
        bcam_reset();
        bcam_eye.x = 1000;
        bcam_position_streams[0].point.x = STREAM;
        const uint16_t options = save_record.options = state & FIXED ? 0x141 : 0x241;
        btl_idle = state & IDLE;
        btl_effect_sequence = state & SEQUENCE;
        btl_battle_over = state & OVER;
        btl_formation.setup.stage = state & LAST_DUEL ? 78 : 1;
        bcam_select(selector, state & CHOOSING);
        EXPECT_EQ(bcam_eye.x, shown) << "selector " << selector << ", state " << state;
        EXPECT_EQ(save_record.options, options);
    }
}

TEST_F(Camera, TheGlideHomeEndsAndThenLeavesAnEffectsViewAlone) {
    bcam_reset();
    bcam_focus.z = -3000;
    for (int i = 0; i < 14; i++) bcam_show_home();
    EXPECT_EQ(bcam_focus.z, HOME_FOCUS.z - 1);
    bcam_eye.x = 900;
    bcam_show_home();
    EXPECT_EQ(bcam_eye.x, 900);
}

TEST_F(Camera, TheMatrixPutsTheFocusStraightAhead) {
    const auto seen = [](const PsxSVector& point) {
        psx_geom_matrix() = btl_camera_matrix;
        return psx_rot_trans_sv(point);
    };
    const struct {
        PsxSVector eye, focus;
        int distance;
    } CASES[] = {{{0, -3000, 4000}, {}, 5000},
                 {{500, 0, 7}, {-500, 0, 7}, 1000},
                 {{9, -2000, 9}, {9, 0, 9}, 2000},
                 {{70, 80, 90}, {70, 80, 90}, 0}};
    for (const auto& [from, to, distance] : CASES) {
        bcam_eye = from;
        bcam_focus = to;
        btl_special_parent_update();
        EXPECT_TRUE(within(3, seen(to), psx_short(0, 0, distance)));
    }
    EXPECT_TRUE(within(1, seen({170, 280, 390}), {100, 200, 300}));  // the eye on the focus looks along z

    btl_shake_offset = {40, 0};
    btl_camera_angles.z = 1024;
    btl_special_parent_update();
    EXPECT_TRUE(within(1, seen({170, 280, 390}), {-160, 100, 300}));
}

}  // namespace
