// What a ride looks like. The pictures are saved as pictures/coaster_<moment>_<driver>_<mode>.png.
#include "graphics/draw.h"
#include "minigames/coaster/renderer.h"
#include "minigames/coaster/service.h"
#include "tests/minigames/coaster/marksman.h"
#include "tests/minigames/coaster/rides.h"
#include "tests/support/drivers.h"
#include "tests/support/pixels.h"
#include "tests/support/screen.h"

namespace {

bool is_lit(uint16_t pixel) { return pixel != 0; }
bool is_white(uint16_t pixel) { return pixel_red(pixel) > 220 && pixel_green(pixel) > 220 && pixel_blue(pixel) > 200; }
bool is_golden(uint16_t pixel) { return pixel_red(pixel) > 200 && pixel_green(pixel) > 150 && pixel_blue(pixel) < 190; }

class CoasterPictures : public testing::TestWithParam<Setting> {
protected:
    TestScreen screen{{.mode = std::get<1>(GetParam()), .driver = std::get<0>(GetParam())}};
    std::optional<CoasterRenderer> renderer;
    VideoPicture picture;
    int steps = 0;

    void SetUp() override {
        app_paths.data_path = app_paths.disc_data_path = build_path("sample-game/data/");
        coaster_begin(screen.ctx);
        renderer = coaster_renderer_create(screen.ctx);
        ASSERT_TRUE(coaster.data && renderer);
    }
    void TearDown() override { coaster_end(screen.ctx); }

    void ride_until(const std::function<bool()>& condition) {
        while (!condition() && steps < 7000) coaster_step(coaster, marksman_buttons(coaster), steps++ * 1000 / 60);
        ASSERT_TRUE(condition());
    }
    void show(const std::string& moment = "") {
        screen.frame([&] { coaster_draw(coaster, *renderer, screen.ctx); }, {});
        picture = moment.empty() ? screen.picture() : screen.save("coaster_" + moment + "_" + name_of(GetParam()));
    }

    // The pixels that stay become black, the others white.
    void show_what_changes(void (*change)()) {
        show();
        const VideoPicture before = picture;
        change();
        show();
        std::ranges::transform(picture.pixels, before.pixels, picture.pixels.begin(),
                               [](int a, int b) { return a == b ? 0 : 0xFFFF; });
    }

    // How many square units of the area pass the test.
    int count(PictureArea area, bool (*test)(uint16_t)) const {
        const auto& [to_screen, scale, left, top] = coaster.view;
        int pixels = 0;
        for (int y = area.y * scale; y < (area.y + area.height) * scale; y++)
            for (int x = area.x * scale; x < (area.x + area.width) * scale; x++)
                pixels += test(picture.at(left + x, top + y));
        return pixels / (scale * scale);
    }
};
INSTANTIATE_TEST_SUITE_P(, CoasterPictures, every_setting(), [](auto& row) { return name_of(row.param); });

TEST_P(CoasterPictures, FadeHitDropAndPause) {
    constexpr PictureArea WHOLE = {0, 0, 320, 240}, POINTS = {220, 160, 54, 20}, GAUGE_FOOT = {21, 212, 6, 6};
    constexpr PictureArea FIRST_DIGIT = {239, 200, 10, 18}, LAST_DIGIT = {278, 200, 10, 18};
    ride_until([] { return coaster.display_on; });
    show();
    EXPECT_EQ(count(WHOLE, is_lit), 0);

    ride_until([] { return coaster.points.value == 50 && coaster.points.timer > 90 && coaster.guns.firing; });
    show("hit");
    EXPECT_GT(count(WHOLE, is_lit), 320 * 238);
    EXPECT_GT(count({coaster.guns.sight_x - 16, coaster.guns.sight_y - 16, 32, 32}, is_white), 50);
    EXPECT_GT(count(GAUGE_FOOT, [](uint16_t pixel) { return pixel_red(pixel) > 100 && pixel_green(pixel) < 30; }), 30);
    EXPECT_EQ(count(FIRST_DIGIT, is_golden), 0);
    EXPECT_GT(count(LAST_DIGIT, is_golden), 12);
    show_what_changes([] { coaster.shown_points->value = 1; });
    EXPECT_GT(count(POINTS, is_lit), 40);
    EXPECT_EQ(count(WHOLE, is_lit), count(POINTS, is_lit));
    show_what_changes([] { coaster.guns.firing = false; });
    EXPECT_GT(count(WHOLE, is_lit), 200) << "the beams";

    ride_until([] { return coaster.speed > 80000; });
    show("drop");
    EXPECT_GT(count({120, 180, 80, 40}, is_golden), 100) << "the rails";
    EXPECT_GT(count(FIRST_DIGIT, is_golden), 12);

    coaster_step(coaster, BUTTON_PAUSE, 0);
    show("pause");
    EXPECT_EQ(count(WHOLE, is_lit), count({199, 191, 113, 34}, is_lit));
    EXPECT_GT(count({215, 197, 80, 20}, is_golden), 60);
}

TEST_P(CoasterPictures, OnlyWhatIsBeforeTheEyeIsSeenAndFogDarkensIt) {
    CoasterData data = straight_ride();
    coaster = coaster_reset(data, coaster.view);
    coaster.display_on = true;
    coaster.scenery.indexes = {0};
    auto show_triangle = [&](std::array<PsxSVector, 3> corners) {
        data.triangles[0] = {corners, {{{0, 0, 248}, {0, 0, 248}, {0, 0, 248}}}};
        show();
        return pixel_blue(picture.at(coaster.view.origin_x + 100 * coaster.view.scale,
                                     coaster.view.origin_y + 50 * coaster.view.scale));
    };
    for (auto [z, level] : {std::pair{10400, 248}, {12355, 124}, {14250, 0}})
        EXPECT_NEAR(show_triangle({psx_short(0, -20000, z), psx_short(20000, 9000, z), psx_short(-20000, 9000, z)}),
                    level, 8)
            << z;

    // Beside the car, and just beginning to pass it.
    const PsxSVector upper = {900, -300, 60}, lower = {900, 300, 60}, behind = {900, 0, -50};
    EXPECT_EQ(show_triangle({upper, lower, behind}), 0);
    EXPECT_EQ(show_triangle({lower, upper, behind}), 0);
}

}  // namespace
