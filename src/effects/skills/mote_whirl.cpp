// The view flares white and clears on a dark stage, where two wide swirls turn over the targets and a wind sweeps motes
// round and round them.
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/kit/scales.h"

enum { LOWER, UPPER };
EffectFiles mote_whirl_files("BLUE/DEVIL", {glow_model("LOWER.RSD", 50), glow_model("UPPER.RSD", 200)});

namespace {

constexpr int BEGINS = 14;

// The wind at sixteen places round the targets' centre.
struct Flow {
    Xyz place, wind;
};
constexpr Flow FLOWS[] = {
    {{4100, -100, 2600}, {-10000, -1000, 10000}},   {{-2600, -100, 4100}, {-10000, -1000, -10000}},
    {{-4100, -100, -2600}, {10000, -1000, -10000}}, {{2600, -100, -4100}, {10000, -1000, 10000}},
    {{2700, -700, 3000}, {-6000, -5500, 7000}},     {{-3000, -700, 2700}, {-7000, -6500, -6000}},
    {{-2700, -700, -3000}, {6000, -6500, -7000}},   {{3000, -700, -2700}, {7000, -6000, 6000}},
    {{3400, -1800, 3400}, {-4000, 1800, 10000}},    {{-3400, -1800, 3400}, {-4000, 1800, -11000}},
    {{-3400, -1800, -3400}, {4000, 1800, -12000}},  {{3400, -1800, -3400}, {4000, 1800, 12000}},
    {{5500, -1300, -3300}, {-3000, 9000, 9000}},    {{-3300, -1300, 5500}, {-3000, 8000, -9000}},
    {{-5500, -1300, -3300}, {3000, 9000, -9000}},   {{3300, -1300, -5500}, {3000, 8000, 9000}}};

// That of the nearest place, and half of that of the place which was the nearest before it in the table.
Xyz wind_at(Xyz place) {
    Xyz nearest, runner_up;
    int least = INT_MAX;
    for (const Flow& flow : FLOWS) {
        const Xyz apart = flow.place - place;
        const int distance = std::abs(apart.x) + std::abs(apart.y) + std::abs(apart.z);
        if (distance >= least) continue;
        least = distance;
        runner_up = std::exchange(nearest, flow.wind);
    }
    return nearest + runner_up / 2;
}

// None starts near the two middle lines of the field.
int off_the_middle(int place) { return std::abs(place) >= 800 ? place : place + (place > 0 ? 800 : -800); }

struct Mote {
    Xyz centre;
    Xyz at = {off_the_middle(centre.x + rand_about(4000)), -rand_below(3000),
              off_the_middle(centre.z + rand_about(4000))};
    int weight = 86 + (at.x & 15) + (at.z & 15) + 16 * (at.y & 3), life = rand_from(34, 8);

    bool run(int age) {
        const Xyz before = std::exchange(at, at + wind_at(at - centre) / weight);
        const Pen pen(Placement{});
        pen.dot({at, {66, 50, 34}}, 2);
        pen.line({at, {49, 21, 17}}, {before, 4}, 2);
        return age + 1 < life;
    }
};

Prop swirl(int entry, Xyz at, int radius, int turn) {
    const int scale = eff_scale_for(3840, radius);
    return {.look = mote_whirl_files.model(entry),
            .at = at,
            .life = 50,
            .scale = scale * 4 / 3,
            .scale_y = scale,
            .brightness = dimming(42, 8),
            .spin = {0, turn, 0}};
}

}  // namespace

void eff_eskill12_start(const Cast& cast) {
    const Xyz centre = eff_targets_centre(cast.targets);
    eff_stage_tint({.level = {{BEGINS, 0}, {33, 3876}, {63, 3876}, {64, 4096}, {72, 0}}});
    eff_timeline(61, [=, motes = Swarm<Mote>()](Frame frame) {
        if (frame.at(0)) eff_flash_fade_start(10);
        if (frame.at(BEGINS)) {
            eff_flash_fade_back(36);
            eff_task_add(swirl(LOWER, centre, 2200, -16));
            eff_task_add(swirl(UPPER, centre.with_y(-2500), 2400, -12));
        }
        for (int n = 0; frame.during(BEGINS, 25) && n < 10; n++) motes.add({centre});
        if (frame.at(60)) eff_hit_all(cast.targets);
    });
    eff_sound_play(140, eff_sound_pan_targets(cast.targets));
}
