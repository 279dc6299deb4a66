// The members' records of a battle, from their characters and from what equipment and orbs make of those.
#include "battle/rules/action.h"
#include "battle/rules/events.h"
#include "battle/rules/gauges.h"
#include "battle/rules/list_states.h"
#include "battle/rules/prompts.h"
#include "battle/rules/setup.h"
#include "party/levels.h"
#include "party/orbs.h"
#include "state/battle_display.h"
#include "state/kernel.h"

namespace {

constexpr int FIRST_MEMBER_INSTANCE = 16;
constexpr int DOUBLE_IN_EIGHTHS = 16;
constexpr int SPELL_HEAL = 0, SPELL_VENOM = 39;

struct AccessoryRule {
    AccessoryKind kind;
    Statuses statuses;
    bool for_good;
};
constexpr AccessoryRule ACCESSORY_RULES[] = {
    {ACCESSORY_QUICK, STATUS_QUICK, true},
    {ACCESSORY_FRENZY, STATUS_FRENZY, true},
    {ACCESSORY_DOOM, STATUS_DOOMED, true},
    {ACCESSORY_MIRROR, STATUS_MIRROR, true},
    {ACCESSORY_GUARDS, STATUS_BLOW_GUARD | STATUS_SPELL_GUARD, false},
};

struct HandicapRule {
    uint8_t flag;
    Statuses status;
    int spell;  // whose effect shows it
};
constexpr HandicapRule HANDICAP_RULES[] = {
    {HANDICAP_SHOWN_ONLY, 0, SPELL_HEAL},
    {HANDICAP_SMALL, STATUS_SMALL, SPELL_FROG},
    {HANDICAP_VENOM, STATUS_VENOM, SPELL_VENOM},
    {HANDICAP_FROG, STATUS_FROG, SPELL_FROG},
};

// The handicaps of a series spoil the character of the last row; this is what he was.
struct SeriesMember {
    CharacterRecord* record = nullptr;
    CharacterRecord before{};
};
SeriesMember series_member;

void btl_member_stats_copy(int row) {
    const PartyBattleRecord& stats = party_battle_records[row];
    BattleStatusRecord& record = btl_record(row);
    MemberBattleRecord& member = btl_data.members[row];
    record.level = member.character->level;
    record.dexterity = stats.stats[STAT_DEXTERITY];
    record.luck = stats.stats[STAT_LUCK];
    record.attack = std::max<int>(stats.attack, 1);
    record.magic_attack = stats.magic_attack;
    record.defence = stats.defence;
    record.magic_defence = stats.magic_defence;
    record.max_hp = member.start_max_hp = stats.max_hp;
    record.max_mp = member.start_max_mp = stats.max_mp;
    record.hp = std::min(std::max<int>(member.character->hp, 0), member.start_max_hp);
    record.mp = std::min(std::max<int>(member.character->mp, 0), member.start_max_mp);

    member.hp_cap = MOST_HP;
    member.mp_cap = MOST_MP;
    if (stats.orb_flags & ORB_FLAG_SWAP) std::swap(member.hp_cap, member.mp_cap);
}

void take_weapon(int row) {
    const PartyBattleRecord& stats = party_battle_records[row];
    const WeaponRecord& weapon = stats.weapon;
    MemberBattleRecord& member = btl_data.members[row];
    member.weapon = {.target_flags = weapon.target_flags,
                     .action_id = weapon.presentation,
                     .formula = weapon.formula,
                     .accuracy = weapon.accuracy,
                     .critical_bonus = weapon.critical_bonus,
                     .hit_mark = act_hit_mark(weapon.impact_effect),
                     .camera = static_cast<int16_t>(weapon.camera),
                     .elements = static_cast<uint16_t>(weapon.elements | stats.attack_elements),
                     .special_flags = weapon.special_flags,
                     .statuses = stats.attack_statuses};
    for (size_t index = 0; index < member.weapon.sounds.size(); index++)
        member.weapon.sounds[index] =
            weapon.impact_presentations[index] | (weapon.impact_presentations_high >> index & 1) << 8;
    if (btl_has_long_reach(row)) member.weapon.target_flags &= ~TARGET_SHORT_RANGE;
    member.long_range = !(member.weapon.target_flags & TARGET_SHORT_RANGE);
}

void btl_member_auto_status(int row) {
    MemberBattleRecord& member = btl_data.members[row];
    BattleTiming& timing = btl_timing(row);
    int accessory = member.character->accessory;
    btl_record(row).status &= ~std::exchange(member.accessory_statuses, 0);
    timing.guarded = party_battle_records[row].guard_statuses;
    timing.accessory = accessory < std::ssize(kernel_data.accessories)
                           ? int{kernel_accessory(accessory).auto_status_kind}
                           : ACCESSORY_PLAIN;
    auto rule = std::ranges::find(ACCESSORY_RULES, timing.accessory, &AccessoryRule::kind);
    if (rule == std::end(ACCESSORY_RULES)) return;
    btl_record(row).status |= member.accessory_statuses = rule->statuses;
    if (rule->for_good) timing.guarded |= rule->statuses;
    if (rule->kind == ACCESSORY_DOOM) timing.timers[TIMER_DOOM] = NO_COUNTDOWN;
}

// All that the handicaps of a series can change.
void equip(int row) {
    btl_member_stats_copy(row);
    take_weapon(row);
    btl_member_auto_status(row);
    btl_member_commands_prepare(row);
    btl_preset_command_save(row);
}

void btl_member_limits_prepare(const CharacterRecord& character, PartyLimits& limits) {
    for (int place = 0; place < LIMITS_OF_A_LEVEL; place++) {
        int slot = 0;
        while (slot < LIMIT_SLOTS && btl_char_limit_of(character.id, slot) != limits.ids[place]) slot++;
        if (limits.ids[place] == NO_LIMIT || slot == LIMIT_SLOTS || !(character.learned_limits >> slot & 1)) continue;
        const int row = limits.count++;  // the menu shows the first ones
        std::swap(limits.ids[row], limits.ids[place]);
        std::swap(limits.records[row], limits.records[place]);
        limits.target_flags[row] = limits.records[row].effect.target_flags;
    }
}

void take_limits(int row) {
    MemberBattleRecord& member = btl_data.members[row];
    const CharacterRecord& character = *member.character;
    PartyBattleRecord& stats = party_battle_records[row];
    stats.shown_limit = stats.limits.count = 0;
    stats.limit_level = 1;
    if (character.id >= CHARACTER_COUNT || character.limit_level < 1 || character.limit_level > LIMIT_LEVEL_COUNT)
        return;

    stats.limit_level = member.limit_level = character.limit_level;
    member.limit_gauge = member.shown_limit_gauge = character.limit_gauge;
    member.limit_rate = kernel_growth(character.id).limit_rates[character.limit_level - 1];
    stats.shown_limit = character.limit_gauge << 8;
    btl_member_limits_prepare(character, stats.limits);
    if (character.limit_gauge != LIMIT_FULL) return;
    btl_limit_ready(row);
    btl_timing(row).hurried = false;
}

void set_up_member(int row, CharacterRecord& character) {
    MemberBattleRecord& member = btl_data.members[row];
    member.character = &character;
    member.skills = member.start_skills = orb_skills_of(character);
    btl_displays[row].character = save_record.party[row];
    btl_state.party_present |= row_bit(row);

    BattleStatusRecord& record = btl_record(row);
    record.slot = save_record.party[row];
    record.instance = FIRST_MEMBER_INSTANCE + record.slot;
    record.flags = ACTOR_TARGETABLE;
    if (!(character.flags & CHARACTER_FRONT_ROW)) record.flags |= ACTOR_BACK_ROW;
    record.status = character.status & (STATUS_GLOOM | STATUS_WRATH);
    record.hurt_reaction = REACTION_HURT;
    record.dodge_reaction = REACTION_DODGES;
    record.back_blow_eighths = DOUBLE_IN_EIGHTHS;
    record.evade = kernel_armour(character.armour).evade;
    record.magic_evade = kernel_armour(character.armour).magic_evade;
    party_battle_records[row].status_bars = {};

    equip(row);
    take_limits(row);
    if (record.hp == 0) record.status |= STATUS_FALLEN;
    if (record.status) btl_actor_result_post(row);
}

// Whether a spell is to show what has become of him.
bool btl_member_series_carry(int row) {
    BattleStatusRecord& record = btl_record(row);
    record.status &= ~STATUS_DOOMED;
    if (btl_has(row, STATUS_FALLEN)) {
        record.hp = 0;
        return false;
    }
    if (series_handicap_flags & HANDICAP_HEAL) {
        record.hp = std::min(record.hp + record.max_hp / 2, record.max_hp);
        btl_event_post(EVENT_SPELL_SHOWN, row, SPELL_HEAL);
    }
    Statuses guarded = btl_timing(row).guarded | (btl_timing(row).transformed ? STATUS_FROG : Statuses{});
    bool shown = false;
    for (const HandicapRule& rule : HANDICAP_RULES) {
        if (!(series_handicap_flags & rule.flag)) continue;
        record.status |= rule.status & ~guarded;
        btl_event_post(EVENT_SPELL_SHOWN, row, rule.spell);
        shown = true;
    }
    return shown;
}

}  // namespace

void btl_party_setup() {
    series_member = {};
    int dexterity = 0;
    for (int row : RowsOf{MEMBER_ROWS}) {
        CharacterRecord* character = save_party_member(row);
        if (!character) continue;
        if (btl_entry_flags & BATTLE_SERIES) series_member = {character, *character};
        set_up_member(row, *character);
        dexterity += character->base_stats[STAT_DEXTERITY];
    }
    int count = std::popcount(btl_state.party_present);
    btl_data.normal_dexterity = divide_or_zero(dexterity + count - 1, count) + MEMBER_DEXTERITY_BONUS;
}

void btl_party_setup_again() {
    for (int row : RowsOf{btl_member_rows() & btl_state.party_present}) {
        equip(row);
        if (!btl_member_series_carry(row)) btl_actor_result_post(row);
    }
}

void btl_series_member_restore() {
    if (series_member.record) *series_member.record = series_member.before;
    series_member = {};
}
