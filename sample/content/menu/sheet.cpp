/*
 * Turns font glyphs into small pictures in two styles, and outlines or mirrors finished ones. Both
 * styles start from the glyph's rows of dots, with one row more for letters that have tails. One
 * paints the dots as squares and smooths the steps between them, the other spreads them and joins
 * them by thin lines. The cell makers draw the glyph twice, the shadow first so that the ink
 * covers it. Only put_glyph takes sheet units; the rest count in pixels.
 */
#include "sample/content/menu/sheet.h"

#include <cmath>

#include "sample/font.h"

namespace sample {
namespace {

// The cells have room for tails below the line: such a glyph gets one of its rows twice.
auto dots_with_tail(uint8_t code) {
    constexpr std::pair<char, int> DOUBLED_ROWS[] = {{'g', 0}, {'j', 3}, {'p', 3}, {'q', 3},
                                                     {'y', 3}, {',', 0}, {';', 3}};
    const auto& dots = font_glyph(code).dots;
    std::vector rows(dots.begin(), dots.end());
    // The copy goes in ahead of the row it repeats, and what follows moves down by one: 'p' has
    // rows 0, 1, 2, 3, 3, 4 and so on.
    for (auto [letter, row] : DOUBLED_ROWS)
        if (code == letter - ' ') rows.insert(rows.begin() + row, dots[row]);
    return rows;
}

// Each dot has thin lines to those beside and below it, and to the diagonal ones where no other dot leads there.
void draw_spread_glyph(Picture& cell, int shift, uint8_t code, Colour colour) {
    constexpr int ACROSS[][FONT_MAX_WIDTH] = {{}, {0}, {0, 2}, {0, 1, 2}, {0, 2, 3, 5}, {0, 1, 3, 5, 6}};  // by width
    constexpr int DOWN[] = {2, 3, 4, 5, 6, 8, 9, 11};
    const auto dots = dots_with_tail(code);
    const int width = font_glyph(code).width, height = int(dots.size());
    // Callers ask for x - 1 and for y + 1, so the bounds are tested before the dots are read.
    // Nothing looks upwards, so y needs no lower test.
    const auto is_set = [&](int x, int y) { return x >= 0 && x < width && y < height && dots[y][x]; };
    const auto place = [&](int x, int y) { return Point{ACROSS[width][x] + shift, DOWN[y] + shift}; };

    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            if (!is_set(x, y)) continue;
            const auto line_to = [&](int next_x, int next_y) {
                if (is_set(next_x, next_y)) draw_line(cell, place(x, y), place(next_x, next_y), colour);
            };
            // A line from the dot to itself, so that a dot without neighbours still shows.
            line_to(x, y);
            line_to(x + 1, y);
            line_to(x, y + 1);
            if (is_set(x, y + 1)) continue;
            if (!is_set(x + 1, y)) line_to(x + 1, y + 1);
            if (!is_set(x - 1, y)) line_to(x - 1, y + 1);
        }
    }
}

}  // namespace

// Where two dots touch only at a corner, the gaps beside them are filled, so that large letters have no stairs.
void draw_rounded_glyph(Picture& picture, Point at, uint8_t code, Colour colour, int dot) {
    const auto dots = dots_with_tail(code);
    for (int row = 0; row < std::ssize(dots); row++)
        for (int column = 0; column < FONT_MAX_WIDTH; column++)
            if (dots[row][column]) fill_rect(picture, {at.x + column * dot, at.y + row * dot, dot, dot}, colour);
    for (int row = 1; row < std::ssize(dots); row++) {
        for (int column = 1; column < FONT_MAX_WIDTH; column++) {
            // Looks at the four dots around one inner corner, and goes on only if one diagonal
            // pair is set and the other is not.
            const bool falls = dots[row - 1][column - 1], rises = dots[row - 1][column];
            if (falls == rises || dots[row][column] != falls || dots[row][column - 1] != rises) continue;
            // Fills a diamond around that corner. With a dot of 1 no pixel passes the test, with 2
            // just the middle four do, and with 3 twelve.
            for (int y = -dot; y < dot; y++)
                for (int x = -dot; x < dot; x++)
                    if (std::abs(x + 0.5f) + std::abs(y + 0.5f) < dot)
                        picture.set(at.x + column * dot + x, at.y + row * dot + y, colour);
        }
    }
}

Picture glyph_cell(Point size, Point at, uint8_t code, int dot) {
    Picture cell(size.x, size.y);
    const int drop = dot < 3 ? 1 : 2;
    draw_rounded_glyph(cell, {at.x + drop, at.y + drop}, code, SHADOW, dot);
    draw_rounded_glyph(cell, at, code, INK, dot);
    return cell;
}

Picture spread_glyph_cell(int side, uint8_t code) {
    Picture cell(side, side);
    draw_spread_glyph(cell, 1, code, SHADOW);
    draw_spread_glyph(cell, 0, code, INK);
    return cell;
}

Picture outlined(const Picture& picture) {
    // Tests read the untouched picture and write to the copy; otherwise the outline would count as
    // picture and go on growing.
    Picture result = picture;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++)
            for (Point step : {Point{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
                if (picture.at(x, y) == CLEAR && picture.at(x + step.x, y + step.y) != CLEAR) result.set(x, y, SHADOW);
    return result;
}

Picture mirrored(const Picture& picture) {
    Picture result = picture;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++) result.set(x, y, picture.at(picture.width - 1 - x, y));
    return result;
}

void put_glyph(Sheet& sheet, Rect cell, Point at, char letter, int dot) {
    const Point size = sheet.pixel({cell.width, cell.height});
    sheet.put({cell.x, cell.y}, glyph_cell(size, sheet.pixel(at), letter - ' ', dot * sheet.scale));
}

}  // namespace sample
