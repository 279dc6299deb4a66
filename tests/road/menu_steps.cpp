#include "tests/road/menu_steps.h"

#include "menu/dialogs.h"
#include "menu/main_menu.h"
#include "sound/sound.h"

namespace {

std::vector<int> sounds;

Road& until_field_runs(Road& road) {
    return road.until([] { return app_next_mode == MAIN_MODE_FIELD && !menu_running; }).frames(40);
}

}  // namespace

Road& to_start_choice(Road& road) {
    return road.to_title().until([] { return menu_running && save_screen.fade == FadePhase::Running; });
}

Road& begin_new_game(Road& road) { return until_field_runs(to_start_choice(road).press(Up).press(Confirm)); }

Road& continue_game(Road& road, int slot) {
    to_start_choice(road).press(Confirm).press(Confirm);
    until_stage(road, SaveStage::Slots).check([] { return save_screen.slots.list_row() == 0; });
    return until_field_runs(road.press(Down, slot).press(Confirm));
}

Road& raise_request(Road& road, ModeRequest request, int argument) {
    road.then([=] {
        app_mode_request = request;
        app_mode_request_arg = static_cast<int16_t>(argument);
        fld_request_state = REQUEST_RAISED;
        app_next_mode = MAIN_MODE_MENU;
    });
    return road.log("START OF MENU SYSTEM!!!\n");
}

Road& open_main_menu(Road& road) { return until_main_screen(raise_request(road, REQ_MAIN_MENU).frames(2)); }

Road& choose_command(Road& road, MenuCommand command) {
    return road.press_until(Down, [=] { return main_screen.commands.row == command; }).press(Confirm);
}

Road& until_screen_open(Road& road) {
    return road.until([] { return menu_command_state() == COMMAND_COLLAPSED; });
}

Road& until_main_screen(Road& road) {
    return road.until([] {
        return menu_running && menu_command_state() == COMMAND_LIST && main_screen.slide_state == SlideState::Still;
    });
}

Road& until_back_in_field(Road& road) {
    return until_field_runs(road.until([] { return !menu_running; }));
}

Road& until_stage(Road& road, SaveStage stage) {
    return road.until([=] {
        return save_screen.stage == stage && save_screen.slots.scroll_state == LIST_STILL &&
               menu_msgbox_state() == MSGBOX_IDLE;
    });
}

Road& expect_sounds(Road& road, std::vector<int> effects, std::source_location where) {
    return road.then([=] {
        testing::ScopedTrace trace(where.file_name(), where.line(), "");
        EXPECT_EQ(std::exchange(sounds, {}), effects);
    });
}

Road& forget_sounds(Road& road) {
    return road.then([] {
        sounds.clear();
        snd_effect_listen([](int effect) { sounds.push_back(effect); });
    });
}

std::string picture_name(const std::string& name, GraphicsMode mode) {
    return name + (mode == GRAPHICS_MODE_HIGH ? "-hi" : "-lo");
}
