// Whose turn it is, and the windows with which a turn begins: a member's commands, or a coaxed enemy's attacks.
#pragma once

#include "state/party_battle_record.h"
#include "ui/list_cursor.h"

// The player's two switches, which are saved with the game.
constexpr uint8_t BATTLE_FLAG_MARKERS = 0x40;  // in VAR_BATTLE_FLAGS
constexpr uint16_t OPTION_CAPTION = 0x4000;

struct CommandWindows {
    std::array<ListCursor, PARTY_ROWS> cursors;
    ListCursor controlled_cursor;
    bool cursor_memory = false;  // a cursor stays where it was left, in the lists too
    bool chimed = false;
    uint16_t limits_seen_ready = 0;
};
inline CommandWindows btlmenu_commands;

// Of the member whose turn it is.
const PartyBattleRecord& bmenu_member_record();
int bmenu_command_columns();
const PartyCommand& bmenu_command_at_cursor();

bool bmenu_scatter_shown();  // the command that scatters coins takes turns with the one that hurls
bool bmenu_row_change_barred();

void bmw_base_update();
void bmw_command_open();
void bmw_command_update();
void bmw_left_command_update();
void bmw_right_command_update();
void bmw_controlled_open();
void bmw_controlled_update();
