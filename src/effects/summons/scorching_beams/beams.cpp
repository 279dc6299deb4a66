// Two beams scribble over the floor. Each stroke leaves a fan of light in the air, and a glowing line where it fell.
#include "effects/summons/scorching_beams/scenes.h"

namespace scorching_beams {
namespace {

constexpr int SWEEP_FRAMES = 15, STROKES_A_FRAME = 2, SCORCHED_UNTIL = 35, CLEARANCE = 20;

// From white through blue and violet to nothing.
Rgb cooled(int share) {
    constexpr Ramp RED = {{0, 128}, {1365, 0}, {2730, 32}, {4095, 0}}, GREEN = {{0, 128}, {2730, 0}},
                   BLUE = {{1365, 128}, {4095, 0}};
    return {RED(share), GREEN(share), BLUE(share)};
}

struct Stroke {
    Xyz from, to;
};

// It ages by two in each frame, and the first of a frame's two strokes is one older.
struct Fan {
    static constexpr int LIFE = 6;

    Space in;
    Xyz muzzle;
    Stroke stroke;
    int age;
    int spent_at_the_front, spent_at_the_back;  // towards the beam's end it starts out cool

    bool run(int) {
        const Rgb front = cooled(eff_mix(spent_at_the_front, PSX_ONE, age * PSX_ONE / LIFE));
        const Rgb back = cooled(eff_mix(spent_at_the_back, PSX_ONE, (age + 1) * PSX_ONE / LIFE));
        Pen({.in = in}).triangle({muzzle, front}, {stroke.to, front}, {stroke.from, back});
        return (age += STROKES_A_FRAME) < LIFE;
    }
};

// All of them spread and redden together, once the beams have ended.
struct Scorch {
    Space in;
    Stroke stroke;
    int born;

    bool run(int age) const {
        const int spread = Ramp{{SWEEP_FRAMES, 0}, {2 * SWEEP_FRAMES, PSX_ONE}}(born + age);
        const Rgb glow = eff_mix(Rgb(128), Rgb(128, 0, 0), spread);
        const Pen pen({.at = {0, -CLEARANCE, 0}, .in = in});
        for (int side : {-1, 1}) {
            const Xyz edge = {0, 0, side * eff_mix(100, 1000, spread)};
            pen.quad({stroke.to + edge, 0}, {stroke.from + edge, 0}, {stroke.to, glow}, {stroke.from, glow});
        }
        return born + age + 1 < SCORCHED_UNTIL;
    }
};

// Its foot goes round an ellipse, and wobbles on the way. `side` is 1 or -1.
struct Beam {
    int side, phase;
    int wobble = rand_about(1024), wobble_step = side * rand_from(4096, 8192) / 30;
    int yaw = -side * rand_from(384, 256), wobble_reach = rand_from(1000, 1000);

    Xyz foot() const {
        return TARGETS +
               eff_turned({eff_cos(phase, 3000), 0, eff_sin(phase, 1000) + eff_sin(wobble, wobble_reach)}, {0, yaw, 0});
    }

    Stroke next_stroke() {
        const Xyz from = foot();
        phase += 119;
        wobble += wobble_step;
        return {from, foot()};
    }
};

}  // namespace

void sweep_beams(const Show& show) {
    const int phase = rand_angle();
    std::array<Beam, 2> beams = {Beam{-1, phase}, Beam{1, phase + rand_from(1024, 2048)}};
    eff_show(SWEEP_FRAMES, [=, fans = Swarm<Fan>(), scorches = Swarm<Scorch>()](Frame age) mutable {
        constexpr Ramp SPENT = {{20, 0}, {30, PSX_ONE}};  // by the stroke
        for (Beam& beam : beams) {
            for (int n = 0; n < STROKES_A_FRAME; n++) {
                const Stroke stroke = beam.next_stroke();
                const int number = STROKES_A_FRAME * age + n;
                fans.add(
                    {show.in, MUZZLE + Xyz(200 * beam.side, 0, 0), stroke, 1 - n, SPENT(number + 1), SPENT(number)});
                scorches.add({show.in, stroke, age});
            }
        }
    });
}

}  // namespace scorching_beams
