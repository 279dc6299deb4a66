// The items and orbs that the group carries, beyond the calls in service.h.
#pragma once

#include <vector>

#include "menu/service.h"
#include "state/text.h"

GameText inv_item_name(int inventory_id);
uint16_t inv_item_flags(int inventory_id);  // where it can't be used; bit 0: it can't be sold

GameText inv_orb_name(int id);
int inv_orb_colour(OrbSlot orb);  // a palette of the window sheet
int inv_orb_rank(OrbSlot orb);    // where room is short, the higher one stays

// Tells the scripts when a kind of orb that they wait for has arrived. inv_orb_add does this itself.
void inv_orb_flags_note(OrbSlot orb);

// Without room the orb takes the place of the first of the lowest rank; otherwise it is news.
void inv_orb_add_evict(OrbSlot orb);

// The ids of new orbs, for the rewards screen to announce. More than 48 are not announced.
inline std::vector<uint8_t> inv_orbs_gained;
void inv_orb_news_clear();
void inv_orb_news_push(int id);
