// What the small pictures of the menus are drawn with. Places are in 320x240 units, whatever the scale.
#pragma once

#include "sample/sheet.h"

namespace sample {

// Stand-ins, which each palette row of the window sheet replaces by shades of its own colour.
constexpr Colour INK = rgb(0xFF00FF), INK_LIGHT = rgb(0xFF80FF), INK_DARK = rgb(0x800080);

// The same in every row, which has room for 31 colours in all. Nothing is quite black, which would be see-through.
constexpr Colour SHADOW = rgb(0x101020), SLATE = rgb(0x485068), STEEL = rgb(0x8890A8), SILVER = rgb(0xC8D0E0);
constexpr Colour BRASS = rgb(0xE0B050), DARK_BRASS = rgb(0x906820), CREAM = rgb(0xFFF0B8);
constexpr Colour OAK = rgb(0xB87840), DARK_OAK = rgb(0x704020), CRIMSON = rgb(0xE84848), WINE = rgb(0x882838);
constexpr Colour MOSS = rgb(0x58C060), DARK_MOSS = rgb(0x287040), SKY = rgb(0x78C8F8), SEA = rgb(0x3068C0);

// `code` is ASCII less 32, and a dot is that many pixels wide and high.
void draw_rounded_glyph(Picture& picture, Point at, uint8_t code, Colour colour, int dot);
Picture glyph_cell(Point size, Point at, uint8_t code, int dot);  // in ink, with a shadow
// With the dots further apart, and thin lines between them.
Picture spread_glyph_cell(int side, uint8_t code);
void put_glyph(Sheet& sheet, Rect cell, Point at, char letter, int dot = 1);

Picture outlined(const Picture& picture);
Picture mirrored(const Picture& picture);

// Of the window sheet's small signs, which texts of icons name by their codes.
constexpr Rect icon_cell(int code) { return {128 + code % 16 * 8, 128 + code / 16 * 8, 8, 8}; }

// The twelve kinds of things, 16 units square, in the order of their cells.
enum class ThingKind { Item, Sword, Glove, Club, Pike, Staff, Sling, Bell, Bow, Dagger, Armour, Accessory, Count };
Picture thing_icon(int scale, ThingKind kind);

constexpr int SHEET_SIDE = 256;

struct SheetCell {
    Point at;
    Picture picture;
};
std::vector<SheetCell> window_cells(int scale);
Picture lay_out_cells(const std::vector<SheetCell>& cells, int scale);  // throws where one is drawn over another

// The parts of the window sheet that have files of their own.
void draw_icons(Sheet& sheet);
void draw_battle_signs(Sheet& sheet);

}  // namespace sample
