// The weapon glows, a band of light follows its arc, and the blow lands in a flash.
#include "effects/kit/kit.h"
#include "effects/kit/trail.h"
#include "effects/limits/shared/weapon.h"

enum { IMPACT, GLOW, BAND };
EffectFiles glow_sweep_files("LIMIT/LB00", {sprites("LB0000.TIM", "LB00.SPT"), sprites("LB0001.TIM", "SHINING.SPT"),
                                            packet_picture("LB0001.TIM")});

namespace {

EffectFiles& files = glow_sweep_files;

// The puff lives in the weapon's space, so it goes along with the swing without being moved here.
Puff weapon_glow(int attacker) {
    return {.look = files.sprite(GLOW), .at = {0, 0, -400}, .scale = 16384, .in = on_weapon(attacker)};
}

// It spans what the weapon has swept since the last frame.
void sweep_band(int attacker) {
    eff_show(20, [attacker, last = Trail::Edge{}](Frame frame) mutable {
        // The edge runs from the weapon's origin to the point 800 along it, as they are on this
        // frame.
        const Trail::Edge now = {eff_weapon_point(attacker, 0), eff_weapon_point(attacker, 800)};
        // Frame 0 has no earlier edge to join to; it just stores one. A quad drawn then would
        // stretch from the world's origin.
        if (frame > 0)
            Pen(Placement{}, {.texture = files.texture(BAND), .palette = 0x7888})
                .quad({now.a, FULL_TINT, 128, 80}, {now.b, FULL_TINT, 192, 80}, {last.a, FULL_TINT, 128, 0},
                      {last.b, FULL_TINT, 192, 0});
        // This must come after the drawing, or both edges would be the same and the band would
        // have no width.
        last = now;
    });
}

// Runs once for each target, hit and flash included.
void strike(int row) {
    eff_task_add(Puff{.look = files.sprite(IMPACT), .at = eff_hit_point(row), .push = -eff_size(row)});
    eff_sound_play(27, eff_hit_point(row));
    eff_hit_post(row);
    eff_flash_fade_start(1);
}

}  // namespace

void eff_limit00_start(const Cast& cast) {
    // The sweep starts on 17 and lasts 20 frames, so it goes on past the blow on 26. The flash
    // started by strike() is taken back one frame later.
    eff_timeline(28, [=](Frame frame) {
        if (frame.at(10)) eff_task_add(weapon_glow(cast.attacker));
        if (frame.at(17)) sweep_band(cast.attacker);
        if (frame.at(26)) eff_fan_out(cast.targets, 0, strike);
        if (frame.at(27)) eff_flash_fade_back(1);
    });
}
