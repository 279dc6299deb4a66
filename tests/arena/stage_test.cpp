// Which parts of a stage are drawn and where, the rain, and what covers the view.
#include "arena/files/lmd.h"
#include "arena/files/parts.h"
#include "arena/overlays.h"
#include "arena/scene.h"
#include "arena/screen.h"
#include "arena/stage_motion.h"
#include "arena/tasks.h"
#include "graphics/draw.h"
#include "model/render_sets.h"
#include "state/game_clock.h"
#include "tests/arena/fixture/battlefield.h"
#include "tests/arena/printing.h"

namespace {

const BattlefieldSetup EMPTY_FIELD = {
    .mode = GRAPHICS_MODE_LOW, .party = {NO_MEMBER, NO_MEMBER, NO_MEMBER}, .foes = {}};

struct Drawn {
    int part;
    PsxSVector at;
    bool with_depth;
};
std::vector<Drawn> drawn;
bool depth_test = true;

void note_part(Drawable* drawable, EngineContext&) {
    const MATRIX& world = *mat_set_get(MatrixType::World, drawable->matrices);
    const int part = int(drawable->model->positions[0].x);
    drawn.push_back({part, psx_short(psx_truncate({world[3][0], world[3][1] - 10, world[3][2]})), depth_test});
}

// Stages of eleven parts, each of which has its number as its x, under a camera that changes nothing.
class StageKinds : public testing::Test {
protected:
    void make(int kind, int first_prop = 0, int number = 1) {
        eff_battle_scene->stage = std::make_unique<B3dStage>(B3dStage{number, {uint8_t(kind), uint8_t(first_prop)}});
        for (float part = 1; part <= 11; part++)
            eff_battle_scene->stage->parts.push_back(
                b3d_part_model_load(b3d_lmd_build({{{part, 0, 0}}, 0, {{}}}, nullptr), {}, rsd_options_init()));
        btl_camera_matrix = psx_matrix_identity();
        btl_scene_parents_init(nullptr);
        DriverOps& ops = gfx_driver_ops(field.screen.ctx);
        ops.draw_drawable = note_part;
        ops.set_render_state = [](StateId id, bool on, EngineContext&) {
            depth_test = id == STATE_DEPTH_TEST ? on : depth_test;
        };
    }

    // The parts of the last of so many frames.
    std::string animate(int frames = 1) {
        for (int i = 0; i < frames; i++) {
            drawn.clear();
            btl_stage_animate();
        }
        std::string parts;
        for (const Drawn& one : drawn) parts += (parts.empty() ? "" : " ") + std::to_string(one.part);
        return parts;
    }

    Battlefield field{EMPTY_FIELD};
};

TEST_F(StageKinds, DrawTheirPartsInOrderButForThoseThatAreHidden) {
    std::string segments;
    for (int i = 0; i < 8; i++) segments += " 8 9 10";
    const struct {
        int kind, flags;
        std::string parts;
    } CASES[] = {
        {0, 0, "1 5 6 7 11 4 3 2" + segments},
        {0, STAGE_HIDE_BACKDROP, "1 5 6 7 11" + segments},
        {0, STAGE_HIDE_GROUND | STAGE_HIDE_ALL_BUT_GROUND, ""},
        {1, 0, "1 5 6 7 2 3 4 8 9 10 11"},
        {1, STAGE_HIDE_ALL_BUT_GROUND, "1 5 6 7"},
        {5, STAGE_HIDE_GROUND | STAGE_HIDE_BACKDROP, "8 9 10 11"},
        {2, STAGE_HIDE_GROUND, "1 7 2 8 3 4 5 9 10 3 4 5 9 10 6"},
        {2, STAGE_HIDE_ALL_BUT_GROUND, ""},
        {3, 0, "1 2 3 4 5 6 7"},
        {3, STAGE_HIDE_GROUND | STAGE_HIDE_BACKDROP, "5 6 7"},
        {4, 0, "1 5 2 3 4 8"},
        {4, STAGE_HIDE_BACKDROP, "1 5 8"},
        {6, 0, ""},
    };
    for (const auto& [kind, flags, parts] : CASES) {
        make(kind, 8);
        btl_stage_flags = flags;
        EXPECT_EQ(animate(), parts) << "kind " << kind << ", flags " << flags;
    }

    make(3, 0, 58);
    for (int part : {0, 6, 6, 12}) b3d_model_set_remove(part, eff_battle_scene->stage.get());
    EXPECT_EQ(animate(), "1 2 3 4 5 7");
    EXPECT_TRUE(!drawn[0].with_depth && drawn[1].with_depth);
    make(3, 0, 40);
    animate();
    EXPECT_TRUE(drawn[0].with_depth);
}

TEST_F(StageKinds, MoveTheirPartsExceptInAPause) {
    const struct {
        int kind, frames;
        size_t draw;  // of the last frame
        PsxSVector at;
    } CASES[] = {
        {0, 2, 0, {0, -40, 0}},  // the ground bumps,
        {0, 3, 0, {}},
        {0, 18, 0, {0, -120, 0}},    // deeply.
        {0, 11, 11, {0, 0, 30000}},  // The second segment at its end,
        {0, 12, 11, {0, 0, 21000}},  // and on its next round.
        {0, 4, 8, {0, 0, -32536}},   // The first wraps.
        {0, 1, 29, {0, 0, 25536}},
        {2, 125, 4, {0, -12500, 0}},  // The shafts
        {2, 126, 4, {0, -100, 0}},
        {2, 126, 9, {0, 12400, 0}},
        {2, 4, 0, {0, 25, 0}},  // and the two platforms.
        {2, 4, 2, {0, -25, 0}},
        {4, 1, 5, {0, -2500, 0}},
    };
    for (const auto& [kind, frames, draw, at] : CASES) {
        make(kind);
        animate(frames);
        EXPECT_EQ(drawn.at(draw).at, at) << "kind " << kind << ", frame " << frames;
    }

    const std::pair<int, std::array<PsxSVector, 3>> TURNS[] = {{3, {{{0, 10, 0}, {0, 20, 0}, {0, 40, 0}}}},
                                                               {4, {{{0, 0, 80}, {0, 0, 60}, {40, 0, 0}}}}};
    for (const auto& [kind, angles] : TURNS) {
        make(kind);
        animate(10);
        for (int i = 0; i < 3; i++) EXPECT_EQ(btl_stage_objects[1 + i].angles, angles[i]) << "kind " << kind;
    }

    for (int kind : {0, 2, 3, 4}) {
        make(kind);
        const std::string parts = animate(3);
        btl_paused = true;
        animate();
        const auto before = btl_stage_objects;
        EXPECT_EQ(animate(5), parts);
        EXPECT_TRUE(std::ranges::equal(before, btl_stage_objects, {}, &BattleObject::matrix, &BattleObject::matrix))
            << kind;
        btl_paused = false;
    }
}

TEST_F(StageKinds, CarryTheActors) {
    const auto heights = [] {
        return std::tuple(btl_actor_parent(0).t[1] + 0, btl_actor_parent(3).t[1] + 0, btl_actor_parent(4).t[1] + 0);
    };
    make(0);
    animate(2);
    EXPECT_EQ(heights(), std::tuple(-40, 0, -40));
    make(2);
    animate(4);
    EXPECT_EQ(heights(), std::tuple(25, -25, -25));
}

TEST(Stage, FadesTowardItsColourAndBackWithEveryDriver) {
    for (DriverType driver : {DriverType::Direct3D, DriverType::Software, DriverType::OpenGL}) {
        BattlefieldSetup setup = EMPTY_FIELD;
        setup.driver = driver;
        Battlefield field(setup);
        const auto picture_at = [&](int level, PsxColor colour) {
            eff_stage_fade_level = level;
            eff_stage_fade_colour = colour;
            return field.next_picture().pixels;
        };
        const auto channels_of = [](const auto& pixels) {
            return std::reduce(pixels.begin(), pixels.end(), 0, std::bit_or{});
        };
        const auto plain = picture_at(0, {});
        EXPECT_EQ(channels_of(picture_at(4096, {})), 0) << int(driver);
        EXPECT_EQ(channels_of(picture_at(4096, {255, 0, 0})), 0xF800) << int(driver);
        EXPECT_EQ(picture_at(0, {}), plain) << int(driver);
    }
}

int rain_number = 0, numbers_drawn = 0;

TEST(Rain, DropsFallSplashAndStartAgain) {
    BattlefieldSetup setup = EMPTY_FIELD;
    setup.stage = RAINY_STAGE;
    setup.view = {{-8192, -12000, -2000}, {-8192, 0, -8192}};  // over the corner into which number 0 puts them all
    Battlefield field(setup);
    field.show_scenery(false);
    const auto scatter = [](int number) {
        rain_number = number;
        eff_rain_init([] { return numbers_drawn++, rain_number; });
        numbers_drawn = 0;
    };
    const auto splashes_in_frame = [&] {
        field.frame();
        const SfxBatch& batch = *eff_battle_scene->rain;
        return batch.frame_stamp == batch.frame_source->frame ? batch.reserved : 0;
    };

    scatter(0);  // from -10000
    field.frames(25);
    EXPECT_EQ(splashes_in_frame(), 0);
    for (int frame = 0; frame < 7; frame++) {
        ASSERT_EQ(splashes_in_frame(), 256) << frame;
        EXPECT_FLOAT_EQ(eff_battle_scene->rain->chunks->vertices[0].u / eff_battle_scene->rain->reciprocal_width,
                        frame * 32 + 1);
    }
    EXPECT_EQ(numbers_drawn, 0);
    EXPECT_EQ(splashes_in_frame(), 0);
    EXPECT_EQ(numbers_drawn, 256);

    scatter(65535);  // from as high as there is, and not from below the ground
    field.frames(82 + 7);
    EXPECT_EQ(numbers_drawn, 0);
    btl_stage_flags = STAGE_HIDE_RAIN;
    field.frame();
    EXPECT_EQ(numbers_drawn, 0);
    btl_stage_flags = 0;
    field.frame();
    EXPECT_EQ(numbers_drawn, 256);
}

int green_of(uint16_t pixel) { return pixel >> 5 & 0x3F; }

TEST(Overlays, AFlashCoversTheViewAndNoMore) {
    const struct {
        GraphicsMode mode;
        int left, top, right, bottom;
    } CASES[] = {{GRAPHICS_MODE_LOW, 0, 0, 319, 165},
                 {GRAPHICS_MODE_CENTRED, 160, 120, 479, 285},
                 {GRAPHICS_MODE_HIGH, 0, 0, 639, 331}};
    for (auto [mode, left, top, right, bottom] : CASES) {
        BattlefieldSetup setup = EMPTY_FIELD;
        setup.mode = mode;
        Battlefield field(setup);
        field.after_pools = [] { eff_screen_flash(255, 255, 255); };
        const VideoPicture picture = field.next_picture();
        EXPECT_EQ(picture.at(left, top) & picture.at(right, bottom), 0xFFFF);
        EXPECT_EQ(std::ranges::count(picture.pixels, 0),
                  picture.pixels.size() - (right - left + 1) * (bottom - top + 1));

        const PsxPoint focus = field.project({400, 0, 400});
        EXPECT_NEAR(focus.x, (left + right + 1) / 2, 1);
        EXPECT_NEAR(focus.y, top + 120 * btl_pixel_scale, 1);
    }
}

TEST(Overlays, TheCurtainsOpenAndTheBlackOutStays) {
    Battlefield field(EMPTY_FIELD);
    field.after_pools = [] { eff_screen_flash(255, 255, 255); };
    const auto green_at = [&](int y) { return green_of(field.screen.picture().at(100, y)); };

    eff_curtain_task_add();
    field.frames(6);  // open from 63 to 103
    for (auto [y, green] : {std::pair{0, 0}, {29, 0}, {46, 31}, {63, 63}, {102, 63}, {119, 32}, {137, 0}, {165, 0}})
        EXPECT_NEAR(green_at(y), green, 2) << y;
    field.frames(15);
    EXPECT_EQ(eff_second_pool.live, 1);
    field.frame();
    EXPECT_EQ(std::tuple(eff_second_pool.live, green_at(0), green_at(165)), std::tuple(0, 63, 63));

    eff_blackout_task_add();
    field.frames(9);
    EXPECT_EQ(btl_blackout_level, 128);
    EXPECT_NEAR(green_at(80), 31, 1);
    field.frames(30);
    btl_paused = true;
    field.after_pools = {};
    field.frames(2);
    EXPECT_EQ(green_at(80), 0);
    btl_scene_free();
    EXPECT_FALSE(btl_blackout_level);
}

}  // namespace
