/*
 * Paints a 640 x 480 evening landscape from formulas and fixed numbers, without any image data.
 * dusk_landscape paints it on the first call and then hands out the same picture. The layers go on
 * from back to front, each blended over the last: sky, clouds, sun, birds, three mountain ranges
 * and a castle. The lake then reads those finished pixels to make its reflection, so whatever
 * should be mirrored must be painted before it, and the boat and the near shore come after. Hashed
 * noise gives the ridges, clouds and ripples their shapes, and the distance from the sun tints
 * most of the light.
 */
#include "sample/content/opening/dusk.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "sample/numbers.h"

namespace sample {
namespace {

constexpr int WIDTH = 640, HEIGHT = 480, SHORE = 300;
constexpr float SUN_X = 270, SUN_Y = 258;

// Not the painter's noise: the landscape is composed round the ridges and clouds that just these numbers give.
float chance(int a, int b) {
    // Unsigned arithmetic wraps, so negative arguments are fine too. The upper 24 bits, which a
    // float holds exactly, become a value from 0 up to but not including 1.
    uint32_t bits = uint32_t(a) * 0x9E3779B1 + uint32_t(b) * 0x85EBCA77 + 0x27D4EB2F;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6D;
    bits = (bits ^ bits >> 13) * 0x297A2D39;
    return float(bits >> 8) / (1 << 24);
}

float noise(float x, float y) {
    // Rounding down rather than toward zero keeps the cells even below zero: -0.3 belongs to
    // column -1. At whole coordinates the result is just that corner's chance.
    const int column = int(std::floor(x)), row = int(std::floor(y));
    const float across = ramp(0, 1, x - column), down = ramp(0, 1, y - row);
    const float upper = std::lerp(chance(column, row), chance(column + 1, row), across);
    return upper + (std::lerp(chance(column, row + 1), chance(column + 1, row + 1), across) - upper) * down;
}

float rough_noise(float x, float y) {
    // The weights add up to 1, so the result keeps the range of a single noise. The uneven scales
    // and the offsets keep the four grids from lining up.
    return 0.52f * noise(x, y) + 0.27f * noise(2.1f * x + 17, 2.1f * y) + 0.14f * noise(4.3f * x + 5, 4.3f * y) +
           0.07f * noise(9.1f * x, 9.1f * y);
}

struct Stop {
    float at;
    Colour colour;
};

// Needs at least two stops in rising order. For 0.5 in the sky's table the search ends at the stop
// for 0.58, and the colour is halfway between that one and the stop for 0.42. Beyond the last stop
// the last pair stays in use.
Colour gradient(std::span<const Stop> stops, float at) {
    size_t next = 1;
    while (next + 1 < stops.size() && stops[next].at < at) next++;
    const Stop &from = stops[next - 1], &to = stops[next];
    return mix(from.colour, to.colour, (at - from.at) / (to.at - from.at));
}

float sun_glow(float x, float y, float reach) {
    // The glow is 1 at the sun and falls to a half at one reach above or below it, but only at 2.1
    // reaches to the side.
    const float dx = (x - SUN_X) / (2.1f * reach), dy = (y - SUN_Y) / reach;
    return 1 / (1 + dx * dx + dy * dy);
}

void paint_glow(Picture& picture, float x, float y, float radius, Colour colour, float strength) {
    // At three radii the bell curve is down to about 0.0001, so the cut can't be seen. Stars near
    // the edge ask for pixels outside the picture, which blend_pixel has to ignore.
    for (int row = int(y - 3 * radius); row <= y + 3 * radius; row++) {
        for (int column = int(x - 3 * radius); column <= x + 3 * radius; column++) {
            const float distance = std::hypot(column - x, row - y) / radius;
            blend_pixel(picture, column, row, colour, strength * std::exp(-distance * distance));
        }
    }
}

// Paints where `inside` holds, asking nine times for each pixel.
void paint_shape(Picture& picture, Rect bounds, Colour colour, auto inside) {
    for (int y = bounds.y; y < bounds.y + bounds.height; y++) {
        for (int x = bounds.x; x < bounds.x + bounds.width; x++) {
            int hits = 0;
            // The samples lie at 1/6, 1/2 and 5/6 of the pixel each way. The share of hits becomes
            // the opacity, which smooths the edges. Whatever reaches outside the bounds is cut
            // off, so callers must leave room.
            for (int i = 0; i < 9; i++) hits += inside(x + (i % 3 + 0.5f) / 3, y + (i / 3 + 0.5f) / 3);
            blend_pixel(picture, x, y, colour, hits / 9.0f);
        }
    }
}

void paint_sky(Picture& picture) {
    constexpr Stop LIGHT[] = {{0, rgb(0x34489C)},     {0.22f, rgb(0x4858AC)}, {0.42f, rgb(0x7058A8)},
                              {0.58f, rgb(0xA85288)}, {0.72f, rgb(0xEC7A6C)}, {0.86f, rgb(0xFFB86E)},
                              {1, rgb(0xFFF0BE)}};
    for (int y = 0; y < SHORE; y++) {
        // Height alone carries the gradient to at most 0.56, the rose tones. Only the sun's glow
        // lifts it to the orange and pale end.
        const float low = std::pow(float(y) / SHORE, 1.5f);
        for (int x = 0; x < WIDTH; x++) picture.set(x, y, gradient(LIGHT, 0.56f * low + 0.58f * sun_glow(x, y, 84)));
    }
    for (int star = 0; star < 330; star++) {
        // The second argument picks a separate series for column, row and brightness. Whole
        // coordinates put the star's peak on a pixel, as a radius this small would otherwise blur
        // it.
        const float x = std::round(chance(star, 1) * WIDTH), y = std::round(chance(star, 2) * 190);
        // The cube leaves few bright stars: 0.5 becomes 0.125.
        const float brightness = std::pow(chance(star, 3), 3.0f);
        paint_glow(picture, x, y, 0.55f + 0.45f * brightness, rgb(0xE8EEFF),
                   (0.22f + 0.75f * brightness) * ramp(190, 40, y));
    }
    constexpr float MOON_X = 328, MOON_Y = 66;
    paint_glow(picture, MOON_X, MOON_Y, 36, rgb(0x9AA4E8), 0.2f);
    paint_shape(picture, {int(MOON_X) - 20, int(MOON_Y) - 20, 40, 40}, rgb(0xFFF4D8), [](float x, float y) {
        // The crescent is a disc less a slightly smaller one shifted up and to the right, so the
        // lit side faces the sun at the lower left.
        return std::hypot(x - MOON_X, y - MOON_Y) < 16 && std::hypot(x - MOON_X - 4.5f, y - MOON_Y + 4.5f) > 15.5f;
    });
}

// Long clouds, lit from below.
void paint_clouds(Picture& picture) {
    const auto density = [](float x, float y) {
        const float band = ramp(70, 150, y) * ramp(262, 205, y);
        // Dividing by 150 across but 17 down stretches the noise into long streaks, and the small
        // share of x tilts them. Outside the band up to 0.3 is taken off, which thins the clouds
        // out.
        return rough_noise(x / 150 + 3, (y + 0.05f * x) / 17 + 40) - 0.3f * (1 - band);
    };
    for (int y = 70; y < 262; y++) {
        for (int x = 0; x < WIDTH; x++) {
            const float here = density(x, y), cover = ramp(0.5f, 0.68f, here) * ramp(70, 100, y);
            if (cover == 0) continue;
            // Where the cloud is thinner three rows further down, this pixel is near its lower
            // edge and catches the light.
            const float glow = sun_glow(x, y, 92), underside = ramp(-0.04f, 0.11f, here - density(x, y + 3));
            const Colour shade = mix(rgb(0x232456), rgb(0xA04C74), glow),
                         lit = mix(rgb(0x7A4484), rgb(0xFFCE8A), ramp(0.1f, 0.8f, glow));
            blend_pixel(picture, x, y, mix(shade, lit, underside), 0.88f * cover);
        }
    }
}

struct Range {
    float foot, height;  // of the skyline: in the sun's valley, and above that at the picture's sides
    float breadth;       // of a peak
    Colour rock, lit, mist;
};

void paint_range(Picture& picture, const Range& range, float seed) {
    const auto crest = [&](float x, float y) {
        float sum = 0, share = 0.55f;
        // Folding the noise round 0.5 turns its middle values into sharp ridges. A breadth of 120
        // gives sizes 120, 55, 25, 11 and 5, and their shares add up to just under 1, so a crest
        // never rises above the range's height.
        for (float size = range.breadth; size > 3; size /= 2.2f, share *= 0.46f)
            sum += share * (1 - std::abs(2 * noise(x / size + seed, y / size + seed) - 1));
        return sum;
    };
    for (int x = 0; x < WIDTH; x++) {
        // Close to the sun only 16% of the height is left, which opens the valley the sun stands
        // in.
        const float side = 0.16f + 0.84f * ramp(10, 250, std::abs(x - SUN_X));
        const float skyline = range.foot - range.height * side * crest(x, 0);
        for (int y = int(skyline); y < SHORE; y++) {
            const float depth = y - skyline, toward_sun = x < SUN_X ? 2.0f : -2.0f;
            // The crest here is compared with the one two pixels nearer the sun. If that one is
            // lower, the slope faces the sun and gets more light.
            const float slope = (crest(x, depth * 0.6f) - crest(x + toward_sun, depth * 0.6f)) * range.breadth;
            const float glow = sun_glow(x, y, 52);
            Colour colour =
                mix(range.rock, range.lit, 0.36f * ramp(-0.6f, 2.4f, slope) * ramp(60, 0, depth) + 0.6f * glow);
            colour = mix(colour, mix(range.mist, range.lit, glow), 0.75f * ramp(range.foot - 44, range.foot + 22, y));
            // In the topmost row depth is between -1 and 0, so depth + 1 is the part of the pixel
            // below the skyline: 200.3 gives row 200 an opacity of 0.7. Further down it exceeds 1,
            // which blend_pixel must take as opaque.
            blend_pixel(picture, x, y, colour, depth + 1);
        }
    }
}

void paint_pine(Picture& picture, float x, float foot, float height, Colour colour) {
    // The widest bough reaches 0.253 of the height, so these bounds hold the whole tree.
    const int half = int(height * 0.26f) + 2, seed = int(x * 7);
    const float tiers = 4 + height / 11;
    paint_shape(
        picture, {int(x) - half, int(foot - height), 2 * half, int(height) + 2}, colour, [=](float px, float py) {
            const float down = 1 - (foot - py) / height, out = std::abs(px - x) / height;
            // Taking off a share of the distance outward makes the boughs droop, and the 0.4
            // staggers the left side against the right. Within a tier the reach grows downward and
            // then snaps back, which gives the jagged outline.
            const float tier = (down - 0.55f * out) * tiers + (px < x ? 0.4f : 0), within = tier - std::floor(tier);
            const float reach =
                0.23f * down * (0.3f + 0.7f * within) * (0.7f + 0.3f * chance(int(tier) + (px < x) * 99, seed));
            // The first part is the trunk. It alone goes on below 93% of the height, and the
            // boughs are frayed column by column.
            return out < 0.012f * down || (down < 0.93f && out < reach * (0.8f + 0.3f * chance(int(px), seed)));
        });
}

void paint_castle(Picture& picture) {
    constexpr Colour STONE = rgb(0x171536), LAMP = rgb(0xFFC868);
    constexpr float MIDDLE = 452;
    const auto ground = [](float x) {
        // The crag climbs between columns 378 and 412 and sinks to 38% of its height by 570. Left
        // of it the ground lies at row 302, below the painted bounds, so nothing shows there.
        const float crag = ramp(378, 412, x) * (1 - 0.62f * ramp(490, 570, x));
        return SHORE + 2 - crag * (42 + 18 * rough_noise(x / 16, 7));
    };
    paint_shape(picture, {370, 230, WIDTH - 370, SHORE - 230}, STONE, [&](float x, float y) { return y > ground(x); });
    for (int tree = 0; tree < 46; tree++) {
        const float x = 496 + tree * 3.2f + 3 * chance(tree, 8);
        paint_pine(picture, x, ground(x) + 4, 12 + 12 * chance(tree, 9), STONE);
    }

    struct Tower {
        float x, half_width, eaves, roof;  // without a roof it has battlements
    };
    constexpr Tower TOWERS[] = {{0, 37, 236, 0}, {-34, 5, 222, 17},   {-19, 4, 206, 19}, {-4, 13, 214, 13},
                                {3, 6, 180, 30}, {11, 2.5f, 192, 13}, {20, 7, 212, 0},   {35, 5, 226, 16}};
    for (const Tower& tower : TOWERS) {
        // The bounds end at row 262, while the top of the crag lies between rows 242 and 260, so
        // the walls sink into the rock without a gap.
        const Rect bounds = {int(MIDDLE + tower.x - tower.half_width) - 3, 140, int(2 * tower.half_width) + 7, 122};
        paint_shape(picture, bounds, STONE, [&](float x, float y) {
            const float out = std::abs(x - MIDDLE - tower.x), up = tower.eaves - y;
            if (up < 0) return out < tower.half_width;
            // Battlements are two pixels of stone, then two of sky.
            if (tower.roof == 0) return out < tower.half_width && up < 2.5f && int(x / 2) % 2 == 0;
            // The power bends the roof inward toward its tip, and the extra 1.6 makes it overhang
            // the wall.
            return up < tower.roof && out < 0.25f + (tower.half_width + 1.6f) * std::pow(1 - up / tower.roof, 1.35f);
        });
    }
    // The windows are in picture coordinates and don't follow MIDDLE or the towers, so moving the
    // castle means moving them as well.
    for (Point window : {Point{454, 186},
                         {454, 200},
                         {432, 212},
                         {442, 222},
                         {448, 222},
                         {471, 219},
                         {417, 228},
                         {486, 232},
                         {460, 241}}) {
        paint_glow(picture, window.x + 0.5f, window.y + 1, 3.2f, rgb(0xFF9440), 0.3f);
        fill_rect(picture, {window.x, window.y, 2, 3}, LAMP);
    }
}

void paint_birds(Picture& picture) {
    for (Point bird : {Point{214, 196}, {230, 205}, {199, 208}, {243, 193}}) {
        paint_shape(picture, {bird.x - 6, bird.y - 5, 12, 8}, rgb(0x38224E), [&](float x, float y) {
            const float out = std::abs(x - bird.x);
            // The wings rise from the body, are highest about three pixels out and droop toward
            // the tips, getting thinner on the way.
            return out < 5 && std::abs(y - bird.y + 2.2f * std::sin(out * 0.5f)) < 0.75f - 0.08f * out;
        });
    }
}

// The lake mirrors all that, through ripples that grow toward the viewer.
void paint_lake(Picture& picture) {
    for (int y = SHORE; y < HEIGHT; y++) {
        const float depth = float(y - SHORE), near = depth / (HEIGHT - SHORE), wave = 7.5f * std::sqrt(depth + 2);
        for (int x = 0; x < WIDTH; x++) {
            const float along = (x - WIDTH / 2) / (16 + 50 * near), ripple = rough_noise(along, wave) - 0.5f;
            const int from_x =
                std::clamp(x + int((noise(along * 0.4f, wave * 1.3f) - 0.5f) * (3 + 16 * near)), 0, WIDTH - 1);
            // Without ripples, depth 100 mirrors row 187. The clamp keeps the source above the
            // shore, so the lake never mirrors itself, and leaves a row above it for the average
            // below.
            const int from_y = std::clamp(int(SHORE - 1 - depth * 1.12f + ripple * (4 + 60 * near)), 1, SHORE - 1);
            Colour colour = mix(picture.at(from_x, from_y), picture.at(from_x, from_y - 1), 0.5f);
            colour = mix(colour, rgb(0x2C3C80), 0.2f + 0.5f * near);
            // The sun's path on the water is narrow at the far shore and widens toward the viewer.
            // Sparkles appear only where the noise is well above its middle.
            const float path = (x - SUN_X) / (16 + 42 * near);
            const float glint = ramp(0.06f, 0.24f, rough_noise(along * 2.4f + 9, wave * 1.5f) - 0.5f);
            colour = mix(colour, rgb(0xFFD896), 0.8f * glint * std::exp(-path * path) * ramp(0.95f, 0.1f, near));
            picture.set(x, y, colour);
        }
    }
    // The haze goes over both the water and the foot of the land, so it has to follow the lake to
    // hide the seam between them.
    for (int y = SHORE - 14; y < SHORE + 8; y++) {
        for (int x = 0; x < WIDTH; x++) {
            const float haze = ramp(y < SHORE ? 14 : 7, 0, std::abs(y - SHORE)) * noise(x / 70.0f, y / 5.0f);
            blend_pixel(picture, x, y, mix(rgb(0x6A5C9C), rgb(0xFFC090), sun_glow(x, SUN_Y, 50)), 0.5f * haze);
        }
    }
}

void paint_boat(Picture& picture) {
    constexpr float X = 196, WATERLINE = 326;
    const auto boat = [](float x, float up) {
        const float along = x - X;
        // Below 3 is the hull, which widens upward. From 4 to 27 come the two sails, the right one
        // larger, with a gap of a pixel at the mast.
        if (up < 3) return up > 0 && std::abs(along) < 9 + 1.5f * up;
        return up > 4 && up < 27 && (along > 0 ? along < (27 - up) * 0.48f : along < -1 && -along < (24 - up) * 0.4f);
    };
    paint_shape(picture, {180, 296, 32, 30}, rgb(0x1A1434), [&](float x, float y) { return boat(x, WATERLINE - y); });
    paint_shape(picture, {180, 326, 32, 24}, rgb(0x34244C), [&](float x, float y) {
        // The factor 1.3 shortens the reflection to about 21 rows. Leaving out every third row and
        // swaying the others breaks it up like water.
        return int(y) % 3 != 2 && boat(x + 1.5f * std::sin(y * 1.9f), (y - WATERLINE) * 1.3f);
    });
}

void paint_near_shore(Picture& picture) {
    constexpr Colour NIGHT = rgb(0x080A1C);
    const auto ground = [](float x) {
        // The ground rises toward both sides, and the middle stays low to keep the view open. Its
        // highest possible row is 422, within the bounds that start at 415.
        return 486 - 52 * ramp(270, -20, x) - 36 * ramp(400, 660, x) - 12 * rough_noise(x / 24, 3);
    };
    paint_shape(picture, {0, 415, WIDTH, HEIGHT - 415}, NIGHT, [&](float x, float y) { return y > ground(x); });
    for (auto [x, height] :
         {std::pair{4.0f, 290.0f}, {44, 196}, {80, 118}, {106, 66}, {634, 178}, {602, 104}, {578, 58}})
        paint_pine(picture, x, ground(x) + 12, height, NIGHT);
    for (int reed = 0; reed < 90; reed++) {
        // Odd reeds stand on the left between columns 110 and 260, even ones on the right between
        // 420 and 570.
        const float x = reed % 2 ? 110 + 150 * chance(reed, 4) : 420 + 150 * chance(reed, 4), foot = ground(x) + 3;
        const float height = 8 + 22 * chance(reed, 5), lean = 14 * chance(reed, 6) - 5;
        paint_shape(picture, {int(x) - 8, int(foot - height), 20, int(height) + 1}, NIGHT, [=](float px, float py) {
            const float up = (foot - py) / height;
            // The square bends a reed more and more toward its tip, where its width runs out to
            // nothing.
            return std::abs(px - x - lean * up * up) < 0.9f * (1 - up);
        });
    }
}

Picture paint_landscape() {
    Picture picture(WIDTH, HEIGHT, BLACK);
    paint_sky(picture);
    paint_clouds(picture);
    // The sun goes over the clouds but before the ranges, so that the mountains can cover its
    // lower part.
    paint_glow(picture, SUN_X, SUN_Y - 2, 22, rgb(0xFFFBE4), 0.95f);
    paint_birds(picture);
    // Each nearer range has a lower foot and less height, so the farther ones show above it. The
    // seeds move each to another part of the noise, or their ridges would resemble each other.
    paint_range(picture, {270, 124, 120, rgb(0x453A7C), rgb(0xF0907C), rgb(0x6E4C8C)}, 11.3f);
    paint_range(picture, {286, 84, 96, rgb(0x2C2A62), rgb(0xC0647A), rgb(0x52407E)}, 27.7f);
    paint_range(picture, {299, 46, 70, rgb(0x1C1E4A), rgb(0x7E4468), rgb(0x342E66)}, 43.1f);
    paint_castle(picture);
    paint_lake(picture);
    paint_boat(picture);
    paint_near_shore(picture);
    return picture;
}

}  // namespace

const Picture& dusk_landscape() {
    // The painting is done once, and the reference stays valid until the program ends. A caller
    // that wants to change the picture needs its own copy.
    static const Picture landscape = paint_landscape();
    return landscape;
}

}  // namespace sample
