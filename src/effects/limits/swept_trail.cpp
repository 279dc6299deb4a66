// A flash at the weapon, and then a pink sheet that trails behind its swing.
#include "effects/kit/blade_trail.h"
#include "effects/kit/kit.h"
#include "effects/limits/shared/weapon.h"

EffectFiles swept_trail_files("LIMIT/LB03", {sprites("LB03B.TIM", "LB03.SPT")}, {{18}, {27}});

namespace {

// The edge stands on the back of the weapon, at its grip.
void sweep(int attacker) {
    constexpr BladeTrailLook PINK_SHEET = {.colour = {255, 0, 128}, .width = 1000, .dims_in = 40};
    eff_show(15, [=, sheet = BladeTrail(PINK_SHEET)](Frame) mutable {
        sheet.follow({eff_weapon_point(attacker, 0), eff_world_point(on_weapon(attacker), {0, -PINK_SHEET.width, 0})});
    });
}

}  // namespace

void eff_limit03_start(const Cast& cast) {
    eff_timeline(80, [=](Frame frame) {
        if (frame.at(36)) eff_flash_fade_start(1);
        if (frame.at(37)) {
            const Xyz point = eff_weapon_point(cast.attacker, 500);
            eff_task_add(Puff{.look = swept_trail_files.sprite(0), .at = point, .scale = 6144, .push = -1000});
            eff_flash_fade_back(5);
            eff_sound_play(18, point);
        }
        if (frame.at(56)) sweep(cast.attacker);
        if (frame.at(59)) eff_sound_play(27, eff_position(cast.attacker));
        if (frame.at(79)) eff_hit_all(cast.targets);
    });
}
