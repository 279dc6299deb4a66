// Steps for playing in the sample's rooms.
#pragma once

#include "field/globals.h"
#include "field/service.h"
#include "menu/main_screen.h"
#include "menu/save_screens.h"
#include "sample/content/rooms/rooms.h"
#include "state/field_words.h"
#include "state/message_window.h"
#include "state/played_game.h"
#include "tests/road/road.h"

// Until the map runs and has faded in.
inline Road& arrive(Road& road, int map) {
    road.until(
        [=] { return fld_current_map_id == map && app_next_mode == MAIN_MODE_FIELD && fld.fade.type == FADE_IN; });
    return road.until([] { return fld.fade.type == FADE_NONE; });
}

// As the title does on "New Game".
inline Road& skip_to_new_game(Road& road) {
    return road.to_title().frames(2).then(
        [] { app_leave_module(MAIN_MODE_TITLE, MAIN_MODE_NEW_GAME, *eng_context_get()); });
}

inline Road& stands_at(Road& road, int x, int y, std::source_location where = std::source_location::current()) {
    return road.then([=] {
        FieldPlace place = fld_player_place();
        EXPECT_EQ(std::pair(+place.x, +place.y), std::pair(x, y)) << "line " << where.line();
    });
}

// Waits for a page of the window to be typed, saves the picture if it has a name, and turns the page.
inline Road& read_page(Road& road, const std::string& picture = "", int window = 0) {
    road.until([=] {
        MessageState state = MessageWindows[window].state;
        return state == MESSAGE_ENDED || state == MESSAGE_WAITS_FOR_PAGE;
    });
    if (!picture.empty()) road.picture(picture);
    return road.press(Confirm);
}

// Waits for a question, and chooses an answer, counted from 0.
inline Road& reply(Road& road, int answer, const std::string& picture = "") {
    road.until([] { return MessageWindows[0].state == MESSAGE_ENDED && MessageWindows[0].cursor_on; });
    if (answer > 0) road.press(Down, answer);
    return read_page(road, picture);
}

// The same with whoever stands ahead.
inline Road& talk(Road& road, int answer, const std::string& picture = "") {
    return reply(road.until([] { return !fld.control_lock; }).press(Confirm), answer, picture);
}

enum BerritsAnswer { GIFT, BELL, COMPANY, FIGHT, TO_THE_WOOD, NOTHING };
enum MosslingsAnswer { STAR, DOWN_THE_PATH, TO_THE_SQUARE, OUT_OF_THE_WOOD };

inline Road& walk_up_to_berrit(Road& road) {
    arrive(skip_to_new_game(road), sample::MAP_SQUARE);
    return road.hold(Up | Cancel, 10);
}

inline Road& talk_is_over(Road& road) {
    return road.until([] { return !fld.control_lock && !fld.menu_lock; });
}

inline auto save_stage_is(SaveStage stage) {
    return [=] { return save_screen.stage == stage; };
}

// Into the first slot of the first file, and back to the room.
inline Road& save_from_the_menu(Road& road, int map, const std::string& picture) {
    road.hold_until(Menu, [] { return app_next_mode == MAIN_MODE_MENU; }).log("START OF MENU SYSTEM");
    road.frames(2).until([] { return main_screen.slide_state == SlideState::Still; }).picture(picture);
    road.press_until(Down, [] { return main_screen.commands.row == MENU_COMMAND_SAVE; });
    road.press_until(Confirm, [] { return save_screen.saving() && save_screen.stage == SaveStage::Working; });
    road.until(save_stage_is(SaveStage::Slots));
    road.press_until(Cancel, [] { return app_next_mode == MAIN_MODE_FIELD; });
    return arrive(road, map);
}

inline Road& continue_from_the_title(Road& road, int map) {
    return arrive(road.to_title().press_until(Confirm, save_stage_is(SaveStage::Working)), map);
}
