// The field's own copy of the party. Scripts change it, and the saved party is brought in line afterwards, so that
// members keep the rows the player gave them. Slot 0 is the leader.
#pragma once

#include "state/save_record.h"

Party fld_party();

// FIELD_NONE for an empty or unknown slot, and for a member that no entity is bound to.
int fld_party_entity(int slot);

void fld_party_add(int character);
void fld_party_remove(int character);

// An empty place of `wanted` is filled with somebody who is in the party now; 254 keeps it empty.
void fld_party_set(Party wanted);

// Whoever becomes unavailable also leaves the field party.
void fld_available_set(int character, bool available);

// The character's bit in the available and the locked mask; none for an id too high for them.
constexpr uint16_t fld_character_bit(int character) { return character < 16 ? 1 << character : 0; }
