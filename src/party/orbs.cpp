#include "party/orbs.h"

#include "party/inventory.h"
#include "party/rewards.h"
#include "state/kernel.h"
#include "state/party_battle_record.h"

namespace {

constexpr uint16_t NO_SUCH_LEVEL = 0xFFFF;
constexpr uint32_t AP_UNIT = 100;

constexpr std::array<OrbStatRow, 17> ORB_STAT_TABLE = {{
    {0, 0, 0, 0, 0, 0, 0, 0},
    {-2, -1, 2, 1, 0, 0, -5, 5},
    {-4, -2, 4, 2, 0, 0, -10, 10},
    {0, 0, 0, 0, 2, -2, 0, 0},
    {-1, -1, 1, 1, 0, 0, 0, 0},
    {1, 1, -1, -1, 0, 0, 0, 0},
    {0, 1, 0, 0, 0, 0, 0, 0},
    {0, 0, 0, 0, 0, 1, 0, 0},
    {0, 0, 0, 0, 0, -1, 0, 0},
    {0, 0, 0, 0, -2, 0, 0, 0},
    {0, 0, 0, 0, 2, 0, 0, 0},
    {-1, 0, 1, 0, 0, 0, -2, 2},
    {0, 0, 1, 0, 0, 0, -2, 2},
    {0, 0, 1, 1, 0, 0, -5, 5},
    {0, 0, 2, 2, 0, 0, -10, 10},
    {0, 0, 4, 4, 0, 0, -10, 15},
    {0, 0, 8, 8, 0, 0, -10, 20},
}};

// Answers a bit for each slot whose orb gained a level. A mastered orb leaves a young one in the inventory.
uint16_t grow(EquipmentOrbs& slots, int ap_growth, uint32_t ap) {
    uint32_t gain = ap * (ap_growth <= 3 ? ap_growth : 1);
    uint16_t levelled = 0;
    for (size_t index = 0; index < slots.size(); index++) {
        Orb before = orb_of(slots[index]);
        if (before.id == NO_ORB || before.id == ORB_ENEMY_SKILLS || before.ap == ORB_AP_MASTERED) continue;
        slots[index] = orb_slot(before.id, before.ap + gain);

        Orb after = orb_of(slots[index]);
        if (after.level <= before.level) continue;
        levelled |= 1 << index;
        if (after.level != after.level_max) continue;
        inv_orb_add_evict(orb_slot(after.id, 0));
        slots[index] = orb_slot(after.id, ORB_AP_MASTERED);
    }
    return levelled;
}

bool learns_skills(OrbSlot word) { return orb_slot_id(word) != NO_ORB && orb_of(word).kind == ORB_KIND_SKILLS; }

OrbDetailKind described_as(OrbDetail& detail, OrbDetailKind kind, int value, int amount) {
    detail.shown[0] = {value, amount};
    return kind;
}

// Lights the levels from `first` to `last`, counted from 1.
void list_data(OrbDetail& detail, const Orb& orb, int first, int last) {
    for (int level = 1; level <= ORB_TOP_LEVEL; level++)
        detail.shown[level - 1] = {orb.record.data[level - 1], level >= first && level <= last};
}

OrbDetailKind describe_bonus(OrbDetail& detail, const Orb& orb) {
    using enum OrbDetailKind;
    int subject = orb.record.data[0];
    switch (orb.sub_type) {
    case ORB_SUB_FLAG: return subject == ORB_GIVES_LORE || subject == ORB_GIVES_SWAP ? Flag : None;
    case ORB_SUB_AMOUNT:
        if (orb.id == ORB_COUNTER_BLOW) return Knack;
        return described_as(detail, Percentage, subject, orb.record.data[orb.level]);
    case ORB_SUB_LEVEL: return orb.id == ORB_LONG_REACH ? Knack : None;
    case ORB_SUB_BEST_AMOUNT: return described_as(detail, BestPercentage, subject, orb_best_data(orb, orb.level, 1, 0));
    default: return None;
    }
}

OrbDetailKind describe_rate(OrbDetail& detail, const Orb& orb) {
    using enum OrbDetailKind;
    int subject = orb.record.data[0];
    if (orb.sub_type == ORB_SUB_AMOUNT) return described_as(detail, Rate, subject, orb.level);
    if (orb.sub_type != ORB_SUB_BEST_AMOUNT) return None;
    return described_as(detail, BestRate, subject, orb_best_data(orb, orb.level, 1, 0));
}

OrbDetailKind describe_support(OrbDetail& detail, const Orb& orb) {
    using enum OrbDetailKind;
    struct Description {
        int sub_type, first, last;
        OrbDetailKind kind;
    };
    constexpr Description DESCRIPTIONS[] = {
        {ORB_SUB_LEVEL, ORB_SUPPORT_SPREAD, ORB_SUPPORT_SPREAD, Support},
        {ORB_SUB_LEVEL, ORB_SUPPORT_VOLLEY, ORB_SUPPORT_VOLLEY, Support},
        {ORB_SUB_LEVEL, ORB_SUPPORT_LAST_WORD, ORB_SUPPORT_LAST_WORD, OtherSupport},
        {ORB_SUB_AMOUNT, ORB_SUPPORT_COMMAND_COUNTER, ORB_SUPPORT_MAGIC_COUNTER, Support},
        {ORB_SUB_AMOUNT, ORB_SUPPORT_OPENING, ORB_SUPPORT_OPENING, OtherSupport},
        {ORB_SUB_AMOUNT, ORB_SUPPORT_STRENGTHEN, ORB_SUPPORT_DRAIN_HP, OtherSupport},
        {ORB_SUB_AMOUNT, ORB_SUPPORT_ADDED_BLOW, ORB_SUPPORT_STATUS, OtherSupport},
        {ORB_SUB_AMOUNT, ORB_SUPPORT_SPARE, ORB_SUPPORT_SPARE, OtherSupport},
    };
    int effect = orb.record.data[0];
    for (const Description& row : DESCRIPTIONS)
        if (row.sub_type == orb.sub_type && effect >= row.first && effect <= row.last)
            return described_as(detail, row.kind, effect, orb.sub_type == ORB_SUB_LEVEL ? orb.level : orb.level * 10);
    return None;
}

OrbDetailKind describe_kind(OrbDetail& detail, const Orb& orb) {
    using enum OrbDetailKind;
    // The last level of a command orb is its mastery, and brings no command.
    int command_level = orb.level == orb.level_max ? orb.level - 1 : orb.level;
    switch (orb.kind) {
    case ORB_KIND_BONUS: return describe_bonus(detail, orb);
    case ORB_KIND_RATE: return describe_rate(detail, orb);
    case ORB_KIND_ATTACK:
        if (orb.sub_type != ORB_SUB_COMMAND) return None;
        list_data(detail, orb, command_level, command_level);
        return Attack;
    case ORB_KIND_UPGRADE: return described_as(detail, Upgrade, orb.record.data[0], orb.level);
    case ORB_KIND_BOOST: return Boost;
    case ORB_KIND_SUPPORT: return describe_support(detail, orb);
    case ORB_KIND_COMMAND: list_data(detail, orb, command_level, command_level); return Command;
    case ORB_KIND_SKILLS: return Skills;
    case ORB_KIND_COMMANDS_ALL: return AllCommands;
    case ORB_KIND_MAGIC: list_data(detail, orb, 1, orb.level); return Magic;
    case ORB_KIND_MAGIC_ALL: return AllMagic;
    case ORB_KIND_SUMMON: return described_as(detail, Summon, orb.record.data[0] - FIRST_SUMMON, orb.level);
    case ORB_KIND_SUMMON_ALL: return AllSummons;
    default: return None;
    }
}

bool grows(const Orb& orb) {
    return orb.kind < ORB_KIND_SKILLS || orb.kind == ORB_KIND_MAGIC || orb.kind == ORB_KIND_SUMMON;
}

}  // namespace

Orb orb_of(OrbSlot word) {
    const OrbRecord& record = kernel_orb(orb_slot_id(word));
    Orb orb{orb_slot_id(word), orb_slot_ap(word), record, record.kind_byte & 15, record.kind_byte >> 4, 1, 1};
    for (int index = 0; index < std::ssize(record.ap_levels); index++) {
        if (record.ap_levels[index] == NO_SUCH_LEVEL) continue;
        orb.level_max++;
        if (orb.ap >= record.ap_levels[index] * AP_UNIT) orb.level = index + 2;
    }
    return orb;
}

int orb_best_data(const Orb& orb, int from, int to, int none) {
    for (int index = from; index >= to; index--)
        if (orb.record.data[index] != ORB_NO_DATA) return orb.record.data[index];
    return none;
}

OrbStatRow orb_stat_row(const Orb& orb) { return kernel_record(ORB_STAT_TABLE, orb.record.stat_row); }

void btl_member_orbs_gain_ap(int row, uint32_t ap) {
    if (row < 0 || row >= PARTY_ROWS) return;
    uint16_t& levelled = btl_orb_growth_masks[row] = 0;
    CharacterRecord* member = save_party_member(row);
    if (!member) return;
    ap &= 0xFFFF;
    levelled |= grow(member->weapon_orbs, kernel_weapon(member->weapon).ap_growth, ap);
    levelled |= grow(member->armour_orbs, kernel_armour(member->armour).ap_growth, ap) << EQUIPMENT_ORB_SLOTS;
}

uint32_t orb_skills_of(const CharacterRecord& character) {
    uint32_t skills = 0;
    for (const EquipmentOrbs* slots : {&character.weapon_orbs, &character.armour_orbs})
        for (OrbSlot word : *slots)
            if (learns_skills(word)) skills |= orb_slot_ap(word) | ORB_SKILLS_WORN;
    return skills;
}

void lvl_skills_learn(CharacterRecord& character, uint32_t skills) {
    for (EquipmentOrbs* slots : {&character.weapon_orbs, &character.armour_orbs})
        for (OrbSlot& word : *slots)
            if (learns_skills(word)) word = orb_slot(orb_slot_id(word), orb_slot_ap(word) | skills);
}

OrbDetail orb_describe(OrbSlot word) {
    OrbDetail detail;
    Orb orb = orb_of(word);
    if (orb.id == NO_ORB) return detail;
    detail.stat_row_values = orb_stat_row(orb);
    detail.kind = describe_kind(detail, orb);
    if (!grows(orb)) return detail;

    detail.level = orb.level;
    detail.level_max = orb.level_max;
    if (orb.level == orb.level_max || orb.level == ORB_TOP_LEVEL) return detail;
    if (uint16_t next = orb.record.ap_levels[orb.level - 1]; next != NO_SUCH_LEVEL)
        detail.ap_to_next = next * AP_UNIT - orb.ap;
    return detail;
}
