// The opening, the ending, the swirl and the end screen in the running game. Their pictures are saved to be looked at.
#include "sample/content/opening/credits.h"

#include <ranges>

#include "app/end_screen.h"
#include "credits/ending.h"
#include "credits/opening.h"
#include "graphics/draw.h"
#include "sample/formats/tex.h"
#include "sound/sound.h"
#include "state/request.h"
#include "tests/road/road.h"
#include "tests/support/pixels.h"

namespace {

struct InEachMode : testing::TestWithParam<GraphicsMode> {
    Road road{GetParam()};
    const bool small = GetParam() != GRAPHICS_MODE_HIGH;
    const int left = GetParam() == GRAPHICS_MODE_CENTRED ? 160 : 0, top = left * 3 / 4;

    std::string named(const std::string& name) const { return name + "-mode" + std::to_string(GetParam()); }

    // Pixels of the rows from `first` to before `last`, counted at 640 x 480, that differ by more than a rounding.
    int differences(const Picture& shown, const sample::Picture& expected, int first = 0, int last = 480) const {
        int count = 0;
        for (int y = first >> small; y < last >> small; y++) {
            for (int x = 0; x < expected.width; x++) {
                const int a = shown.at(left + x, top + y), b = pixel_565(expected.at(x, y));
                count += std::abs((a >> 11) - (b >> 11)) > 1 || std::abs((a >> 5 & 63) - (b >> 5 & 63)) > 1 ||
                         std::abs((a & 31) - (b & 31)) > 1;
            }
        }
        return count;
    }

    void leave_title_for(MainMode mode) {
        road.to_title().frames(2).then([=] { app_leave_module(MAIN_MODE_FIELD, mode, *eng_context_get()); });
    }
};
INSTANTIATE_TEST_SUITE_P(Credits, InEachMode,
                         testing::Values(GRAPHICS_MODE_LOW, GRAPHICS_MODE_CENTRED, GRAPHICS_MODE_HIGH));

TEST_P(InEachMode, TheOpeningShowsItsPicturesUncutAndLeadsToTheTitle) {
    const auto in = [](OpeningScene scene) { return [=] { return credits_opening.scene == scene; }; };
    const auto standing = [] { return credits_opening.flight.hold_until.has_value(); };
    road.log("START OF CREDITS!!!\n").frames(15).picture(named("opening-movie"));
    road.until(in(OpeningScene::Names)).until(standing).picture(named("opening-names"));
    road.look([&](const Picture& shown) {
        EXPECT_GT(differences(shown, sample::opening_background(small), 0, 150), 300);
        EXPECT_EQ(differences(shown, sample::opening_background(small), 150), 0);
    });
    for (int group : {18, 26, 28}) {
        road.until([&] { return !standing(); }).then([=] { credits_opening.flight.group = group; });
        road.until(standing).picture(named("opening-group" + std::to_string(group)));
    }
    road.look(
        [&](const Picture& shown) { EXPECT_EQ(differences(shown, sample::opening_background(small), 0, 330), 0); });
    road.until(in(OpeningScene::Explosion)).frames(16).picture(named("opening-explosion"));
    road.until(in(OpeningScene::Tagline)).frames(70).picture(named("opening-logo"));
    road.look([&](const Picture& shown) { EXPECT_EQ(differences(shown, sample::opening_logo(small)), 0); });
    road.press(Escape).patience(66).log("END OF CREDITS!!!\n").mode(MAIN_MODE_TITLE);
    const std::string log = road.play().log;
    EXPECT_GT(log.find("COULD NOT LOAD", log.find("START OF CREDITS")), log.find("END OF CREDITS"));
}

TEST_P(InEachMode, TheEndingRunsToTheProgramsEndWhateverIsPressed) {
    leave_title_for(MAIN_MODE_ENDING_CREDITS);
    road.press_until(Confirm | Escape,
                     [] { return credits_ending.top_line == 12 && credits_ending.scroll_position < -9; });
    road.ctrl_q().picture(named("ending-scroll")).look([&](const Picture& shown) {
        EXPECT_GT(lit_pixels(shown), 1000);
        const sample::Picture black(640 >> small, 480 >> small, sample::BLACK);
        EXPECT_EQ(differences(shown, black, 0, 62) + differences(shown, black, 418), 0) << "text in the bars";
    });
    road.press_until(Cancel, [] { return credits_ending.reveal_frame == 12; }).picture(named("ending-reveal"));
    road.press_until(Cancel, [] { return credits_ending.state == EndingState::FadeOut; }).picture(named("ending-end"));
    road.press_until(Confirm, [] { return credits_ending.state == EndingState::Movie; });
    road.log("END OF CREDITS!!!\n").ends().play();
}

TEST_P(InEachMode, TheEndScreenWaitsForANewPressAndLeadsToTheOpening) {
    road.to_title().frames(2).hold_until(Switch, [] {
        static int polls = 0;
        if (++polls == 6) {
            app_mode_request = REQ_GAME_OVER;
            app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_FIELD, *eng_context_get());
        }
        return polls > 60;
    });
    road.picture(named("end-screen")).look([&](const Picture& shown) {
        EXPECT_EQ(differences(shown, sample::end_screen_picture(small)), 0);
    });
    road.log("END OF CREDITS!!!\n").press(Confirm).patience(8).log("START OF CREDITS!!!\n");
    road.check([] { return credits_opening.scene == OpeningScene::MakerLogo; }).play();
}

void draw_quarters(EngineContext& ctx) {
    constexpr uint32_t COLOURS[] = {0xFFFF0000, 0xFF00FF00, 0xFF0000FF, COLOUR_WHITE};
    const auto [x, y, width, height] = app_picture_area();
    const auto batch = d3d_sfx_batch_create(BatchKind::FlatQuad2d, rsd_options_init_sprite(BlendMode::None), "", ctx);
    gfx_frame_pools_reset(ctx);
    gfx_set_viewport(x, y, width, height, ctx);
    gfx_clear_all(ctx);
    gfx_begin_scene(RenderPass::Scene3d, ctx);
    for (int i = 0; i < 4; i++) {
        const FloatRect quarter = {x + i % 2 * width / 2, y + i / 2 * height / 2, width / 2, height / 2};
        d3d_sfx_batch_add_rect({.area = quarter, .colour = COLOURS[i], .z = 0.5f}, batch.get());
    }
    d3d_sfx_batch_draw(batch.get(), ctx);
    gfx_end_scene(ctx);
}

TEST_P(InEachMode, TheSwirlStartsFromThePictureThatWasThereAndEndsInTheBattle) {
    constexpr uint16_t QUARTERS[] = {0xF800, 0x07E0, 0x001F, 0xFFFF};
    static int frames = 0, sounds = 0, sound_frame = 0;
    road.to_title().frames(2).then([] { eng_context_get()->module.frame = draw_quarters; });
    road.frames(3).then([] {
        snd_effect_listen([](int) { sounds++, sound_frame = frames + 1; });
        app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_SWIRL, *eng_context_get());
    });
    for (int frame = 1; frame <= 82; frame++) {
        road.look([=, this](const Picture& shown) {
            frames = frame;
            for (int i = 0; i < 4 && frame <= 3; i++) {
                const int x = (i % 2 ? 340 : 300) >> small, y = (i / 2 ? 260 : 220) >> small;
                EXPECT_EQ(shown.at(left + x, top + y), QUARTERS[i]) << i;
            }
            if (frame == 40) {
                EXPECT_NEAR(lit_pixels(shown), 640 * 480 >> 2 * small, 2000);
            }
            if (frame == 82) {
                EXPECT_EQ(lit_pixels(shown), 0);
            }
            EXPECT_EQ(app_next_mode, MAIN_MODE_SWIRL);
        });
    }
    road.patience(3).log("Exitting FRAME_QUIT SWIRL\n").mode(MAIN_MODE_BATTLE);
    road.check([] { return sounds == 1 && sound_frame == 4; }).play();
}

TEST(Credits, TheSwirlOverTheOpeningsPictureToLookAt) {
    Road road;
    road.until([] { return credits_opening.scene == OpeningScene::Names; }).frames(40).then([] {
        eng_context_get()->module.end = nullptr;
        app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_SWIRL, *eng_context_get());
    });
    road.frames(28).picture("swirl").mode(MAIN_MODE_BATTLE).play();
}

TEST(Credits, WithoutItsArchiveTheEndScreenWaitsOnBlack) {
    Road road(GRAPHICS_MODE_LOW);
    road.remove("data/cd/disc_us.lgp").to_title().frames(2).then([] {
        app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_GAME_OVER, *eng_context_get());
    });
    road.log("Failed to load: ").frames(30).look([](const Picture& shown) { EXPECT_EQ(lit_pixels(shown), 0); });
    road.press(Confirm).mode(MAIN_MODE_OPENING_CREDITS).play();
}

TEST(Credits, APressWhileTheEndScreenFadesInNeverShowsBothFades) {
    Road road(GRAPHICS_MODE_LOW);
    std::vector<int> light;
    road.to_title().frames(2).then([] { app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_GAME_OVER, *eng_context_get()); });
    road.until([] { return eng_context_get()->module.end == app_end_screen_end; }).press(Confirm);
    for (int frame = 0; frame < 4; frame++) {
        road.look([&](const Picture& shown) {
            light.push_back(
                std::ranges::max(shown.pixels | std::views::transform([](int pixel) { return pixel >> 11; })));
        });
    }
    // From the third frame on the black is 153, 153, 204, 255, over white letters.
    road.then([&] {
        const int expected[] = {12, 12, 6, 0};
        for (int frame = 0; frame < 4; frame++) EXPECT_NEAR(light[frame], expected[frame], 1) << frame;
    });
    road.play();
}

}  // namespace
