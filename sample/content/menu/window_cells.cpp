// The pictures of the window sheet: frames, digits and icons.
#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

#include "sample/content/menu/sheet.h"

namespace sample {
namespace {

// A whole window is drawn, and its border cut into the eight pieces.
void draw_frame_pieces(Sheet& sheet) {
    constexpr int SIZE = 24, BORDER = 4, FAR = SIZE - BORDER;
    // One colour for each pixel inwards from the rim. At scale 1 the four fill the border of 4
    // pixels; at scale 2 the border has 8, and the innermost stays unpainted.
    const std::vector<Colour> outside_in = sheet.scale == 1
                                               ? std::vector{SLATE, WHITE, STEEL, SHADOW}
                                               : std::vector{SHADOW, STEEL, WHITE, SILVER, STEEL, SLATE, SHADOW};
    Sheet window(sheet.scale, SIZE, SIZE);
    const float radius = BORDER * sheet.scale, far = FAR * sheet.scale;
    // How far a pixel's centre lies outside the straight middle part, and 0 within it. At scale 1
    // pixel 0 gives -3.5, pixel 10 gives 0 and pixel 23 gives 3.5.
    auto beyond_straight = [&](int pixel) { return pixel + 0.5f - std::clamp(pixel + 0.5f, radius, far); };
    for (int y = 0; y < window.picture.height; y++) {
        for (int x = 0; x < window.picture.width; x++) {
            // Measuring from the centre of the nearest corner arc rounds the corners. At scale 1
            // pixel (10, 0) has 4 - 3.5 = 0.5 and takes the first colour, (0, 0) has about -0.95
            // and is left out, and the inside has 4, which is past the last colour.
            const float inwards = radius - std::hypot(beyond_straight(x), beyond_straight(y));
            if (inwards >= 0 && inwards < outside_in.size()) window.picture.set(x, y, outside_in[int(inwards)]);
        }
    }

    // The edges are a unit longer than what is used of them, since a stretched quad may reach the next texel.
    constexpr std::pair<Point, Rect> PIECES[] = {
        {{0, 224}, {BORDER, 0, 9, BORDER}},    {{16, 236}, {BORDER, FAR, 9, BORDER}},
        {{28, 240}, {FAR, BORDER, BORDER, 9}}, {{0, 236}, {0, BORDER, BORDER, 13}},
        {{0, 232}, {0, 0, BORDER, BORDER}},    {{12, 232}, {FAR, 0, BORDER, BORDER}},
        {{16, 228}, {0, FAR, BORDER, BORDER}}, {{28, 228}, {FAR, FAR, BORDER, BORDER}}};
    for (auto [place, part] : PIECES) sheet.put(place, crop(window.picture, window.pixels(part)));
}

Picture hand(int scale) {
    Sheet hand(scale, 24, 13);
    hand.oval({4, 2, 12, 10}, SILVER);
    hand.oval({4, 1, 11, 9}, WHITE);
    // From the lowest finger to the highest, so that each overlaps the one below it.
    for (int finger = 2; finger >= 0; finger--) {  // curled
        hand.oval({11, 5 + 2 * finger, 6 - finger, 3}, STEEL);
        hand.oval({10, 5 + 2 * finger, 6 - finger, 2}, WHITE);
    }
    hand.box({12, 4, 10, 1}, SILVER);  // the one that points
    hand.box({10, 2, 11, 2}, WHITE);
    hand.oval({20, 2, 3, 3}, WHITE);
    hand.box({1, 2, 4, 9}, DARK_BRASS);  // the cuff
    hand.box({1, 2, 3, 7}, BRASS);
    return outlined(hand.picture);
}

Picture orb(int scale) {
    Sheet orb(scale, 16, 16);
    // The shades of ink take the colour of the palette row, while the white glint is the same in
    // each. The smaller ovals sit towards the upper left, which leaves the dark rim at the lower
    // right.
    orb.oval({2, 1, 11, 11}, INK_DARK);
    orb.oval({2, 1, 10, 10}, INK);
    orb.oval({4, 2, 5, 5}, INK_LIGHT);
    orb.oval({5, 3, 2, 2}, WHITE);
    return outlined(orb.picture);
}

Picture coin(int scale) {
    Sheet coin(scale, 8, 8);
    coin.oval({0, 0, 7, 7}, DARK_BRASS);
    coin.oval({0, 0, 6, 6}, BRASS);
    coin.box({2, 2, 2, 2}, DARK_BRASS);
    return coin.picture;
}

Picture key_cap(int scale, char letter) {
    Sheet key(scale, 16, 16);
    // Two overlapping boxes make a cap with its corners cut off. The lighter boxes end higher, so
    // that steel shows below them as the front of the key.
    key.box({2, 3, 11, 12}, STEEL);
    key.box({1, 4, 13, 10}, STEEL);
    key.box({2, 3, 11, 10}, WHITE);
    key.box({3, 4, 9, 9}, SILVER);
    draw_rounded_glyph(key.picture, {5 * scale, 5 * scale}, letter - ' ', SHADOW, scale);
    return outlined(key.picture);
}

void draw_lettering(Sheet& sheet) {
    for (int digit = 0; digit < 10; digit++) {
        put_glyph(sheet, {136 + 8 * digit, 0, 7, 8}, {0, 0}, '0' + digit);
        // Large digits stand in two rows of five: 7 goes to 208, 104.
        put_glyph(sheet, {176 + 16 * (digit % 5), digit < 5 ? 80 : 104, 16, 21}, {0, 0}, '0' + digit, 3);
    }
    for (int y : {85, 93}) {  // the clock's colon, lit and not
        sheet.oval({162, y, 3, 3}, INK);
        sheet.oval({170, y, 3, 3}, SLATE);
    }
    // The slash is as many lines side by side as the scale, which makes it a unit thick at any
    // scale. These are pixels, since draw_line knows nothing of units.
    const int left = 216 * sheet.scale, span = 3 * sheet.scale - 1, bottom = 7 * sheet.scale - 1;
    for (int x = left; x < left + sheet.scale; x++) draw_line(sheet.picture, {x + span, 0}, {x, bottom}, SILVER);

    // 'A' has code 180 and so lands at 160, 216, and 'Z' with 205 at 232, 224.
    for (int letter = 0; letter < 26; letter++) put_glyph(sheet, icon_cell(180 + letter), {0, 0}, 'A' + letter);
    put_glyph(sheet, icon_cell(213), {2, -1}, ':');
    for (auto [code, sign] : {std::pair{179, '+'}, {211, '%'}, {225, '-'}})
        put_glyph(sheet, icon_cell(code), {0, 0}, sign);
}

Picture hand_shadow(int scale) {
    Sheet shadow(scale, 19, 3);
    shadow.oval({0, 0, 19, 3}, SHADOW);
    return shadow.picture;
}

// A bar is added onto its dark inside.
Picture bar_frame(int scale) {
    Picture frame(63 * scale, 6 * scale + 1, SHADOW);
    draw_frame(frame, {0, 0, frame.width, frame.height}, STEEL);
    return frame;
}

// For a set of cells that are scattered over the sheet.
SheetCell all_over(int scale, void (*draw)(Sheet&)) {
    // The picture is as large as the whole sheet, so its places are those of the sheet, and its
    // clear pixels do not count as meeting other cells.
    Sheet sheet(scale, SHEET_SIDE, SHEET_SIDE);
    draw(sheet);
    return {{0, 0}, sheet.picture};
}

}  // namespace

// Places are in units and pictures in pixels. The order does not matter, as no two cells may share
// a painted pixel.
std::vector<SheetCell> window_cells(int scale) {
    return {
        all_over(scale, draw_frame_pieces),
        all_over(scale, draw_lettering),
        all_over(scale, draw_icons),
        all_over(scale, draw_battle_signs),
        {{136, 8}, bar_frame(scale)},
        {{200, 8}, mirrored(hand(scale))},
        {{224, 8}, hand(scale)},
        {{248, 8}, glyph_cell({8 * scale, 8 * scale}, {scale, 0}, 'P' - ' ', scale)},  // stands behind points
        {{248, 16}, coin(scale)},                                                      // ... and behind money
        {{128, 32}, orb(scale)},
        {{96, 64}, key_cap(scale, 'A')},  // lettered by their text codes
        {{112, 64}, key_cap(scale, 'D')},
        {{128, 64}, key_cap(scale, 'C')},
        {{144, 64}, key_cap(scale, 'B')},
        {{3, 76}, hand_shadow(scale)},
        {{26, 76}, hand_shadow(scale)},
    };
}

Picture lay_out_cells(const std::vector<SheetCell>& cells, int scale) {
    Sheet sheet(scale, SHEET_SIDE, SHEET_SIDE);
    for (const auto& [at, picture] : cells) {
        for (int y = 0; y < picture.height; y++) {
            for (int x = 0; x < picture.width; x++) {
                const Point pixel = {at.x * scale + x, at.y * scale + y};
                // Only painted pixels can meet, so rectangles may overlap where either is clear.
                // The whole picture is tested before it is put down, or it would meet itself.
                if (picture.at(x, y) == CLEAR || sheet.picture.at(pixel.x, pixel.y) == CLEAR) continue;
                throw std::invalid_argument("two cells of the window sheet meet at " + std::to_string(pixel.x / scale) +
                                            ", " + std::to_string(pixel.y / scale));
            }
        }
        // Several cells span the whole sheet, so this relies on put leaving alone what lies under
        // clear pixels.
        sheet.put(at, picture);
    }
    return sheet.picture;
}

}  // namespace sample
