#include "sample/content/window_text.h"

#include <ranges>
#include <stdexcept>

#include "sample/font.h"
#include "sample/formats/text.h"

namespace sample {
namespace {

constexpr uint8_t ADVANCE_OF_DOTS[FONT_MAX_WIDTH + 1] = {8, 3, 4, 5, 7, 8};
constexpr int WIDEST = 8, NAME_LETTERS = 9, DIGITS = 5, MARGINS = 8 + 3;
constexpr uint8_t FIRST_NAME = 0xEA, EXTENDED = 0xFE, NUMBER = 0xDE;  // the other extended codes only switch colours

int width_of(std::string_view line) {
    const Bytes codes = encode_glyphs(line);
    int width = 0;
    for (size_t at = 0; at < codes.size(); at++) {
        if (codes[at] == EXTENDED)
            width += codes[++at] == NUMBER ? DIGITS * WIDEST : 0;
        else
            width += codes[at] >= FIRST_NAME ? NAME_LETTERS * WIDEST : glyph_advance(codes[at]);
    }
    return width;
}

}  // namespace

uint8_t glyph_advance(uint8_t code) { return ADVANCE_OF_DOTS[font_glyph(code).width]; }

void check_lines(const std::string& words, int window_width) {
    std::string lines = words;
    for (size_t at; (at = lines.find(NEXT_PAGE)) != lines.npos;)
        lines.replace(at, std::string_view(NEXT_PAGE).size(), "\n");
    for (auto part : std::views::split(lines, '\n')) {
        const std::string line(part.begin(), part.end());
        const int excess = width_of(line) - (window_width - MARGINS);
        if (excess > 0)
            throw std::length_error("too wide for its window by " + std::to_string(excess) + " of " +
                                    std::to_string(window_width) + ": " + line);
    }
}

}  // namespace sample
