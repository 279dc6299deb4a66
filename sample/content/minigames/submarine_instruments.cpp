// The sheet of the submarine's instruments. Most of it is added to the scene; only what lies on a plate is solid.
#include <cmath>

#include "sample/content/minigames/submarine_sheet.h"
#include "sample/numbers.h"

namespace sample::sonar {
namespace {

constexpr Colour LINE = rgb(0xC8E8D0), FAINT = rgb(0x406858), SCREEN = rgb(0x082810), PLATE = rgb(0x081828);
constexpr Colour AMBER = rgb(0xFFC030), GREEN = rgb(0x60FF60), RED = rgb(0xFF4020);
// These take their colour from the palette row.
constexpr Colour LAMP = rgb(0xFF00FF), LAMP_GLOW = rgb(0x400040), TRIM = rgb(0x00FFFF);

constexpr float TURN = 2 * PI;

// A scale is two texels wide: its line, and a tick every `pitch`.
void draw_scale(Sheet& sheet, Point at, int height, int first_tick, int pitch, bool ticks_left) {
    sheet.box({at.x + ticks_left, at.y, 1, height}, FAINT);
    for (int y = first_tick; y < height; y += pitch) sheet.box({at.x, at.y + y, 2, 1}, LINE);
}

void draw_gauges(Sheet& sheet) {
    for (auto [x, name] : {std::pair{176, "DEPTH"}, {208, "SPEED"}}) {
        sheet.frame({x, 0, 27, 9}, FAINT);
        small_text_centred(sheet, {x + 13, 2}, name, LINE);
    }
    small_text(sheet, {182, 32}, "0", LINE);
    small_text(sheet, {182, 40}, "600", LINE);
    sheet.box({176, 50, 23, 1}, FAINT);
    small_text_centred(sheet, {187, 53}, "FLOOR", LINE);
    small_text(sheet, {209, 32}, "AHEAD", LINE);
    small_text(sheet, {209, 40}, "STOP", LINE);
    small_text(sheet, {209, 48}, "ASTERN", LINE);
    small_text(sheet, {221, 16}, "TRIM", TRIM);
    for (int x : {176, 192, 200}) draw_scale(sheet, {x, 64}, 32, x == 176 ? 0 : 2, x == 176 ? 8 : 11, true);
    draw_scale(sheet, {208, 64}, 33, 0, 8, false);

    // One plate with a point at either end: the depth's marker has the right one, and the speed's the left.
    sheet.box({182, 16, 23, 11}, PLATE);
    sheet.frame({182, 16, 23, 11}, LINE);
    for (int i = 0; i < 5; i++)
        for (int x : {176 + i, 210 - i}) sheet.box({x, 21 - i, 1, 2 * i + 1}, AMBER);
    for (int x = 200; char digit : std::string_view("0123456789+-"))
        small_digit(sheet, {(x += 4) - 4, 56}, digit, WHITE);
}

// The window shows north in its middle when that is at texel 201.
void draw_compass(Sheet& sheet) {
    constexpr const char* POINTS[] = {"N", "NE", "E", "SE", "S", "SW", "W", "NW"};
    sheet.frame({0, 0, 127, 11}, FAINT);
    for (int i = 0; i < 3; i++) sheet.box({63 - i, 10 + i, 2 * i + 1, 1}, AMBER);
    for (int mark = 0; mark < 32; mark++) {
        const int x = (201 + 8 * mark) % SHEET_SIZE;
        if (mark % 4 == 0)
            small_text_centred(sheet, {x, 243}, POINTS[mark / 4], mark == 0 ? AMBER : LINE);
        else
            sheet.box({x, 245 - (mark + 1) % 2, 1, 1 + (mark + 1) % 2 * 2}, LINE);
    }
}

void draw_wave(Sheet& sheet, Rect area, auto height_at) {
    const float middle = area.y + area.height / 2.0f, step = 1.0f / sheet.scale;
    for (float x = 0; x + step < area.width; x += step)
        for (float thicker : {0.0f, 0.5f})
            sheet.line(area.x + x, middle + height_at(x) + thicker, area.x + x + step,
                       middle + height_at(x + step) + thicker, WHITE);
}

// The screen is round, which leaves its corner to the lamp of an empty tube.
void draw_scopes(Sheet& sheet) {
    sheet.oval({96, 32, 43, 43}, SCREEN);
    for (int x : {0, 48}) {
        sheet.ring({x + 12, 44, 23, 23}, FAINT);
        sheet.line(x + 2, 55.5f, x + 45, 55.5f, FAINT);
        sheet.line(x + 23.5f, 34, x + 23.5f, 77, FAINT);
        sheet.ring({x, 32, 47, 47}, LINE);
    }
    for (int trace = 0; trace < 6; trace++) {
        draw_wave(sheet, {trace / 3 * 48, 106 + trace % 3 * 26, 48, 26}, [=](float x) {
            return std::sin(x / 48 * TURN / 2) *
                   (7 * std::sin(x * (0.3f + 0.09f * trace)) + 3 * std::sin(x * 1.3f + trace));
        });
    }
    // A ping sets the window to texel 17 of this, and the echo dies away.
    draw_wave(sheet, {112, 100, 128, 25},
              [](float x) { return (x < 17 ? 0 : 1 + 10 * std::exp((17 - x) / 22)) * std::sin(x * 1.1f); });

    sheet.box({216, 68, 28, 11}, PLATE);
    sheet.frame({216, 68, 28, 11}, FAINT);
    small_text_centred(sheet, {230, 71}, "SONAR", LINE);
}

// A beacon, the screw and the pumps, in four phases each.
void draw_icons(Sheet& sheet) {
    sheet.ring({65, 81, 12, 12}, FAINT);
    sheet.ring({0, 80, 23, 23}, LINE);
    sheet.frame({32, 81, 21, 17}, FAINT);
    for (int phase = 0; phase < 4; phase++) {
        sheet.oval({86 + 16 * phase - phase, 86 - phase, 2 + 2 * phase, 2 + 2 * phase}, phase < 3 ? GREEN : FAINT);
        for (int blade = 0; blade < 3; blade++) {
            const float angle = TURN * (blade + phase / 4.0f) / 3, y = 24 * phase + 11.5f;
            for (float spread = -0.3f; spread < 0.3f; spread += 0.04f)
                sheet.line(155.5f, y, 155.5f + 8 * std::cos(angle + spread), y + 8 * std::sin(angle + spread), LINE);
        }
        for (int bar = 0; bar < 4; bar++) {
            const int height = 4 + 3 * ((phase + bar * 3) % 4);
            sheet.box({99 + 4 * bar, 145 + 24 * phase - height, 3, height}, GREEN);
        }
    }
}

void draw_tubes_and_hull(Sheet& sheet) {
    sheet.ring({128, 0, 12, 12}, LINE);
    sheet.oval({136, 16, 8, 8}, GREEN);
    sheet.ring({137, 25, 6, 6}, RED);
    sheet.box({139, 35, 2, 2}, FAINT);
    sheet.frame({0, 16, 131, 15}, LINE);
    for (int quarter = 1; quarter < 4; quarter++)
        for (int y : {17, 29}) sheet.box({1 + 32 * quarter, y, 1, 1}, LINE);
}

void draw_clock(Sheet& sheet) {
    sheet.box({120, 200, 47, 16}, PLATE);
    sheet.frame({120, 200, 47, 16}, LINE);
    for (int x = 120; char digit : std::string_view("0123456789"))
        text_within(sheet, {(x += 8) - 8, 192, 7, 8}, {&digit, 1}, AMBER);
    text_within(sheet, {200, 192, 5, 8}, ":", AMBER);
}

void draw_lamps(Sheet& sheet) {
    constexpr std::pair<Rect, const char*> LAMPS[] = {{{0, 208, 62, 13}, "ROCK"},
                                                      {{0, 192, 34, 13}, "MINE"},
                                                      {{0, 224, 62, 13}, "ENEMY"},
                                                      {{64, 224, 55, 13}, "TORPEDO"}};
    for (auto [rect, word] : LAMPS) {
        sheet.box(rect, LAMP_GLOW);
        sheet.frame(rect, LAMP);
        text_within(sheet, rect, word, LAMP);
    }
}

}  // namespace

void draw_instruments(Sheet& sheet) {
    for (auto draw : {draw_gauges, draw_compass, draw_scopes, draw_icons, draw_tubes_and_hull, draw_clock, draw_lamps})
        draw(sheet);
}

// Row 1 means danger, and row 7 that the craft isn't level.
Colour instrument_colour(Colour drawn, int palette_row) {
    const Colour lamp = palette_row == 1 ? RED : AMBER;
    if (drawn == LAMP) return lamp;
    if (drawn == LAMP_GLOW) return mix(BLACK, lamp, 0.2f);
    if (drawn == TRIM) return palette_row == 7 ? AMBER : LINE;
    return drawn;
}

}  // namespace sample::sonar
