// What the world map keeps in the saved game's script variables, and what it reads there of the story and the party.
#pragma once

#include <array>

#include "state/save_vars.h"
#include "state/world_words.h"
#include "world/entities/pool.h"

constexpr SaveVar<uint8_t> VAR_WM_LURE_VALUE = 0xF9C;

// How the map was entered, and later how it is left.
struct WmHandover {
    int kind = WM_FROM_FIELD;  // on leaving: WmExitKind
    int argument = 0;          // the entry
    uint32_t battle_word = 0;
    bool countdown = false;
};
inline WmHandover wm_handover;

enum WmExitKind { EXIT_TO_FIELD, EXIT_TO_BATTLE, EXIT_TO_ENDING };

// Character ids plus 32, for the script; 0 is nobody.
struct PartyChanges {
    std::array<int, 2> joined{}, left{};
};
inline PartyChanges wm_party_changes;

// At a set-up. The second follows when the script has made the entities.
void wm_state_restore(const WorldMapEntry& entry);
void wm_state_restore_vehicle();
void wm_position_restore(WmEntity& entity);

void wm_state_store();
void wm_state_store_out();  // also writes MAIN's words

void wm_exit_set(int entry);  // an entry without a row is only handed on
void wm_exit_flags_set(uint32_t battle_word);
void wm_countdown_start(int seconds);
void wm_location_name_store(int text);

MapKind wm_saved_map_kind();
int wm_story_variant();  // 0 to 8: the main world's model list
bool wm_story_mid();

int wm_party_model();
void wm_party_model_update();  // after the party may have changed
