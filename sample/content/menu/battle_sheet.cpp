// What a battle takes from the window sheet: the menu's headings, gauges and signs, and what floats over the fighters.
#include <algorithm>
#include <map>
#include <string_view>

#include "sample/content/menu/sheet.h"
#include "sample/font.h"

namespace sample {
namespace {

// A heading has five units, and the frame takes the highest. A letter's rows follow each other.
constexpr int LETTER_HEIGHT = 4;
const std::map<char, std::string_view> SMALL_LETTERS = {
    {'A', ".#.#.#####.#"},         {'C', ".###..#...##"},         {'D', "##.#.##.###."}, {'E', "####..##.###"},
    {'F', "####..##.#.."},         {'H', "#.#####.##.#"},         {'I', "####"},         {'L', "#..#..#..###"},
    {'M', "#...###.###.#.##...#"}, {'N', "#..###.##.###..#"},     {'O', "####.##.####"}, {'P', "##.#.###.#.."},
    {'R', "##.#.###.#.#"},         {'S', ".###....###."},         {'T', "###.#..#..#."}, {'U', "#.##.##.####"},
    {'V', "#.##.##.#.#."},         {'W', "#...##.#.##.#.#.#.#."},
};

void draw_small_text(Sheet& sheet, Point at, std::string_view text, Colour colour) {
    for (char letter : text) {
        const std::string_view dots = SMALL_LETTERS.at(letter);
        sheet.small_letter(at, dots, colour, LETTER_HEIGHT);
        at.x += int(dots.size()) / LETTER_HEIGHT + 1;
    }
}

// With twice the pixels there is room for finer letters, and for air above and below them.
void draw_heading(Sheet& sheet, Point at, std::string_view text, Colour colour) {
    if (sheet.scale == 1) return draw_small_text(sheet, {at.x, at.y + 1}, text, colour);
    int x = at.x * sheet.scale;
    for (char letter : text) {
        for (int shift : {0, 1}) draw_glyph(sheet.picture, {x + shift, at.y * sheet.scale + 2}, letter - ' ', colour);
        x += font_glyph(letter - ' ').width + 3;
    }
}

// Their palette row's ink is blue, like the window behind them, so they have colours of their own.
void draw_headings(Sheet& sheet) {
    struct Heading {
        Point at;
        const char* text;
        Colour colour = SILVER;
    };
    constexpr Heading HEADINGS[] = {{{56, 0}, "LIMIT"},   {{80, 0}, "HP"},        {{96, 0}, "MP"},
                                    {{112, 0}, "TIME"},   {{56, 8}, "WARDS"},     {{96, 8}, "WAIT", BRASS},
                                    {{128, 16}, "NAME"},  {{128, 24}, "STATUS"},  {{200, 24}, "LEVEL"},
                                    {{1, 22}, "MP", SKY}, {{14, 22}, "COST", SKY}};
    for (const Heading& heading : HEADINGS) draw_heading(sheet, heading.at, heading.text, heading.colour);
    for (int level = 1; level <= 4; level++)
        draw_rounded_glyph(sheet.picture, {(56 + 8 * level) * sheet.scale, 16 * sheet.scale}, '0' + level - ' ', BRASS,
                           sheet.scale);
}

// A bar is added onto the dark inside of its frame.
void draw_gauge_frame(Sheet& sheet, Rect inside) {
    const Rect dark = sheet.pixels(inside);
    auto grown = [&](int by) { return Rect{dark.x - by, dark.y - by, dark.width + 2 * by, dark.height + 2 * by}; };
    fill_rect(sheet.picture, grown(sheet.scale), SLATE);
    draw_frame(sheet.picture, grown(sheet.scale), STEEL);
    fill_rect(sheet.picture, dark, SHADOW);
}

// The picture at that size, dot for dot.
Picture stretched(const Picture& picture, int width, int height) {
    Picture result(width, height);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++)
            result.set(
                x, y,
                picture.at((2 * x + 1) * picture.width / (2 * width), (2 * y + 1) * picture.height / (2 * height)));
    return result;
}

// Outlined letters that fill the height of a cell, in its middle. They must be readable over any ground.
Picture bold_text(int scale, Point cell, std::string_view text, Colour colour) {
    const int dot = scale == 1 ? 1 : 6, extra_weight = dot / 3;
    Picture letters(text_width(text, dot) + extra_weight, FONT_HEIGHT * dot);
    int x = 0;
    for (char letter : text) {
        for (int shift : {0, extra_weight}) draw_rounded_glyph(letters, {x + shift, 0}, letter - ' ', colour, dot);
        x += (font_glyph(letter - ' ').width + 1) * dot;
    }
    const int width = text_width(text, scale) + scale - 1;
    Picture result(cell.x * scale, cell.y * scale);
    draw_picture(result, {(result.width - width) / 2, scale}, stretched(letters, width, (cell.y - 2) * scale));
    for (int ring = 0; ring < scale; ring++) result = outlined(result);
    return result;
}

void draw_results(Sheet& sheet) {
    const int scale = sheet.scale;
    for (char digit = '0'; digit <= '9'; digit++)
        sheet.put({152 + 8 * (digit - '0'), 136}, bold_text(scale, {8, 11}, {&digit, 1}, INK));
    sheet.put({128, 136}, bold_text(scale, {24, 11}, "Miss", INK));
    sheet.box({128, 147, 12, 5}, SHADOW);
    draw_small_text(sheet, {129, 147}, "MP", INK);
    sheet.put({32, 224}, bold_text(scale, {32, 10}, "Felled", INK));

    const Picture restored = bold_text(scale, {50, 10}, "Restored", INK);  // shown in two pieces
    sheet.put({32, 234}, crop(restored, sheet.pixels({0, 0, 32, 10})));
    sheet.put({32, 244}, crop(restored, sheet.pixels({32, 0, 18, 10})));
}

Picture foe_marker(int scale) {
    Sheet flag(scale, 48, 16);
    flag.shape({{1, 8.5}, {7, 4}, {25, 4}, {22, 8.5}, {25, 13}, {7, 13}}, CRIMSON);
    flag.shape({{1, 8.5}, {22, 8.5}, {25, 13}, {7, 13}}, WINE);
    draw_small_text(flag, {7, 6}, "FOE", WHITE);
    return outlined(flag.picture);
}

Picture not_now_sign(int scale) {
    Sheet sign(scale, 24, 16);
    sign.oval({5, 1, 14, 14}, CRIMSON);
    sign.oval({7, 3, 10, 10}, WHITE);
    sign.stroke({{8.5, 4.5}, {15.5, 11.5}}, 2, CRIMSON);
    return outlined(sign.picture);
}

// Four pictures each: a sleeper's letters rise, and the dots of one who can't speak come and go.
void draw_status_signs(Sheet& sheet) {
    for (int frame = 0; frame < 4; frame++) {
        Sheet sleep(sheet.scale, 15, 15), silence(sheet.scale, 15, 15);
        for (int i = 0; i < std::min(frame + 1, 3); i++) {
            constexpr Rect LETTERS[] = {{1, 10, 2, 2}, {5, 6, 2, 3}, {9, 1, 3, 4}};
            const float x = LETTERS[i].x + 0.5f, y = LETTERS[i].y + 0.5f;
            const float right = x + LETTERS[i].width, bottom = y + LETTERS[i].height;
            sleep.stroke({{x, y}, {right, y}, {x, bottom}, {right, bottom}}, 1, i == frame ? WHITE : SKY);
        }
        sheet.put({64 + 16 * frame, 224}, outlined(sleep.picture));

        silence.oval({1, 2, 13, 9}, WHITE);
        silence.shape({{4, 9}, {8, 10}, {3, 14}}, WHITE);
        for (int i = 0; i < frame; i++) silence.box({3 + 3 * i, 6, 2, 2}, SLATE);
        sheet.put({64 + 16 * frame, 239}, outlined(silence.picture));
    }
}

Picture slot_cell(int scale, std::string_view word, Colour bright, Colour dark) {
    Sheet cell(scale, 32, 16);
    cell.box({0, 0, 32, 16}, SHADOW);
    cell.box({1, 0, 30, 15}, dark);
    cell.box({2, 1, 28, 7}, bright);
    cell.put({0, 2}, bold_text(scale, {32, 11}, word, WHITE));
    return cell.picture;
}

}  // namespace

void draw_battle_signs(Sheet& sheet) {
    draw_headings(sheet);
    draw_gauge_frame(sheet, {16 + 3, 1, 32, 6});
    for (int y : {16 + 1, 16 + 6}) draw_gauge_frame(sheet, {160 + 3, y, 32, 4});
    sheet.put({40, 16}, not_now_sign(sheet.scale));
    sheet.put({160, 64}, slot_cell(sheet.scale, "Ace", BRASS, DARK_BRASS));
    sheet.put({192, 64}, slot_cell(sheet.scale, "Hit", SKY, SEA));
    sheet.put({224, 64}, slot_cell(sheet.scale, "Miss", STEEL, SLATE));

    draw_results(sheet);
    sheet.put({0, 208}, foe_marker(sheet.scale));
    draw_status_signs(sheet);
}

}  // namespace sample
