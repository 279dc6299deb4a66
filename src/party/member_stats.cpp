#include "party/member_stats.h"

#include <algorithm>

#include "party/party.h"
#include "party/stat_work.h"
#include "state/battle_commands.h"
#include "state/battle_words.h"
#include "state/save_vars.h"

namespace {

constexpr int LEAST_MAXIMUM = 10;
constexpr int MOST_OF_A_STAT = 255;
constexpr int USUAL_RATE = 16, MOST_RATE = 32, LEAST_ENCOUNTER_RATE = 2;

// Only that of the member recomputed last counts, so the mastered orb does this much only in the last row.
bool first_strike_max = false;

void stat_work_begin(StatWork& work) {
    PartyBattleRecord& record = work.record;
    record.abilities.fill(EMPTY_ABILITY);
    record.commands.fill({.id = NO_ABILITY, .unplaced = 1});
    record.support_reactions = {};
    record.orb_flags = 0;
    cmd_work_add(work, COMMAND_ATTACK);
    cmd_work_add(work, COMMAND_ITEM);
}

int raised(const StatWork& work, int which, int value) {
    return value + value * std::min(work.percent[which], 100) / 100;
}

int as_stat(int value) { return std::clamp(value, 0, MOST_OF_A_STAT); }

void stat_work_finish(const StatWork& work, int row) {
    PartyBattleRecord& record = work.record;
    auto& stats = record.stats;
    for (int stat = 0; stat < STAT_COUNT; stat++)
        stats[stat] = as_stat(raised(work, stat, stats[stat]) + work.flat[stat]);
    record.max_hp = std::clamp(raised(work, PERCENT_MAX_HP, record.max_hp), 0, MOST_HP);
    record.max_mp = std::clamp(raised(work, PERCENT_MAX_MP, record.max_mp), 0, MOST_MP);
    record.exp_rate = std::min(work.percent[PERCENT_EXPERIENCE], MOST_RATE);
    record.cover_chance = std::min(work.percent[PERCENT_COVER], UINT8_MAX);

    record.attack =
        as_stat(raised(work, PERCENT_ATTACK, party_equip_byte(row, EQUIP_WEAPON_ATTACK)) + stats[STAT_STRENGTH]);
    record.defence =
        as_stat(raised(work, PERCENT_DEFENCE, party_equip_byte(row, EQUIP_ARMOUR_DEFENCE)) + stats[STAT_VITALITY]);
    record.magic_attack = stats[STAT_MAGIC];
    record.magic_defence = stats[STAT_SPIRIT];  // the armour's own is shown in the menus, but does nothing
}

void stat_work_rates_store(const StatWork& work) {
    PartyBattleRecord& record = work.record;
    record.money_rate = std::min(work.rates[RATE_MONEY], MOST_RATE);
    record.special_rate = std::min(work.rates[RATE_SPECIAL], MOST_RATE);
    record.encounter_raise = std::min(work.rates[RATE_MORE_BATTLES], UINT8_MAX);
    record.first_strike = std::min(work.rates[RATE_FIRST_STRIKE], UINT8_MAX);
    record.encounter_lower = std::min(work.encounter_lower, UINT8_MAX);
    first_strike_max = work.first_strike_max;
}

void raise_strengthened_costs(PartyBattleRecord& record) {
    for (PartyAbility& ability : std::span(record.abilities).first(FIRST_SKILL))
        if (int strength = support_strength(ability.flags))
            ability.cost = std::min(ability.cost + ability.cost * strength / 10 + 1, UINT8_MAX);
}

void settle_maxima(PartyBattleRecord& record, CharacterRecord& character) {
    if (record.orb_flags & ORB_FLAG_SWAP) std::swap(record.max_hp, record.max_mp);
    character.max_hp = record.max_hp = std::max<int>(record.max_hp, LEAST_MAXIMUM);
    character.max_mp = record.max_mp = std::max<int>(record.max_mp, LEAST_MAXIMUM);
    character.hp = record.hp = std::min(record.hp, record.max_hp);
    character.mp = record.mp = std::min(record.mp, record.max_mp);
}

}  // namespace

void btl_member_stats_recompute(int row) {
    CharacterRecord* character = save_party_member(row);
    if (!character) return;
    PartyBattleRecord& record = party_battle_records[row];
    StatWork work{record};
    auto for_each_orb = [&](void (*step)(StatWork&, OrbSlot)) {
        for (OrbSlot word : character->weapon_orbs) step(work, word);
        for (OrbSlot word : character->armour_orbs) step(work, word);
    };

    stat_work_begin(work);
    for_each_orb(btl_orb_apply);
    orb_pairs_link(work, *party_weapon_slot_kinds(row), character->weapon_orbs, OrbSide::Weapon);
    orb_pairs_link(work, *party_armour_slot_kinds(row), character->armour_orbs, OrbSide::Armour);
    cmd_list_build(work);
    stat_work_finish(work, row);
    stat_work_rates_store(work);
    for_each_orb(orb_boost_after);
    ability_magic_order(record);
    raise_strengthened_costs(record);
    settle_maxima(record, *character);
}

void btl_party_rates_compute() {
    int money = USUAL_RATE, encounter = USUAL_RATE, special = 0, first_strike = USUAL_RATE;
    uint8_t flags = save_var(VAR_BATTLE_FLAGS) & ~BATTLE_FLAG_LORE_WORN;
    for (int row = 0; row < PARTY_ROWS; row++) {
        const PartyBattleRecord* record = party_battle_record(row);
        if (!record) continue;
        money += record->money_rate;
        encounter += record->encounter_raise - record->encounter_lower;
        special += record->special_rate;
        first_strike += record->first_strike;
        if (record->orb_flags & ORB_FLAG_LORE) flags |= BATTLE_FLAG_LORE_WORN;
    }
    save_var_set(VAR_BATTLE_FLAGS, flags);

    PartyRates& rates = btl_party_rates;
    rates.money = std::min(money, MOST_RATE);
    rates.encounter = encounter < 0 ? LEAST_ENCOUNTER_RATE : std::min(encounter, MOST_RATE);
    rates.special = std::min(special, MOST_RATE);
    rates.preemptive = std::min(first_strike, MOST_FIRST_STRIKE) | (first_strike_max ? HALVES_SPECIAL_CHANCES : 0);
}
