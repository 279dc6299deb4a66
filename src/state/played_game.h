// What lasts as long as one played game and isn't saved with it.
//
// Where does a new global belong? What a visit to a module needs is that module's own, renewed as the visit begins.
// What the player finds again after loading is in save_record. What lies between the two is here: New Game and Continue
// begin with `played_game = {}`, so that nothing of the game before is left.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "state/battle_rows.h"

// Where somebody stands on a map, in whole units.
struct FieldPlace {
    int16_t x = 0, y = 0;
    int16_t triangle = 0;  // of the walk mesh
    uint8_t direction = 0;

    bool operator==(const FieldPlace&) const = default;
};

enum : uint8_t { ENCOUNTER_COUNTDOWN = 2, ENCOUNTER_PREEMPTIVE = 4 };

struct EncounterState {
    uint8_t cursor = 0;  // these two travel with the saved location
    uint8_t offset = 0;
    uint8_t step_phase = 0;
    uint16_t danger = 0;
    bool random_battle = false;  // the battle under way wasn't asked for by a script
    uint8_t battle_state = 0;    // ENCOUNTER_*: joins the next battle's options

    bool operator==(const EncounterState&) const = default;
};

using EnemyHp = std::array<uint32_t, ENEMY_SLOT_COUNT>;

struct PlayedGame {
    FieldPlace place;  // where the player enters the next map, or stood before a battle
    int16_t previous_map = 0;
    std::optional<int> scripts_map;  // whose scripts and people the field still holds
    EncounterState encounter;
    uint8_t encounters_off = 0;  // the world map heeds it too
    int room_music = 0;          // of the last room that had any: after a battle it goes on
    uint8_t movie_camera = 0;    // 1: a movie doesn't move the camera

    // The next battle's
    uint16_t battle_options = 0;
    bool battle_no_game_over = false;
    int32_t battle_music = 0;
    bool keep_music = false;    // it starts without its own music
    uint32_t world_battle = 0;  // WM_BATTLE_*: the one that the world map has chosen

    std::array<std::optional<EnemyHp>, 4> kept_hp;  // of enemies that keep their wounds from one fight to the next

    bool operator==(const PlayedGame&) const = default;
};
inline PlayedGame played_game;
