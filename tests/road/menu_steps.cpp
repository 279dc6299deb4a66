#include "tests/road/menu_steps.h"

#include "field/globals.h"
#include "field/request.h"
#include "menu/main_menu.h"
#include "sound/sound.h"
#include "ui/message_box.h"

namespace {

std::vector<int> sounds;

}  // namespace

Road& to_start_choice(Road& road) {
    return road.to_title().until([] { return menu_running && save_screen.fade == FadePhase::Running; });
}

Road& begin_new_game(Road& road) { return until_back_in_field(to_start_choice(road).press(Up).press(Confirm)); }

Road& continue_game(Road& road, int slot) {
    to_start_choice(road).press(Confirm).press(Confirm);
    until_stage(road, SaveStage::Slots).check([] { return save_screen.slots.list_row() == 0; });
    return until_back_in_field(road.press(Down, slot).press(Confirm));
}

Road& raise_request(Road& road, ModeRequest request, int argument) {
    return road.then([=] { fld_request_raise(request, argument); }).log("START OF MENU SYSTEM!!!\n");
}

Road& open_main_menu(Road& road) {
    return until_main_screen(road.press(Menu).log("START OF MENU SYSTEM!!!\n").frames(2));
}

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

Road& until_menu_ended(Road& road) { return road.log("END OF MENU SYSTEM!!!\n"); }

Road& until_back_in_field(Road& road) {
    until_menu_ended(road).mode(MAIN_MODE_FIELD).until([] { return fld.fade.type == FADE_IN; });
    return road.until([] { return fld.fade.type == FADE_NONE; });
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
