// The sound effects with which all menus answer.
#pragma once

enum MenuSound : int {
    MENU_SOUND_CURSOR = 1,
    MENU_SOUND_CHECKED = 2,
    MENU_SOUND_REFUSE = 3,
    MENU_SOUND_CANCEL = 4,
    MENU_SOUND_ACCEPTED = 208,
    MENU_SOUND_FORMATION = 451,
};
