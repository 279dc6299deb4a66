// The items and orbs that the group carries.
#pragma once

#include <vector>

#include "state/save_record.h"
#include "state/text.h"

constexpr int INVENTORY_IDS = 320;
constexpr int MOST_OF_AN_ITEM = 99;
InventorySlot inv_item_find(InventorySlot item);  // the slot that holds its id, or an empty one
int inv_item_count(int id);
bool inv_item_has_room(int id);  // for one more
void inv_item_add(InventorySlot item);
InventorySlot inv_item_remove(InventorySlot item);  // what was removed
OrbSlot inv_orb_add(OrbSlot orb);                   // the orb again when there is no room, else an empty slot

GameText inv_item_name(int inventory_id);
// What can't be done with a thing. A precious one is neither sold nor stolen.
enum : uint16_t { ITEM_PRECIOUS = 0x01, ITEM_NOT_IN_BATTLE = 0x02, ITEM_NOT_IN_MENU = 0x04, ITEM_NOT_THROWN = 0x08 };
uint16_t inv_item_flags(int inventory_id);

GameText inv_orb_name(int id);
int inv_orb_colour(OrbSlot orb);  // a palette of the window sheet
int inv_orb_rank(OrbSlot orb);    // where room is short, the higher one stays

// Tells the scripts when a kind of orb that they wait for has arrived. inv_orb_add does this itself.
void inv_orb_flags_note(OrbSlot orb);
constexpr uint8_t GAINED_SUMMON_ORB = 1, GAINED_SKILLS_ORB = 2;  // in VAR_ORB_FLAGS

// Without room the orb takes the place of the first of the lowest rank; otherwise it is news.
void inv_orb_add_evict(OrbSlot orb);

// The ids of new orbs, for the rewards screen to announce. More than 48 are not announced.
inline std::vector<uint8_t> inv_orbs_gained;
void inv_orb_news_clear();
void inv_orb_news_push(int id);
