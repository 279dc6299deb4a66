// Which of a member's commands, spells, summons and skills the menu may offer now.
#pragma once

#include "state/battle_rows.h"
#include "state/party_battle_record.h"

enum CommandList : int { LIST_COMMANDS, LIST_MAGIC, LIST_SUMMONS, LIST_SKILLS, LIST_COUNT };

// In PartyCommand::unplaced and PartyAbility::state.
enum : uint8_t { ENTRY_DISABLED = 0x02, ENTRY_TAKES_ALL = 0x10 };

// The menu calls this before it shows a list of the member's PartyBattleRecord or takes an entry from it. It costs
// nothing unless something has changed, and does nothing for a row that is no member's.
void btl_command_lists_refresh(int member, int list);

// What a member can make a coaxed enemy do, by the enemy's slot. Only the first three are ever filled.
constexpr int NO_ATTACK = 0xFF;
struct CoaxedAttack {
    int index = NO_ATTACK;     // among the scene's attacks: the sub-id of COMMAND_ENEMY_ATTACK, and its name
    uint8_t target_flags = 0;  // with the sides as the party sees them
    uint8_t state = ENTRY_DISABLED;
};
inline std::array<std::array<CoaxedAttack, 3>, ENEMY_SLOT_COUNT> btl_controlled_attacks;

// The rest is for the rules themselves.

constexpr unsigned list_bit(CommandList list) { return 1u << list; }
constexpr unsigned ALL_LISTS = (1u << LIST_COUNT) - 1;

CommandList btl_list_of_command(int command);  // LIST_COMMANDS for one without a list
std::span<PartyAbility> btl_ability_list(int member, CommandList list);

void btl_member_commands_prepare(int member);
void btl_member_commands_strip(int member);
void btl_preset_command_save(int member);
int btl_preset_command(int member);
void btl_enemy_skill_learn(int member, int attack);
