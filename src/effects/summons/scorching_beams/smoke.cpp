// The smoke round the pit, the dust that runs off the hall, the jets from its muzzles, and the smoke of its stamp.
#include "effects/summons/scorching_beams/scenes.h"
#include "effects/summons/shared/drifting.h"

namespace scorching_beams {
namespace {

// To the left, to the right or in front.
Xyz beside_the_pit() {
    const int away = rand_from(2000, 4000), along = rand_about(6000);
    const Xyz places[] = {{away, 0, along}, {-away, 0, along}, {along, 0, away}};
    return places[rand_below(3)];
}

// It keeps its direction and speed for a few frames.
struct Jet {
    int frames_left = 0, direction = 0, speed = 0;

    Wisp next(const Show& show) {
        if (frames_left == 0) *this = {rand_from(2, 3), rand_from(256, 1536), rand_from(100, 300)};
        frames_left--;
        const Xyz way = eff_turned({-PSX_ONE, 0, 0}, {0, direction, -288});
        return {.puff = {.look = files.sprite(SMOKE).with_palette(0),
                         .at = MUZZLE + way.scaled(300),
                         .velocity = way.scaled(speed),
                         .drag = 512,
                         .life = 10,
                         .scale = rand_from(4096, 2048),
                         .tint = {64, 64, 128},
                         .in = show.in},
                .hurried = true};
    }
};

}  // namespace

bool Wisp::run(int age) {
    if (hurried) puff.playing = still(age * puff.look.frames() / puff.life);
    const bool goes_on = puff.run(age);
    puff.at = eff_turned(puff.at, {0, whirl, 0});
    return goes_on;
}

void roll_smoke(const Show& show, const Wisps& wisps) {
    eff_show(140, [=](Frame age) {
        for (int left = age < 10 ? 1 : age < 40 ? 2 : age < 70 ? 4 : 6; left > 0; left--)
            wisps.add({.puff = {.look = files.sprite(SMOKE),
                                .at = beside_the_pit(),
                                .velocity = {0, -rand_from(20, 80), 0},
                                .life = files.sprite(SMOKE).frames() + 1,
                                .scale = rand_from(6144, 14336),
                                .in = show.in},
                       .whirl = -rand_below(64)});
    });
}

void pour_dust(const Show& show, const Wisps& wisps) {
    eff_show(45, [=](Frame) {
        for (int n = 0; n < 4; n++) {
            const int angle = rand_below(HALF_TURN);
            wisps.add({{.look = files.sprite(SMOKE),
                        .at = {eff_cos(angle, 3000), rand_from(-6000, 5000), eff_sin(angle, 1500) - 500},
                        .velocity = {0, 130, 0},
                        .scale = rand_from(4096, 12288),
                        .in = show.in}});
        }
    });
}

void vent_jets(const Show& show, const Wisps& wisps) {
    eff_show(5, [=, jets = std::array<Jet, 3>()](Frame) mutable {
        for (Jet& jet : jets) wisps.add(jet.next(show));
    });
}

void stamp_up_smoke(const Show& show) {
    constexpr int PUFFS = 20, SHARE = PSX_TURN / PUFFS;
    const Swarm<Drifting> smoke;
    for (int n = 0; n < PUFFS; n++) {
        for (Xyz foot : {Xyz(4000, 0, 3000), Xyz(-4000, 0, 3000)}) {
            const int angle = rand_from(n * SHARE, SHARE);
            smoke.add({{.look = files.sprite(SMOKE),
                        .at = foot + eff_on_ring(angle, 800),
                        .velocity = eff_on_ring(angle, rand_from(50, 50), -rand_from(30, 20)),
                        .scale = rand_from(8192, 8192),
                        .in = show.in},
                       level_speed_kept(3840)});
        }
    }
}

}  // namespace scorching_beams
