// Steps for playing a battle.
#pragma once

#include "battle/menu/windows.h"
#include "battle/rules/phases.h"
#include "field/request.h"
#include "tests/road/road.h"
#include "tests/support/png.h"

// Saves eight frames, so many apart, as one picture of two rows.
inline Road& film(Road& road, const std::string& name, int interval) {
    constexpr int ACROSS = 4, DOWN = 2;
    const auto strip = std::make_shared<std::vector<uint16_t>>();
    for (int shot = 0; shot < ACROSS * DOWN; shot++) {
        road.frames(interval - 1).look([=](const Picture& frame) {
            const int width = ACROSS * frame.width;
            strip->resize(width * DOWN * frame.height);
            for (int y = 0; y < frame.height; y++)
                std::copy_n(&frame.pixels[y * frame.width], frame.width,
                            &(*strip)[(shot / ACROSS * frame.height + y) * width + shot % ACROSS * frame.width]);
            if (shot == ACROSS * DOWN - 1) save_picture(name, width, DOWN * frame.height, *strip);
        });
    }
    return road;
}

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
