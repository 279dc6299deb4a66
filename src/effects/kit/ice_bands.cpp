#include "effects/kit/ice_bands.h"

#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

namespace {

// Each from a band's ends to its middle.
struct Colours {
    Rgb edge_end, edge_middle, ridge_end, ridge_middle;
};
constexpr Colours COLOURS[] = {
    {{2, 2, 2}, {8, 8, 22}, {4, 4, 6}, {42, 42, 80}},     {{1, 1, 3}, {9, 9, 24}, {4, 4, 7}, {50, 48, 88}},
    {{2, 2, 6}, {16, 16, 32}, {6, 6, 10}, {64, 58, 104}}, {{4, 4, 6}, {17, 17, 34}, {10, 6, 14}, {62, 62, 104}},
    {{4, 2, 3}, {25, 16, 30}, {6, 2, 5}, {68, 62, 82}},   {{2, 4, 2}, {12, 20, 16}, {3, 7, 5}, {30, 46, 80}},
    {{3, 3, 2}, {18, 15, 16}, {4, 4, 4}, {66, 62, 52}},   {{5, 3, 2}, {14, 14, 30}, {4, 4, 14}, {42, 42, 104}},
};

struct Band {
    int start;
    int y[2], radius[2];  // by IceBands
    int angle, step;      // it gains a segment of `step` in each frame, and once it is whole turns by as much
    int first_segments, segments;
    int last_frame, fades_from, fade_frames;
    int half_width, slant;
    int colours;
};
constexpr Band BANDS[] = {
    {0, {-1100, -1500}, {2200, 2700}, 2600, 72, 2, 12, 38, 30, 8, 200, 18, 1},
    {1, {-950, -1250}, {2100, 2600}, 2800, 56, 2, 16, 40, 32, 8, 220, 20, 2},
    {1, {-1300, -1800}, {2150, 2550}, 1800, 56, 2, 22, 42, 34, 8, 290, 28, 1},
    {0, {-110, -410}, {1600, 2100}, 1000, 48, 2, 18, 40, 30, 10, 90, 12, 0},
    {1, {-2050, -2550}, {1500, 2000}, 4000, 64, 2, 16, 34, 24, 10, 130, 26, 1},
    {2, {-1700, -1900}, {1800, 2200}, 3000, 48, 2, 18, 40, 34, 6, 180, 22, 4},
    {2, {-1000, -1300}, {2080, 2580}, 2400, 96, 2, 20, 36, 30, 8, 200, 22, 7},
    {1, {-1750, -2050}, {1980, 2480}, 3900, 56, 2, 16, 26, 20, 6, 180, 16, 0},
    {2, {-500, -700}, {1700, 2200}, 2600, 48, 2, 16, 28, 20, 8, 158, 22, 5},
    {0, {-1450, -1750}, {1900, 2300}, 2200, 64, 2, 22, 42, 34, 8, 200, 20, 3},
    {0, {-1250, -1550}, {1950, 2450}, 100, 72, 2, 14, 28, 20, 8, 180, 18, 2},
    {2, {-1750, -1950}, {1750, 2250}, 800, 56, 4, 18, 32, 24, 8, 178, 24, 4},
    {0, {-900, -1200}, {1900, 2400}, 400, 128, 2, 24, 32, 26, 6, 108, 12, 0},
    {1, {-1050, -1150}, {2150, 2550}, 2400, 128, 2, 16, 26, 20, 6, 220, 26, 5},
    {3, {-1700, -2100}, {2350, 2350}, 2000, 96, 2, 12, 26, 20, 6, 140, 12, 2},
    {3, {-400, -600}, {2250, 2250}, 3400, 108, 2, 12, 26, 20, 6, 140, 12, 1},
    {3, {-1750, -1950}, {2300, 2400}, 4000, 64, 2, 18, 24, 18, 6, 120, 10, 2},
    {2, {-1920, -2220}, {1800, 1900}, 3600, 56, 2, 20, 36, 30, 6, 160, 14, 3},
};

void draw_band(const Band& band, int which, Xyz centre, int frame) {
    const int count = std::min(band.first_segments + frame, band.segments), half = count / 2;
    const int turned = std::max(band.first_segments + frame - band.segments, 0), radius = band.radius[which];
    const int strength =
        Ramp{{0, 0}, {6, PSX_ONE}, {band.fades_from, PSX_ONE}, {band.fades_from + band.fade_frames, 0}}(frame);
    const Colours& colours = COLOURS[band.colours];
    const Pen pen({.at = centre.with_y(band.y[which]), .angles = {0, band.angle + turned * band.step, 0}});

    std::array<Corner, 3> last;  // upper edge, ridge, lower edge
    for (int joint = 0; joint <= count; joint++) {
        const int share = std::min((joint <= half ? joint : count + 1 - joint) * PSX_ONE / half, PSX_ONE);
        const Rgb edge = eff_mix(colours.edge_end, colours.edge_middle, share).scaled(strength);
        const Rgb ridge = eff_mix(colours.ridge_end, colours.ridge_middle, share).scaled(strength);
        const auto at = [&](int inset, int y) { return eff_on_ring(joint * band.step + 1024, radius - inset, y); };
        const std::array<Corner, 3> next = {
            {{at(2 * band.slant, -band.half_width), edge}, {at(0, 0), ridge}, {at(band.slant, band.half_width), edge}}};
        for (int side = 0; joint > 0 && side < 2; side++)
            pen.quad(last[side], next[side], last[side + 1], next[side + 1]);
        last = next;
    }
}

}  // namespace

void ice_bands_swirl(IceBands which, Xyz centre) {
    eff_show(44, [=](Frame frame) {
        for (const Band& band : BANDS)
            if (frame.during(band.start, band.start + band.last_frame))
                draw_band(band, int(which), centre, frame - band.start);
    });
}
