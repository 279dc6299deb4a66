#include "sample/content/minigames/submarine_sheet.h"

#include <map>

#include "sample/content/minigames/submarine.h"
#include "sample/font.h"
#include "sample/formats/tex.h"

namespace sample {
namespace sonar {
namespace {

// The dot font is too high for five texels. Five rows each, one after the other.
const std::map<char, std::string_view> SMALL_GLYPHS = {
    {'0', "####.##.##.####"},           {'1', ".#.##..#..#.###"},
    {'2', "###..#####..###"},           {'3', "###..#.##..####"},
    {'4', "#.##.####..#..#"},           {'5', "####..###..####"},
    {'6', "####..####.####"},           {'7', "###..#..#.#..#."},
    {'8', "####.#####.####"},           {'9', "####.####..####"},
    {'+', "....#.###.#...."},           {'-', "......###......"},
    {'A', ".#.#.#####.##.#"},           {'B', "##.#.###.#.###."},
    {'C', ".###..#..#...##"},           {'D', "##.#.##.##.###."},
    {'E', "####..##.#..###"},           {'F', "####..##.#..#.."},
    {'G', ".####...#.###..#.###"},      {'H', "#.##.#####.##.#"},
    {'I', "###.#..#..#.###"},           {'K', "#.##.###.#.##.#"},
    {'L', "#..#..#..#..###"},           {'O', ".#.#.##.##.#.#."},
    {'P', "##.#.###.#..#.."},           {'R', "##.#.###.#.##.#"},
    {'S', ".###...#...###."},           {'T', "###.#..#..#..#."},
    {'U', "#.##.##.##.####"},           {'V', "#.##.##.##.#.#."},
    {'Y', "#.##.#.#..#..#."},           {' ', ".........."},
    {'N', "#..###.##.###..##..#"},      {'M', "#...###.###.#.##...##...#"},
    {'W', "#...##...##.#.###.###...#"},
};

int small_width(char letter) { return int(SMALL_GLYPHS.at(letter).size()) / SMALL_LETTER_HEIGHT; }

// In pixels. The large sheet has room for the dot font, drawn twice for weight.
int small_advance(char letter, int scale) {
    return scale == 1 ? small_width(letter) + 1 : font_glyph(letter - ' ').width + 2;
}

void put_small_text(Sheet& sheet, int left_pixel, int y, std::string_view text, Colour colour) {
    for (char letter : text) {
        if (sheet.scale == 1) small_digit(sheet, {left_pixel, y}, letter, colour);
        for (int x = left_pixel; sheet.scale == 2 && x < left_pixel + 2; x++)
            draw_glyph(sheet.picture, {x, 2 * y + 1}, letter - ' ', colour);
        left_pixel += small_advance(letter, sheet.scale);
    }
}

Bytes encode_page(const Picture& page, Colour (*colour_in_row)(Colour, int)) {
    return encode_tex_rows(quantise(page, 64, false), PALETTE_ROWS, colour_in_row);
}

void add_sheet(Game& game, const std::string& name, void (*draw)(Sheet&), Colour (*colour_in_row)(Colour, int)) {
    Sheet small(1, SHEET_SIZE, SHEET_SIZE), large(2, SHEET_SIZE, SHEET_SIZE);
    draw(small);
    draw(large);
    add_member(game, SUBMARINE_ARCHIVE, name + ".tex", encode_page(small.picture, colour_in_row));
    for (int page = 0; page < 4; page++) {
        const Rect part = {page % 2 * SHEET_SIZE, page / 2 * SHEET_SIZE, SHEET_SIZE, SHEET_SIZE};
        add_member(game, SUBMARINE_ARCHIVE, name + char('a' + page) + ".tex",
                   encode_page(crop(large.picture, part), colour_in_row));
    }
}

}  // namespace

void small_digit(Sheet& sheet, Point at, char digit, Colour colour) {
    sheet.small_letter(at, SMALL_GLYPHS.at(digit), colour);
}

void small_text(Sheet& sheet, Point at, std::string_view text, Colour colour) {
    put_small_text(sheet, at.x * sheet.scale, at.y, text, colour);
}

void small_text_centred(Sheet& sheet, Point top_middle, std::string_view text, Colour colour) {
    int width = -1;
    for (char letter : text) width += small_advance(letter, sheet.scale);
    put_small_text(sheet, top_middle.x * sheet.scale + (sheet.scale - width) / 2, top_middle.y, text, colour);
}

void text_within(Sheet& sheet, Rect within, std::string_view text, Colour colour) {
    const Rect area = sheet.pixels(within);
    const Point at = {area.x + (area.width - text_width(text, sheet.scale)) / 2,
                      area.y + (area.height - FONT_HEIGHT * sheet.scale) / 2};
    draw_text(sheet.picture, at, text, colour, sheet.scale);
}

}  // namespace sonar

void add_submarine(Game& game) {
    sonar::add_sheet(game, "hud", sonar::draw_instruments, sonar::instrument_colour);
    sonar::add_sheet(game, "text", sonar::draw_lettering, sonar::lettering_colour);
}

}  // namespace sample
