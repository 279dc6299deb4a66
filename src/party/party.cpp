#include "party/party.h"

#include <algorithm>
#include <numeric>

#include "party/limits.h"
#include "party/member_stats.h"
#include "state/kernel.h"
#include "state/save_vars.h"

namespace {

constexpr int ACCESSORY_OF_REGENERATION = 27, REGENERATION_HP = 3;
constexpr uint8_t MIDDLE_SPEED = 128;
constexpr uint16_t NEW_GAME_OPTIONS = 65;
constexpr WindowColours NEW_GAME_WINDOWS = {{{0, 0x58, 0xB0}, {0, 0, 0x50}, {0, 0, 0x80}, {0, 0, 0x20}}};

int16_t changed_points(int points, int64_t change, int maximum) {
    int ceiling = change < 0 ? points : maximum;
    return static_cast<int16_t>(std::max<int64_t>(std::min<int64_t>(points + change, ceiling), 0));
}

void change_hp(int row, int64_t change) {
    if (PartyBattleRecord* record = party_battle_record(row))
        save_party_member(row)->hp = record->hp = changed_points(record->hp, change, record->max_hp);
}

void change_mp(int row, int64_t change) {
    if (PartyBattleRecord* record = party_battle_record(row))
        save_party_member(row)->mp = record->mp = changed_points(record->mp, change, record->max_mp);
}

}  // namespace

GameText party_char_name(int id) {
    GameText name;
    if (const CharacterRecord* character = save_character(id))
        name.assign(character->name.begin(), std::ranges::find(character->name, TEXT_END));
    name.push_back(TEXT_END);
    return name;
}

std::vector<int> party_available_characters() {
    std::vector<int> available;
    for (int index = 0; index < CHARACTER_COUNT; index++)
        if (save_record.available_mask >> index & 1) available.push_back(index);
    return available;
}

int party_char0_level() { return save_record.characters[0].level; }

const OrbSlotKinds* party_weapon_slot_kinds(int row) {
    const CharacterRecord* character = save_party_member(row);
    return character ? &kernel_weapon(character->weapon).slot_kinds : nullptr;
}

const OrbSlotKinds* party_armour_slot_kinds(int row) {
    const CharacterRecord* character = save_party_member(row);
    return character ? &kernel_armour(character->armour).slot_kinds : nullptr;
}

void party_hp_add(int row, int amount) { change_hp(row, amount); }
void party_hp_sub(int row, int amount) { change_hp(row, -int64_t{amount}); }
void party_mp_add(int row, int amount) { change_mp(row, amount); }
void party_mp_sub(int row, int amount) { change_mp(row, -int64_t{amount}); }

void party_regen_step() {
    for (int row = 0; row < PARTY_ROWS; row++) {
        const CharacterRecord* character = save_party_member(row);
        if (!character || character->accessory != ACCESSORY_OF_REGENERATION) continue;
        party_hp_add(row, REGENERATION_HP);
        const PartyBattleRecord& record = party_battle_records[row];
        if (record.hp != record.max_hp) party_hp_sub(row, record.hp & 1);
    }
}

void party_scale_hp() {
    auto factors = save_var(VAR_HP_FACTORS);
    for (size_t index = 0; index < factors.size(); index++) {
        int16_t& hp = save_record.characters[index].hp;
        hp = static_cast<int16_t>(std::max(uint32_t{static_cast<uint16_t>(hp)} * factors[index] / 0xFFFF, 1u));
    }
}

void party_levels_to_vars() {
    constexpr std::array LISTED = {0, 1, 2, 4, 5, 6, 7, 8};
    std::span<uint8_t> levels = save_var_bytes(VAR_PARTY_LEVELS);
    for (size_t place = 0; place < LISTED.size(); place++)
        if (save_record.available_mask >> LISTED[place] & 1)
            levels[place] = save_record.characters[LISTED[place]].level;
}

uint32_t party_money_get() { return save_record.money; }

void party_money_add(uint32_t amount) { save_record.money += std::min(amount, UINT32_MAX - save_record.money); }

uint32_t party_money_sub(uint32_t amount) {
    uint32_t taken = std::min(amount, save_record.money);
    save_record.money -= taken;
    return taken;
}

void party_recompute_all() {
    party_limits_rebuild();
    for (int row = 0; row < PARTY_ROWS; row++) {
        if (!save_party_member(row)) continue;
        party_member_recompute(row);
        btl_member_stats_recompute(row);
        btl_party_rates_compute();
    }
}

Party party_in_line(Party party, const Party& model) {
    const Party before = party;
    for (uint8_t& id : party)
        if (!std::ranges::count(model, id)) id = NO_CHARACTER;
    for (uint8_t id : model) {
        auto place = std::ranges::find(party, NO_CHARACTER);
        if (!std::ranges::count(before, id) && place != party.end()) *place = id;
    }
    return party;
}

void party_changed() {
    save_var_set(VAR_FIELD_PARTY, party_in_line(save_var(VAR_FIELD_PARTY), save_record.party));
    party_recompute_all();
}

void party_new_game_setup() {
    save_record.window_colours = NEW_GAME_WINDOWS;
    save_record.battle_speed = save_record.battle_message_speed = save_record.field_message_speed = MIDDLE_SPEED;
    save_record.options = NEW_GAME_OPTIONS;
    std::iota(save_record.button_order.begin(), save_record.button_order.end(), 0);
}
