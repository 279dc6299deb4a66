#include "ui/text.h"

#include <algorithm>

#include "state/kernel.h"
#include "state/text.h"

namespace {

constexpr uint8_t CODE_WITH_PARAMETER = 0xF8;  // means something in other modules' texts, and nothing here
constexpr int GLYPH_COLUMNS = 21;
constexpr int FIRST_SUBSTITUTED = 210, FIRST_SUBSTITUTE = 132, SUBSTITUTES = 2;

struct GlyphPage {
    int first_width;  // in the width table
    int top;          // on the font texture
};
constexpr GlyphPage GLYPH_PAGES[] = {{0, 0}, {231, 132}, {441, 0}, {672, 132}, {882, 132}, {1092, 132}};

int text_limit = DEFAULT_TEXT_LIMIT;

Glyph glyph_of_word(uint16_t word) {
    uint8_t page = text_page_of_prefix(uint8_t(word));
    return {page, uint8_t(page ? word >> 8 : word)};
}

// Each number is cut on its own, and in single precision: the screens' positions are tuned to the result.
GlyphWidth scaled_width(const Layout& layout, Glyph glyph) {
    const GlyphWidth width = text_glyph_width(glyph);
    const float scale = win_spacing(layout.glyph_scale);
    return {int(float(width.bearing) * scale), int(float(width.advance) * scale)};
}

// Hands over each code as a glyph word. A code that the end of the bytes cuts in two is dropped.
void for_each_code(ByteView text, auto has_second_byte, auto visit) {
    size_t next = 0;
    for (int count = 0; count < text_limit && next < text.size() && text[next] != TEXT_END; count++) {
        uint16_t word = text[next++];
        if (has_second_byte(uint8_t(word))) {
            if (next == text.size()) return;
            word |= text[next++] << 8;
        }
        visit(word);
    }
}

}  // namespace

void win_set_text_limit(int codes) { text_limit = codes; }
int win_text_limit() { return text_limit; }

GlyphWidth text_glyph_width(Glyph glyph) {
    uint8_t entry = menu_glyph_widths[GLYPH_PAGES[glyph.page].first_width + glyph.code];
    return {entry >> 5, entry & 0x1F};
}

int win_text_width(const Layout& layout, ByteView text) {
    int total = 0;
    for_each_code(text, text_page_of_prefix, [&](uint16_t word) {
        GlyphWidth width = scaled_width(layout, glyph_of_word(word));
        total += width.bearing + width.advance;
    });
    return total;
}

void win_text(const Layout& layout, WinPoint place, ByteView text, int colour, float depth) {
    auto has_second_byte = [](uint8_t byte) { return byte == CODE_WITH_PARAMETER || text_page_of_prefix(byte); };
    for_each_code(text, has_second_byte,
                  [&](uint16_t word) { place.x = win_glyph(layout, place, uint8_t(colour), word, depth); });
}

int win_glyph(const Layout& layout, WinPoint place, int colour, uint16_t word, float depth) {
    if (uint8_t(word) == CODE_WITH_PARAMETER) return place.x;
    const Glyph glyph = glyph_of_word(word);
    const GlyphWidth width = scaled_width(layout, glyph);
    const WinPoint shift = {layout.bearing_moves_glyph ? width.bearing : 0, 0};
    win_glyph_cell(layout, place + shift, glyph, layout.substitutes_glyphs, colour, depth);
    return place.x + width.bearing + width.advance;
}

void win_glyph_cell(const Layout& layout, WinPoint place, Glyph glyph, bool substitute, int colour, float depth) {
    int cell = glyph.code;
    if (substitute && cell >= FIRST_SUBSTITUTED && cell < FIRST_SUBSTITUTED + SUBSTITUTES)
        cell += FIRST_SUBSTITUTE - FIRST_SUBSTITUTED;
    const int left = cell % GLYPH_COLUMNS * layout.cell;
    const int top = GLYPH_PAGES[glyph.page].top + cell / GLYPH_COLUMNS * layout.cell;

    // A cell that straddles two textures shows only what lies on the first.
    const int u = left % MENU_PAGE_SIZE;
    const Piece piece = {layout.font_pages[left / MENU_PAGE_SIZE],
                         {u, top, std::min(layout.cell, MENU_PAGE_SIZE - u), layout.cell}};
    win_piece(layout, place, piece, {depth, 2 * colour});
}

void win_font_flush(EngineContext& ctx) { menu_batches_flush(menu_layout().font_pages, ctx); }
