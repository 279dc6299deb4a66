// The sheet of the submarine's messages: the letters that they need, the digits, and the two cards of the pause.
#include <algorithm>
#include <cmath>

#include "sample/content/minigames/submarine_sheet.h"
#include "sample/font.h"
#include "sample/numbers.h"

namespace sample::sonar {
namespace {

constexpr Colour RIM = rgb(0x101820);

// The cards are added to the scene: only light paper hides it, and it shines through the words, which must be black.
constexpr Colour PAPER = rgb(0xE8F0F0), WORDS = BLACK;

// The game sets some letters closer than their cells are wide, so `left` and `width` are those of the ink alone.
struct Letter {
    char letter;
    int u, v, left, width;
};
constexpr Letter LETTERS[] = {
    {'A', 0, 0, 2, 14},    {'C', 39, 0, 2, 14},  {'E', 77, 0, 2, 13},   {'G', 112, 0, 2, 15},  {'I', 155, 0, 2, 8},
    {'L', 205, 0, 2, 13},  {'M', 223, 0, 2, 20}, {'N', 0, 22, 2, 15},   {'O', 20, 22, 2, 15},  {'P', 40, 22, 1, 12},
    {'Q', 58, 22, 2, 15},  {'R', 79, 22, 2, 14}, {'S', 99, 22, 1, 12},  {'T', 114, 22, 2, 13}, {'U', 132, 22, 2, 14},
    {'Y', 218, 22, 2, 14}, {'/', 160, 48, 1, 8}, {'?', 176, 48, 1, 10},
};
constexpr int LETTER_HEIGHT = 17;
constexpr float PEN = 1.4f, RIM_WIDTH = 0.9f;

struct Stroke {
    float x, y, dx, dy;

    float distance(float px, float py) const { return distance_to_stroke(px - x, py - y, dx, dy); }
};

// The dot font's dots, each joined to its neighbours; aslant only where no corner joins them.
std::vector<Stroke> strokes_of(const Letter& letter) {
    const DotGlyph& glyph = font_glyph(letter.letter - ' ');
    auto lit = [&](int x, int y) { return x >= 0 && x < glyph.width && y < FONT_HEIGHT && glyph.dots[y][x]; };
    const float across = (letter.width - 2 * PEN) / (glyph.width - 1),
                down = (LETTER_HEIGHT - 2 * PEN) / (FONT_HEIGHT - 1);
    std::vector<Stroke> strokes;
    for (int y = 0; y < FONT_HEIGHT; y++) {
        for (int x = 0; x < glyph.width; x++) {
            for (auto [dx, dy] : {Point{0, 0}, {1, 0}, {0, 1}, {1, 1}, {-1, 1}}) {
                if (!lit(x, y) || !lit(x + dx, y + dy) || (dx && dy && (lit(x + dx, y) || lit(x, y + dy)))) continue;
                strokes.push_back({PEN + x * across, PEN + y * down, dx * across, dy * down});
            }
        }
    }
    return strokes;
}

// White in a dark rim, with eight shades between the two.
void draw_letter(Sheet& sheet, const Letter& letter) {
    const std::vector<Stroke> strokes = strokes_of(letter);
    const int scale = sheet.scale;
    for (int y = -scale; y < (LETTER_HEIGHT + 1) * scale; y++) {
        for (int x = -scale; x < (letter.width + 1) * scale; x++) {
            float distance = LETTER_HEIGHT;
            for (const Stroke& stroke : strokes)
                distance = std::min(distance, stroke.distance((x + 0.5f) / scale, (y + 0.5f) / scale));
            if (distance > PEN + RIM_WIDTH) continue;
            const float ink = std::clamp((PEN - distance) * scale + 0.5f, 0.0f, 1.0f);
            sheet.picture.set((letter.u + letter.left) * scale + x, (letter.v + 1) * scale + y,
                              mix(RIM, WHITE, std::round(ink * 8) / 8));
        }
    }
}

void draw_card(Sheet& sheet, int left, const char* order, bool can_give_up) {
    constexpr int TOP = 96;
    constexpr std::pair<const char*, const char*> KEYS[] = {
        {"CURSOR", "STEER"}, {"SPACE", "FASTER"}, {"BACKSP", "SLOWER"}, {"TAB", "FIRE"},     {"P", "GO ON"},
        {"PG UP", "RISE"},   {"C", "SINK"},       {"T", "VIEW"},        {"PG DN", "SURVEY"}, {"H", "GIVE UP"}};
    sheet.box({left, TOP, 128, 60}, PAPER);
    text_within(sheet, {left, TOP + 3, 128, 11}, order, WORDS);
    sheet.box({left + 4, TOP + 15, 120, 1}, WORDS);
    for (int i = 0; i < std::ssize(KEYS) - !can_give_up; i++) {
        const int x = left + 5 + i / 5 * 63, y = TOP + 19 + i % 5 * 8;
        small_text(sheet, {x, y}, KEYS[i].first, WORDS);
        small_text(sheet, {x + (i < 5 ? 29 : 25), y}, KEYS[i].second, WORDS);
    }
}

}  // namespace

void draw_lettering(Sheet& sheet) {
    for (const Letter& letter : LETTERS) draw_letter(sheet, letter);
    for (int digit = 0; digit < 10; digit++) draw_letter(sheet, {char('0' + digit), 16 * digit, 48, 1, 11});
    draw_card(sheet, 0, "SINK THE RED LEADER", false);
    draw_card(sheet, 128, "SINK EVERY CRAFT", true);
}

// Row 1 is the pause's, 4 the cards', 5 is bright, 6 dim, and 7 counts the targets.
Colour lettering_colour(Colour drawn, int palette_row) {
    constexpr Colour TINTS[PALETTE_ROWS] = {WHITE, rgb(0xC8F0FF), WHITE,         WHITE,
                                            WHITE, rgb(0xFFE890), rgb(0x607080), rgb(0xA8FFC8)};
    const Colour tint = TINTS[palette_row];
    return {uint8_t(drawn.r * tint.r / 255), uint8_t(drawn.g * tint.g / 255), uint8_t(drawn.b * tint.b / 255)};
}

}  // namespace sample::sonar
