/*
 * Runs the charge on one timeline: two layers turn on the weapon and flecks fly in until the hit
 * frame, when the flash fades back, the targets are hit and burst is called for each row.
 */
#include "effects/limits/shared/charge_up.h"

#include "effects/kit/kit.h"
#include "effects/limits/shared/weapon.h"

namespace {

constexpr int HIT_FRAME = 22;

void draw_charge(const ChargeLook& look, int attacker, int frame) {
    const auto layer = [&](ModelLook model, int spin, int scale) {
        eff_draw_model(
            {model}, {.at = look.at, .angles = {0, 0, spin * (frame + 1)}, .scale = scale, .in = on_weapon(attacker)});
    };
    layer(look.core, 640, look.scale(frame));
    layer(look.halo, -448, look.scale(frame) * 9 / 8);
}

Puff streaming_in(Puff fleck, int attacker) {
    constexpr Xyz GOAL = {-180, -180, -180};
    const Xyz away = eff_turned({0, 0, -rand_from(1000, 1000)}, rand_in_box({512, 512, 0}));
    fleck.life = 8;
    fleck.at = eff_world_point(on_weapon(attacker), GOAL + away);
    // Dividing by the life brings the fleck to the goal just as it dies. Both points are fixed at
    // its birth, so it does not follow a weapon that moves later.
    fleck.velocity = (eff_world_point(on_weapon(attacker), GOAL) - fleck.at) / fleck.life;
    fleck.brightness = {{0, 0}, {4, FULL_TINT}};
    return fleck;
}

}  // namespace

void eff_charge_up(const Cast& cast, const ChargeLook& look, std::function<void(int row)> burst) {
    // Without targets not even the sound is played.
    if (!cast.targets) return;
    eff_timeline(45, [=](Frame frame) {
        if (frame.at(0)) eff_sound_play(40, eff_position(cast.attacker));
        if (frame < HIT_FRAME) draw_charge(look, cast.attacker, frame);
        for (int n = 0; frame.during(0, 13) && n < 2; n++) eff_task_add(streaming_in(look.fleck(), cast.attacker));
        // The flash starts one frame before the hit, to cover the charge's disappearance.
        if (frame.at(HIT_FRAME - 1)) eff_flash_fade_start(1);
        if (!frame.at(HIT_FRAME)) return;
        eff_flash_fade_back(2);
        eff_hit_all(cast.targets);
        for (int row : RowsOf{cast.targets}) burst(row);
    });
}
