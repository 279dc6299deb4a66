#include "sample/font.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "sample/formats/text.h"

namespace sample {
namespace {

constexpr const char* FONT_FILE =
#include "font_dots.inc"
    ;

using Font = std::array<DotGlyph, 256>;

std::vector<std::string> words_of_next_line(std::istream& file) {
    std::string line;
    std::getline(file, line);
    std::istringstream stream(line);
    std::vector<std::string> words;
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

uint8_t code_of(const std::string& label) {
    if (label == "space") return 0;
    return label == "dots" ? ELLIPSIS_GLYPH : label[0] - ' ';
}

// A line of labels has been read; the rows of those glyphs follow.
void read_glyphs(std::istream& file, const std::vector<std::string>& labels, Font& font) {
    for (int row = 0; row < FONT_HEIGHT; row++) {
        std::vector<std::string> rows = words_of_next_line(file);
        if (rows.size() != labels.size()) throw std::runtime_error("font.txt: uneven rows below " + labels[0]);
        for (size_t i = 0; i < labels.size(); i++) {
            DotGlyph& glyph = font[code_of(labels[i])];
            glyph.width = rows[i].size();
            for (int column = 0; column < glyph.width; column++) glyph.dots[row].at(column) = rows[i][column] == '#';
        }
    }
}

Font read_font() {
    Font font;
    std::istringstream file(FONT_FILE);
    while (file) {
        std::vector<std::string> labels = words_of_next_line(file);
        if (!labels.empty() && labels[0] != "//") read_glyphs(file, labels, font);
    }
    return font;
}

}  // namespace

const DotGlyph& font_glyph(uint8_t code) {
    static const Font font = read_font();
    return font[code];
}

void draw_glyph(Picture& picture, Point at, uint8_t code, Colour colour, int scale) {
    const DotGlyph& glyph = font_glyph(code);
    for (int row = 0; row < FONT_HEIGHT; row++) {
        for (int column = 0; column < glyph.width; column++) {
            if (!glyph.dots[row][column]) continue;
            fill_rect(picture, {at.x + column * scale, at.y + row * scale, scale, scale}, colour);
        }
    }
}

void draw_text(Picture& picture, Point at, std::string_view text, Colour colour, int scale) {
    for (uint8_t code : encode_glyphs(text)) {
        draw_glyph(picture, at, code, colour, scale);
        at.x += (font_glyph(code).width + 1) * scale;
    }
}

int text_width(std::string_view text, int scale) {
    int dots = 0;
    for (uint8_t code : encode_glyphs(text)) dots += font_glyph(code).width + 1;
    return std::max(dots - 1, 0) * scale;
}

}  // namespace sample
