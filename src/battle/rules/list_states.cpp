#include "battle/rules/list_states.h"

#include "battle/rules/action.h"
#include "battle/rules/prompts.h"
#include "state/battle_display.h"
#include "state/command_menus.h"
#include "state/kernel.h"

namespace {

constexpr uint8_t WEAPONS_TARGETS = 0xFF;
constexpr uint8_t SIDE_FLAGS = TARGET_WHOLE_SIDE | TARGET_ONE_OR_ALL;

struct ListRange {
    int first, count;
};
constexpr std::array<ListRange, LIST_COUNT> LIST_RANGES = {
    {{0, 0}, {0, SPELL_COUNT}, {FIRST_SUMMON, SUMMON_COUNT}, {FIRST_SKILL, SKILL_COUNT}}};

bool pilfers(const PartyCommand& slot) { return slot.id == COMMAND_PILFER || slot.id == COMMAND_SNATCH; }
bool uses_items(const PartyCommand& slot) { return slot.id == COMMAND_ITEM || slot.id == COMMAND_RUMMAGE; }

// Only linked orbs let a spell take a whole side, and a volley must.
void aim_spell(PartyAbility& spell) {
    if (spell.attack_flags & TARGET_ONE_OR_ALL && spell.uses == 0 && spell.link_uses == 0)
        spell.attack_flags &= ~SIDE_FLAGS;
    if (spell.attack_flags & TARGET_ONE_OR_ALL || spell.link_uses != 0) spell.state |= ENTRY_TAKES_ALL;
    if (spell.link_uses != 0) spell.attack_flags = (spell.attack_flags & ~SIDE_FLAGS) | TARGET_WHOLE_SIDE;
}

// Whether any entry is usable.
bool btl_command_list_evaluate(int member, CommandList list) {
    Statuses status = btl_displays[member].status;
    bool any = false;
    for (PartyAbility& entry : btl_ability_list(member, list)) {
        entry.state = ENTRY_DISABLED;
        if (entry.id == NO_ABILITY) continue;
        int attack = LIST_RANGES[list].first + entry.id;
        entry.attack_flags = kernel_attack(attack).effect.target_flags;
        if (list == LIST_MAGIC) aim_spell(entry);

        bool spent = list == LIST_SUMMONS && entry.uses == 0;
        bool dumb = status & STATUS_HUSHED || (status & STATUS_FROG && attack != SPELL_FROG);
        if (spent || dumb || btl_timing(member).shown_mp < entry.cost) continue;
        entry.state &= ~ENTRY_DISABLED;
        any = true;
    }
    return any;
}

void fill_first_slot(int row, const MemberBattleRecord& member) {
    PartyCommand& slot = party_battle_records[row].commands[0];
    bool frog = btl_displays[row].status & STATUS_FROG;
    PartyCommand now = member.first_command;
    if ((row_in(btl_turns.limit_ready, row) && !frog) || btl_state.mode_flags & BTL_MODE_DUEL) {
        const CommandRecord& limit = kernel_command(COMMAND_LIMIT);
        now = {.id = COMMAND_LIMIT, .menu_type = limit.menu_type, .target_flags = limit.target_flags};
    } else if (slot.level == 0 || frog) {
        now.id = COMMAND_ATTACK;
        now.menu_type = member.long_range ? BMK_TARGET : BMK_TARGET_REACH;
        now.target_flags = member.weapon.target_flags;
    }
    now.level = slot.level;
    now.unplaced = 0;
    slot = now;
}

bool is_usable(int member, const PartyCommand& slot) {
    CommandList list = btl_list_of_command(slot.id);
    if (list != LIST_COMMANDS) btl_command_lists_refresh(member, list);
    if (btl_data.members[member].useless_lists & list_bit(list)) return false;
    if (uses_items(slot)) return !(series_handicap_flags & HANDICAP_NO_ITEMS);
    return list == LIST_MAGIC || !(btl_displays[member].status & STATUS_FROG);
}

void btl_command_list0_refresh(int row, const MemberBattleRecord& member) {
    fill_first_slot(row, member);
    for (PartyCommand& slot : std::span(party_battle_records[row].commands).subspan(1)) {
        if (slot.id == NO_ABILITY) continue;
        if (slot.level == 0 && pilfers(slot)) slot.menu_type = BMK_TARGET_REACH;
        if (slot.level == 0 && slot.target_flags & TARGET_ONE_OR_ALL) slot.target_flags &= ~SIDE_FLAGS;
        slot.unplaced = is_usable(row, slot) ? 0 : ENTRY_DISABLED;
        if ((slot.target_flags & SIDE_FLAGS) == SIDE_FLAGS) slot.unplaced |= ENTRY_TAKES_ALL;
    }
}

void prepare_slot(PartyCommand& slot, const MemberBattleRecord& member) {
    slot.target_flags = kernel_command(slot.id).target_flags;
    if (slot.target_flags == WEAPONS_TARGETS) slot.target_flags = member.weapon.target_flags;
    if (slot.id >= COMMAND_SWEEP && slot.id <= COMMAND_FLURRY) slot.level = UNLIMITED_USES;
    if (kernel_command(slot.id).menu_type != BMK_TARGET_REACH) return;

    bool spreads = slot.level != 0;
    slot.menu_type = member.long_range || (spreads && pilfers(slot)) ? BMK_TARGET : BMK_TARGET_REACH;
    if (spreads && slot.id != COMMAND_TWICE) slot.target_flags |= SIDE_FLAGS;
    if (pilfers(slot)) slot.target_flags |= TARGET_FIXED_SIDE;
}

}  // namespace

void btl_command_lists_refresh(int row, int which) {
    MemberBattleRecord* member = btl_member(row);
    if (!member || which < 0 || which >= LIST_COUNT) return;
    auto list = static_cast<CommandList>(which);
    if (!(member->stale_lists & list_bit(list))) return;
    member->stale_lists &= ~list_bit(list);
    if (list == LIST_COMMANDS) return btl_command_list0_refresh(row, *member);

    member->useless_lists &= ~list_bit(list);
    if (!btl_command_list_evaluate(row, list)) member->useless_lists |= list_bit(list);
}

CommandList btl_list_of_command(int command) {
    if (command == COMMAND_MAGIC || command == COMMAND_DUET) return LIST_MAGIC;
    if (command == COMMAND_SUMMON || command == COMMAND_CHORUS) return LIST_SUMMONS;
    return command == COMMAND_SKILL ? LIST_SKILLS : LIST_COMMANDS;
}

std::span<PartyAbility> btl_ability_list(int member, CommandList list) {
    return std::span(party_battle_records[member].abilities).subspan(LIST_RANGES[list].first, LIST_RANGES[list].count);
}

void btl_member_commands_prepare(int row) {
    const MemberBattleRecord& member = btl_data.members[row];
    PartyBattleRecord& record = party_battle_records[row];
    // The last bout may have ended with the limit in his menu.
    if (record.commands[0].id == COMMAND_LIMIT) record.commands[0] = member.first_command;

    record.command_columns = 1;
    for (int index = 0; index < std::ssize(record.commands); index++) {
        if (record.commands[index].id == NO_ABILITY) continue;
        prepare_slot(record.commands[index], member);
        record.command_columns = index / COMMANDS_OF_A_COLUMN + 1;
    }
    for (PartyAbility& spell : btl_ability_list(row, LIST_MAGIC))
        if (!(kernel_attack(spell.id).effect.target_flags & TARGET_ONE_OR_ALL)) spell.uses = 0;
}

void btl_member_commands_strip(int member) {
    PartyBattleRecord& record = party_battle_records[member];
    record.command_columns = 1;
    std::fill_n(&record.commands[1], COMMANDS_OF_A_COLUMN - 1,
                PartyCommand{.id = NO_ABILITY, .unplaced = ENTRY_DISABLED});
}

void btl_preset_command_save(int member) {
    btl_data.members[member].first_command = party_battle_records[member].commands[0];
}

int btl_preset_command(int row) {
    const MemberBattleRecord* member = btl_member(row);
    return member ? int{member->first_command.id} : COMMAND_BY_SCRIPT;
}

void btl_enemy_skill_learn(int member, int attack) {
    const AttackRecord& record = kernel_attack(attack);
    party_battle_records[member].abilities[attack] = {.id = static_cast<uint8_t>(attack - FIRST_SKILL),
                                                      .cost = static_cast<uint8_t>(record.mp_cost),
                                                      .attack_flags = record.effect.target_flags,
                                                      .state = ENTRY_DISABLED};
    btl_data.members[member].stale_lists |= list_bit(LIST_COMMANDS) | list_bit(LIST_SKILLS);
}
