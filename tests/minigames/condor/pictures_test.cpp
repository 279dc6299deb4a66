// What the pass looks like. The pictures are saved as pictures/condor_<moment>_<driver>_<mode>.png.
#include "graphics/draw.h"
#include "minigames/condor/cursor.h"
#include "minigames/condor/service.h"
#include "minigames/condor/unit_list.h"
#include "minigames/condor/view/view.h"
#include "sample/content/minigames/condor.h"
#include "tests/minigames/condor/battles.h"
#include "tests/minigames/condor/commander.h"
#include "tests/support/drivers.h"
#include "tests/support/log.h"
#include "tests/support/screen.h"

namespace {

using enum CondorScreen;

class CondorPictures : public testing::TestWithParam<Setting> {
protected:
    TestScreen screen{{.mode = std::get<1>(GetParam()), .driver = std::get<0>(GetParam())}};
    Battle battle{sample_pass(), 3, 6000};
    CondorState& state = battle.state;
    const CondorDisplay display =
        condor_display_for(std::get<0>(GetParam()) == DriverType::Software, std::get<1>(GetParam()));
    CondorView view = condor_view_create(battle.data, display, screen.ctx).value();

    void play_until(const std::function<bool()>& condition) {
        for (int step = 0; step < 20000 && !condition(); step++) battle.step(1, commander_buttons(state, MIXED_LINE));
        ASSERT_TRUE(condition());
    }
    VideoPicture show(const std::string& moment = "") {
        screen.frame([&] { condor_render_frame(state, view, screen.ctx); }, {});
        return moment.empty() ? screen.picture() : screen.save("condor_" + moment + "_" + name_of(GetParam()));
    }

    // The box round the pixels that differ, in map units from the view's corner.
    std::pair<CondorPoint, CondorPoint> difference(const VideoPicture& a, const VideoPicture& b) const {
        CondorPoint low = {999, 999}, high = {-1, -1};
        for (int y = 0; y < display.port.height; y++) {
            for (int x = 0; x < display.port.width; x++) {
                if (a.at(display.port.x + x, display.port.y + y) == b.at(display.port.x + x, display.port.y + y))
                    continue;
                low = {std::min(low.x, x / display.scale), std::min(low.y, y / display.scale)};
                high = {std::max(high.x, x / display.scale), std::max(high.y, y / display.scale)};
            }
        }
        return {low, high};
    }
};
INSTANTIATE_TEST_SUITE_P(, CondorPictures, every_setting(), [](auto& row) { return name_of(row.param); });

TEST_P(CondorPictures, TheScreensOfAGame) {
    LogCapture log;
    battle.until(Map);
    battle.step();
    show("preparation");
    play_until([&] { return state.screen == Ring && state.ring.shown == 2 && state.ring.speed == 0; });
    show("ring");
    play_until([&] { return state.screen == FacingOfNewUnit; });
    battle.step(5, BUTTON_RIGHT);
    show("facing");
    play_until([&] { return state.screen == FacingOfNewUnit && state.player_count == 11; });
    show("landing");
    play_until([&] { return state.screen == PreparationMenu; });
    show("start");
    play_until([&] { return state.alert && state.screen == Map; });
    show("alert");
    play_until([&] { return state.screen == DuelReply; });
    battle.step(20);
    show("duel");
    play_until([&] { return state.cursor_mode == CondorCursorMode::OrderMenu; });
    show("orders");
    battle.step(), battle.press(BUTTON_CONFIRM), battle.step(12, BUTTON_LEFT);
    show("target");
    battle.press(BUTTON_CANCEL);
    play_until([&] {
        return state.screen == Map && !state.alert && state.cursor_mode == CondorCursorMode::Free &&
               state.fading_slot >= 0 &&
               std::ranges::any_of(state.blasts, [](const CondorBlast& blast) { return blast.frame == 6; });
    });
    state.view = {120, 520};
    show("battle");
    battle.step(), battle.press(BUTTON_PAUSE);
    battle.until([&] { return state.blink & 0x20; });
    show("pause");
    battle.press(BUTTON_PAUSE), battle.press(BUTTON_ASSIST);
    const VideoPicture help = show("help");
    EXPECT_EQ(help.at(display.port.x, display.port.y), 0x2149);
    EXPECT_EQ(help.at(display.port.x + display.port.width - 1, display.port.y + display.port.height - 1), 0x2149);

    battle.press(BUTTON_ASSIST);
    state.cursor = state.view + CONDOR_VIEW_CENTRE;
    condor_unit_list_open(state, {2, 3, 4});
    battle.step(40);
    show("list");
    EXPECT_FALSE(log.has("no model"));
}

TEST(CondorHud, PointerAndTargetsKindStayInThePictureWhereTheMapEnds) {
    Battle battle;
    CondorState& state = battle.state;
    state.selected = battle.add(1, {256, 600}).slot;
    state.cursor_mode = CondorCursorMode::Target;
    for (CondorPoint corner : {CondorPoint{0, 0}, {320, 0}, {0, 204}, {320, 204}}) {
        state.target = state.view + corner;
        int pointers = 0;
        for (const auto& [sprite, place, colour] : condor_hud_sprites(state)) {
            if (sprite.sheet != CONDOR_SHEET_POINTERS) continue;
            pointers++;
            EXPECT_GE(place.y + sprite.size.y, 16) << corner.x << "," << corner.y;
            EXPECT_LE(place.x, 320 - 30) << corner.x << "," << corner.y;
        }
        EXPECT_GE(pointers, 2);
    }
}

TEST_P(CondorPictures, FeetStayOnTheirPointAndTilesMeet) {
    state.screen = DuelStrike;  // with nothing over the map
    state.panel_timer = 1, state.panel_position = 0;
    state.view = {96, 400};
    const VideoPicture empty = show();
    for (CondorPoint corner : {CondorPoint{20, 45}, {300, 45}, {20, 210}, {300, 210}}) {
        state.units[0] = {.in_use = true, .type = CONDOR_LOBBER, .place = state.view + corner};
        const auto [low, high] = difference(empty, show());
        EXPECT_NEAR((low.x + high.x) / 2.0, corner.x, 1.5);
        EXPECT_NEAR(high.y, corner.y, 2);
        EXPECT_NEAR(low.y, corner.y - 32, 4);
    }

    // Scrolled, every pixel is one of the other picture, also where four tiles meet.
    state.units[0] = {};
    state.view = state.view + CondorPoint{7, 5};
    const VideoPicture scrolled = show();
    const auto [left, top, width, height] = display.port;
    int wrong = 0;
    for (int y = top; y < top + height - 5 * display.scale; y++)
        for (int x = left; x < left + width - 7 * display.scale; x++)
            wrong += scrolled.at(x, y) != empty.at(x + 7 * display.scale, y + 5 * display.scale);
    EXPECT_EQ(wrong, 0);
}

// The message's panel is of one colour, and at 640x480 lies on two pages.
TEST_P(CondorPictures, ASpriteHasNoSeam) {
    screen.frame([&] { condor_sprites_draw({{condor_sprite::MESSAGE_PANEL, {32, 0}}}, view, screen.ctx); }, {});
    const VideoPicture picture = screen.picture();
    auto at = [&](int x) { return picture.at(display.port.x + x, display.port.y + 20 * display.scale); };
    EXPECT_NE(at(40 * display.scale), at(20 * display.scale));
    for (int x = 33 * display.scale; x < 287 * display.scale; x++) ASSERT_EQ(at(x), at(40 * display.scale)) << x;
}

TEST(CondorFiles, ADamagedOneIsNamedAndTheBattleIsLost) {
    sample::Game game;
    sample::add_condor(game);
    TestScreen screen;
    condor_set_display_mode(false, GRAPHICS_MODE_HIGH);
    for (std::string name :
         {"data.bin", "camera.bin", "id.bin", "vert.bin", "ehelp1.tim", "map5.tex", "emes01b.tex", "aj.p"}) {
        std::vector<sample::ArchiveMember> members = game.archives[sample::CONDOR_ARCHIVE];
        Bytes& file = std::ranges::find(members, name, &sample::ArchiveMember::path)->data;
        file.resize(file.size() / 2);
        write_file(screen.folder / "condor.lgp", sample::encode_lgp(members));
        ASSERT_TRUE(lgp_open(screen.folder / "condor.lgp", LGP_CONDOR));
        save_record.money = 123;
        LogCapture log;
        condor_begin(screen.ctx);
        const bool is_model = name == "aj.p";
        if (is_model) {
            condor.units[0] = {.in_use = true, .type = 1, .place = condor.view};
            condor.units[1] = {.in_use = true, .type = 1, .place = condor.view, .frame = 25};
            condor.screen = Pause;
            for (int frame = 0; frame < 2; frame++) screen.module_frame(condor_frame);
            EXPECT_NE(log.text().find("no model"), std::string::npos);
            EXPECT_EQ(log.text().find("no model"), log.text().rfind("no model"));
        }
        condor_end(screen.ctx);
        EXPECT_EQ(log.has(name + " is missing or damaged"), !is_model) << name;
        EXPECT_EQ(save_var(VAR_CONDOR_LOST), !is_model);
        EXPECT_EQ(save_record.money, 123u);
    }
}

}  // namespace
