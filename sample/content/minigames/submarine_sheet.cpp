#include "sample/content/minigames/submarine_sheet.h"

#include <map>

#include "sample/content/minigames/submarine.h"
#include "sample/font.h"
#include "sample/formats/tex.h"

namespace sample {
namespace sonar {
namespace {

constexpr int SMALL_HEIGHT = 5;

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
    {'G', ".###..#.##.#.##"},           {'H', "#.##.#####.##.#"},
    {'I', "###.#..#..#.###"},           {'K', "#.##.###.#.##.#"},
    {'L', "#..#..#..#..###"},           {'O', ".#.#.##.##.#.#."},
    {'P', "##.#.###.#..#.."},           {'R', "##.#.###.#.##.#"},
    {'S', ".###...#...###."},           {'T', "###.#..#..#..#."},
    {'U', "#.##.##.##.####"},           {'V', "#.##.##.##.#.#."},
    {'Y', "#.##.#.#..#..#."},           {' ', ".........."},
    {'N', "#..###.##.###..##..#"},      {'M', "#...###.###.#.##...##...#"},
    {'W', "#...##...##.#.###.###...#"},
};

int small_width(char letter) { return int(SMALL_GLYPHS.at(letter).size()) / SMALL_HEIGHT; }

// In pixels. The large sheet has room for the dot font, drawn twice for weight.
int small_advance(char letter, int scale) {
    return scale == 1 ? small_width(letter) + 1 : font_glyph(letter - ' ').width + 2;
}

void put_small_text(Sheet& sheet, int left_pixel, int y, std::string_view text, Colour colour) {
    for (char letter : text) {
        if (sheet.scale == 1) sheet.small_digit({left_pixel, y}, letter, colour);
        for (int x = left_pixel; sheet.scale == 2 && x < left_pixel + 2; x++)
            draw_glyph(sheet.picture, {x, 2 * y + 1}, letter - ' ', colour);
        left_pixel += small_advance(letter, sheet.scale);
    }
}

Rect scaled(Rect rect, int scale) { return {rect.x * scale, rect.y * scale, rect.width * scale, rect.height * scale}; }

Bytes encode_page(const Picture& page, Colour (*colour_in_row)(Colour, int)) {
    constexpr int COLOURS = 64;
    IndexedPicture indexed = quantise(page, COLOURS, false);
    std::vector<ColourRow> rows(PALETTE_ROWS, indexed.palette);
    for (int row = 0; row < PALETTE_ROWS; row++)
        for (int i = 1; i < COLOURS; i++) rows[row][i] = colour_in_row(rows[row][i], row);
    indexed.palette = rows[0];
    return encode_tex(indexed, {.more_rows = {rows.begin() + 1, rows.end()}});
}

void add_sheet(Game& game, const std::string& name, void (*draw)(Sheet&), Colour (*colour_in_row)(Colour, int)) {
    Sheet small = {1}, large = {2};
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

void Sheet::box(Rect rect, Colour colour) { fill_rect(picture, scaled(rect, scale), colour); }
void Sheet::frame(Rect rect, Colour colour) { draw_frame(picture, scaled(rect, scale), colour, scale); }
void Sheet::disc(Rect bounds, Colour colour) { fill_ellipse(picture, scaled(bounds, scale), colour); }

void Sheet::ring(Rect bounds, Colour colour) {
    Sheet alone = {scale, Picture(bounds.width * scale, bounds.height * scale)};
    alone.disc({0, 0, bounds.width, bounds.height}, colour);
    alone.disc({1, 1, bounds.width - 2, bounds.height - 2}, CLEAR);
    draw_picture(picture, {bounds.x * scale, bounds.y * scale}, alone.picture);
}

void Sheet::line(float x0, float y0, float x1, float y1, Colour colour) {
    draw_line(picture, {int(x0 * scale), int(y0 * scale)}, {int(x1 * scale), int(y1 * scale)}, colour);
}

void Sheet::small_digit(Point at, char digit, Colour colour) {
    const int width = small_width(digit);
    for (int dot = 0; dot < width * SMALL_HEIGHT; dot++)
        if (SMALL_GLYPHS.at(digit)[dot] == '#') box({at.x + dot % width, at.y + dot / width, 1, 1}, colour);
}

void Sheet::small_text(Point at, std::string_view text, Colour colour) {
    put_small_text(*this, at.x * scale, at.y, text, colour);
}

void Sheet::small_text_centred(Point top_middle, std::string_view text, Colour colour) {
    int width = -1;
    for (char letter : text) width += small_advance(letter, scale);
    put_small_text(*this, top_middle.x * scale + (scale - width) / 2, top_middle.y, text, colour);
}

void Sheet::text_centred(Rect within, std::string_view text, Colour colour) {
    const Rect area = scaled(within, scale);
    const Point at = {area.x + (area.width - text_width(text, scale)) / 2,
                      area.y + (area.height - FONT_HEIGHT * scale) / 2};
    draw_text(picture, at, text, colour, scale);
}

}  // namespace sonar

void add_submarine(Game& game) {
    sonar::add_sheet(game, "hud", sonar::draw_instruments, sonar::instrument_colour);
    sonar::add_sheet(game, "text", sonar::draw_lettering, sonar::lettering_colour);
}

}  // namespace sample
