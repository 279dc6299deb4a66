// A shield is put together in front of the target, panel by panel, and flares away when the spell takes hold.
#include "effects/kit/kit.h"

enum { INNER, OUTER, INNER_FLARING, OUTER_FLARING };
EffectFiles shield_panels_files("MAGIC/PANELS", {solid_model("PANEL_A.RSD", 50), solid_model("PANEL_B.RSD", 50),
                                                 glow_model("PANEL_A.RSD", 50), glow_model("PANEL_B.RSD", 50)});

namespace {

constexpr int PANELS = 8, HIT = 17, FLARE_FRAMES = 8;
constexpr int FULL_SCALE = 9216, DISTANCE = 500;
constexpr int QUARTERS[] = {0, MIRROR_X, MIRROR_X | MIRROR_Y, MIRROR_Y};

// Panel n appears in frame n: an inner one at once, an outer one by growing.
void draw_panel(int number, int frame, const Space& shield) {
    constexpr Ramp GROWTH = {{0, 0}, {6, FULL_SCALE}};
    const bool outer = number % 2 == 1, flares = frame >= HIT;
    const int flared = std::max(frame - HIT, 0), scale = FULL_SCALE + 1152 * flared;
    eff_draw_model({shield_panels_files.model((flares ? INNER_FLARING : INNER) + outer), Fade{512 * flared}},
                   {.at = Xyz(0, 0, -DISTANCE).scaled(scale),
                    .scale = outer && !flares ? GROWTH(frame - number) : scale,
                    .mirror = QUARTERS[number / 2],
                    .in = shield});
}

void build_shield(int row) {
    const Space shield = inside({.at = eff_in_front(row, eff_size(row)), .angles = btl_actor(row).rotation});
    eff_timeline(HIT + FLARE_FRAMES, [=](Frame frame) {
        for (int number = 0; number < PANELS && number <= frame; number++) draw_panel(number, frame, shield);
        if (frame.at(HIT)) eff_hit_post(row);
    });
}

}  // namespace

void eff_magic15_start(const Cast& cast) {
    eff_fan_out(cast.targets, 4, build_shield);
    eff_sound_play(94, eff_sound_pan_targets(cast.targets));
}
