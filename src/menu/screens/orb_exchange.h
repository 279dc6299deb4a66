// The orb screen's exchange: moving orbs among all who are available, singly, by rows, or all of a character's.
#pragma once

#include <optional>
#include <vector>

#include "state/save_record.h"
#include "ui/list_cursor.h"

enum class ExchangeFocus { Slots, List, Lines };

// A character's window has three lines.
enum ExchangeLine : int { EXCHANGE_NAME, EXCHANGE_WEAPON, EXCHANGE_ARMOUR };

// A place, not the orbs there: those can still be taken out while it is held.
struct ExchangePlace {
    int character;  // in `characters`
    int line;
    std::optional<int> slot;  // without one, the whole line
};

constexpr int EXCHANGE_WINDOWS = 4;

struct OrbExchange {
    std::vector<int> characters;  // their records
    ExchangeFocus focus = ExchangeFocus::Slots;
    ListCursor windows;  // moved by hand, and more slowly than a list
    ListCursor slots, list, lines;
    std::optional<ExchangePlace> held;

    CharacterRecord& character(int index) const { return save_record.characters[characters[index]]; }
};
inline OrbExchange orb_exchange;

bool orb_exchange_enter();   // false when nobody is available
bool orb_exchange_update();  // false when the player has left it
void orb_exchange_draw(int frame);
