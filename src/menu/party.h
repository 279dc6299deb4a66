// The party as the menu's screens see it, beyond the calls in service.h. Rows that are empty or out of range are passed
// over, or give null or 0.
#pragma once

#include "menu/service.h"
#include "state/party_battle_record.h"
#include "state/text.h"

// The party has changed, and menu_svc_limits_rebuild has not run since.
inline bool menu_limits_stale = false;

GameText party_char_name(int id);  // empty for an id that is nobody's
int party_char0_level();
uint32_t party_money_get();
const OrbSlotKinds* party_weapon_slot_kinds(int row);
const OrbSlotKinds* party_armour_slot_kinds(int row);

enum EquipByte : int { EQUIP_WEAPON_ATTACK, EQUIP_ARMOUR_DEFENCE };
int party_equip_byte(int row, int kind);

// The part of the row's PartyBattleRecord that character and equipment give. btl_member_stats_recompute must follow.
void party_member_recompute(int row);

void party_limits_rebuild();
void party_refresh_with_portraits();
void party_scale_hp();
