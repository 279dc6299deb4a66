// The menus come in two layouts, HI for 640x480 and LO for 320x240. Every drawing routine serves both and takes what
// differs from the Layout that it is given, which as a rule is menu_layout():
//
//     const Layout& layout = menu_layout();
//     win_text(layout, at(layout, {344, 17}, {172, 9}), name, INK_WHITE, 0.4f);
//
// Nothing shows at once: the routines add quads to the batches of ui/textures.h, which the frame's owner draws.
// Depths run from 0, the nearest, to 1. Main thread only.
#pragma once

#include <array>
#include <cstdint>
#include <span>

#include "engine/config.h"
#include "ui/textures.h"

struct WinPoint {
    int x = 0, y = 0;

    constexpr WinPoint() = default;
    constexpr WinPoint(int across, int down) : x(across), y(down) {}
    constexpr WinPoint operator+(WinPoint other) const { return {x + other.x, y + other.y}; }
    bool operator==(const WinPoint&) const = default;
};

struct WinRect {
    int16_t x = 0, y = 0, width = 0, height = 0;

    constexpr WinRect() = default;
    constexpr WinRect(int left, int top, int across, int down)
        : x(int16_t(left)), y(int16_t(top)), width(int16_t(across)), height(int16_t(down)) {}
    constexpr WinRect(WinPoint corner, WinPoint size) : WinRect(corner.x, corner.y, size.x, size.y) {}
    constexpr WinPoint corner() const { return {x, y}; }
    constexpr WinPoint size() const { return {width, height}; }
    bool operator==(const WinRect&) const = default;
};

constexpr WinRect win_rect_move(WinRect rect, WinPoint by) { return {rect.corner() + by, rect.size()}; }

// The colours of texts, numbers and icons, and the palette rows of sprites.
enum Ink : int { INK_GREY, INK_BLUE, INK_RED, INK_PINK, INK_GREEN, INK_CYAN, INK_YELLOW, INK_WHITE };

constexpr int MENU_PAGE_SIZE = 256;  // of the font and window textures

// A picture on a menu texture, in 256ths of that texture's size.
struct Piece {
    MenuBatch* batch = nullptr;
    WinRect texels;
};

// The same piece of its texture, that many texels further on.
constexpr Piece piece_move(const Piece& piece, WinPoint by) { return {piece.batch, win_rect_move(piece.texels, by)}; }

// One texture of the window sheet, and where it lies in the sheet.
struct SheetPage {
    MenuBatch *opaque, *additive;
    WinPoint corner;
};

// Spacing is narrower inside the menu module than in fields and battles.
template <class Number>
struct Spacing {
    Number in_menu, elsewhere;
};

struct Layout {
    int scale;        // pixels for a unit of the message windows and the sprites
    bool add_origin;  // of menu_viewport, to every position

    // Windows
    int border, inset;
    struct {
        Piece top, bottom, right, left, top_left, top_right, bottom_left, bottom_right;
    } frame;
    Piece hand, hand_shadow;
    WinRect hand_shadow_area;  // from the hand's corner
    WinPoint portrait_size, portrait_texels;

    // Text
    int cell;                      // of a glyph
    BatchList font_pages;          // from left to right
    Spacing<float> glyph_scale;    // of the width table's numbers
    bool bearing_moves_glyph;      // in menu texts; otherwise only what follows it
    bool substitutes_glyphs;       // 210 and 211 are drawn as 132 and 133
    std::array<Piece, 4> buttons;  // the icons in message texts
    int button_palette;

    // Widgets
    std::span<const SheetPage> pages;
    uint32_t additive_colour;
    Piece digit, icon;  // the first cell of each
    Spacing<int> digit_step, icon_step;
    Piece clock_digit, clock_colon;
    bool smooth_fade;  // may be used
    int fade_bands;    // otherwise

    // The textured batches in the order in which they are drawn
    BatchList opaque_layers, translucent_layers;  // at the end of a menu frame
    BatchList clip_opaque, clip_additive;         // when the clip changes
    BatchList message_pieces;                     // what a message window takes from the sheet
    MenuBatch* half_window;                       // the hand's shadow
};

extern const Layout HI, LO;

// Where the menus draw on the screen. Only the LO layout is ever moved.
inline PictureArea menu_viewport;
inline bool menu_layout_lo = false;
inline bool menu_running = false;  // between menu_begin and menu_end

inline const Layout& menu_layout() { return menu_layout_lo ? LO : HI; }
const Layout& menu_layout_of_mode(int graphics_mode);

// Sets the viewport and the layout for app_graphics_mode().
void menu_layout_from_mode();

// While this is off, every drawing routine returns at once.
bool menu_draw_enabled();
void menu_set_draw_enabled(bool on);

// The one of a pair that belongs to the layout.
inline int at(const Layout& layout, int hi, int lo) { return &layout == &HI ? hi : lo; }
inline WinPoint at(const Layout& layout, WinPoint hi, WinPoint lo) { return &layout == &HI ? hi : lo; }
inline WinRect at(const Layout& layout, WinRect hi, WinRect lo) { return &layout == &HI ? hi : lo; }

// Where LO has no value of its own it takes half, and odd values round up.
inline int at(const Layout& layout, int hi) { return at(layout, hi, (hi + 1) >> 1); }
inline WinPoint at(const Layout& layout, WinPoint hi) { return {at(layout, hi.x), at(layout, hi.y)}; }
inline WinRect at(const Layout& layout, WinRect hi) { return {at(layout, hi.corner()), at(layout, hi.size())}; }

template <class Number>
Number win_spacing(Spacing<Number> spacing) {
    return menu_running ? spacing.in_menu : spacing.elsewhere;
}

// What is added to a position on its way to the screen.
inline WinPoint win_origin(const Layout& layout) {
    return layout.add_origin ? WinPoint(menu_viewport.x, menu_viewport.y) : WinPoint();
}

FloatRect win_on_screen(const Layout& layout, WinRect area);

// What all drawing comes down to. They add the origin and heed menu_draw_enabled.
struct PieceLook {
    float depth = 0;
    int palette = 0;
    uint32_t colour = COLOUR_WHITE;
};
void win_piece(const Layout& layout, WinPoint place, const Piece& piece, const PieceLook& look);
void win_piece_stretched(const Layout& layout, WinRect area, const Piece& piece, const PieceLook& look);

// Untextured quads, for any batch but menu_batch_flat_add, which win_fill serves.
struct WinQuad {
    WinRect area;
    CornerColours colours;
};
// Only quads that are added in one call are sure to be drawn in their order.
void win_quads(const Layout& layout, std::initializer_list<WinQuad> quads, float depth, MenuBatch& batch);
inline void win_quad(const Layout& layout, WinRect area, const CornerColours& colours, float depth, MenuBatch& batch) {
    win_quads(layout, {{area, colours}}, depth, batch);
}

// Chooses the layout for that graphics mode, and switches drawing on.
void win_set_layout(int graphics_mode);
