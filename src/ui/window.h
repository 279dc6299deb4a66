// Windows and their colours, fills, portraits and the pointing hand.
#pragma once

#include "state/save_record.h"
#include "ui/layout.h"

// Corners are 0 top left, 1 bottom left, 2 top right, 3 bottom right, but in the saved game row by row.
using CornerColour = std::array<uint8_t, 3>;  // red, green, blue
using PackedColours = std::array<uint32_t, 4>;

constexpr uint32_t win_pack_colour(CornerColour colour) {
    return 0x80000000 | colour[0] << 16 | colour[1] << 8 | colour[2];
}

constexpr PackedColours win_pack_colours(const WindowColours& rows) {
    return {win_pack_colour(rows[0]), win_pack_colour(rows[2]), win_pack_colour(rows[1]), win_pack_colour(rows[3])};
}

CornerColour& win_corner_colour(int corner);  // of the game's own windows

// What windows are drawn in just now: the game's own colours, unless others are set.
PackedColours win_colours();
void win_colours_set(const PackedColours& colours);
void win_colours_of_game();
void win_colours_save();  // they don't nest
void win_colours_restore();

inline bool win_translucent = false;  // the interiors of windows

void win_frame(const Layout& layout, WinRect rect, float depth);  // its interior lies 0.01 deeper
void win_box(const Layout& layout, WinRect rect, float depth);    // all at one depth
void win_frame_coloured(const Layout& layout, WinRect rect, float depth, const PackedColours& colours,
                        float interior_depth);

void win_border(const Layout& layout, WinRect rect, float depth);  // without an interior
WinRect win_interior(const Layout& layout, WinRect rect);

void win_fill(const Layout& layout, WinRect rect, uint32_t colour, float depth);
void win_hline(const Layout& layout, int x0, int x1, int y, uint32_t colour);

// An unknown slot or character draws nothing.
void win_portrait(const Layout& layout, WinPoint place, int slot, float depth);
void win_portrait_sized(const Layout& layout, WinRect rect, int character, float depth);

void win_hand_cursor(const Layout& layout, WinPoint place, float depth);
