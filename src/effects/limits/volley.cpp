// A rapid volley: with each hit of the list the muzzle flashes, and embers spray from the victim.
#include "arena/action.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/limits/shared/strike_run.h"
#include "effects/limits/shared/weapon.h"

enum { HIT_FLASH, MUZZLE_STAR, MUZZLE_FLAME, HIT };
EffectFiles volley_files("LIMIT/LB12", {glow_model("LB12.RSD", 200), glow_model("OITA.RSD", 200),
                                        glow_model("JO_FIR.RSD"), sprites("LB12.TIM", "LB12.SPT")});

namespace {

EffectFiles& files = volley_files;
constexpr int SHOT_FRAMES[] = {8, 10, 12, 14, 16, 18, 22, 24, 26, 28, 30, 32, 35, 37, 39, 41, 43, 45, 46};

struct Ember {
    Xyz at, velocity;
    Rgb colour = {255, rand_below(256), 0};

    bool run(int frame) {
        constexpr int LIFE = 5;
        Pen(Placement{}).dot({at, colour.scaled(LIFE - frame, LIFE)}, 2);
        eff_fly(at, velocity, {0, 10, 0}, 512);
        return frame + 1 < LIFE;
    }
};

void flash_muzzle(int attacker) {
    const Space weapon = on_weapon(attacker);
    eff_draw_model({files.model(MUZZLE_FLAME)},
                   {.at = {0, 0, -150}, .angles = {-1024, 0, 0}, .scale = 12288, .in = weapon});
    eff_draw_model({files.model(MUZZLE_STAR)},
                   {.at = {0, 0, -650}, .angles = {0, 1024, 0}, .scale = 1024, .in = weapon});
}

void shoot(const Blow& blow) {
    const int size = eff_size(blow.victim);
    const Xyz point = eff_hit_point(blow.victim) + rand_in_box(size / 2);
    flash_muzzle(blow.attacker);
    eff_draw_model({files.model(HIT_FLASH)}, eff_point_matrix(point, 2048, -size));
    eff_task_add(Puff{.look = files.sprite(HIT), .at = point, .scale = 8192, .push = -size});
    const Swarm<Ember> embers;
    for (int n = 0; n < 15; n++) {
        const Xyz angles = {rand_angle(), eff_facing(blow.attacker) - 1024, rand_from(768, 256)};
        embers.add({point, eff_turned({rand_from(300, 200), 0, 0}, angles)});
    }
    eff_sound_play_on(2, 15, eff_sound_pan_at(eff_position(blow.victim)));
}

}  // namespace

void eff_limit12_start(const Cast& cast) {
    // The gun falls silent in the frame of the first shot that the list doesn't have, or with the last of all.
    const size_t shots = std::min(btl_hit_results.size() + 1, std::size(SHOT_FRAMES));
    eff_after(SHOT_FRAMES[0], [=] { eff_sound_play_on(1, 273, eff_sound_pan_at(eff_position(cast.attacker))); });
    eff_listed_hits({SHOT_FRAMES, SHOT_FRAMES + shots}, shoot);
    eff_after(SHOT_FRAMES[shots - 1], [] { eff_sound_play_on(1, 0); });
}
