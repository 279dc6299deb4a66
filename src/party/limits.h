// The limit techniques. Their records lie in the program; who has which is in the kernel's growth records.
#pragma once

#include "state/kernel_records.h"

// By limit id. Ids that nobody has, NO_LIMIT among them, do nothing.
extern const std::array<AttackRecord, 128> LIMIT_RECORDS;

// Gives every member's PartyBattleRecord the three techniques of the member's limit level, learned or not.
void party_limits_rebuild();
