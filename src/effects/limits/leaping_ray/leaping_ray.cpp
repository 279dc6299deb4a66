// The attacker's weapon smokes, he leaps high above the field, and from there sweeps a ray over the targets.
#include "arena/action.h"
#include "effects/kit/camera_path.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/shake.h"
#include "effects/limits/leaping_ray/ray.h"
#include "effects/limits/shared/weapon.h"
#include "effects/script_tasks.h"

// The entries stand in the order of enum Entry in ray.h, as files.model() and files.sprite() pick
// by that number: BEAM_3A.RSD is third and so is RING. The numbers at the end are the sounds that
// start() plays.
EffectFiles leaping_ray_files("LIMIT/LB13",
                              {glow_model("BEAM_1.RSD", 200), glow_model("BEAM_2.RSD", 200),
                               glow_model("BEAM_3A.RSD", 200), sprites("SMOKE_1.TIM", "SMOKE_1.SPT"),
                               sprites("HIT_1.TIM", "HIT_1.SPT"), sprites("SMOKE_1.TIM", "SMOKE_2.SPT")},
                              {{396}, {386}, {56}});

namespace leaping_ray {
namespace {

using namespace camera_tracks;
// clang-format off
const CameraPath SHOTS = {
    focus.attach(),                     eye.attach(),
    focus.set({0, -800, 0}),            eye.set({0, -800, 1000}),
    focus.wait(10),                     eye.wait(10),
    focus.ease(43, 1279, {}),           eye.ease(43, 1279, {0, -800, 8000}),
    focus.move(24, {0, -700, 0}),       eye.move(24, {300, -1200, 1000}),
    focus.wait(5),                      eye.wait(5),
    focus.move(15, {}),                 eye.ease(15, 511, {8000, -2000, 8000}),
    focus.detach(),                     eye.detach(),
    focus.set({0, 0, -1000}),           eye.set({-5000, -8000, -8000}),
    focus.wait(100),                    eye.move_relative(100, {0, -15000, -10000}),
    focus.attach(),                     eye.attach(),
    focus.set({}),                      eye.set({-3000, -500, 3000}),
    focus.wait(20),                     eye.move(20, {-3000, -2000, 3000}),
};
// clang-format on

// The first ten entries of the target list, in the order in which the ray comes to their rows.
std::vector<int> hits_by_row() {
    // These are places in the list, not rows. The sort is stable, so entries of the same row keep
    // the list's order. An empty list gives an empty vector.
    std::vector<int> entries;
    for (int n = 0; n < std::min<int>(btl_hit_results.size(), 10); n++) entries.push_back(n);
    std::ranges::stable_sort(entries, {}, btl_hit_list_row);
    return entries;
}

void kick_up_dust(int attacker) {
    eff_show(4, [=](Frame) {
        for (int n = 0; n < 2; n++) {
            const int size = rand_from(4096, 2048);
            eff_splash_spawn(eff_position(attacker) + rand_in_box({500, 0, 500}).with_y(100), size, size);
        }
    });
}

// Negative y is up. On the way up fly() gets 10 down to 1, so y is 0 on frame 53, -1900 on 54 and
// -9900 on 62, and he slows towards the top. From frame 197 it gets 0 to 9, which is the same
// curve backwards.
void leap(Frame frame, int attacker, const Held& held) {
    constexpr int TAKE_OFF = 53, LANDING = 207, AIRBORNE = 10;
    const auto fly = [&](int from_the_top) {
        held.actor(attacker, HOLD_PLACE).position.y = int16_t(100 * from_the_top * from_the_top - 10000);
    };
    if (frame.at(TAKE_OFF, LANDING)) kick_up_dust(attacker);
    if (frame.during(TAKE_OFF, TAKE_OFF + AIRBORNE - 1)) fly(TAKE_OFF + AIRBORNE - frame);
    if (frame.at(131)) held.freeze(row_bit(attacker));
    // The pace comes back one frame before the descent starts, while the place stays held until
    // the landing.
    if (frame.at(196)) held.give_back(row_bit(attacker), HOLD_PACE);
    if (frame.during(LANDING - AIRBORNE, LANDING - 1)) fly(frame - LANDING + AIRBORNE);
    if (frame.at(LANDING)) held.give_back(row_bit(attacker));
}

void start(const Cast& cast) {
    const int attacker = cast.attacker, depth = eff_targets_centre(cast.targets).z;
    const Held held;
    held.take_screen();
    held.hide_stage(STAGE_HIDE_RAIN);
    // The order of the hits is worked out once, here, and kept by the lambda.
    eff_timeline(219, [=, hits = hits_by_row()](Frame frame) {
        if (frame.at(0)) eff_stage_fade(1280, 10, {64, 16, 0});
        if (frame.at(30)) {
            stream_smoke(attacker);
            eff_sound_play(396, eff_position(attacker));
        }
        if (frame.at(83)) {
            fire_ray(cast);
            eff_sound_play(386, eff_weapon_point(attacker, MUZZLE));
        }
        if (frame.at(98)) eff_shake({.runs = 100, .amplitude = 100});
        // The first hit falls on frame 102 and a tenth on 183, within the ray's sweep. The cast to
        // int matters: with no hits the range ends at 93, before it begins, where an unsigned size
        // would wrap.
        if (frame.during(102, 102 + 9 * (int(hits.size()) - 1), 9)) eff_hit_listed(hits[(frame - 102) / 9]);
        if (frame.at(198)) eff_flash_fade_start(4);
        if (frame.at(202)) eff_stage_fade_set(0, {});
        if (frame.at(203)) eff_flash_fade_back(5);
        if (frame.at(208)) eff_sound_play(56, eff_position(attacker));
        leap(frame, attacker, held);
    });
    const int turn = depth < eff_position(attacker).z ? HALF_TURN : 0;
    // The waits and moves of SHOTS add up to 217 frames on both tracks, so a change to one needs
    // the same change to the other. The half turn lets one path serve both directions of attack.
    eff_camscript_start(
        SHOTS, {.frame = eff_matrix({0, turn, 0}, {0, 0, depth}), .actor = attacker, .ease = eff_camscript_ease_c});
}

}  // namespace
}  // namespace leaping_ray

// An empty mask must stop here, because GroundPoint divides by the number of targets.
void eff_limit13_start(const Cast& cast) {
    if (cast.targets) leaping_ray::start(cast);
}
