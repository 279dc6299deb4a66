#include "effects/kit/rocks.h"

#include <algorithm>

bool Rock::run(int) {
    const bool fades = bounces <= 0;
    const Fade fade = {faded * PSX_ONE / std::max(fade_frames, 1)};
    eff_draw_model({fades && fading ? fading : look, fade}, {.at = at, .angles = angles, .scale = scale, .in = in});
    if (shadow_scale != 0) eff_draw_shadow(at, shadow_scale, fade, in);
    if (fades && ++faded >= fade_frames) return false;

    if (eff_fly(at, velocity, {0, std::max(gravity, 1), 0}, 0, bounce)) {
        spin = spin.scaled(bounce.grip);
        bounces--;
    }
    angles += spin;
    return true;
}

void eff_draw_shadow(Xyz point, int scale, Fade fade, const Space& in) {
    constexpr int SHADOW_HEIGHT = -12;
    const int left = eff_mix(scale, 0, std::clamp(fade.level, 0, PSX_ONE));
    eff_draw_model({SHADOW_MODEL}, {.at = point.with_y(SHADOW_HEIGHT), .scale = left, .in = in});
}
