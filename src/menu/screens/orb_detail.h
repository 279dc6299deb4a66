// What the orb screens and the shop show of an orb, and of the orb list.
#pragma once

#include "menu/screens/pen.h"
#include "state/save_record.h"
#include "state/text.h"

constexpr Area ORB_DETAIL_WINDOW = {{0, 189, 387, 291}, {0, 94, 194, 146}};
constexpr Area ORB_LIST_WINDOW = {{380, 189, 260, 291}, {190, 94, 130, 146}};

// These fill the two windows. `frame` moves the list of enemy skills along.
void orb_detail_panel(const MenuPen& pen, OrbSlot orb, int frame);
void orb_list_window(const MenuPen& pen, const ListCursor& list);
inline Spot orb_list_hand(const ListCursor& list) { return {362, 214 + 26 * list.row}; }

void orb_stars_draw(const MenuPen& pen, Spot first, OrbSlot orb);
void orb_line_draw(const MenuPen& pen, OrbSlot orb);  // its icon and name
GameText orb_help_text(OrbSlot orb);
