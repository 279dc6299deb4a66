// The world's flat pictures: charts, sky, shadows, particles and the serpent.
#include "sample/content/world/tiles.h"
#include "sample/content/world/world.h"
#include "sample/font.h"
#include "sample/formats/tex.h"
#include "sample/shading.h"

namespace sample::world {
namespace {

// For what is added to the picture: that much of a colour.
Colour glow(uint32_t colour, float amount) {
    // Black adds nothing, so the amount becomes brightness: white at 0.5 is a mid grey, which adds
    // half. Amounts above 1 count as 1, and those up to 0.03, negative ones too, leave the texel
    // clear.
    return amount > 0.03f ? mix(BLACK, rgb(colour), std::min(amount, 1.0f)) : CLEAR;
}

void add_picture(Game& game, const std::string& name, const Picture& picture) {
    add_member(game, WORLD_ARCHIVE, name + ".tex", encode_tex(picture));
}

// The game shows it from texel (1, 1) on, half transparent.
Picture chart(const Land& land, int width, int height, Point size) {
    // These three are fixed, as try_emplace below keeps an entry that is there. Any other surface
    // gets the middle colour of a tile made of it alone, 0.45 of the way to white.
    std::map<Surface, Colour> colours = {
        {Surface::Sea, rgb(0x4878B8)}, {Surface::Shallows, rgb(0x90C0E8)}, {Surface::Paving, rgb(0xFFFFFF)}};
    return picture_of(size.x, size.y, [&](int x, int y) {
        // With a width of 70, columns 0, 1, 70 and 71 are frame, 2 to 69 are land, and the rest is
        // clear. The picture must thus be at least two texels larger than the chart each way.
        if (x > width + 1 || y > height + 1) return CLEAR;
        if (x <= 1 || y <= 1 || x >= width || y >= height) return rgb(0xF0E4C0);
        // Samples the middle of the strip that a texel stands for. On a land 140 wide and a chart
        // of 70, texel 2 covers 2 to 4 and reads 3 * 140 / 140 = 3.
        const GroundPoint& point =
            land.at((2 * x - 1) * land.width / (2 * width), (2 * y - 1) * land.depth / (2 * height));
        const Surface look = point.look;
        return colours.try_emplace(look, mix(tile_colour({{look, look, look, look}}, 0.5f, 0.5f), WHITE, 0.45f))
            .first->second;
    });
}

// Small diamonds, whose white the game colours. The first has a dark rim, and blinks to the second, or on the large map
// to the third.
Picture markers() {
    return picture_of(128, 64, [](int x, int y) {
        // The diamonds lie at y 6 to 9, 22 to 25 and 38 to 41, and the rows change between them,
        // at 20 and 36. Four texels of each have `out` 1 and the eight round them 2; those eight
        // are the first one's rim.
        const int row = (y - 4) / 16;
        const float out = std::abs(x - 7.5f) + std::abs(y - 7.5f - 16 * row);
        return row > 2 || out > 2 ? CLEAR : row == 0 && out > 1 ? rgb(0x101010) : WHITE;
    });
}

Picture shadows() {
    Picture picture(64, 64);
    // Packed so that none overlap: the largest keeps left of column 24, and the other two share
    // the right side, parted at row 16.
    for (Rect bounds : {Rect{24, 0, 15, 15}, {24, 16, 14, 31}, {0, 0, 23, 47}})
        fill_ellipse(picture, bounds, rgb(0x101018));
    return picture;
}

// Heaps with flat undersides, smaller towards the horizon. The band joins up with itself.
Colour cloud_at(int x, int y) {
    // Over 256 texels u runs to 8, and each noise call's last argument is its period: 8, 16 and 64
    // for u, 2u and 8u. Another picture width or factor needs other periods, or a seam shows. The
    // square in v makes it climb faster lower down, which flattens the heaps there.
    const float u = x / 32.0f, v = y / 11.0f + y * y / 1500.0f;
    const float heap = 0.55f * noise(u, v, 8) + 0.3f * noise(2 * u, 2.4f * v, 16) + 0.15f * noise(8 * u, 5 * v, 64);
    return glow(0xFFF4E4, ramp(0.47f, 0.66f, heap) * ramp(0, 8, y) * ramp(64, 52, y));
}

Colour comet_at(int x, int y) {
    // `behind` is the distance back along the flight, which goes right and a little down, and
    // `aside` the distance from that line. The tail fades out at 88, near texel (5, 10), so it
    // ends inside the picture, and its half width grows from 13 to 24 on the way.
    const float dx = x - 86.0f, dy = y - 44.0f, behind = -(0.92f * dx + 0.39f * dy), aside = 0.39f * dx - 0.92f * dy;
    const float head = ramp(15, 7, std::hypot(dx, dy));
    const float tail = ramp(-4, 6, behind) * ramp(88, 0, behind) * ramp(13 + behind / 8, 2, std::abs(aside)) *
                       (0.6f + 0.5f * noise(aside / 2, behind / 30));
    return glow(head > tail ? 0xFFE0A0 : 0xFF7838, std::max(head, tail));
}

Colour blizzard_at(int x, int y, int grain) {
    // The period shrinks with the grain, 64 for 2 and 128 for 1, so both pictures join up across
    // their 128 texels. Below, the grain also shifts the haze, so that the two differ in it.
    const float flakes = ramp(0.8f, 0.95f, noise(float(x) / grain, float(y) / grain, 128 / grain));
    return glow(0xFFFFFF, flakes + 0.25f * noise(x / 32.0f, y / 32.0f + grain, 4));
}

// Eight pieces seen from above, the head first. Each lies with its front at the top.
Colour serpent_at(int x, int y) {
    constexpr float HALF_WIDTHS[] = {6.8f, 5, 6, 6.5f, 5.5f, 4.5f, 3.5f, 2.2f};
    // Eight widths serve 128 rows; a taller picture would read past them.
    const int piece = y / 16;
    const float across = std::abs(x - 7.0f) / HALF_WIDTHS[piece], along = (y % 16 - 7.0f) / 7.6f;
    // The fourth power makes the ends blunt. Row 15 of each piece gives (8 / 7.6)^4, about 1.23,
    // and stays clear, which keeps neighbours apart.
    const float out = across * across + along * along * along * along;
    if (out > 1) return CLEAR;
    // Two eyes of 3 by 3 texels, at columns 3 to 5 and 9 to 11, with dark pupils at columns 4 and
    // 10 of row 5.
    if (piece == 0 && y >= 4 && y <= 6 && std::abs(std::abs(x - 7) - 3) < 1.5f)
        return y == 5 && std::abs(x - 7) == 3 ? rgb(0x200808) : rgb(0xFFE030);
    const bool diamond = piece > 0 && across + std::abs(along) < 0.55f;
    return mix(diamond ? rgb(0xFFB040) : rgb(0xA858C0), rgb(0x301840), 0.75f * out);
}

// One cell of the particles' sheet: x and y run from -1 to 1, and `age` from 0 to 1 along its row.
Colour particle_at(int row, int column, float x, float y) {
    const float age = column / 5.0f, radius = std::hypot(x, y);
    // Each cell reads its own patch of noise, so a puff changes shape as it ages. The 20 keeps the
    // coordinates positive.
    const float ragged = radius + 0.45f * (noise(3 * x + 9 * column + 20, 3 * y + 7 * row + 20) - 0.5f);
    // Specks are blocks about two texels wide. Without the 8, int() would round towards zero from
    // both sides and double the blocks in the middle.
    const float speck = chance(int(4 * x + 8), int(4 * y + 8), 16 * row + column);
    const float puff = ramp(0.95f, 0.3f, ragged) * (1 - 0.6f * age);
    switch (row) {
    case 0: return glow(0x987058, puff);
    case 1: return glow(0x808088, puff);
    case 2: return glow(0xE8F8FF, speck > 0.35f + 0.4f * age && radius < 0.55f + 0.5f * age ? 1 : 0.4f * puff);
    case 3: {
        // A middle toe and two outer ones, which start 0.6 to either side at the top and meet it
        // at y = 0.4. Column 2 has this print, the others an oval.
        const bool toes =
            y < 0.7f && y > -0.8f && (std::abs(x) < 0.13f || std::abs(std::abs(x) - 0.5f * (0.4f - y)) < 0.13f);
        return (column == 2 ? toes : std::hypot(2.2f * x, 1.1f * y) < 0.9f) ? rgb(0x607090) : CLEAR;
    }
    case 4: return glow(0xFFFFFF, ramp(0.25f, 0.05f, std::abs(radius - 0.7f)) * (1 - age));
    case 5: return speck > 0.75f + 0.1f * age && radius < 0.95f ? rgb(0xC0FF70) : CLEAR;
    case 6: return speck > 0.6f + 0.2f * age && radius < 0.75f ? rgb(0xD8A060) : CLEAR;
    case 7:
        // Two rings. The test itself is the amount: 1 on a ring, 0 elsewhere.
        return glow(0xD8FFFF, std::abs(std::hypot(x + 0.3f, y + 0.3f) - 0.42f) < 0.13f ||
                                  std::abs(std::hypot(x - 0.45f, y - 0.45f) - 0.25f) < 0.12f);
    case 8: return glow(0x98A0A0, ramp(1, 0.7f, ragged) * (0.4f + 0.8f * speck) * (1 - 0.7f * age));
    case 9:
        if (column == 2) return glow(0x303030, puff);  // the smoke's last frame is added, and must not flash up
        return ragged < 0.8f ? mix(WHITE, rgb(0x9090A0), speck * 0.4f + 0.3f * (y + 1)) : CLEAR;
    case 10: return glow(ragged < 0.35f ? 0xFFFFE0 : 0xFF9830, 1.5f * ramp(0.95f, 0.2f, ragged));
    // The product x * y is zero on both axes, so light reaches furthest along them and makes a
    // four-pointed star. Odd columns are a little smaller, so it twinkles.
    default: return glow(0xFFF0A0, ramp(1, 0, radius + 3 * std::abs(x * y) + 0.1f * (column % 2)) * 1.4f);
    }
}

Picture particles() {
    constexpr int SIDE = 16, SIGN_ROW = 12;
    Picture sheet = picture_of(128, 256, [](int x, int y) {
        return y / SIDE < SIGN_ROW ? particle_at(y / SIDE, x / SIDE, (x % SIDE - 7) / 7.5f, (y % SIDE - 7) / 7.5f)
                                   : CLEAR;
    });
    int left = 0;
    for (const char* sign : {"!", "?", "*", "z"}) {
        // Centres the sign on texel 7 of its cell, as the particles are.
        draw_text(sheet, {left + 7 - text_width(sign, 2) / 2, SIGN_ROW * SIDE}, sign, WHITE, 2);
        left += SIDE;
    }
    return dither_to_bits(sheet, 5);
}

}  // namespace

void add_charts(Game& game, const Land& early, const Land& late) {
    add_picture(game, "radar", chart(early, 70, 54, {128, 64}));
    add_picture(game, "bigmap", chart(early, 214, 166, {256, 256}));
    add_picture(game, "bigmap2", chart(late, 214, 166, {256, 256}));
}

void add_sprites(Game& game) {
    add_picture(game, "map", markers());
    add_picture(game, "shadow", shadows());
    add_picture(game, "dfx", particles());
    add_picture(game, "farground", picture_of(16, 128, serpent_at));
    add_picture(game, "wm_kumo", picture_of(256, 64, cloud_at));
    add_picture(game, "meteo", picture_of(128, 64, comet_at));
    add_picture(game, "snow4", picture_of(128, 128, [](int x, int y) { return blizzard_at(x, y, 2); }));
    add_picture(game, "snow5", picture_of(128, 128, [](int x, int y) { return blizzard_at(x, y, 1); }));
}

}  // namespace sample::world
