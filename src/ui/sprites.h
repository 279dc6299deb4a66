// The pictures of the window sheet that several screens show, for win_sprite and win_icon.
#pragma once

#include "ui/layout.h"

constexpr WinRect SPRITE_SLASH = {216, 0, 4, 8}, SPRITE_TIMES = {120, 8, 8, 8}, SPRITE_ENDLESS = {144, 96, 16, 8};
constexpr WinRect SPRITE_WHOLE_SIDE = {128, 8, 8, 8};  // marks what can take all of a side
constexpr WinRect SPRITE_POINTS_MARK = {248, 8, 8, 8};
constexpr WinRect SPRITE_MP_LABEL = {0, 16, 40, 16};

// Sockets are drawn over their orbs.
constexpr WinRect SPRITE_ORB = {128, 32, 16, 16};
constexpr WinRect SPRITE_SOCKET_PLAIN = {112, 32, 16, 16}, SPRITE_SOCKET_GROWING = {128, 48, 16, 16};
constexpr WinRect SPRITE_SOCKET_LINK = {112, 48, 16, 16};
constexpr WinRect SPRITE_STAR = {144, 32, 16, 16}, SPRITE_STAR_EMPTY = {144, 48, 16, 16};
constexpr WinRect SPRITE_MUSIC = {50, 64, 16, 16}, SPRITE_SOUNDS = {66, 64, 16, 16};

constexpr uint8_t ICON_PLUS = 179, ICON_PERCENT = 211, ICON_ARROW = 218, ICON_MINUS = 225;

// What kind of thing it is: an item, one of nine kinds of weapon, armour or an accessory.
int item_icon_kind(int inventory_id);
void win_item_icon(const Layout& layout, WinPoint place, int inventory_id, float depth);
