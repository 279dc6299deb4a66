// The astronomer's notes and the planets' names, which stand before the eye.
#include "effects/enemy/swelling_sun/scenes.h"

namespace swelling_sun {
namespace {

constexpr int LINES = 4, DISTANCE = 4000;

void draw(int entry, int picture, Xyz at, int tint, int scale = PSX_ONE) {
    eff_draw_sprite({files.sprite(entry), picture, std::min(tint, FULL_TINT)},
                    {.at = at, .scale = scale, .in = in_camera()});
}

// It shines up and dies away in 30 frames.
void show_briefly(int entry, int picture, Xyz at) {
    eff_show(30, [=](Frame frame) { draw(entry, picture, at, eff_sin(68 * frame, FULL_TINT)); });
}

}  // namespace

void show_chart() {
    eff_show(60, [](Frame frame) { draw(CHART, 0, {0, 400 - 20 * frame, DISTANCE}, eff_sin(34 * frame, FULL_TINT)); });
}

// One slides in every ten frames, and all fade together.
void show_sliding_lines() {
    eff_show(50, [](Frame frame) {
        constexpr Ramp ACROSS = damped(-3000, 350, PSX_ONE * 7 / 8);
        for (int line = 0; line < LINES && 10 * line <= frame; line++) {
            const Xyz at = {ACROSS(std::min(frame - 10 * line, 8)), 100 * line - 800, DISTANCE};
            draw(SLIDING_LINES, line, at, eff_cos(20 * frame, 2 * FULL_TINT));
        }
    });
}

void show_listed_lines() {
    eff_show(16, [](Frame frame) {
        constexpr int HEIGHTS[LINES] = {-300, -160, -20, 260};
        if (frame % 5 == 0) show_briefly(LISTED_LINES, frame / 5, {200, HEIGHTS[frame / 5], DISTANCE});
    });
}

void show_formula(int entry, Xyz at) { show_briefly(entry, 0, at); }

// It is drawn so much nearer and smaller, or the planet would cover it.
void show_caption(int number) {
    constexpr int NEARER = 16;
    eff_show(30, [=](Frame frame) {
        draw(CAPTIONS, number, Xyz(500, 200, DISTANCE) / NEARER, eff_sin(68 * frame, 4 * FULL_TINT), 2048 / NEARER);
    });
}

}  // namespace swelling_sun
