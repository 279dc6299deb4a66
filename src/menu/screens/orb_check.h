// What a member's orbs add up to: the commands, and the three lists of abilities.
#pragma once

#include <optional>

#include "menu/screens/pen.h"
#include "state/party_battle_record.h"
#include "state/text.h"

// The lists go by their kinds of text: TEXT_SPELL, TEXT_SUMMON and TEXT_ENEMY_SKILL.
std::optional<TextKind> ability_list_of(const PartyCommand& command);
const PartyAbility& ability_at(const PartyBattleRecord& member, TextKind list, int index);

int command_columns_of(const PartyBattleRecord& member);  // 1 to 4

// With its window, whose corner is the pen's.
void command_grid_draw(const MenuPen& pen, const PartyBattleRecord& member);

// The list in its window, the hand, and the panel of the entry under it.
ListCursor orb_check_cursor(TextKind list);
void orb_check_list_draw(const MenuPen& pen, const PartyBattleRecord& member, TextKind list, const ListCursor& cursor);
