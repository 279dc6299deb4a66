// The words by which the modules hand the game to each other. Between any two of them runs MAIN, which reads these.
#pragma once

#include <cstdint>

#include "engine/main_loop.h"

enum MainMode : int16_t {
    MAIN_MODE_NONE = 0,
    MAIN_MODE_FIELD = 1,
    MAIN_MODE_BATTLE = 2,
    MAIN_MODE_WORLD_MAP = 3,
    MAIN_MODE_MENU = 5,
    MAIN_MODE_BIKE = 6,
    MAIN_MODE_ZANDREL = 7,
    MAIN_MODE_SNOWBOARD = 8,
    MAIN_MODE_CONDOR = 9,
    MAIN_MODE_SUBMARINE = 10,
    MAIN_MODE_COASTER = 11,
    MAIN_MODE_FIELD_MENU_OP = 13,
    MAIN_MODE_SNOWBOARD_ALT = 14,
    MAIN_MODE_FIELD_RETURN = 16,
    MAIN_MODE_MENU_DIRECT = 17,
    MAIN_MODE_QUIT = 19,
    MAIN_MODE_TITLE = 20,
    MAIN_MODE_CONTINUE = 21,
    MAIN_MODE_NEW_GAME = 22,
    MAIN_MODE_SWIRL = 23,
    MAIN_MODE_ENDING_MOVIE = 25,
    MAIN_MODE_GAME_OVER = 26,
    MAIN_MODE_OPENING_CREDITS = 27,
    MAIN_MODE_ENDING_CREDITS = 28,
};

inline MainMode app_next_mode = MAIN_MODE_NONE;     // what MAIN sets up next
inline MainMode app_current_mode = MAIN_MODE_NONE;  // where the game came from
inline int16_t app_transition_code = 0;             // hand-over between field, battle and menu

constexpr int16_t TRANSITION_BATTLE_MENU = 2;      // the battle runs its menu
constexpr int16_t TRANSITION_REWARDS = 4;          // the menu runs the rewards screen
inline MainMode btl_return_mode = MAIN_MODE_NONE;  // where the game goes after that screen

// MAIN's callbacks, set at start-up: a module that is done requests them.
inline ModuleCallbacks app_main_module;

// Hands the game back to MAIN from a module's frame.
inline void app_leave_module(MainMode from, MainMode to, EngineContext& ctx) {
    app_current_mode = from;
    app_next_mode = to;
    eng_request_module(app_main_module, ctx);
}
