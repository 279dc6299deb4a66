// What stands in place of the stage: clouds that drift past the moon, and a crag in the mist.
#include "effects/summons/sword_rider/scenes.h"

namespace sword_rider {
namespace {

// Three times, side by side.
void draw_band(int entry, Rgb tint, Placement placement, int left, int width) {
    for (int copy = 0; copy < 3; copy++) {
        placement.nudge.x = left + copy * width;
        eff_draw_sprite({.look = files.sprite(entry), .tint = tint}, placement);
    }
}

}  // namespace

// For the close view it is set behind the rider anew.
void show_night_sky(const Show& show) {
    eff_show(160, [=](Frame frame) {
        constexpr int WIDTH = 4096;
        const Placement placement = show.billboard(frame < 135 ? Xyz(0, 0, -5000) : Xyz(0, -4900, -7692), 8192);
        draw_band(SKY, Ramp{{0, 0}, {10, 128}}(frame), placement, 1024 - 16 * frame - WIDTH, WIDTH);
        eff_draw_sprite({files.sprite(MOON)}, placement);
    });
}

void show_crag(const Show& show) {
    eff_show(60, [=](Frame frame) {
        constexpr int WIDTH = 2048;
        eff_draw_model({files.model(ROCK)}, {.at = {0, 0, -2000}, .scale = 512, .in = show.in});
        draw_band(MIST, Ramp{{35, 0}, {45, 64}}(frame), show.billboard({0, -70, -904}, {4096, 2048, 4096}),
                  -3072 + 8 * frame % WIDTH, WIDTH);
    });
}

}  // namespace sword_rider
