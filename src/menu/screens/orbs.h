// The orb screen: setting orbs, seeing what they give, and keeping the list in order.
#pragma once

#include <array>

#include "state/party_battle_record.h"
#include "state/text.h"
#include "ui/list_cursor.h"

enum OrbScreenState : int {
    ORB_STATE_COMMANDS,
    ORB_STATE_SLOTS,
    ORB_STATE_PICK,  // an orb for the slot
    ORB_STATE_CHECK_COMMANDS,
    ORB_STATE_CHECK_LIST,
    ORB_STATE_ARRANGE,
    ORB_STATE_DISCARD,
    ORB_STATE_QUESTION,
    ORB_STATE_EXCHANGE,  // see orb_exchange.h
    ORB_STATES,
};

enum OrbCommand : int { ORB_COMMAND_CHECK, ORB_COMMAND_ARRANGE };

struct OrbScreen {
    OrbScreenState state = ORB_STATE_SLOTS;
    int member = 0;  // a party row
    std::array<ListCursor, ORB_STATES> cursors{};
    TextKind checked_list = TEXT_SPELL;

    const PartyCommand& checked_command() const {
        const ListCursor& grid = cursors[ORB_STATE_CHECK_COMMANDS];
        return party_battle_records[member].commands[grid.column * COMMANDS_OF_A_COLUMN + grid.row];
    }
};
inline OrbScreen orb_screen;

void orb_screen_draw(int frame);
