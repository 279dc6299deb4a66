// The menus' fonts and window sheet. Places are in 320x240 units; for 640x480 the same is drawn at scale 2.
#include <algorithm>
#include <cmath>

#include "sample/content/menu/menu_pictures.h"
#include "sample/content/menu/sheet.h"
#include "sample/font.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

constexpr int PAGE = 256, PALETTE_ROWS = 16, PALETTE_SIZE = 32;

// The eight text colours; three more for orbs; two whites, the second for the big digits.
constexpr Colour INKS[PALETTE_ROWS] = {
    rgb(0x8890A0), rgb(0x6890FF), rgb(0xFF5850), rgb(0xFF90D8), rgb(0x70F080), rgb(0x68E8F0), rgb(0xFFE060), WHITE,
    rgb(0xA868F0), rgb(0xFF9838), rgb(0x30B898), WHITE,         WHITE,         WHITE,         WHITE,         WHITE};

Bytes encode_inked(const Picture& picture, int rows_per_ink) {
    IndexedPicture indexed = quantise(picture, PALETTE_SIZE);
    std::vector<ColourRow> rows(PALETTE_ROWS, indexed.palette);
    for (int row = 0; row < PALETTE_ROWS; row++) {
        const Colour ink = INKS[row / rows_per_ink];
        std::ranges::replace(rows[row], INK, ink);
        std::ranges::replace(rows[row], INK_LIGHT, mix(ink, WHITE, 0.6f));
        std::ranges::replace(rows[row], INK_DARK, mix(ink, SHADOW, 0.5f));
    }
    indexed.palette = rows.front();
    TexOptions options;
    options.more_rows.assign(rows.begin() + 1, rows.end());
    return encode_tex(indexed, options);
}

Picture font_sheet(int scale, int dot, int top) {
    constexpr int COLUMNS = 21, GLYPHS = 10 * COLUMNS;
    const int cell = 12 * scale;
    Picture sheet(PAGE * scale, PAGE);
    for (int code = 0; code < GLYPHS; code++)
        draw_picture(sheet, {code % COLUMNS * cell, code / COLUMNS * cell},
                     glyph_cell({cell, cell}, {0, top}, code, dot));
    return sheet;
}

// A whole window is drawn, and its border cut into the eight pieces.
void draw_frame_pieces(Sheet& sheet) {
    constexpr int SIZE = 24, BORDER = 4, FAR = SIZE - BORDER;
    const std::vector<Colour> outside_in = sheet.scale == 1
                                               ? std::vector{SLATE, WHITE, STEEL, SHADOW}
                                               : std::vector{SHADOW, STEEL, WHITE, SILVER, STEEL, SLATE, SHADOW};
    Sheet window(sheet.scale, SIZE, SIZE);
    const float radius = BORDER * sheet.scale, far = FAR * sheet.scale;
    auto beyond_straight = [&](int pixel) { return pixel + 0.5f - std::clamp(pixel + 0.5f, radius, far); };
    for (int y = 0; y < window.picture.height; y++) {
        for (int x = 0; x < window.picture.width; x++) {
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
    key.box({2, 3, 11, 12}, STEEL);
    key.box({1, 4, 13, 10}, STEEL);
    key.box({2, 3, 11, 10}, WHITE);
    key.box({3, 4, 9, 9}, SILVER);
    draw_rounded_glyph(key.picture, {5 * scale, 5 * scale}, letter - ' ', SHADOW, scale);
    return outlined(key.picture);
}

void draw_lettering(Sheet& sheet) {
    for (int digit = 0; digit < 10; digit++) {
        sheet.glyph({136 + 8 * digit, 0, 7, 8}, {0, 0}, '0' + digit);
        sheet.glyph({176 + 16 * (digit % 5), digit < 5 ? 80 : 104, 16, 21}, {0, 0}, '0' + digit, 3);
    }
    for (int y : {85, 93}) {  // the clock's colon, lit and not
        sheet.oval({162, y, 3, 3}, INK);
        sheet.oval({170, y, 3, 3}, SLATE);
    }
    const int left = 216 * sheet.scale, span = 3 * sheet.scale - 1, bottom = 7 * sheet.scale - 1;
    for (int x = left; x < left + sheet.scale; x++) draw_line(sheet.picture, {x + span, 0}, {x, bottom}, SILVER);

    for (int letter = 0; letter < 26; letter++) sheet.glyph(icon_cell(180 + letter), {0, 0}, 'A' + letter);
    sheet.glyph(icon_cell(213), {2, -1}, ':');
    for (auto [code, sign] : {std::pair{179, '+'}, {211, '%'}, {225, '-'}}) sheet.glyph(icon_cell(code), {0, 0}, sign);
}

Picture window_sheet(int scale) {
    Sheet sheet(scale, PAGE, PAGE);
    draw_frame_pieces(sheet);
    draw_lettering(sheet);
    sheet.put({224, 8}, hand(scale));
    sheet.put({200, 8}, mirrored(hand(scale)));
    for (int x : {3, 26}) sheet.oval({x, 76, 19, 3}, SHADOW);  // under the hands
    sheet.put({128, 32}, orb(scale));

    // A bar is added onto the dark inside of its frame. The marks stand behind points and behind money.
    const Rect bar = {136 * scale, 8 * scale, 63 * scale, 6 * scale + 1};
    fill_rect(sheet.picture, bar, SHADOW);
    draw_frame(sheet.picture, bar, STEEL);
    sheet.glyph({248, 8, 8, 8}, {1, 0}, 'P');
    sheet.put({248, 16}, coin(scale));

    constexpr std::pair<int, char> KEYS[] = {{96, 'A'}, {144, 'B'}, {128, 'C'}, {112, 'D'}};  // by their text codes
    for (auto [x, letter] : KEYS) sheet.put({x, 64}, key_cap(scale, letter));

    draw_icons(sheet);
    draw_battle_signs(sheet);
    return sheet.picture;
}

// A picture larger than a texture is cut into pages, lettered from "a" in reading order.
void add_sheet(Game& game, const std::string& name, const std::string& ending, const Picture& sheet, int rows_per_ink) {
    char letter = 'a';
    for (int y = 0; y < sheet.height; y += PAGE) {
        for (int x = 0; x < sheet.width; x += PAGE) {
            const std::string page = sheet.width > PAGE ? std::string{'_', letter++} : "";
            game.archives[MENU_ARCHIVE].push_back(
                {name + page + ending + ".tex", encode_inked(crop(sheet, {x, y, PAGE, PAGE}), rows_per_ink)});
        }
    }
}

}  // namespace

// "_h" is for the menus and "_l" for fields and battles, whose glyphs stand further apart and can be larger.
void add_menu_sheets(Game& game) {
    add_sheet(game, "usfont", "_h", font_sheet(2, 2, 5), 2);
    add_sheet(game, "usfont", "_l", font_sheet(2, 3, 1), 2);
    const Picture window_sheets[] = {window_sheet(1), window_sheet(2)};
    for (const char* ending : {"_h", "_l"}) {
        add_sheet(game, "usfont", ending, font_sheet(1, 1, 3), 2);
        for (const Picture& sheet : window_sheets) add_sheet(game, "btl_win", ending, sheet, 1);
    }
}

}  // namespace sample
