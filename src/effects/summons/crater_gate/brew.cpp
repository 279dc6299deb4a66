// What comes out of the pot: ash that boils over, pulses of light, cinders, and the embers that blow to the targets.
#include "effects/summons/crater_gate/scenes.h"

namespace crater_gate {
namespace {

// Its origin is the middle of the pot's mouth.
Space pot(const Show& show) { return inside({.at = {0, -1665, 0}, .scale = 3584, .in = show.in}); }

Xyz slowed_level(Xyz velocity, int divisor) { return velocity - velocity.on_floor() / divisor; }

struct Ash {
    Space in;
    Xyz at, velocity;
    int fall, scale, shrinking;
    Rgb colour;

    bool run(int age) {
        eff_draw_sprite({files.sprite(SMOKE), age, colour}, {.at = at, .scale = scale - shrinking * age, .in = in});
        at += velocity;
        velocity = slowed_level(velocity, 16) + Xyz(0, fall + std::min(age, 5), 0);
        return age < 15;
    }
};

Ash ash(const Show& show) {
    constexpr Rgb COLOURS[] = {{112, 32, 64}, {36, 32, 64}, {16, 32, 48},   {62, 34, 80}, {64, 32, 112}, {0, 64, 64},
                               {64, 16, 96},  {48, 8, 18},  {62, 46, 72},   {52, 0, 100}, {101, 42, 64}, {96, 16, 48},
                               {64, 36, 100}, {50, 0, 100}, {102, 64, 134}, {58, 48, 112}};
    const int angle = rand_angle();
    return {.in = pot(show),
            .at = eff_on_ring(angle, rand_from(180, 90), -rand_from(28, 30)),
            .velocity = eff_on_ring(angle, rand_from(55, 26), -rand_from(24, 12)),
            .fall = rand_from(4, 6),
            .scale = rand_from(2112, 1664) * 3640 / PSX_ONE,
            .shrinking = rand_from(8, 16),
            .colour = COLOURS[rand_below(std::size(COLOURS))]};
}

// Red and blue trade places, to and fro.
struct Flicker {
    Rgb colour = {128, 0, 0};
    int reddening = 128 / rand_from(6, 6);

    void step() {
        colour.r += reddening;
        colour.b -= reddening;
        if (colour.r < 0 || colour.b < 0) reddening = -reddening;
        colour = {std::max(colour.r, 0), 0, std::max(colour.b, 0)};
    }
};

struct Cinder {
    Space in;
    Xyz at, velocity;
    int fall;
    Ramp scale;
    Flicker flicker = {};

    bool run(int age) {
        eff_draw_sprite({files.sprite(SMOKE), age % 16, flicker.colour}, {.at = at, .scale = scale(age), .in = in});
        at += velocity;
        velocity = slowed_level(velocity, 64) + Xyz(0, fall, 0);
        fall -= fall / 16;
        flicker.step();
        return age < 23;
    }
};

Cinder cinder(const Show& show) {
    const int angle = rand_angle();
    return {.in = pot(show),
            .at = eff_on_ring(angle, rand_from(60, 400), -rand_from(35, 110)),
            .velocity = eff_on_ring(angle, rand_from(115, 80), -rand_from(400, 150)),
            .fall = rand_from(28, 14),
            .scale = growing(rand_from(2048, 2816) * 6160 / PSX_ONE, rand_from(32, 16))};
}

// The wind, as it blows at some points before the pot.
struct Draught {
    Xyz at, flow;
};
constexpr Draught DRAUGHTS[] = {
    {{-2000, 1000, -2400}, {-8000, -1000, -9000}},  {{2000, 1000, -2400}, {8000, -1000, -9000}},
    {{-1600, -1000, -2600}, {-6000, 500, -8000}},   {{1600, -900, -2500}, {-6700, 700, -7600}},
    {{-800, 0, -2700}, {-3000, -900, -9000}},       {{700, 100, -2800}, {2000, -300, -8800}},
    {{400, 1000, -3200}, {-1000, 1300, -9000}},     {{-200, -300, -3000}, {1000, -400, -8000}},
    {{-1300, -500, -3400}, {-3400, 880, -6800}},    {{1300, -600, -3400}, {3400, 900, -5400}},
    {{-1800, 800, -3800}, {-2000, -500, -6600}},    {{1900, 600, -4000}, {2200, -800, -6300}},
    {{-900, -300, -3000}, {-800, 1000, -9000}},     {{800, 300, -2900}, {400, -800, -8800}},
    {{-2400, -1000, -3900}, {-3000, 1000, -4000}},  {{2400, -1000, -3900}, {3000, 1000, -4000}},
    {{-1400, -2000, -2200}, {-4000, -2300, -7000}}, {{1500, -2200, -2100}, {4300, -2200, -6000}},
    {{-400, -2400, -1900}, {2000, -4000, -8000}},   {{500, -1900, -3000}, {-3000, -2000, -9000}}};

// That of the nearest point, and half that of the nearest one before it in the table.
Xyz flow_at(Xyz point) {
    Xyz best, runner_up;
    int least = INT_MAX;
    for (const Draught& draught : DRAUGHTS) {
        const Xyz way = draught.at - point;
        const int distance = std::abs(way.x) + std::abs(way.y) + std::abs(way.z);
        if (distance >= least) continue;
        least = distance;
        runner_up = std::exchange(best, draught.flow);
    }
    return best + runner_up / 2;
}

// It lives on until its sprite's cycle is over.
struct Ember {
    Space in;
    int frame = rand_below(8), last_frame = rand_from(frame + 16, 14) | 15;
    Xyz at = {rand_about(4000), rand_from(-940, 2100), -rand_from(400, 1500)};
    int inertia = rand_from(22, 40);
    int scale = rand_from(2048, 3584) * 6160 / PSX_ONE;
    Flicker flicker = {};

    bool run(int) {
        at += flow_at(at) / inertia;
        inertia = std::max(inertia - 1, 5);
        scale += scale / 32;
        flicker.step();
        eff_draw_sprite({files.sprite(SMOKE), ++frame % 16, flicker.colour},
                        {.at = at, .scale = scale, .facing = Facing::Eye, .in = in});
        return frame < last_frame;
    }
};

// For so many frames, after which all of them go at once.
template <class Particle>
void pour(int runs, int capacity, auto spawn) {
    eff_timeline(runs + 1, [=, swarm = Swarm<Particle>(capacity)](Frame frame) {
        if (frame < runs)
            spawn(frame, swarm);
        else
            swarm.clear();
    });
}

}  // namespace

void boil_ash(const Show& show, int frame) {
    pour<Ash>(runs_from(frame), 200, [=](int, const Swarm<Ash>& swarm) {
        for (int n = rand_from(6, 6); n > 0; n--) swarm.add(ash(show));
    });
}

void add_pulse(const Show& show, int frame) {
    eff_task_add(Prop{.look = files.model(PULSE),
                      .life = std::min(15, SCENERY_GOES - frame),
                      .scale_y = damped(1024, 1024, 3584),
                      .brightness = {{8, 128}, {14, 2}},
                      .in = pot(show)});
}

void spit_cinders(const Show& show) {
    pour<Cinder>(29, 300, [=](int age, const Swarm<Cinder>& swarm) {
        for (int n = std::max(rand_from((59 - age) / 6, 6), 10); n > 0; n--) swarm.add(cinder(show));
    });
}

// One in eight never catches.
void blow_embers(const Show& show) {
    pour<Ember>(68, 430, [=](int age, const Swarm<Ember>& swarm) {
        for (int n = age < 40 ? rand_from((80 - age) / 6, 6) : 0; n > 0; n--)
            if (const Ember ember = {pot(show)}; ember.frame > 0) swarm.add(ember);
    });
}

}  // namespace crater_gate
