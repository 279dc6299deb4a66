// The menu module, the main menu and the quit dialog.
#include "menu/main_menu.h"

#include "menu/screens/name_entry.h"
#include "menu/service.h"
#include "party/party.h"
#include "platform/devices.h"
#include "sample/formats/text.h"
#include "state/party_battle_record.h"
#include "state/save_vars.h"
#include "state/world_words.h"
#include "tests/road/menu_steps.h"
#include "ui/input.h"
#include "ui/message_box.h"

namespace {

constexpr int PARTY_OF_THREE = 1;

class MenuPictures : public testing::TestWithParam<GraphicsMode> {};
INSTANTIATE_TEST_SUITE_P(MainMenu, MenuPictures, testing::Values(GRAPHICS_MODE_HIGH, GRAPHICS_MODE_LOW));

void weather_the_party() {
    auto& characters = save_record.characters;
    characters[0].limit_gauge = 255;
    characters[0].exp_bar = 61;
    characters[1].hp = 40;
    characters[1].limit_gauge = 120;
    characters[1].status = CHARACTER_WRATH;
    characters[1].exp_bar = 20;
    characters[2].hp = 0;
    characters[2].flags ^= CHARACTER_FRONT_ROW;
    save_var_set(VAR_MENU_GREYED, 1 << MENU_COMMAND_FORMATION);
}

TEST_P(MenuPictures, AScreenOpensForAMemberAndTheMenuClosesToTheField) {
    Road road(GetParam(), GetParam() == GRAPHICS_MODE_LOW ? DriverType::Software : DriverType::Direct3D);
    auto picture = [&](const char* name) -> Road& { return road.picture(picture_name(name, GetParam())); };
    open_main_menu(continue_game(road, PARTY_OF_THREE).then(weather_the_party));
    picture("main-menu");
    choose_command(road, MENU_COMMAND_STATUS).press(Up);
    picture("main-menu-member").press(Confirm).frames(6);
    picture("main-menu-opening");
    until_screen_open(road).check([] { return menu_state.current_screen == MENU_SCREEN_STATUS; });
    road.check([] { return menu_state.selected_member == 2; });

    // Held, the button repeats while the screen is already closing.
    road.hold_until(Cancel, [] { return menu_command_state() == COMMAND_GROWING; });
    until_main_screen(road).check([] { return main_screen.commands.row == MENU_COMMAND_STATUS; }).press(Cancel);
    until_back_in_field(road).check([] { return app_mode_request == REQ_NONE && !menu_portrait_batches[0]; }).play();
}

TEST(MainMenu, OrderMovesAMemberWithRecordAndPortrait) {
    Road road;
    open_main_menu(begin_new_game(road));
    forget_sounds(choose_command(road, MENU_COMMAND_EQUIP).press(Down)).press(Confirm).press(Cancel);
    expect_sounds(road, {3, 4});  // nobody is in that row

    choose_command(road, MENU_COMMAND_ORDER).then([] { save_record.characters[0].flags = 0; }).press(Confirm, 2);
    road.check([] { return save_record.characters[0].flags == 1 && save_record.party[0] == 0; });
    road.press(Confirm).press(Cancel).press(Up).press(Confirm).press(Down).press(Confirm).then([] {
        EXPECT_EQ(save_record.party, (Party{NO_CHARACTER, NO_CHARACTER, 0}));
        EXPECT_EQ(party_battle_records[2].hp, save_record.characters[0].hp);
        EXPECT_TRUE(menu_portrait_batches[2] && !menu_portrait_batches[0]);
    });
    until_menu_ended(road.press(Cancel, 2));
    road.check([] { return std::ranges::count(save_var(VAR_FIELD_PARTY), 0) == 1; }).play();
}

TEST(MainMenu, AMemberWhoJoinsWhileItIsOpenGetsRecordAndPortrait) {
    Road road;
    open_main_menu(begin_new_game(road)).then([] {
        save_record.party[2] = 1;
        party_refresh_with_portraits();
        EXPECT_EQ(party_battle_records[2].hp, save_record.characters[1].hp);
        EXPECT_TRUE(party_battle_records[2].hp > 0 && menu_portrait_batches[2] && !menu_portrait_batches[1]);
    });
    road.play();
}

TEST(MainMenu, HiddenAndGreyedCommandsDoNothingButQuitAlwaysWorks) {
    Road road;
    open_main_menu(begin_new_game(road)).then([] {
        save_var_set(VAR_MENU_SHOWN, 0x3FF & ~(1 << MENU_COMMAND_CONFIG));
        save_var_set(VAR_MENU_GREYED, 1 << MENU_COMMAND_SAVE | 1 << MENU_COMMAND_QUIT);
        save_var_set(VAR_EQUIPMENT_FLAGS, EQUIPMENT_LOCKED);
    });
    for (MenuCommand command : {MENU_COMMAND_ITEMS, MENU_COMMAND_LIMITS, MENU_COMMAND_CONFIG, MENU_COMMAND_SAVE})
        choose_command(road, command).check([] {
            return menu_command_state() == COMMAND_LIST && main_screen.selection == Selection::Command;
        });
    choose_command(road, MENU_COMMAND_QUIT).check([] { return eng_context_get()->quit_requested.load(); }).play();
}

TEST(MainMenu, AScreenCanCloseTheWholeMenu) {
    Road road;
    until_screen_open(choose_command(open_main_menu(begin_new_game(road)), MENU_COMMAND_ITEMS)).then([] {
        menu_screen_close();
        menu_main_close();
    });
    until_menu_ended(road.patience(18)).play();
}

TEST(MainMenu, ATutorialPressesTheButtonsAndWaitsAtItsMessage) {
    Bytes script = {18, 100, 0, 60, 0, 16};
    for (uint8_t byte : sample::encode_text("This is the main menu.")) script.push_back(byte);
    script.insert(script.end(), {3, 3, 7, 17});

    Road road;
    raise_request(begin_new_game(road).then([&] { menu_tutorial_script = script; }), REQ_MAIN_MENU, 1);
    road.until([] { return menu_msgbox_state() == MSGBOX_SHOWN; }).frames(128).picture("tutorial-hi");
    road.check([] { return menu_msgbox_state() == MSGBOX_SHOWN; }).press(Up);
    until_menu_ended(road).check([] { return main_screen.commands.row == 2 && !menu_tutorial_running; }).play();
}

TEST(MenuModule, RequestsWithoutAScreenGoBackToTheField) {
    Road road;
    begin_new_game(road);
    until_back_in_field(raise_request(road, REQ_MEMBER_STASH));
    road.then([] {
        app_mode_request = ModeRequest{11};
        app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_MENU, *eng_context_get());
    });
    road.log("The menu has no screen for mode 5, request 11").until([] { return app_next_mode == MAIN_MODE_FIELD; });
    road.check([] { return fld_request_state == REQUEST_SERVED && app_current_mode == MAIN_MODE_MENU; }).play();
}

TEST(MenuModule, ARefusedHandBackIsAskedForAgainAndTheServiceRunsOnce) {
    Road road;
    open_main_menu(begin_new_game(road)).then([] {
        EngineContext& ctx = *eng_context_get();
        OrbSlot worn = save_record.characters[0].weapon_orbs[0];
        app_mode_request = REQ_MEMBER_STASH;
        ctx.module_switch_pending = true;
        for (int frame = 0; frame < 3; frame++) menu_frame(ctx);
        EXPECT_EQ(app_next_mode, MAIN_MODE_MENU);
        EXPECT_EQ(std::bit_cast<MemberStash>(save_record.stash).weapon_orbs[0], worn);
        ctx.module_switch_pending = false;
    });
    until_back_in_field(road).play();
}

TEST(MenuModule, OpenedByTheWorldMapItGoesBackThere) {
    Road road;
    open_main_menu(begin_new_game(road)).then([] {
        app_next_mode = MAIN_MODE_WORLD_MAP;
        wm_in_menu = true;
        wm_module = {.frame = [](EngineContext& ctx) { eng_request_quit(ctx); }};
    });
    road.press(Cancel).until([] { return main_screen.slide > 60; }).ends().play();
}

TEST(MenuModule, ASlowMachineStillMakesSixtyStepsASecond) {
    for (int frames_a_second : {50, 40, 31}) {
        Road road(GRAPHICS_MODE_LOW);
        Shared<double> steps_a_second;
        open_main_menu(begin_new_game(road)).then([&] {
            EngineContext& ctx = *eng_context_get();
            Ticks start = clock_ticks();
            double steps_before = ctx.frames_counted;
            for (int frame = 1; frame <= 2 * frames_a_second; frame++) {
                menu_frame(ctx);
                ctx.frames_counted += 1;
                clock_wait_until(start + frame * TICKS_PER_SECOND / frames_a_second);
            }
            *steps_a_second = (ctx.frames_counted - steps_before) / 2;
        });
        road.play();
        EXPECT_NEAR(*steps_a_second, 60, 1) << frames_a_second;
    }
}

TEST(QuitDialog, NoIsChosenAtFirstAndTheGameGoesOnAsItWas) {
    Road road;
    Shared<int> viewport_height;
    begin_new_game(road).then([&] { *viewport_height = eng_context_get()->viewport_height; });
    road.ctrl_q().frames(3).picture("quit-dialog-field").press(Cancel).frames(3);
    road.check([] { return eng_context_get()->quit_requested.load(); }).press(Confirm).frames(3).then([&] {
        EXPECT_FALSE(eng_context_get()->quit_requested || eng_context_get()->quit);
        EXPECT_EQ(eng_context_get()->viewport_height, *viewport_height);
    });
    road.play();
}

// While a name is entered, the controls know only the keypad.
TEST(QuitDialog, TheKeyboardsOwnKeysAnswerItWhateverTheControls) {
    constexpr uint8_t KEY_ESCAPE = 0x01, KEY_ENTER = 0x1C, KEY_LEFT = 0xCB, KEY_RIGHT = 0xCD;
    auto asked = [] { return eng_context_get()->quit_requested.load(); };
    Road road;
    raise_request(begin_new_game(road), REQ_NAME_ENTRY);
    road.until([] { return name_entry_screen.visit.phase == FadePhase::Running; });
    road.ctrl_q().hold(Enter, 5).check(asked);  // it was down before the question was seen
    road.key(KEY_LEFT).key(KEY_ESCAPE).frames(3).check([=] { return !asked(); });
    road.ctrl_q().frames(3).key(KEY_LEFT).key(KEY_RIGHT).key(KEY_ENTER).frames(3).check([=] { return !asked(); });
    road.ctrl_q().frames(3).key(KEY_RIGHT).key(KEY_ENTER).ends().play();
}

TEST(QuitDialog, ANameTakesNoneOfTheKeysThatAskAndAnswerIt) {
    constexpr uint8_t KEY_Q = 0x10, KEY_CONTROL = 0x1D, KEY_A = 0x1E;
    Road road;
    raise_request(begin_new_game(road), REQ_NAME_ENTRY);
    road.until([] { return name_entry_screen.visit.phase == FadePhase::Running; });
    road.then([] { keyboard_feed(KEY_CONTROL, true); }).key(KEY_Q).ctrl_q().frames(3);
    road.then([] { keyboard_feed(KEY_CONTROL, false); }).key(KEY_A).hold(Confirm, 3).frames(3).then([] {
        EXPECT_FALSE(eng_context_get()->quit_requested);
        EXPECT_EQ(name_entry_screen.name.glyphs.size(), std::size("Maren") - 1);
    });
    road.key(KEY_A).check([] { return name_entry_screen.name.glyphs.size() == std::size("Marena") - 1; }).play();
}

TEST(QuitDialog, ClosingTheWindowEndsItAlsoWhileMinimised) {
    Road road;
    to_start_choice(road).ctrl_q().frames(3).then([] {
        window_post({WM_SIZE, SIZE_MINIMIZED});
        window_post({WM_CLOSE});
    });
    road.ends().play();
}

}  // namespace
