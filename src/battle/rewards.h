// What a won battle hands out, beyond the calls in service.h.
#pragma once

#include "battle/service.h"

// Half the experience won for each character whose id is a bit of `mask`.
void lvl_reserve_exp_share(uint32_t mask);

// The part of an enemy's record that says what it carries.
struct EnemyItems {
    std::array<uint8_t, 4> rates;  // bits 6-7: how it is won; bits 0-5: the chance
    std::array<uint16_t, 4> ids;
};

// `kind` is bits 6-7 of a rate where they stand; `scale` is in 256ths of the usual chance.
constexpr int ENEMY_ITEM_DROPPED = 0x00, ENEMY_ITEM_STOLEN = 0x80;
constexpr uint16_t NO_ENEMY_ITEM = 0xFFFF;
uint16_t btl_enemy_item_pick(const EnemyItems& items, int kind, bool always, int scale);
