/*
 * Turns the records of the names file into centred lines and draws them with picture fonts.
 * credits_lines_layout reads and measures the lines once for a given view; credits_draw_text later
 * walks the same codes with the same advances, so that the measured width and the drawn one agree.
 * Both take the size from the line's style and the view's shift, and so need the same view.
 */
#include "credits/name_list.h"

#include <algorithm>

namespace {

// A record is style, palette row and x, 48 bytes of text, then the height: 3 * 4 + 48 + 4 = 64.
constexpr size_t LINE_BYTES = 64, TEXT_BYTES = 48;
constexpr int FILE_STYLES = 6, STYLES_OF_A_SIZE = 3;
constexpr int MOST_HEIGHT = 480;

constexpr int FONT_COLUMNS = 8, CELL_WIDTH = 32, CELL_HEIGHT = 40;
constexpr float FONT_SIDE = 256;
constexpr int ADVANCES[] = {30, 26, 27, 28, 25, 24, 29, 27, 11, 17, 28, 22, 32, 27, 32, 28,
                            32, 27, 26, 26, 28, 29, 32, 30, 29, 28, 16, 21, 10, 10, 10, 30,
                            14, 15, 10, 19, 20, 18, 22, 32, 30, 30, 32, 32, 25, 25, 26, 32};

struct TextStyle {
    CreditsFontSlot font;
    int left, top;  // of its cells in the font's picture
};
// Three of each size: full, half, quarter. The 320 x 240 layouts take every line one size smaller.
constexpr TextStyle CREDITS_TEXT_STYLES[] = {
    {FONT_PLAIN, 0, 0},     {FONT_UB, 0, 0},        {FONT_UA, 0, 0},         //
    {FONT_SMALL, 0, 0},     {FONT_SMALL, 0, 128},   {FONT_SMALL, 128, 0},    //
    {FONT_SMALL, 128, 128}, {FONT_SMALL, 128, 192}, {FONT_SMALL, 192, 128},  //
};

bool is_glyph(uint8_t code) { return code < std::size(ADVANCES); }
// Gives 0 to 2. Style 4 in a small view: 4 / 3 + 1 = 2, so cells of 8 x 10.
int size_shift(const CreditsLine& line, const CreditsView& view) { return line.style / STYLES_OF_A_SIZE + view.shift; }

CreditsLine credits_line_default() { return {.palette_row = 1, .text = {4, 17, 17, 14, 17}, .height = 80}; }  // ERROR

CreditsLine read_line(ByteView record) {
    ByteReader in(record);
    const int style = in.s32(), row = in.s32();
    // The style later indexes CREDITS_TEXT_STYLES, so one out of range must not get through; the
    // whole record is replaced.
    if (style < 0 || style >= FILE_STYLES) return credits_line_default();
    in.skip(4);  // x, which the layout works out
    const ByteView text = in.bytes(TEXT_BYTES);
    // A text without an end code takes all 48 bytes, and a row outside 0-255 becomes 0. The height
    // is read last, as it follows the text in the record.
    return {.style = style,
            .palette_row = row == uint8_t(row) ? row : 0,
            .text = {text.begin(), std::ranges::find(text, CREDITS_CODE_END)},
            .height = std::clamp(in.s32(), 0, MOST_HEIGHT)};
}

int credits_line_width(const CreditsLine& line, const CreditsView& view) {
    int width = 0;
    for (uint8_t code : line.text) {
        // Counts as full width, which makes x 0: the part before the code starts at the left edge,
        // the rest in the middle.
        if (code == CREDITS_CODE_MIDDLE) return view.width;
        // Shifted one by one, as in drawing. The default line is 138 wide at full size, so x is
        // 251 in a view of 640; at half size it is 67, not 69.
        if (is_glyph(code)) width += ADVANCES[code] >> size_shift(line, view);
    }
    return width;
}

}  // namespace

std::vector<CreditsLine> credits_lines_layout(ByteView file, const CreditsView& view) {
    std::vector<CreditsLine> lines(CREDITS_LINE_COUNT);
    for (size_t i = 0; i < std::min(lines.size(), file.size() / LINE_BYTES); i++) {
        CreditsLine& line = lines[i] = read_line(file.subspan(i * LINE_BYTES, LINE_BYTES));
        line.x = (view.width - credits_line_width(line, view)) >> 1;
        line.height >>= view.shift;
    }
    return lines;
}

CreditsFonts credits_fonts_load() {
    // In the order of CreditsFontSlot, which indexes the result.
    constexpr const char* FILES[FONT_SLOT_COUNT] = {"font.tim", "font_ua.tim", "font_ub.tim", "font_s.tim",
                                                    "after_1.tim"};
    CreditsFonts fonts;
    for (int slot = 0; slot < FONT_SLOT_COUNT; slot++) fonts[slot] = credits_picture_load(FILES[slot], BlendMode::None);
    return fonts;
}

// Large lines of style 0 use this slot at full size, so they can't be drawn as text afterwards.
void credits_load_tagline(CreditsFonts& fonts) {
    fonts[FONT_PLAIN] = credits_picture_load("comesoon.tim", BlendMode::None);
}

void credits_draw_text(const CreditsLine& line, int y, const CreditsView& view, const CreditsFonts& fonts) {
    const TextStyle& style = CREDITS_TEXT_STYLES[line.style + view.shift * STYLES_OF_A_SIZE];
    const int shift = size_shift(line, view), width = CELL_WIDTH >> shift, height = CELL_HEIGHT >> shift;
    int pen = line.x;
    for (uint8_t code : line.text) {
        if (code == CREDITS_CODE_MIDDLE) pen = view.width >> 1;
        if (!is_glyph(code)) continue;
        // Code 17 in style 0 is column 1, row 2: u = 32, v = 80.
        const int u = style.left + code % FONT_COLUMNS * width, v = style.top + code / FONT_COLUMNS * height;
        d3d_sfx_batch_add_rect({.area = {view.x + pen, view.y + y, width, height},
                                .uv = {u / FONT_SIDE, v / FONT_SIDE, (u + width) / FONT_SIDE, (v + height) / FONT_SIDE},
                                .colour = COLOUR_WHITE,
                                .z = CREDITS_DEPTH,
                                .palette_row = line.palette_row},
                               fonts[style.font].get());
        pen += ADVANCES[code] >> shift;
    }
}
