// On a darkened stage lights drift from the caster's mouth to the targets, level at first, and rise there as they go
// out.
#include "effects/kit/kit.h"

enum { LIGHT };
EffectFiles drifting_lights_files("BLUE/LIGHTS", {sprites("LIGHT.TIM", "LIGHT.SPT")});

namespace {

struct DriftingLight {
    static constexpr int FLIGHT = 17;
    Xyz at, way;
    int rise = std::abs(way.y) / 9;  // also when its goal lies lower
    int full_scale = 2621 * rand_from(2048, 4096) / PSX_ONE;

    bool run(int age) {
        const int scale = full_scale * std::min(age, 11) / 11;
        eff_draw_sprite({drifting_lights_files.sprite(LIGHT), 0, dimming(10, 8)(age)},
                        eff_point_matrix(at, scale, -scale / 4));
        if (age < FLIGHT) at += way.on_floor() / FLIGHT;
        if (age > 6) at.y -= rise;
        if (age >= 16) rise /= 2;
        return age <= FLIGHT;
    }
};

}  // namespace

void eff_eskill15_start(const Cast& cast) {
    const Xyz mouth = eff_special_point(cast.attacker, SPECIAL_MOUTH), centre = eff_targets_centre(cast.targets);
    eff_stage_tint({.level = {{0, 0}, {8, 2048}, {47, 2048}, {55, 0}}});
    eff_timeline(46, [=](Frame frame) {
        if (frame.during(2, 32))
            eff_task_add(
                DriftingLight{mouth, centre + Xyz(rand_about(2048), -rand_below(2304), rand_about(2048)) - mouth});
        if (frame.at(45)) eff_hit_all(cast.targets);
    });
    eff_sound_play(156, eff_sound_pan_targets(cast.targets));
}
