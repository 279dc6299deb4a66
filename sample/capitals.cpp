#include "sample/capitals.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>

#include "sample/numbers.h"

namespace sample {
namespace {

constexpr float SMALL_CAPITAL = 0.78f;

// In hundredths of the height, with y from the top. The pen's half widths:
constexpr float THICK = 7.2f, THIN = 2.3f;
constexpr float PEN_ANGLE = -22 * DEGREE;  // strokes in this direction are the thinnest
constexpr float SERIF_LENGTH = 15;

struct Shape {
    char letter;
    float width;
    // "I x y x y": a stem, with serifs where it meets the top or the foot. "i ...": a thin one.
    // "L x y x y": a plain stroke. "l ...": a thin one. "W ...": a thick one.
    // "O x y rx ry from to": an arc, clockwise in degrees. "o ...": a thin one.
    const char* strokes;
};

constexpr Shape SHAPES[] = {
    {'A', 96, "l 48 0 31 50 i 31 50 13 100 L 48 2 65 50 I 65 50 82 100 l 26 64 70 64"},
    {'B', 70, "I 15 0 15 100 l 15 2 36 2 O 36 24 22 22 -90 90 l 15 46 38 46 O 38 72 26 26 -90 90 l 15 98 38 98"},
    {'C', 86, "O 53 50 46 49 52 308 l 81 11 81 26 l 81 89 83 78"},
    {'D', 94, "I 15 0 15 100 l 15 2 40 2 O 40 50 47 48 -90 90 l 15 98 40 98"},
    {'E', 66, "I 15 0 15 100 l 15 2 58 2 l 58 2 60 16 l 15 48 52 48 l 52 40 52 56 l 15 98 61 98 l 61 98 65 82"},
    {'F', 62, "I 15 0 15 100 l 15 2 58 2 l 58 2 60 16 l 15 50 51 50 l 51 42 51 58"},
    {'G', 94, "O 53 50 46 49 55 308 l 81 11 81 26 L 80 60 80 87 l 65 57 93 57"},
    {'H', 92, "I 15 0 15 100 I 77 0 77 100 l 15 48 77 48"},
    {'I', 30, "I 15 0 15 100"},
    {'J', 50, "I 35 0 35 76 O 18 76 17 23 0 140"},
    {'K', 84, "I 15 0 15 100 i 64 0 22 50 I 28 46 70 100"},
    {'L', 64, "I 15 0 15 100 l 15 98 59 98 l 59 98 63 82"},
    {'M', 116,
     "i 13 100 16 50 l 16 50 20 0 l 6 2 20 2 L 21 2 57 94 l 57 98 95 0 L 96 0 99 50 I 99 50 101 100 l 95 2 110 2"},
    {'N', 96, "i 15 0 15 100 L 17 2 79 94 i 82 0 82 50 l 82 50 82 100"},
    {'O', 100, "O 50 50 43 49 0 360"},
    {'P', 68, "I 15 0 15 100 l 15 2 35 2 O 35 29 26 27 -90 90 l 15 56 35 56"},
    {'Q', 100, "O 50 50 43 49 0 360 L 54 98 78 114 l 78 116 98 118"},
    {'R', 84, "I 15 0 15 100 l 15 2 35 2 O 35 27 25 25 -90 90 l 15 52 35 52 I 39 55 71 100"},
    {'S', 60, "O 30 23 22 22 125 320 L 17.4 41 43 55.5 O 29 75 24 24 -55 150 l 48 9 49 23 l 7 87 5 75"},
    {'T', 80, "I 40 5 40 100 l 3 2 77 2 l 3 2 1 17 l 77 2 79 17"},
    {'U', 92, "I 15 0 15 64 O 47 64 32 35 60 180 o 47 64 32 35 0 60 i 79 0 79 64"},
    {'V', 94, "I 15 0 31 48 L 31 48 47 96 l 48 100 65 50 i 65 50 81 0"},
    {'W', 134, "I 15 0 28 48 L 28 48 41 96 l 42 100 68 4 L 68 4 94 96 l 95 100 108 50 i 108 50 121 0"},
    {'X', 86, "I 16 0 70 100 i 70 0 14 100"},
    {'Y', 84, "I 15 0 42 55 i 71 0 44 55 I 42 55 42 100"},
    {'Z', 72, "l 8 2 66 2 l 8 2 6 17 W 64 3 8 97 l 6 98 67 98 l 67 98 70 82"},
    {'.', 18, "L 9 92 9 94"},
    {',', 18, "L 9 92 9 94 l 13 96 4 116"},
    {'\'', 18, "L 9 6 9 8 l 13 10 4 30"},
    {'-', 36, "L 4 60 32 60"},
    {' ', 30, ""},
};

struct Stroke {
    float x0, y0, x1, y1, radius;
};

Stroke pen_stroke(float x0, float y0, float x1, float y1) {
    const float across = std::abs(std::sin(std::atan2(y1 - y0, x1 - x0) - PEN_ANGLE));
    return {x0, y0, x1, y1, THIN + (THICK - THIN) * across * across};
}

void add_arc(std::istream& in, bool thin, std::vector<Stroke>& strokes) {
    constexpr int STEPS = 40;
    float x, y, rx, ry, from, to;
    in >> x >> y >> rx >> ry >> from >> to;
    for (int i = 0; i < STEPS; i++) {
        const float a = std::lerp(from, to, float(i) / STEPS) * DEGREE, b = a + (to - from) / STEPS * DEGREE;
        strokes.push_back(
            pen_stroke(x + rx * std::cos(a), y + ry * std::sin(a), x + rx * std::cos(b), y + ry * std::sin(b)));
        if (thin) strokes.back().radius = THIN;
    }
}

void add_line(std::istream& in, char kind, std::vector<Stroke>& strokes) {
    float x0, y0, x1, y1;
    in >> x0 >> y0 >> x1 >> y1;
    strokes.push_back(pen_stroke(x0, y0, x1, y1));
    if (std::islower(kind)) strokes.back().radius = THIN;
    if (kind == 'W') strokes.back().radius = THICK * 0.9f;
    if (std::toupper(kind) != 'I') return;
    for (auto [x, y] : {std::pair{x0, y0}, {x1, y1}}) {
        const float edge = y == 0 ? 2 : 98;
        if (y == 0 || y == 100) strokes.push_back({x - SERIF_LENGTH, edge, x + SERIF_LENGTH, edge, THIN * 0.85f});
    }
}

struct Glyph {
    float width = 0;
    std::vector<Stroke> strokes;
};

const Glyph& glyph_of(char letter) {
    static const std::map<char, Glyph> glyphs = [] {
        std::map<char, Glyph> all;
        for (const Shape& shape : SHAPES) {
            Glyph& glyph = all[shape.letter] = {shape.width, {}};
            std::istringstream in(shape.strokes);
            for (char kind; in >> kind;) {
                if (std::toupper(kind) == 'O')
                    add_arc(in, kind == 'o', glyph.strokes);
                else
                    add_line(in, kind, glyph.strokes);
            }
        }
        return all;
    }();
    return glyphs.at(char(std::toupper(letter)));
}

// Pixels for each of the shapes' units.
float unit_of(char letter, const Lettering& lettering) {
    return lettering.size / 100 * (std::islower(letter) ? SMALL_CAPITAL : 1);
}

float advance_of(char letter, const Lettering& lettering) {
    return glyph_of(letter).width * unit_of(letter, lettering) * lettering.stretch + lettering.spacing * lettering.size;
}

float distance_to(const Stroke& stroke, float x, float y) {
    return distance_to_stroke(x - stroke.x0, y - stroke.y0, stroke.x1 - stroke.x0, stroke.y1 - stroke.y0);
}

void draw_letter(Picture& picture, float left, float baseline, char letter, const Lettering& lettering) {
    constexpr float FINEST = 0.45f;  // pixels: thinner strokes would break up
    const float unit = unit_of(letter, lettering), across = unit * lettering.stretch;
    const float top = std::round(baseline - 100 * unit), down = (baseline - top) / 100;
    std::map<std::pair<int, int>, float> ink;

    for (const Stroke& shape : glyph_of(letter).strokes) {
        const Stroke s = {left + shape.x0 * across, top + shape.y0 * down, left + shape.x1 * across,
                          top + shape.y1 * down, std::max(shape.radius * unit * lettering.weight, FINEST)};
        // Stems end flat; only tails reach below the line.
        const bool is_tail = std::max(shape.y0, shape.y1) > 100;
        const float first_row = std::max(std::min(s.y0, s.y1) - s.radius - 1, top);
        const float last_row = std::min(std::max(s.y0, s.y1) + s.radius + 1, is_tail ? 2 * baseline : baseline);
        for (int y = int(first_row); y < last_row; y++) {
            for (int x = int(std::min(s.x0, s.x1) - s.radius - 1); x < std::max(s.x0, s.x1) + s.radius + 1; x++) {
                const float cover = s.radius + 0.5f - distance_to(s, x + 0.5f, y + 0.5f);
                if (cover > 0) ink[{x, y}] = std::max(ink[{x, y}], cover);
            }
        }
    }
    for (const auto& [place, cover] : ink) {
        const float depth = std::clamp(1 - (baseline - place.second) / lettering.size, 0.0f, 1.0f);
        blend_pixel(picture, place.first, place.second, mix(lettering.top, lettering.bottom, depth), cover);
    }
}

}  // namespace

float capitals_width(std::string_view text, const Lettering& lettering) {
    float width = -lettering.spacing * lettering.size;
    for (char letter : text) width += advance_of(letter, lettering);
    return width;
}

void draw_capitals(Picture& picture, float left, float baseline, std::string_view text, const Lettering& lettering) {
    for (char letter : text) {
        draw_letter(picture, left, std::round(baseline), letter, lettering);
        left += advance_of(letter, lettering);
    }
}

void draw_capitals_centred(Picture& picture, float middle, float baseline, std::string_view text,
                           const Lettering& lettering) {
    draw_capitals(picture, middle - capitals_width(text, lettering) / 2, baseline, text, lettering);
}

Picture clear_black(Picture picture) {
    constexpr int DARKEST = 14;
    for (Colour& pixel : picture.pixels)
        if (std::max({pixel.r, pixel.g, pixel.b}) < DARKEST) pixel = CLEAR;
    return picture;
}

}  // namespace sample
