// The party and its money. Rows that are empty or out of range are passed over, or give null or 0.
#pragma once

#include "state/party_battle_record.h"
#include "state/save_record.h"
#include "state/text.h"

GameText party_char_name(int id);               // empty for an id that is nobody's
std::vector<int> party_available_characters();  // their records, in rising order
int party_char0_level();
uint32_t party_money_get();
const OrbSlotKinds* party_weapon_slot_kinds(int row);
const OrbSlotKinds* party_armour_slot_kinds(int row);

enum EquipByte : int { EQUIP_WEAPON_ATTACK, EQUIP_ARMOUR_DEFENCE };
int party_equip_byte(int row, int kind);

// The part of the row's PartyBattleRecord that character and equipment give. btl_member_stats_recompute must follow.
void party_member_recompute(int row);

constexpr int ALL_POINTS = 10000;  // more HP or MP than anybody has

// An empty party row is passed over.
void party_hp_add(int row, int amount);
void party_hp_sub(int row, int amount);
void party_mp_add(int row, int amount);
void party_mp_sub(int row, int amount);
void party_regen_step();

void party_money_add(uint32_t amount);
uint32_t party_money_sub(uint32_t amount);  // what was taken

// All that is derived from the record: must follow every change of equipment, orbs, stats or limits.
void party_recompute_all();

// Who leaves `party` for `model` goes, newcomers take the first empty places, and members of both stay where they are.
Party party_in_line(Party party, const Party& model);

// Must follow every change of save_record.party that lasts: brings the scripts' copy in line, and recomputes.
void party_changed();

void party_new_game_setup();  // the settings
void party_levels_to_vars();
void party_scale_hp();
