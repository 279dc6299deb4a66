// How the screens draw. They give places as at 640x480, and the pen turns them into its layout's:
//
//     const MenuPen pen{menu_layout()};
//     pen.label({57, 17}, "Use");
//     pen.moved(WINDOW.corner).number({{25, 47}, {13, 23}}, money, 10);  // where LO is not just half
#pragma once

#include <functional>
#include <string_view>

#include "platform/bytes.h"
#include "ui/layout.h"
#include "ui/list_cursor.h"

// A place, a size or a step in both layouts.
struct Spot {
    WinPoint hi, lo;

    constexpr Spot(int x = 0, int y = 0) : hi(x, y), lo((x + 1) >> 1, (y + 1) >> 1) {}
    constexpr Spot(WinPoint in_hi, WinPoint in_lo) : hi(in_hi), lo(in_lo) {}
    constexpr Spot operator+(Spot other) const { return {hi + other.hi, lo + other.lo}; }
    constexpr Spot operator*(int times) const { return {{hi.x * times, hi.y * times}, {lo.x * times, lo.y * times}}; }
};

struct Area {
    Spot corner, size;

    constexpr Area(int x, int y, int width, int height) : corner(x, y), size(width, height) {}
    constexpr Area(WinRect hi, WinRect lo) : corner(hi.corner(), lo.corner()), size(hi.size(), lo.size()) {}
};
constexpr Area area_at(Spot corner, Spot size) { return {{corner.hi, size.hi}, {corner.lo, size.lo}}; }

// From near to far. All lie behind the fade of the main menu, and a window's interior lies 0.01 behind its border.
constexpr float DEPTH_HAND = 0.101f, DEPTH_QUESTION = 0.11f, DEPTH_POPUP = 0.13f, DEPTH_CONTENT = 0.15f;
constexpr float DEPTH_WINDOWS = 0.3f;

constexpr bool blink_on(int frame) { return frame & 2; }

struct MenuPen {
    const Layout& layout;
    WinPoint origin{};
    float depth = DEPTH_CONTENT;

    MenuPen moved(Spot by) const { return {layout, place(by), depth}; }
    MenuPen shifted(int pixels) const { return {layout, origin + WinPoint(pixels, 0), depth}; }  // by a measured width
    MenuPen at_depth(float other) const { return {layout, origin, other}; }
    WinPoint place(Spot spot) const { return origin + at(layout, spot.hi, spot.lo); }
    WinRect rect(Area area) const { return {place(area.corner), at(layout, area.size.hi, area.size.lo)}; }

    // A text is game text, a label is the program's own ASCII.
    void text(Spot spot, ByteView text, int ink = INK_WHITE) const;
    void text_centred(Spot spot, ByteView text) const;
    void label(Spot spot, std::string_view label, int ink = INK_WHITE) const;
    void labels(Spot first, Spot step, std::span<const std::string_view> labels, int ink = INK_WHITE) const;
    int width(std::string_view label) const;

    void number(Spot spot, uint32_t value, int digits, int ink = INK_WHITE) const;
    void number_zero(Spot spot, uint32_t value, int digits, int ink = INK_WHITE) const;
    void icon(Spot spot, uint8_t code, int ink = INK_WHITE) const;
    void sprite(Spot spot, WinRect sprite, int palette = INK_WHITE) const;
    void hand(Spot spot, bool shown = true) const;
    void hand(Spot spot, bool active, int frame) const;  // one that waits behind the active one blinks

    void window(Area area) const;                           // at the pen's depth, under what the pen has drawn
    void windows(std::initializer_list<Area> areas) const;  // behind everything, each behind the one before
    void track(Area area) const;

    // A member's portrait and block.
    void member(int row, Spot portrait, Spot block) const;

    // Draws each row of the list that is in view, with a pen that has been moved to it.
    using RowDrawer = std::function<void(const MenuPen& pen, int list_row)>;
    void rows(const ListCursor& list, Area clip, Spot row_step, Spot scroll_step, const RowDrawer& draw) const;
    void scrollbar(const ListCursor& list, Area area) const;
};

// For a new value beside the old.
constexpr int ink_of_change(int from, int to) { return to > from ? INK_YELLOW : to < from ? INK_RED : INK_WHITE; }
