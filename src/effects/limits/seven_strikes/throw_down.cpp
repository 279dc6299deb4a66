// The fourth strike swings the target up by its head, and slams it down.
#include "effects/kit/shake.h"
#include "effects/limits/seven_strikes/carried.h"
#include "effects/limits/seven_strikes/seven_strikes.h"
#include "effects/script_tasks.h"

namespace seven_strikes {
namespace {

// A share of 1024 in 4096 is a quarter of the way from the grip to the free hand.
Xyz between_the_hands(int attacker) { return eff_mix(grip_of(attacker), eff_part_point(attacker, FREE_HAND), 1024); }

// In 14 frames it is tipped towards the attacker until its feet point at the sky.
void grab(int attacker, int target) {
    const Carried carried(target);
    const Xyz head = eff_top_point(target), upwards = head - carried.home;
    const int towards_minus_z = psx_atan2(-upwards.z, upwards.y) & (PSX_TURN - 1);
    // The sign picks the way round, so that the target tips towards the attacker's side. With the
    // head straight above home the angle is 2048, which gives steps of 146 one way, or -146 the
    // other when the attacker's z is greater.
    const int step = (towards_minus_z - (eff_position(attacker).z > carried.home.z ? PSX_TURN : 0)) / 14;
    const int facing = btl_actor(target).home_facing;
    eff_timeline(48, [=](Frame frame) {
        // The head is the point measured before anything moved. After frame 14 the tilt is held,
        // while the hands go on carrying the target.
        if (frame > 0) carried.hang(head, between_the_hands(attacker), {step * std::min(+frame, 14), facing, 0});
    });
}

void scatter_impacts(Xyz ground, int size) {
    // The larger the target, the wider the scatter and the bigger the impacts. Up to a size of 320
    // the factor stays at 320; a size of 640 gives 480.
    const int reach = size + 320;
    for (int n = 0; n < 6; n++)
        show_impact(SMALL_IMPACT, ground + rand_in_box(reach).with_y(-rand_below(reach)),
                    rand_from(2048, 2560) * std::max(reach / 2, 320) >> 8, 0);
}

}  // namespace

void throw_down(int attacker, int target) {
    grab(attacker, target);
    eff_timeline(48, [=, size = eff_size(target)](Frame frame) {
        const Xyz hands = between_the_hands(attacker);
        if (frame.at(34)) {
            eff_weapon_flash_start(attacker);
            kick_up_dust(attacker, KICKING_FOOT);
        }
        if (frame.at(36)) eff_sound_play(231, hands);
        if (frame.at(42)) {
            // Keeping PSX_ONE of the last growth means the ring grows evenly. A size of 580 gives
            // 900 * 4096 / 3600 = 1024 a frame.
            eff_task_add(swelling(SHOCK_RING, hands.on_floor(), (size + 320) * PSX_ONE / 3600, PSX_ONE, 6, 10));
            eff_sound_play(20, hands);
            eff_shake({.runs = 5, .amplitude = 160, .one_sided = true});
        }
        if (frame.at(42, 43)) scatter_impacts(hands.on_floor(), size);
        if (frame.at(43)) eff_hit_post(target);
    });
}

}  // namespace seven_strikes
