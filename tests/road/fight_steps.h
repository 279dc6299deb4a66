// Steps for playing a battle.
#pragma once

#include "battle/menu/windows.h"
#include "battle/rules/phases.h"
#include "field/request.h"
#include "tests/road/road.h"

// As a room's script would.
inline Road& request_fight(Road& road, int battle) {
    return road.then([=] { fld_request_raise(REQ_BATTLE, battle); });
}

// From the request for a battle until everybody stands and the gauges run.
inline Road& until_fight_begins(Road& road) { return road.log("[BATTLE] Begin main battle loop"); }

inline Road& until_somebodys_turn(Road& road) {
    return road.until([] { return btlmenu_window_selector == BMWIN_COMMAND && bmenu_is_open(BMWIN_COMMAND); });
}

// Confirms whatever is offered, through the rewards too, until the field or the world map is next.
inline Road& fight_on_by_blows(Road& road) {
    const auto over = [] { return app_next_mode == MAIN_MODE_FIELD || app_next_mode == MAIN_MODE_WORLD_MAP; };
    return road.patience(20000).press_until(Confirm, over).patience(3600);
}

inline Road& win_by_blows(Road& road) { return fight_on_by_blows(until_fight_begins(road)); }
