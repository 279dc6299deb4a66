// Two waves of missiles streak down on the targets from high above the attacker. Then a huge ray narrows on them, in a
// white flash and a burst of smoke.
#include "effects/kit/aim.h"
#include "effects/kit/flash.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/plume.h"
#include "effects/limits/shared/strike_run.h"

enum { MISSILE, RAY, EXHAUST, SMOKE, EXPLOSION };
EffectFiles missile_rain_files("LIMIT3/LB34",
                               {solid_model("MISSO.RSD"), glow_model("LEAZER.RSD", 50).two_sided(),
                                sprites("WIND00.TIM", "FIR_1.SPT"), sprites("WIND00.TIM", "FIR_2.SPT"),
                                solid_sprites("WIND02.TIM", "EXPLO_1.SPT")},
                               {{547, 124, 539}});

namespace {

EffectFiles& files = missile_rain_files;

constexpr int FLIGHT_FRAMES = 10;

// It waits until its missile is clear of it, and glows only in its first frame.
struct Exhaust {
    Xyz at;

    bool run(int age) const {
        constexpr int DELAY = 2;
        const SpriteLook look = files.sprite(EXHAUST);
        if (age >= DELAY) eff_draw_sprite({look, age - DELAY, age == DELAY ? 128 : 32}, eff_point_matrix(at, 7168));
        return age + 1 < look.frames();
    }
};

// Its nose points along -x.
struct Missile {
    Xyz at, velocity;
    Swarm<Exhaust> exhaust;

    bool run(int age) {
        eff_draw_model({files.model(MISSILE)},
                       {.angles = {0, 1024, 0}, .scale = 8192, .in = eff_line_of_fire(at, velocity)});
        eff_fly(at, velocity, {0, -60, 0});
        exhaust.add({at});
        if (age + 1 < FLIGHT_FRAMES) return true;
        eff_task_add(Puff{.look = files.sprite(EXPLOSION), .at = at, .scale = 12288});
        return false;
    }
};

// One in three goes wide.
Missile launch(Xyz above, Xyz centre, const Swarm<Exhaust>& exhaust) {
    const Xyz from = above + rand_on_ring(1000);
    const Xyz to = centre + (rand_below(3) ? rand_in_box({1500, 0, 1500}) : rand_on_ring(4000));
    return {from, ((to - from) / FLIGHT_FRAMES).with_y(600), exhaust};
}

void strike_with_ray(Xyz centre) {
    eff_task_add(
        Prop{.look = files.model(RAY), .at = centre, .life = 20, .scale = growing(32000, -1600), .scale_y = 16384});
    eff_flash(16, growing(240, -15));
    eff_show(16, [=, smoke = Swarm<Plume>()](Frame) {
        for (int n = 0; n < 3; n++) {
            const int angle = rand_angle();
            smoke.add({files.sprite(SMOKE), centre + eff_on_ring(angle, 1000), eff_leaning(rand_from(500, 500), angle),
                       16384});
        }
    });
}

}  // namespace

void eff_limit34_start(const Cast& cast) {
    const Xyz above = eff_position(cast.attacker).with_y(-4000), centre = eff_targets_centre(cast.targets);
    const Held held;
    held.take_screen();
    std::vector<int> hits = frames_apart(69, 3, 9);
    std::ranges::copy(frames_apart(111, 3, 9), std::back_inserter(hits));
    eff_listed_hits(hits);

    eff_timeline(170, [held, cast, above, centre, exhaust = Swarm<Exhaust>()](Frame frame) {
        if (frame.at(53)) eff_sound_play_on(2, 539);
        if ((frame.during(60, 89) || frame.during(102, 131)) && frame % 3 != 0)
            eff_task_add(launch(above, centre, exhaust));
        if (frame.at(69, 111)) eff_sound_play_on(1, 547);
        if (frame.at(140)) {
            strike_with_ray(centre);
            eff_sound_play_on(1, 124);
            eff_hit_all(cast.targets);  // once more, after the listed hits
        }
    });
}
