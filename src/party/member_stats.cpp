// A party member's final numbers. Orbs have no effect on them yet, nor on the party's rates.
#include "party/member_stats.h"

#include <algorithm>

#include "state/battle_words.h"
#include "state/party_battle_record.h"

namespace {
constexpr int LEAST_MAXIMUM = 10;
}

void btl_member_stats_recompute(int row) {
    CharacterRecord* character = save_party_member(row);
    if (!character) return;
    PartyBattleRecord& record = party_battle_records[row];
    character->max_hp = record.max_hp = std::clamp<int>(record.max_hp, LEAST_MAXIMUM, MOST_HP);
    character->max_mp = record.max_mp = std::clamp<int>(record.max_mp, LEAST_MAXIMUM, MOST_MP);
    character->hp = record.hp = std::min(record.hp, record.max_hp);
    character->mp = record.mp = std::min(record.mp, record.max_mp);
}

void btl_party_rates_compute() { btl_party_rates = {}; }
