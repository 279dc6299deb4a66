// Spells outside battle. Like the items' uses they go by their ids.
#pragma once

#include "state/party_battle_record.h"

bool spell_castable(int id);

enum class CastOutcome { Nothing, Refused, TooLittleMp, Cast };
constexpr int WHOLE_PARTY = -1;
CastOutcome spell_cast(int caster_row, const PartyAbility& spell, int target_row);

// The orbs count uses on a whole side also for spells that can't take one. This clears those counts, for the whole
// party and until the next recompute.
void spell_wide_counts_trim();
bool spell_can_be_wide(const PartyAbility& spell);
