/*
 * Draws the small parts of menu windows: icons, numbers, sheet pictures, gauges, scroll bars,
 * shaded bars and fades. Each routine works out rectangles and colours from the Layout and hands
 * them to win_piece, win_quads or win_fill. Pieces and quads gather in the shared batches, so
 * changing the clip means drawing what has gathered under the old viewport first. A caller
 * brackets clipped drawing with win_clip_begin and win_clip_end.
 */
#include "ui/widgets.h"

#include <algorithm>

#include "engine/context.h"
#include "graphics/draw.h"
#include "state/text.h"
#include "ui/text.h"
#include "ui/window.h"

namespace {

constexpr int ICON_COLUMNS = 16;
constexpr int WIDEST_NUMBER = 19;  // places; the divisors still fit 64 bits

// The low icon codes are letters with a mark above them.
struct MarkedIcons {
    // For codes up to last_code, mark_cell is the mark's cell and code_to_cell is added to the
    // code to find the letter's.
    int last_code, mark_cell, code_to_cell;
};
// The first range that reaches the code counts: code 40 takes mark 49 and cell 104, code 41 takes
// mark 50 and cell 64.
constexpr MarkedIcons MARKED_ICONS[] = {{40, 49, 64}, {50, 50, 23}};

// The corners run top left, bottom left, top right, bottom right.
constexpr CornerColours downwards(uint32_t top, uint32_t bottom) { return {top, bottom, top, bottom}; }
constexpr CornerColours rightwards(uint32_t left, uint32_t right) { return {left, left, right, right}; }

void draw_icon_cell(const Layout& layout, WinPoint place, int cell, const PieceLook& look) {
    const int size = layout.icon.texels.width;
    // Cell 65 is in column 1 and row 4.
    win_piece(layout, place, piece_move(layout.icon, {cell % ICON_COLUMNS * size, cell / ICON_COLUMNS * size}), look);
}

// A value too long for its field makes the first digit 10 or more, which shows whatever follows 9 on the sheet.
void draw_number(const Layout& layout, WinPoint place, uint32_t value, int digits, bool zeros, const PieceLook& look) {
    // Starts at the divisor of the field's first place: 1000 for 4 digits. The value 42 then gives
    // 0, 0, 4, 2; the leading zeros are not drawn but still move the place, so the number stands
    // at the right of its field.
    uint64_t divisor = 1;
    for (int i = 1; i < std::min(digits, WIDEST_NUMBER); i++) divisor *= 10;
    for (; divisor > 0; divisor /= 10) {
        const uint64_t digit = value / divisor;
        value = uint32_t(value % divisor);
        // Once set it stays set, so zeros inside a number are drawn. The last place is drawn even
        // for the value 0.
        zeros = zeros || digit != 0 || divisor == 1;
        if (zeros) win_piece(layout, place, piece_move(layout.digit, {int16_t(digit * 8 * layout.scale), 0}), look);
        place.x += win_spacing(layout.digit_step);
    }
}

// The viewport applies when a batch is drawn, not when it is filled. Everything queued so far is
// therefore drawn before the change, the opaque batches in the scene pass and then the blended
// ones in the overlay pass.
void change_clip(const Layout& layout, const PictureArea& clip) {
    if (!menu_draw_enabled()) return;
    EngineContext& ctx = *eng_context_get();
    menu_pass_begin(RenderPass::Scene3d, ctx);
    menu_batch_flush(menu_batch_shade, ctx);
    menu_batches_flush(layout.clip_opaque, ctx);
    menu_pass_begin(RenderPass::Overlay2d, ctx);
    menu_batches_flush(layout.clip_additive, ctx);
    menu_batch_flush(menu_batch_shade_half, ctx);
    gfx_set_viewport(clip.x, clip.y, clip.width, clip.height, ctx);
}

}  // namespace

void win_icon(const Layout& layout, WinPoint place, uint8_t code, int palette, float depth) {
    const PieceLook look = {depth, palette};
    for (const MarkedIcons& range : MARKED_ICONS) {
        if (code > range.last_code) continue;
        // The mark sits one icon height above the given place, so a marked icon takes up two
        // cells.
        draw_icon_cell(layout, place + WinPoint(0, -layout.icon.texels.height), range.mark_cell, look);
        return draw_icon_cell(layout, place, code + range.code_to_cell, look);
    }
    draw_icon_cell(layout, place, code, look);
}

void win_icons(const Layout& layout, WinPoint place, ByteView codes, int palette, float depth) {
    for (int i = 0; i < win_text_limit() && i < std::ssize(codes) && codes[i] != TEXT_END; i++) {
        win_icon(layout, place, codes[i], palette, depth);
        place.x += win_spacing(layout.icon_step);
    }
}

void win_number(const Layout& layout, WinPoint place, uint32_t value, int digits, int colour, float depth) {
    // Three-digit fields stop at 999, so 1200 shows as 999. Other widths are passed on as they
    // are.
    draw_number(layout, place, digits == 3 ? std::min(value, 999u) : value, digits, false, {depth, colour});
}

void win_number_zero(const Layout& layout, WinPoint place, uint32_t value, int digits, int colour, float depth) {
    draw_number(layout, place, value, digits, true, {depth, colour});
}

// A picture may lie across several pages of the sheet. Each page draws its own part, shifted so
// that the parts meet.
void win_sprite(const Layout& layout, WinPoint place, WinRect source, int palette, bool translucent, float depth) {
    const PieceLook look = {depth, palette, translucent ? layout.additive_colour : COLOUR_WHITE};
    for (const SheetPage& page : layout.pages) {
        // The picture as this page sees it, and the part of it that lies on the page.
        const int u = source.x * layout.scale - page.corner.x, v = source.y * layout.scale - page.corner.y;
        // If a picture 32 texels wide starts 16 before the page's corner, u is -16, left is 0 and
        // right is 16; the piece is then drawn 16 further right.
        const int left = std::max(u, 0), right = std::min(u + source.width * layout.scale, MENU_PAGE_SIZE);
        const int top = std::max(v, 0), bottom = std::min(v + source.height * layout.scale, MENU_PAGE_SIZE);
        if (left >= right || top >= bottom) continue;
        win_piece(layout, place + WinPoint(left - u, top - v),
                  {translucent ? page.additive : page.opaque, {left, top, right - left, bottom - top}}, look);
    }
}

void win_gauge(const Layout& layout, const WinGauge& gauge, float depth) {
    // Also keeps the division in bar from meeting a zero.
    if (gauge.maximum == 0) return;
    const WinRect& area = gauge.area;
    // A value of 30 out of 120 fills 15 of a width of 60. Values are not clamped here, so one
    // above the maximum reaches past the area.
    auto bar = [&](int value) { return WinRect(area.x, area.y, area.width * value / gauge.maximum, area.height); };
    const WinQuad back = {{area.x, area.y, area.width, area.height + layout.scale}, downwards(0x80500000, 0x80000000)};
    const WinQuad front = {bar(gauge.value), rightwards(gauge.colour, 0x80C8C8C8)};
    if (gauge.second_mode == GAUGE_SECOND_NONE) return win_quads(layout, {back, front}, depth, menu_batch_shade);

    const WinQuad second = {bar(gauge.second_value), gauge.second_mode == GAUGE_SECOND_GAIN ? 0x8000C850 : 0x80C80000};
    win_quads(layout, {back, second, front}, depth, menu_batch_shade);
}

void win_scrollbar(const Layout& layout, const WinScrollBar& bar, float depth) {
    const WinRect& area = bar.area;
    // With 10 of 40 rows visible in a height of 200, the knob is 50 high, plus 1; first row 20
    // puts it 100 down. With no rows at all it fills the whole track.
    const int knob_height = bar.total_rows ? area.height * bar.visible_rows / bar.total_rows : area.height;
    const int knob_top = bar.total_rows ? area.height * bar.first_row / bar.total_rows : 0;
    win_scroll_knob(layout, {area.x, area.y + knob_top, area.width - 1, knob_height + 1}, depth);
    win_scroll_track(layout, area, depth);
}

// The top and bottom lines stop one short of the right edge, which the right line covers at full
// height.
void win_scroll_track(const Layout& layout, WinRect rect, float depth) {
    const auto [x, y, width, height] = rect;
    win_quads(layout,
              {{{x, y, width - 1, 1}, 0x10101010},
               {{x, y + height - 1, width - 1, 1}, 0x70707070},
               {{x, y, 1, height - 1}, 0x20202020},
               {{x + width - 1, y, 1, height}, 0x70707070},
               {rect, 0x50505050}},
              depth + 0.001f, menu_batch_flat_half);
}

void win_scroll_knob(const Layout& layout, WinRect rect, float depth) {
    const auto [x, y, width, height] = rect;
    win_fill(layout, {x, y, width - 1, 1}, 0xA0F0F0F0, depth);
    win_fill(layout, {x, y + height - 1, width - 1, 1}, 0xA0404040, depth);
    win_fill(layout, {x, y, 1, height - 1}, 0xA0C8C8C8, depth);
    win_fill(layout, {x + width - 1, y, 1, height}, 0xA0707070, depth);
    win_fill(layout, rect, 0xA0A0A0A0, depth);
}

void win_grey_box(const Layout& layout, WinRect rect, uint8_t grey) {
    // The grey is repeated in the three colour bytes under a fixed alpha: 0x40 gives 0xA0404040.
    // One byte of grey cannot carry over into the alpha.
    win_fill(layout, {rect.x - 1, rect.y - 1, rect.width + 2, rect.height + 2}, 0xA0000000 + grey * 0x010101u, 0.2f);
}

void win_shaded_bar(const Layout& layout, WinRect rect, uint32_t colour, float depth) {
    const auto [x, y, width, height] = rect;
    // An odd height gives its extra row to the lower half: 15 splits into 7 and 8.
    const int upper = height / 2;
    win_quads(layout,
              {{{x, y + upper, width, height - upper}, downwards(0x90808080, colour)},
               {{x, y, width, upper}, downwards(0x90000000, colour)}},
              depth, menu_batch_shade_add);
}

void win_edge_fade(const Layout& layout, WinRect rect) {
    constexpr float DEPTH = 0.3f;
    const auto [x, y, width, height] = rect;
    // Needs both the layout's and the device's consent; otherwise the fade is built from flat
    // bands.
    if (layout.smooth_fade && menu_smooth_fade) {
        const int third = height / 3;
        return win_quads(layout,
                         {{{x, y, width, third}, downwards(0xFF000000, 0)},
                          {{x, y + height - third, width, third}, downwards(0, 0xFF000000)}},
                         DEPTH, menu_batch_shade_half);
    }
    constexpr int BAND = 2, DARKEST = 224;
    // Bands run inwards from both edges, 2 high each. With 7 of them the alpha falls by 32 a band,
    // from 224 to 32.
    for (int i = 0; i < layout.fade_bands; i++) {
        const uint32_t black = uint32_t(DARKEST - DARKEST / layout.fade_bands * i) << 24;
        win_quads(layout,
                  {{{x, y + BAND * i, width, BAND}, black}, {{x, y + height - BAND * (i + 1), width, BAND}, black}},
                  DEPTH, menu_batch_flat_half);
    }
}

// The rect is relative to the window origin, which the viewport does not know, so it is added
// here.
void win_clip_begin(const Layout& layout, WinRect rect) {
    const WinPoint corner = rect.corner() + win_origin(layout);
    change_clip(layout, {corner.x, corner.y, rect.width, rect.height});
}

// Call this before drawing anything outside the clip: what was queued inside is drawn now, while
// the clip still holds. Layouts that add the origin return to the menu's viewport, others to the
// full 640x480.
void win_clip_end(const Layout& layout) {
    change_clip(layout, layout.add_origin ? menu_viewport : PictureArea{0, 0, 640, 480});
}
