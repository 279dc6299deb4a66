// What a race looks like. The pictures are saved as pictures/zandrel_<moment>_<driver>_<mode>.png.

#include "graphics/draw.h"
#include "minigames/visit.h"
#include "minigames/zandrel/service.h"
#include "minigames/zandrel/view/view.h"
#include "party/party.h"
#include "state/kernel.h"
#include "tests/minigames/zandrel/races.h"
#include "tests/support/drivers.h"
#include "tests/support/screen.h"
#include "ui/textures.h"

namespace {

constexpr uint16_t VOID = 0xF81F;

class ZandrelPictures : public testing::TestWithParam<Setting> {
protected:
    TestScreen screen{{.mode = std::get<1>(GetParam()), .driver = std::get<0>(GetParam())}};
    static inline ZanState race;
    static inline std::optional<ZanView> view;

    void begin(const ZanEntry& entry) {
        race = sample_race(entry, 3);
        view.reset();
        view = zan_view_load(race, screen.ctx);
        ASSERT_TRUE(view);
    }
    void SetUp() override {
        app_paths.data_path = app_paths.disc_data_path = build_path("sample-game/data/");
        zan_set_layout(std::get<0>(GetParam()) == DriverType::Software, std::get<1>(GetParam()));
        ASSERT_TRUE(lgp_open(app_paths.data_path + "menu/menu_us.lgp", LGP_MENU));
        ASSERT_TRUE(kernel_load());
        menu_batches_create();
        menu_textures_load(MenuTextureSet::Game);
        minigame_arrive(screen.ctx);
    }

    void TearDown() override {
        view.reset();
        menu_textures_free();
    }

    void run_until(const std::function<bool()>& condition, uint32_t (*player)(const ZanState&) = nullptr) {
        for (int frame = 0; frame < 6000 && !condition(); frame++) step(race, player ? player(race) : 0);
        ASSERT_TRUE(condition());
    }
    void run(int frames) {
        while (frames-- > 0) step(race);
    }

    VideoPicture draw() {
        gfx_set_background_color({.blue = 1, .red = 1, .alpha = 1}, screen.ctx);
        screen.module_frame([](EngineContext& ctx) {
            gfx_clear_all(ctx);
            zan_draw_frame(race, *view, ctx);
        });
        return screen.picture();
    }

    // No void shows, and the picture is another without the birds, if it is to have any.
    void expect_picture(const std::string& moment, bool with_birds = true) {
        SCOPED_TRACE(moment);
        const VideoPicture picture = draw();
        screen.save("zandrel_" + moment + "_" + name_of(GetParam()));
        const FloatRect area = zan_on_screen({0, 0, ZAN_WIDTH, ZAN_HEIGHT});
        int voids = 0;
        for (int y = int(area.y); y < area.y + area.height; y++)
            for (int x = int(area.x); x < area.x + area.width; x++) voids += picture.at(x, y) == VOID;
        EXPECT_LT(voids, 20);

        auto birds = std::exchange(view->models.birds, {});
        EXPECT_EQ(draw().pixels != picture.pixels, with_birds);
        view->models.birds = std::move(birds);
    }
};
INSTANTIATE_TEST_SUITE_P(, ZandrelPictures, every_setting(), [](auto& row) { return name_of(row.param); });

TEST_P(ZandrelPictures, ABetFromTheCardsToTheResults) {
    party_money_add(1000);
    begin({.race_class = int(std::get<1>(GetParam()))});
    run(20);
    step(race, BUTTON_CONFIRM);
    run(30);
    expect_picture("betting");
    step(race, BUTTON_PAUSE);
    run_until([&] { return race.start_count == 50; });
    expect_picture("start");

    const std::pair<ZanCameraMode, const char*> cameras[] = {{ZanCameraMode::Orbit, "orbit"},
                                                             {ZanCameraMode::Chase, "chase"},
                                                             {ZanCameraMode::Follow, "follow"},
                                                             {ZanCameraMode::FixedEye, "fixed_eye"},
                                                             {ZanCameraMode::WinnerOrbit, "winner"}};
    for (auto [mode, moment] : cameras) {
        run_until([&, mode] { return race.camera.record.mode == mode; });
        run(20);
        expect_picture(moment);
    }
    run_until([&] { return race.results_frames == 150; });
    expect_picture("results", false);
}

TEST_P(ZandrelPictures, ARideIsTheSameWhetherItIsDrawnOrNot) {
    ZanEntry entry = lent_bird_entry(0, true);
    entry.mirror_race = true;
    const auto ride = [&](bool drawn) {
        begin(entry);
        for (auto [point, moment] : {std::pair{100, "rider"}, {280, "ford"}, {890, "home_stretch"}}) {
            run_until([&, point] { return race.runners[ZAN_PLAYERS_BIRD].point >= point; }, good_riders_buttons);
            if (drawn) expect_picture(moment);
        }
        return std::pair(race.phase_frames, eng_rand());
    };
    EXPECT_EQ(ride(true), ride(false));
}

}  // namespace
