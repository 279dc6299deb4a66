// A character as most screens show one: name, level, HP and MP with their gauges, and status words.
#pragma once

#include <cstdint>

#include "ui/layout.h"

// By record, for characters outside the party.
void menu_char_block(const Layout& layout, WinPoint place, int record_index, float depth);

// With the HP and MP of the row's PartyBattleRecord. An empty row draws nothing.
void menu_member_block(const Layout& layout, WinPoint place, int row, float depth);

// For the bars that screens put beside a block.
constexpr WinRect SPRITE_BAR_FRAME = {136, 8, 64, 8};
constexpr uint32_t EXP_BAR_COLOUR = 0x90802020;
