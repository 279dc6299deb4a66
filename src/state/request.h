// The one request that a field or world-map script has raised: for a battle, a menu, another map, a movie.
#pragma once

#include <cstdint>

#include "platform/bytes.h"

enum ModeRequest : uint8_t {
    REQ_NONE = 0,
    REQ_MAP_JUMP = 1,
    REQ_BATTLE = 2,
    REQ_MOVIE_OPEN = 3,
    REQ_MOVIE_PLAY = 4,
    REQ_ENDING = 5,
    REQ_NAME_ENTRY = 6,
    REQ_FORMATION = 7,
    REQ_SHOP = 8,
    REQ_MAIN_MENU = 9,
    REQ_ENDING_MOVIE = 10,  // MAIN acts on it, the field doesn't
    REQ_MINIGAME = 12,
    REQ_SAVE = 14,
    REQ_ORBS_STASH_ALL = 15,
    REQ_ORBS_RETURN_ALL = 16,
    REQ_MEMBER_UNEQUIP = 17,
    REQ_MEMBER_STASH = 18,
    REQ_MEMBER_RESTORE = 19,
    REQ_MOVIE_CLOSE = 20,
    REQ_SCALE_HP = 21,
    REQ_ORB_SET_CHECK = 22,
    REQ_ORB_SET_EXCHANGE = 23,
    REQ_LEVELS_TO_VARS = 24,
    REQ_FIELD_RELOAD = 25,
    REQ_GAME_OVER = 26,
};

enum RequestState : int16_t { REQUEST_RAISED, REQUEST_BEING_SERVED, REQUEST_SERVED };

inline ModeRequest app_mode_request = REQ_NONE;
inline int16_t app_mode_request_arg = 0;  // a battle, a map, a shop, a character
inline RequestState fld_request_state = REQUEST_RAISED;

// The script that the main menu plays when a field opens it as a tutorial; empty means none.
inline Bytes menu_tutorial_script;
