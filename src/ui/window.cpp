#include "ui/window.h"

#include <algorithm>

namespace {

constexpr float INTERIOR_BEHIND_FRAME = 0.01f;
constexpr int HAND_PALETTE = 1;
constexpr uint32_t SHADOW_COLOUR = 0x80FFFFFF;

std::optional<PackedColours> other_colours, colours_kept;

void draw_portrait(const Layout& layout, WinRect rect, int slot, float depth) {
    win_piece_stretched(layout, rect, {&menu_portrait_batches[slot], {{0, 0}, layout.portrait_texels}},
                        {.depth = depth});
}

}  // namespace

CornerColour& win_corner_colour(int corner) { return save_record.window_colours[corner / 2 + corner % 2 * 2]; }

PackedColours win_colours() { return other_colours.value_or(win_pack_colours(save_record.window_colours)); }
void win_colours_set(const PackedColours& colours) { other_colours = colours; }
void win_colours_of_game() { other_colours.reset(); }
void win_colours_save() { colours_kept = other_colours; }
void win_colours_restore() { other_colours = colours_kept; }

void win_border(const Layout& layout, WinRect rect, float depth) {
    const int thick = layout.border;
    const int left = rect.x, top = rect.y, right = left + rect.width - thick, bottom = top + rect.height - thick;
    const int across = rect.width - 2 * thick, down = rect.height - 2 * thick;
    const PieceLook look = {.depth = depth};
    if (across > 0) {
        win_piece_stretched(layout, {left + thick, top, across, thick}, layout.frame.top, look);
        win_piece_stretched(layout, {left + thick, bottom, across, thick}, layout.frame.bottom, look);
    }
    if (down > 0) {
        win_piece_stretched(layout, {right, top + thick, thick, down}, layout.frame.right, look);
        win_piece_stretched(layout, {left, top + thick, thick, down}, layout.frame.left, look);
    }
    win_piece(layout, {left, top}, layout.frame.top_left, look);
    win_piece(layout, {right, top}, layout.frame.top_right, look);
    win_piece(layout, {left, bottom}, layout.frame.bottom_left, look);
    win_piece(layout, {right, bottom}, layout.frame.bottom_right, look);
}

WinRect win_interior(const Layout& layout, WinRect rect) {
    const int inset = layout.inset;
    return {rect.x + inset, rect.y + inset, rect.width - 2 * inset, rect.height - 2 * inset};
}

void win_frame(const Layout& layout, WinRect rect, float depth) {
    win_frame_coloured(layout, rect, depth, win_colours(), depth + INTERIOR_BEHIND_FRAME);
}

void win_box(const Layout& layout, WinRect rect, float depth) {
    win_frame_coloured(layout, rect, depth, win_colours(), depth);
}

void win_frame_coloured(const Layout& layout, WinRect rect, float depth, const PackedColours& colours,
                        float interior_depth) {
    win_border(layout, rect, depth);
    const WinRect interior = win_interior(layout, rect);
    if (interior.width <= 0 || interior.height <= 0) return;
    win_quad(layout, interior, {colours[0], colours[1], colours[2], colours[3]}, interior_depth,
             win_translucent ? menu_batch_shade_half : menu_batch_shade);
}

void win_fill(const Layout& layout, WinRect rect, uint32_t colour, float depth) {
    if (menu_draw_enabled()) d3d_sfx_quad_flat(win_on_screen(layout, rect), colour, depth, menu_batch_flat_add.get());
}

void win_hline(const Layout& layout, int x0, int x1, int y, uint32_t colour) {
    win_fill(layout, {x0, y, x1 - x0, layout.scale}, colour, 0);
}

void win_portrait(const Layout& layout, WinPoint place, int slot, float depth) {
    if (slot >= 0 && slot < std::ssize(menu_portrait_batches))
        draw_portrait(layout, {place, layout.portrait_size}, slot, depth);
}

void win_portrait_sized(const Layout& layout, WinRect rect, int character, float depth) {
    if (character < 0 || character > PORTRAIT_CHARACTERS) return;
    // The character after the last one shares that one's portrait.
    draw_portrait(layout, rect, PORTRAIT_FIRST_CHARACTER + std::min(character, PORTRAIT_CHARACTERS - 1), depth);
}

void win_hand_cursor(const Layout& layout, WinPoint place, float depth) {
    win_piece(layout, place, layout.hand, {depth, HAND_PALETTE});
    win_piece_stretched(layout, win_rect_move(layout.hand_shadow_area, place), layout.hand_shadow,
                        {depth, HAND_PALETTE, SHADOW_COLOUR});
}
