// The magic screen: a member's spells, summons and enemy skills, and casting those that heal.
#pragma once

#include <array>

#include "state/party_battle_record.h"
#include "state/text.h"
#include "ui/list_cursor.h"

enum MagicScreenState : int {
    MAGIC_STATE_COMMANDS,
    MAGIC_STATE_TARGET,
    MAGIC_STATE_MAGIC,  // the three lists are in the order of their commands
    MAGIC_STATE_SUMMONS,
    MAGIC_STATE_ESKILLS,
    MAGIC_STATES,
};

struct MagicScreen {
    MagicScreenState state = MAGIC_STATE_COMMANDS;
    std::array<ListCursor, MAGIC_STATES> cursors;
    int caster = 0;  // a party row
    bool on_all = false;

    // Of the command that the hand is on.
    TextKind list() const { return TextKind(cursors[MAGIC_STATE_COMMANDS].row); }
    const ListCursor& grid() const { return cursors[MAGIC_STATE_MAGIC + int{list()}]; }
    const PartyAbility& entry() const;
};
inline MagicScreen magic_screen;

bool magic_list_known(TextKind list);  // the other two only once an orb for them has been found
void magic_screen_draw(int frame);
