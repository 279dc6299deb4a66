// What the battle shares with the code below it.
#pragma once

#include <array>
#include <cstdint>

#include "platform/bytes.h"

inline uint16_t btl_battle_id = 0;
inline uint16_t btl_flags = 0;  // the options of the battle that is about to begin

inline void app_clear_battle_request() { btl_battle_id = btl_flags = 0; }

// What follows an enemy's name.
struct EnemyTextData {
    uint8_t suffix_letter = 0xFF;  // tells enemies of one name apart; 0xFF: none
    bool in_back_row = false;
    bool show_values = false;  // its HP, once it has been studied
    std::array<uint16_t, 2> values{};
};

// How the text store reads the battle's records, which lie above it. Rows and slots are in range when it asks; an
// empty hook gives no text.
struct BattleTextHooks {
    int (*party_character)(int row) = nullptr;   // the character id in row 0-2
    ByteView (*enemy_name)(int slot) = nullptr;  // slots 0-5
    EnemyTextData (*enemy_text_data)(int slot) = nullptr;
    ByteView (*attack_name)(int index) = nullptr;  // of the scene's attacks 0-31
};
inline BattleTextHooks btl_text_hooks;

// What the party's equipment does to random battles.
constexpr uint8_t HALVES_SPECIAL_CHANCES = 0x80;
struct PartyRates {
    uint8_t encounter = 16;   // 16: as often as usual
    uint8_t preemptive = 16;  // the chance of a first strike in 256ths, with HALVES_SPECIAL_CHANCES
    uint8_t money = 16;       // in sixteenths
    uint8_t special = 0;      // divides the rarity of the world map's special encounters; 0: there are none
};
inline PartyRates btl_party_rates;
