// The flood, the roller that rises out of it, the great wave, and its splashes.
#include "effects/kit/morph.h"
#include "effects/summons/great_wave/scenes.h"

namespace great_wave {
namespace {

constexpr int SEA_LEVEL = -200;

// The wave's model lies almost flat and runs towards -z. A pose piles up what is behind its crest, and bends what is in
// front of that round a circle.
constexpr int CREST_Z = -11500, BACK_LENGTH = 9000, LIP_LENGTH = 3000, HALF_WIDTH = 9000;

struct WavePose {
    int height;
    int curl;  // the angle through which its lip is bent
};
constexpr WavePose POSES[] = {{900, 1100},  {1900, 1200}, {2700, 1300}, {3200, 1450},
                              {3300, 1750}, {2400, 2100}, {750, 2000},  {50, 1900}};

Xyz posed(Xyz own, const WavePose& pose) {
    const int aside = std::min(std::abs(own.x), HALF_WIDTH) * PSX_ONE / HALF_WIDTH;
    const int height = eff_mix(pose.height, 0, eff_curve(Curve::Quickening, eff_curve(Curve::Quickening, aside)));
    const int behind = own.z - CREST_Z;
    if (behind >= 0) {
        const int climbed = PSX_ONE - std::min(behind, BACK_LENGTH) * PSX_ONE / BACK_LENGTH;
        return own.with_y(own.y - eff_mix(0, height, eff_curve(Curve::Smooth, climbed * climbed / PSX_ONE)));
    }
    const int angle = pose.curl * std::min(-behind, LIP_LENGTH) / LIP_LENGTH, radius = height * 2 / 5;
    return {own.x, own.y - height + radius - eff_cos(angle, radius), CREST_Z - eff_sin(angle, radius + 700)};
}

// It takes two frames from pose to pose, and stops halfway to the last.
void shape_wave(const ModelLook& wave, int age) {
    const int half_steps = std::min(age + 1, 13);
    const WavePose &from = POSES[half_steps / 2], &to = POSES[(half_steps + 1) / 2];
    eff_morph(wave, [&](Xyz own) { return (posed(own, from) + posed(own, to)) / 2; });
}

// On the side of the target that is turned to the caster.
Puff splash_on(int row, int attacker) {
    const int angle = eff_facing(attacker) + rand_from(1536, 1024);
    return {
        .look = files.sprite(SPLASH),
        .at = (eff_hit_point(row) + Xyz(eff_sin(angle, eff_size(row)), 0, -eff_cos(angle, eff_size(row)))).with_y(-800),
        .scale = 8192,
        .push = -500};
}

}  // namespace

void flood(const Show& show) {
    eff_show(168, [=](Frame age) {
        eff_draw_model({files.model(SEA)},
                       {.at = {0, SEA_LEVEL, 0}, .scale = PSX_ONE + psx_sin(64 * age) / 32, .in = show.in});
    });
}

void raise_waves(const Show& show) {
    eff_show(45, [=](Frame age) {
        const Xyz at = {0, 4096 - 93 * age, -5000 + 80 * age};
        eff_draw_model({files.model(ROLLER)}, {.at = at, .angles = {-64 * age, 0, 0}, .in = show.in});
        eff_draw_model({files.model(FOAM)}, {.at = at - Xyz(0, age * 100 / 45, 0), .in = show.in});
    });
}

void send_great_wave(const Show& show) {
    eff_show(48, [=](Frame age) {
        constexpr int FADES_AT = 33;
        const ModelLook wave = files.model(age < FADES_AT ? WAVE : WAVE_FADING);
        shape_wave(wave, age);
        eff_draw_model({wave, Fade{fading_out(FADES_AT, 15)(age)}},
                       {.at = {0, SEA_LEVEL, -15000 + 500 * age}, .angles = {0, HALF_TURN, 0}, .in = show.in});
    });
}

void splash_targets(const Cast& cast) {
    eff_show(20, [=, splashes = Swarm<Puff>()](Frame) {
        for (int row : RowsOf{cast.targets}) splashes.add(splash_on(row, cast.attacker));
    });
}

}  // namespace great_wave
