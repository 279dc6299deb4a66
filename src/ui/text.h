// Measuring and drawing one line of game text. A text ends at its end mark, at the end of its bytes or at the limit.
#pragma once

#include "platform/bytes.h"
#include "ui/layout.h"

constexpr int DEFAULT_TEXT_LIMIT = 64;
void win_set_text_limit(int codes);  // also for icon strings
int win_text_limit();

int win_text_width(const Layout& layout, ByteView text);
void win_text(const Layout& layout, WinPoint place, ByteView text, int colour, float depth);

// `word` has a code's first byte low and its second high. Answers the x of the next glyph.
int win_glyph(const Layout& layout, WinPoint place, int colour, uint16_t word, float depth);

// Draws and empties the font batches, for a module that has no menu layers.
void win_font_flush(EngineContext& ctx);

// What the message windows share with the routines above.
struct Glyph {
    uint8_t page = 0;  // 0, or 1-5 after the bytes 0xFA-0xFE
    uint8_t code = 0;
};
constexpr uint8_t FIRST_PAGE_PREFIX = 0xFA, LAST_PAGE_PREFIX = 0xFE;
constexpr int text_page_of_prefix(uint8_t byte) {
    return byte >= FIRST_PAGE_PREFIX && byte <= LAST_PAGE_PREFIX ? byte - FIRST_PAGE_PREFIX + 1 : 0;
}

struct GlyphWidth {
    int bearing = 0, advance = 0;  // in 320x240 units
};
GlyphWidth text_glyph_width(Glyph glyph);

void win_glyph_cell(const Layout& layout, WinPoint place, Glyph glyph, bool substitute, int colour, float depth);
