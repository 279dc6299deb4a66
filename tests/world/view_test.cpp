// Camera, fade, sky, light zones and particles, apart from their pictures.
#include "state/save_vars.h"
#include "state/world_words.h"
#include "tests/world/stage.h"
#include "ui/message_window.h"
#include "ui/textures.h"
#include "world/camera.h"
#include "world/entities/boarding.h"
#include "world/files.h"
#include "world/light_zones.h"
#include "world/lock.h"
#include "world/messages.h"
#include "world/mode.h"
#include "world/movement.h"
#include "world/music.h"
#include "world/saved_state.h"
#include "world/steps.h"
#include "world/view/mini_map.h"
#include "world/view/overlays.h"
#include "world/view/particles.h"
#include "world/view/sky.h"
#include "world/view/trails.h"

namespace {

TEST(Camera, TurnsTheShortWay) {
    wm_camera = {.target_angle = 100, .angle = 4000};
    wm_camera_ease();
    EXPECT_EQ(modulo(wm_camera.angle, PSX_TURN), 4012);
}

TEST(Camera, RisesWhileNearGroundHidesThePlayerInEveryGraphicsMode) {
    island::Land land = flat_land();
    for (int x = 0; x < land.width; x++) land.at(x, 13).height = 2400;
    for (GraphicsMode mode : {GRAPHICS_MODE_LOW, GRAPHICS_MODE_CENTRED, GRAPHICS_MODE_HIGH}) {
        Stage stage(mode);
        stage.enter();
        stage.use_land(land);
        stage.play_as(0, place_of({9.3f, 9}));
        stage.update(40);
        EXPECT_LT(wm_camera.height_offset, -30) << mode;
    }
}

TEST(Camera, KeepsThePlayerInThePictureBesideAnyMountain) {
    island::Land land = flat_land();
    for (int x = 0; x < land.width; x++) {
        for (int z = 13; z < 19; z++) land.at(x, z) = {32767, island::Surface::Rock, island::MOUNTAIN};
    }
    Stage stage;
    stage.enter();
    stage.use_land(land);
    for (int model : {0, +island::BUGGY, +island::AIRSHIP}) {
        stage.play_as(model, place_of({9.3f, 9}));
        wm_view_mode_set(VIEW_BEHIND);
        wm_camera_angle_set(0);
        if (model == island::AIRSHIP) wm_take_off();
        float lowest = 0;
        for (int i = 0; i < 160; i++) {
            stage.update(1, i > 60 ? +BUTTON_DOWN : 0);
            lowest = std::max(lowest, wm_project(wm_view_point({0, float(player().position.y), 0})).y);
        }
        EXPECT_TRUE(lowest > 200 && lowest < 235) << model << ": " << lowest;
    }
}

TEST(Buttons, WhatIsDownWhenTheMapComesOrComesBackCountsOncePressedAnew) {
    Stage stage;
    stage.enter();
    wm_view_mode_set(VIEW_ABOVE);
    wm_reenter_at(island::ENTRY_VILLAGE);
    stage.update();
    stage.update(60, BUTTON_PAGE_UP | BUTTON_PAGE_DOWN | BUTTON_CAMERA | BUTTON_PAUSE);
    EXPECT_EQ(std::tuple(wm_camera.view_mode, wm_map_mode()), std::tuple(VIEW_ABOVE, MAP_SMALL));
    stage.update();
    stage.update(1, BUTTON_PAGE_UP);
    EXPECT_EQ(wm_camera.view_mode, VIEW_BEHIND);

    stage.play_as(MODEL_BUGGY, place_of(island::BUGGY_HOME));
    wm_open_menu();
    stage.update(10);
    while (!wm_in_menu) stage.update(1, BUTTON_CANCEL);
    stage.update(8);
    EXPECT_EQ(player().model, MODEL_BUGGY);

    wm_open_menu();
    while (!wm_in_menu) stage.update();
    stage.update(8, BUTTON_CANCEL);
    stage.update(8);
    EXPECT_EQ(player().model, MODEL_BUGGY);
    stage.update(8, BUTTON_CANCEL);
    stage.update(8);
    EXPECT_EQ(player().model, 0);
}

TEST(Camera, TheOpeningDrawsBackToTheViewModesPlace) {
    Stage stage;
    stage.enter();
    wm_orbit_mode_set(ORBIT_HELD);
    wm_mode.step = STEP_OPENING;
    wm_camera.distance_override = 7000 - 10 * 80;
    wm_camera.pitch_override = 1800 - 20 * 3;
    stage.update(19);
    EXPECT_TRUE(wm_camera.distance_override == 0 && wm_mode.step == STEP_OPENING);
    stage.update();
    EXPECT_EQ(wm_mode.step, STEP_PLAY);
}

TEST(Fade, IsFasterInTheDarkAndNeverStandsStill) {
    auto frames_until_done = [] {
        int frames = 0;
        for (; !wm_fade_done() && frames < 1000; frames++) wm_overlays_frame();
        return frames;
    };
    wm_overlays_reset();
    wm_fade_in(16);
    wm_overlays_frame();
    EXPECT_EQ(wm_fade_level(), 231);
    frames_until_done();
    wm_fade_out(1);
    EXPECT_EQ(frames_until_done(), 255);
}

TEST(Fade, IsAnOpaqueGreyForTwoFramesAfterTheFlashSound) {
    Stage stage;
    stage.enter();
    const auto flashes = [&] {
        const VideoPicture picture = stage.picture();
        return std::set(picture.pixels.begin(), picture.pixels.end()).size() == 1;
    };
    wm_sound_play(11);
    stage.update(2);
    wm_fade_out(16);
    EXPECT_FALSE(flashes()) << "it was over before the fade";
    stage.update(3);
    wm_sound_play(11);
    for (bool expected : {true, true, false}) EXPECT_EQ(flashes(), expected);
}

TEST(Fade, ShowsTheGroundFromTheFirstPictureAfterTheMenu) {
    Stage stage;
    stage.enter();
    wm_open_menu();
    while (!wm_in_menu) stage.update();
    EXPECT_NE(stage.picture().at(160, 200), 0);
}

TEST(Fade, HidesAWorldThatCannotBeReadForTenSeconds) {
    Stage stage;
    stage.enter();
    wm_lock_acquire(LOCK_PARTY_MODEL);
    player().position = {WORLD_WIDTH / 4, 0, WORLD_DEPTH / 4};
    stage.update(299);
    EXPECT_TRUE(wm_movement.control && wm_fade_level() == 0);
    stage.update(30);
    EXPECT_TRUE(!wm_movement.control && wm_fade_level() > 0);
    wm_lock_release(LOCK_PARTY_MODEL);
    stage.update(90);
    EXPECT_TRUE(wm_movement.control && wm_fade_level() == 0);
}

TEST(Fade, OfARoomDoesNotDimTheWorldsFirstWindow) {
    Stage stage;
    menu_batches_create();
    win_msg_set_dim(false, 255);
    win_msg_enable_dim(true);
    save_record.window_colours.fill({0, 48, 144});
    stage.enter();
    wm_msg_rect(60, 60, 200, 100);
    wm_msg_show(0);
    EXPECT_NE(stage.picture().at(160, 110), 0);
    menu_textures_free();
}

TEST(Texts, AreShownAlsoWhenTheirFileDoesNotCountThem) {
    Stage stage;
    stage.enter();
    wm_files.texts = {1, 0, 8, 0, 10, 0, 2, 0, 33, 0xFF, 34, 35};
    const std::pair<int, bool> cases[] = {{0, true}, {1, true}, {2, false}, {5, false}, {32767, false}, {-1, false}};
    for (auto [text, shown] : cases) {
        wm_msg_init();
        wm_msg_show(text);
        EXPECT_EQ(wm_msg_busy(), shown) << text;
        stage.update(20);
        if (shown) {
            EXPECT_EQ(MessageWindows[0].glyph_count, text + 1);
        }
    }
    for (int region : {0, 1}) wm_location_name_store(region);
    EXPECT_EQ(save_var(VAR_LOCATION_NAME)[0], 33) << "only what is counted names a region";
}

TEST(Sky, TheBandLosesNothingOfOddSteps) {
    wm_mode.opening_done = true;
    for (int angle = 0; angle <= 4096 + 200; angle += 3) wm_camera.angle = angle % 4096, wm_sky_frame();
    EXPECT_EQ(wm_sky_band_offset(), 256 - 100);
}

TEST(LightZones, FadeWithTheDistanceAndTheLaterOneWins) {
    *wm_zone_select(2) = {true, {}, {0, 0, 0}, {248, 104, 8}, {}, 4, 1};
    *wm_zone_select(5) = {true, {20000, 0, 0}, {9, 9, 9}};
    wm_zones_apply({3072, 0, 0});
    EXPECT_TRUE((wm_daylight.light == Rgb{55, 55, 55} && wm_daylight.sky_top == Rgb{148, 104, 108}));
    wm_zones_apply({20000, 0, 0});
    EXPECT_EQ(wm_daylight.light, WmDaylight{}.light);
    *wm_zone_select(5) = {true, {}, {32, 32, 32}, {}, {}, 1, 9};
    wm_zones_apply({3072, 0, 0});
    EXPECT_EQ(wm_daylight.light, (Rgb{14, 14, 14}));
}

TEST(Particles, ThereAre32AndOnlyLoopsLast) {
    wm_particles_reset();
    for (int kind = PARTICLE_KIND_COUNT - 1; kind >= 0; kind--) wm_particle_spawn(kind, {});
    EXPECT_EQ(wm_particles().size(), 32u);
    for (int i = 0; i < 300; i++) wm_effects_update();
    EXPECT_EQ(wm_particles().size(), 2u);
}

TEST(Particles, AnEmitterRepeatsUntilItsEntityHasGone) {
    wm_particles_reset();
    WmEntity* entity = wm_entity_create(33);
    wm_emitter_set(1, 33, 5, 5);
    wm_emitter_set(2, 33, 5, 1);
    for (int i = 0; i < 11; i++) wm_effects_update();
    wm_entity_free(entity);
    for (int i = 0; i < 5; i++) wm_effects_update();
    wm_entity_create(33);
    for (int i = 0; i < 11; i++) wm_effects_update();
    EXPECT_EQ(wm_particles().size(), 3u);
}

TEST(Particles, EachGroundHasItsTrail) {
    using namespace island;
    const std::tuple<int, Terrain, std::set<int>> cases[] = {
        {0, MEADOW, {}},       {0, SNOW, {2, 3}},         {0, DESERT, {8}},         {0, MARSH, {12}},
        {0, JUNGLE, {10}},     {WILD_BIRD, SNOW, {4, 5}}, {WILD_BIRD, MARSH, {13}}, {BUGGY, FORD, {15}},
        {BUGGY, FOREST, {14}}, {PLANE, RIVER, {9}}};
    Stage stage;
    stage.enter();
    for (const auto& [model, type, expected] : cases) {
        stage.use_land(flat_land(type));
        stage.play_as(model, {4000, 0, 4000});
        wm_particles_reset();
        std::set<int> kinds;
        for (int i = 0; i < 30; i++) {
            stage.update(1, BUTTON_UP);
            for (const WmParticle& particle : wm_particles()) kinds.insert(particle.kind);
        }
        EXPECT_EQ(kinds, expected) << model << " on " << type;
    }
}

}  // namespace
