// The places of a member's commands and spells in the menus.
#include <algorithm>

#include "party/stat_work.h"
#include "state/battle_commands.h"
#include "state/kernel.h"

namespace {

enum CommandSlot : int { SLOT_ATTACK, SLOT_MAGIC, SLOT_SUMMON, SLOT_ITEM, FIRST_FREE_SLOT };

// These are never cast several times in a volley.
constexpr int SPELL_CAST_ONCE = 25, SUMMON_CAST_ONCE = FIRST_SUMMON + 15;

constexpr int SPELL_GROUPS = 4, SPELLS_OF_A_GROUP = 24, SPELLS_OF_A_ROW = 3;

constexpr int OPTIONS_MAGIC_ORDER_SHIFT = 10;

// Where each group of spells goes, by the player's setting.
constexpr std::array<std::array<int, SPELL_GROUPS>, 6> GROUP_ORDER = {
    {{0, 1, 2, 3}, {0, 2, 1, 3}, {2, 0, 1, 3}, {1, 0, 2, 3}, {1, 2, 0, 3}, {2, 1, 0, 3}}};

// Other commands move into the places of magic and summons where those stand empty.
int slot_for(StatWork& work, int id) {
    if (id == COMMAND_ATTACK || (id >= COMMAND_SWEEP && id <= COMMAND_FLURRY)) return SLOT_ATTACK;
    if (id == COMMAND_MAGIC || id == COMMAND_DUET) return SLOT_MAGIC;
    if (id == COMMAND_SUMMON || id == COMMAND_CHORUS) return SLOT_SUMMON;
    if (id == COMMAND_ITEM || id == COMMAND_RUMMAGE) return SLOT_ITEM;

    for (auto [state, slot] : {std::pair{&work.magic, SLOT_MAGIC}, {&work.summons, SLOT_SUMMON}}) {
        if (*state != ListState::Absent) continue;
        *state = ListState::Present;
        return slot;
    }
    const auto& slots = work.record.commands;
    return std::ranges::find(slots.begin() + FIRST_FREE_SLOT, slots.end(), NO_ABILITY, &PartyCommand::id) -
           slots.begin();
}

using SpellGrid = std::array<PartyAbility, SPELL_GROUPS * SPELLS_OF_A_GROUP>;

SpellGrid spells_by_group(const PartyBattleRecord& record) {
    size_t setting = save_record.options >> OPTIONS_MAGIC_ORDER_SHIFT & 7;
    const auto& order = GROUP_ORDER[std::min(setting, GROUP_ORDER.size() - 1)];
    SpellGrid grid;
    grid.fill(EMPTY_ABILITY);
    const auto& layout = kernel_data.battle.magic_layout;
    for (size_t spell = 0; spell < layout.size(); spell++) {
        int group = layout[spell] >> 5, place = layout[spell] & 0x1F;
        if (group < SPELL_GROUPS && place < SPELLS_OF_A_GROUP)
            grid[order[group] * SPELLS_OF_A_GROUP + place] = record.abilities[spell];
    }
    return grid;
}

}  // namespace

CommandWork* cmd_work_find(StatWork& work, int id) {
    auto found = std::ranges::find(work.commands, id, &CommandWork::id);
    return found == work.commands.end() ? nullptr : &*found;
}

CommandWork* cmd_work_add(StatWork& work, int id) {
    if (CommandWork* known = cmd_work_find(work, id)) return known;
    if (id >= std::ssize(kernel_data.commands) || work.commands.size() == work.record.commands.size()) return nullptr;
    return &work.commands.emplace_back(CommandWork{static_cast<uint8_t>(id)});
}

void cmd_slot_set(StatWork& work, int id, int slot) {
    if (id >= std::ssize(kernel_data.commands) || slot >= std::ssize(work.record.commands)) return;
    PartyCommand& command = work.record.commands[slot];
    command.id = id;
    command.menu_type = kernel_command(id).menu_type;
    command.target_flags = kernel_command(id).target_flags;
    command.unplaced = 0;
    if (const CommandWork* given = cmd_work_find(work, id)) {
        command.level = given->level;
        command.flags = given->flags;
    }
}

void cmd_list_build(StatWork& work) {
    if (cmd_work_find(work, COMMAND_SNATCH))
        std::erase_if(work.commands, [](const CommandWork& command) { return command.id == COMMAND_PILFER; });
    for (CommandWork& command : work.commands) {
        if (command.id == COMMAND_MAGIC && work.magic == ListState::Upgraded) command.id = COMMAND_DUET;
        if (command.id == COMMAND_SUMMON && work.summons == ListState::Upgraded) command.id = COMMAND_CHORUS;
        cmd_slot_set(work, command.id, slot_for(work, command.id));
    }
    work.record.command_columns = (std::ssize(work.commands) - 1) / COMMANDS_OF_A_COLUMN + 1;
}

void ability_entry_set(StatWork& work, int attack) {
    PartyAbility& ability = work.record.abilities[attack];
    ability.id = attack - (attack >= FIRST_SKILL ? FIRST_SKILL : attack >= FIRST_SUMMON ? FIRST_SUMMON : 0);
    ability.cost = static_cast<uint8_t>(kernel_attack(attack).mp_cost);
    ability.attack_flags = kernel_attack(attack).effect.target_flags;
}

// Rows without a spell are left out; within a row every spell keeps its column.
void ability_magic_order(PartyBattleRecord& record) {
    record.abilities[SPELL_CAST_ONCE].link_uses = record.abilities[SUMMON_CAST_ONCE].link_uses = 0;
    SpellGrid grid = spells_by_group(record);
    std::fill_n(record.abilities.begin(), SPELL_COUNT, EMPTY_ABILITY);

    int place = 0;
    for (size_t first = 0; first < grid.size(); first += SPELLS_OF_A_ROW) {
        auto row = std::span(grid).subspan(first, SPELLS_OF_A_ROW);
        if (std::ranges::count(row, NO_ABILITY, &PartyAbility::id) == SPELLS_OF_A_ROW) continue;
        for (const PartyAbility& spell : row)
            if (place < SPELL_COUNT) record.abilities[place++] = spell;
    }
}
