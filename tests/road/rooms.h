// Steps for playing in the sample's rooms.
#pragma once

#include "field/globals.h"
#include "field/service.h"
#include "state/message_window.h"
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

// Talks to whoever stands ahead, and chooses an answer, counted from 0.
inline Road& talk(Road& road, int answer, const std::string& picture = "") {
    road.until([] { return !fld.control_lock; }).press(Confirm);
    road.until([] { return MessageWindows[0].state == MESSAGE_ENDED && MessageWindows[0].cursor_on; });
    if (answer > 0) road.press(Down, answer);
    return read_page(road, picture);
}
