// What MAIN and the world map tell each other.
#pragma once

#include <cstdint>

#include "engine/context.h"

enum WorldMapEntryKind : int32_t { WM_FROM_FIELD, WM_FROM_BATTLE, WM_FROM_LOADED_GAME };

struct WorldMapEntry {
    WorldMapEntryKind kind = WM_FROM_FIELD;
    int32_t location = 0;  // the id of the map that led there
};
inline WorldMapEntry wm_entry;

enum : uint32_t {
    WM_BATTLE_ID = 0x3FF,
    WM_BATTLE_COUNTDOWN = 1u << 29,
    WM_BATTLE_ENDS_IN_FIELD = 1u << 30,  // afterwards the game goes on in the map that the world map has chosen
    WM_BATTLE_PREEMPTIVE = 1u << 31,
};

// The world map opens the menu without MAIN. While it has, the menu hands the game back to these callbacks.
inline bool wm_in_menu = false;
inline ModuleCallbacks wm_module;
inline ModuleCallbacks wm_menu_module;  // MAIN sets both
