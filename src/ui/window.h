// Windows and their colours, fills, portraits and the pointing hand.
#pragma once

#include "ui/layout.h"

// The windows' live colours. Corners are 0 top left, 1 bottom left, 2 top right, 3 bottom right.
using CornerColour = std::array<uint8_t, 3>;  // red, green, blue
CornerColour win_corner_colour(int corner);
void win_corner_colour_set(int corner, CornerColour colour);

constexpr uint32_t win_pack_colour(CornerColour colour) {
    return 0x80000000 | colour[0] << 16 | colour[1] << 8 | colour[2];
}

// Corners run top left, bottom left, top right, bottom right.
using PackedColours = std::array<uint32_t, 4>;
using LiveColours = std::array<CornerColour, 4>;

constexpr PackedColours win_pack_colours(const LiveColours& live) {
    return {win_pack_colour(live[0]), win_pack_colour(live[1]), win_pack_colour(live[2]), win_pack_colour(live[3])};
}

struct WindowColours {
    // The game's own: saved with it, changed by scripts, and shown by the message windows.
    LiveColours live = {{{0x00, 0x58, 0xB0}, {0x00, 0x00, 0x80}, {0x00, 0x00, 0x50}, {0x00, 0x00, 0x20}}};
    PackedColours packed = win_pack_colours(live);  // what menu windows are drawn in just now
};
inline WindowColours win_colours;

void win_colours_set(const PackedColours& colours);
void win_colours_save();  // of the packed colours; they don't nest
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
