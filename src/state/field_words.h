// The field's words that other modules read or write too.
#pragma once

#include <array>
#include <cstdint>

// Where somebody stands on a map, in whole units.
struct FieldPlace {
    int16_t x = 0, y = 0;
    int16_t triangle = 0;  // of the walk mesh
    uint8_t direction = 0;
};

// The running field's settings.
struct FieldGlobals {
    FieldPlace saved_place;  // where the player enters the next map, or stood before a battle
    int16_t prev_map_id = 0;
    bool battle_no_game_over = false;
    uint16_t battle_options = 0;
    int32_t battle_music = 0;
};
inline FieldGlobals fld_globals;

// The buttons as scripts and dialogue windows see them. The two sets are kept equal.
struct PadWords {
    uint32_t current = 0, previous = 0, pressed = 0, released = 0;
};
inline std::array<PadWords, 2> fld_pads;

inline int16_t fld_current_map_id = 0;
inline int16_t fld_next_map_id = 0;

enum : uint8_t { ENCOUNTER_COUNTDOWN = 2, ENCOUNTER_PREEMPTIVE = 4 };

struct EncounterState {
    uint8_t cursor = 0;  // these two travel with the saved location
    uint8_t offset = 0;
    uint8_t step_phase = 0;
    uint16_t danger = 0;
    bool random_battle = false;  // the battle under way wasn't asked for by a script
    uint8_t battle_state = 0;    // ENCOUNTER_*: joins the next battle's options
};
inline EncounterState fld_encounter;
inline uint8_t fld_encounters_off = 0;  // the world map heeds it too

inline bool fld_party_changed = false;  // MAIN recomputes the party before the next menu or battle
inline bool fld_keep_music = false;     // a battle starts without its own music

inline std::array<int16_t, 2> fld_event_words{};
inline void app_reset_field_words() { fld_event_words = {}; }
