// The painted map: crags lit from the upper left, the paths between them, pines, the mill and the hamlet behind it.
#include "sample/content/minigames/condor_pass.h"
#include "sample/formats/tex.h"
#include "sample/shading.h"

namespace sample::pass {
namespace {

// Paints the battle's background as one picture and cuts it into eight tiles. land works out a
// height for each pixel from its distance to the paths, and from the heights the ground's colour,
// sunlight and shadows. Pines, cottages and the mill are then painted over it, each covering what
// came before. The pines ask the same height and distance functions as the land, so a change to
// those moves the trees along with the crags.
constexpr int TILE = 256;
constexpr Colour TIMBER = rgb(0x5C3C28), PLASTER = rgb(0xF0E4C8), SHADED_PLASTER = rgb(0xB8A898),
                 SHADOW = rgb(0x181C30);

// Behind the mill a valley leads up the map. Nobody walks there.
const std::vector<Point> VALLEY = {{304, 380}, {288, 310}, {240, 240}, {264, 150}, {232, 60}, {248, -20}};
// The middle of each cottage's foot. The walls and roof rise 25 pixels above it.
constexpr Point COTTAGES[] = {{226, 92}, {296, 150}, {232, 170}, {204, 246}, {284, 236}, {250, 312}, {330, 320}};

// Negative on level ground and positive outside it, by the distance to the nearer edge. The valley
// counts as level for 42 pixels on either side of its line.
float beyond_level_ground(float x, float y) {
    return std::min(beyond_paths(x, y), distance_to_line(x, y, VALLEY) - 42);
}

// A value for each pixel, worked out at every other one.
struct Field {
    // The extra column and row give the last odd pixel a neighbour to be averaged with.
    static constexpr int STEP = 2, WIDTH = MAP_SIZE.x / STEP + 1, HEIGHT = MAP_SIZE.y / STEP + 1;
    std::vector<float> values;

    explicit Field(float (*value)(float x, float y)) {
        for (int y = 0; y < HEIGHT; y++)
            for (int x = 0; x < WIDTH; x++) values.push_back(value(float(x * STEP), float(y * STEP)));
    }
    float at(int x, int y) const {
        // Beyond the edge the nearest pixel's value holds, so land can ask for neighbours and
        // shadows there.
        x = std::clamp(x, 0, MAP_SIZE.x - 1), y = std::clamp(y, 0, MAP_SIZE.y - 1);
        const float* corner = &values[y / STEP * WIDTH + x / STEP];
        // An even pixel adds its own value four times. With x 5 and y 4 the columns 2 and 3 count
        // twice each, which gives their mean, and with both odd it is the mean of four.
        return (corner[0] + corner[x & 1] + corner[(y & 1) * WIDTH] + corner[(y & 1) * WIDTH + (x & 1)]) / 4;
    }
};

float ridges(float x, float y) { return 1 - std::abs(2 * noise(x, y) - 1); }

float height_at(float x, float y) {
    // The noise shifts the edge by up to 7 pixels either way, so that the crags do not run in
    // parallel with the paths.
    const float beyond = beyond_level_ground(x, y) + 14 * (noise(x / 23, y / 23) - 0.5f);
    // The same coordinates turned, so that the crags run aslant. The 400 keeps slant_y above 0 at
    // the right edge: at x 512 and y 0 it is 92.8.
    const float slant_x = 0.8f * x + 0.6f * y, slant_y = 0.8f * y - 0.6f * x + 400;
    const float crags =
        26 * ridges(slant_x / 47, slant_y / 39) + 9 * ridges(x / 17 + 9, y / 15) + 3 * noise(slant_x / 6, slant_y / 6);
    // A bank of 14 at the edge, a slow rise of up to 39 behind it, and the crags, which come in
    // gradually. Up to 9 beyond the edge all three are 0, which keeps the paths flat.
    return 14 * ramp(9, 22, beyond) + 0.3f * std::clamp(beyond - 14, 0.0f, 130.0f) + ramp(10, 40, beyond) * crags;
}

// Lays one ground over the other: grass over earth away from the paths, rock where it is steep or
// high, and snow last.
Light ground_colour(int x, int y, float beyond, float height, float steepness) {
    const float fx = float(x), fy = float(y), grain = chance(x, y), patch = noise(fx / 13, fy / 9);
    const Light earth = blend(paint(0xB09060), paint(0xD0B480), 0.6f * patch + 0.4f * ramp(-8, -30, beyond));
    const Light grass = blend(paint(0x4C7C38), paint(0x84A848), 0.7f * patch + 0.3f * grain);
    // The noise changes fast with the height and slowly along x, which gives the rock layers.
    const Light rock = blend(paint(0x787078), paint(0xA89C90), noise(height / 2.5f, fx / 60));

    Light colour = blend(earth * (grain > 0.985f ? 0.65f : 0.96f + 0.08f * grain), grass,
                         ramp(-3, 3, beyond + 7 * (patch - 0.5f) + 3 * grain));
    colour = blend(colour, rock, std::max(ramp(0.55f, 1.0f, steepness), ramp(30, 42, height + 8 * patch)));
    // Steepness counts against snow: a slope of 2 needs 10 more height than level ground.
    return blend(colour, paint(0xF0F4FF), ramp(62, 68, height + 10 * patch - 5 * steepness));
}

Picture land() {
    // The colour goes by the paths alone and the height by the valley too, so the valley lies
    // level but is grown over like the land where nobody walks.
    const Field beyond(beyond_paths), heights(height_at);
    Picture picture(MAP_SIZE.x, MAP_SIZE.y);
    for (int y = 0; y < MAP_SIZE.y; y++) {
        for (int x = 0; x < MAP_SIZE.x; x++) {
            const float height = heights.at(x, y);
            const float east = (heights.at(x + 1, y) - heights.at(x - 1, y)) / 2;
            const float south = (heights.at(x, y + 1) - heights.at(x, y - 1)) / 2;
            // Level ground gets 0.72 and a slope that rises eastwards by 1 a pixel 0.93. Slopes
            // turned away from the sun stop at 0.
            float sun = std::max(dot(unit(Triple(-east, -south, 1)), Triple(-0.6, -0.35, 0.72)), 0.0f);
            // Looks towards the sun at three distances for ground that stands above a line
            // climbing 0.9 a pixel. At 16 pixels it has to be more than 14.4 higher to cast a
            // shadow. Each hit takes up to half the light, so some is left even after three.
            for (int way : {4, 9, 16})
                sun *= 1 - 0.5f * ramp(0, 4, heights.at(x - way, y - way / 2) - height - 0.9f * float(way));

            // The bluish first part is there without any sun, so that shadows do not turn black.
            const Light lit = ground_colour(x, y, beyond.at(x, y), height, std::sqrt(east * east + south * south)) *
                              (Light(0.24, 0.28, 0.42) + Light(1.1, 1.0, 0.8) * sun);
            // Few colours make the palette quick to find.
            auto level = [](float light) { return uint8_t(int(255 * std::sqrt(std::min(light, 1.0f))) & ~3); };
            picture.set(x, y, {level(lit.x), level(lit.y), level(lit.z)});
        }
    }
    return picture;
}

// The radii are divisors and must not be 0.
void cast_shadow(Picture& picture, Point centre, int radius_x, int radius_y) {
    for (int y = -radius_y; y <= radius_y; y++)
        for (int x = -radius_x; x <= radius_x; x++)
            if (std::hypot(float(x) / float(radius_x), float(y) / float(radius_y)) < 1)
                blend_pixel(picture, centre.x + x, centre.y + y, SHADOW, 0.35f);
}

void paint_pine(Picture& picture, Point foot, int height) {
    const auto [x, y] = foot;
    cast_shadow(picture, {x + height / 4, y}, height / 3 + 1, 3);
    fill_rect(picture, {x - 1, y - 4, 2, 5}, TIMBER);
    // From the lowest tier up, each covering the tip of the one below. At a height of 20 the tiers
    // end 3, 8 and 13 above the foot and reach 6, 4 and 3 to the side. The lighter half is on the
    // left, towards the sun.
    for (int tier = 0; tier < 3; tier++) {
        const int bottom = y - 3 - tier * height / 4, top = bottom - height / 2, reach = height * (4 - tier) / 13;
        fill_polygon(picture, {{x, top}, {x + reach + 1, bottom}, {x - reach - 1, bottom}}, rgb(0x183C30));
        fill_polygon(picture, {{x, top}, {x - 1, bottom - 1}, {x - reach, bottom - 1}}, rgb(0x3C7440));
    }
}

void paint_pines(Picture& picture) {
    // Goes down the map so that nearer trees cover those behind them. The rows run on past the
    // lower edge, as the tops of trees there still show.
    for (int y = 0; y < MAP_SIZE.y + 20; y += 7) {
        for (int column = 0; column < MAP_SIZE.x; column += 9) {
            const int x = column + int(9 * chance(column, y, 1)), height = 15 + int(10 * chance(column, y, 2));
            const float fx = float(x), fy = float(y);
            // The noise gathers the trees into woods. The foot keeps 7 off level ground, the tip
            // must not hide a path further up, and high ground stays bare.
            if (chance(column, y) < ramp(0.45f, 0.85f, noise(fx / 40, fy / 50)) && beyond_level_ground(fx, fy) > 7 &&
                beyond_paths(fx, fy - float(height)) > 0 && height_at(fx, fy) < 36)
                paint_pine(picture, {x, y}, height);
        }
    }
}

void paint_cottage(Picture& picture, Point foot) {
    const auto [x, y] = foot;
    cast_shadow(picture, {x + 7, y - 1}, 19, 5);
    fill_rect(picture, {x - 13, y - 12, 26, 12}, PLASTER);
    fill_rect(picture, {x - 13, y - 12, 26, 3}, SHADED_PLASTER);
    fill_polygon(picture, {{x - 11, y - 25}, {x + 11, y - 25}, {x + 16, y - 11}, {x - 16, y - 11}}, rgb(0xB05838));
    for (int course : {15, 19, 23}) fill_rect(picture, {x - 11, y - course, 22, 1}, rgb(0x884030));
    fill_rect(picture, {x - 8, y - 8, 5, 8}, TIMBER);
    fill_rect(picture, {x + 3, y - 8, 5, 4}, rgb(0x405878));
}

void paint_mill(Picture& picture) {
    const int x = MILL.x, y = MILL.y - 6;
    cast_shadow(picture, {x + 14, y - 3}, 34, 9);
    fill_polygon(picture, {{x - 14, y - 44}, {x + 14, y - 44}, {x + 21, y - 2}, {x, y + 2}, {x - 21, y - 2}},
                 SHADED_PLASTER);
    // The lit side goes over the shaded shape and stops short of its right edge, leaving a strip
    // of shade there. The cap below is done likewise.
    fill_polygon(picture, {{x - 14, y - 44}, {x + 6, y - 44}, {x + 10, y}, {x, y + 2}, {x - 21, y - 2}}, PLASTER);
    fill_polygon(picture, {{x, y - 62}, {x + 18, y - 42}, {x - 18, y - 42}}, rgb(0x304878));
    fill_polygon(picture, {{x, y - 62}, {x + 3, y - 42}, {x - 18, y - 42}}, rgb(0x4870B0));
    fill_ellipse(picture, {x - 6, y - 16, 12, 12}, TIMBER);
    fill_rect(picture, {x - 6, y - 10, 12, 11}, TIMBER);

    for (int sail = 0; sail < 4; sail++) {
        const float angle = 0.6f + 1.5708f * float(sail), cosine = std::cos(angle), sine = std::sin(angle);
        // Turns a place on the sail, so far out from the hub and so far across, into a pixel.
        auto at = [&](float out, float aside) {
            return Point{x + int(out * cosine - aside * sine), y - 44 + int(out * sine + aside * cosine)};
        };
        fill_polygon(picture, {at(8, 0), at(36, 0), at(36, 10), at(8, 8)}, rgb(0xFFF8E8));
        for (float out : {8, 15, 22, 29, 36}) draw_line(picture, at(out, 0), at(out, 9), rgb(0x987850));
        for (float aside : {-1, 0}) draw_line(picture, at(0, aside), at(38, aside), TIMBER);
    }
    fill_ellipse(picture, {x - 3, y - 47, 6, 6}, TIMBER);
}

}  // namespace

// One palette for all, so that the tiles meet without a seam.
std::vector<ArchiveMember> map_tiles() {
    Picture picture = land();
    paint_pines(picture);
    for (Point foot : COTTAGES) paint_cottage(picture, foot);
    paint_mill(picture);
    // Has to wait until everything is painted, for the tiles take their pixels and palette from
    // it.
    const IndexedPicture whole = quantise(picture, 256, false);

    std::vector<ArchiveMember> tiles;
    for (int tile = 0; tile < 8; tile++) {
        IndexedPicture part = {TILE, TILE, {}, whole.palette};
        for (int y = 0; y < TILE; y++) {
            // Two tiles lie side by side in each row: tile 5 starts at x 256 and y 512. The
            // picture therefore has to be at least 512 by 1024.
            const auto row = whole.indices.begin() + (tile / 2 * TILE + y) * whole.width + tile % 2 * TILE;
            part.indices.insert(part.indices.end(), row, row + TILE);
        }
        tiles.push_back({"map" + std::to_string(tile) + ".tex", encode_tex(part, {.colour_key = false})});
    }
    return tiles;
}

}  // namespace sample::pass
