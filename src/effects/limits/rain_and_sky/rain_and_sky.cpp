// Rain falls round the attacker and leaves a pool. The sky opens on three flyers, and its light glitters on the
// targets.
#include "effects/kit/camera_path.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/limits/rain_and_sky/weather.h"

EffectFiles rain_and_sky_files("LIMIT/LB20",
                               {mixed_model("01.RSD", 200), mixed_model("01.RSD", 200), mixed_model("01.RSD", 200),
                                glow_model("LINE_1.RSD", 200), glow_model("PUDDLE_1.RSD", 200),
                                glow_model("SKY_A.RSD", 200), glow_model("SUNSHINE.RSD", 200),
                                sprites("LBXX01.TIM", "KIRA_1.SPT"), sprites("LBXX01.TIM", "RIPPLE_1.SPT")});

namespace rain_and_sky {
namespace {

using namespace camera_tracks;
// clang-format off
const CameraPath SHOTS = {
    focus.set({0, -650, 250}),          eye.set({400, -800, 600}),
    focus.wait(13),                     eye.wait(13),
    focus.wait(8),                      eye.move_relative(8, {1000, -1000, -1000}),
    focus.wait(8),                      eye.move_relative(8, {-1000, -2000, -1000}),
    focus.move(10, {0, -400, 300}),     eye.move_relative(10, {-1000, -600, 6000}),
    focus.wait(25),                     eye.wait(25),
    focus.set({0, -700, 300}),          eye.set({0, -1200, 1300}),
    focus.wait(10),                     eye.wait(10),
    focus.move(30, {0, 0, 1000}),       eye.move(30, {0, -7500, 7000}),
    focus.set({0, -8000, 0}),           eye.set({0, -5000, -1000}),
    focus.wait(30),                     eye.wait(30),
    focus.set({}),                      eye.set({-2000, -5000, 10000}),
    focus.wait(30),                     eye.wait(30),
};
// clang-format on

// It takes on its colour as it rises.
struct Glitter {
    Puff puff;
    Rgb colour;

    bool run(int frame) {
        puff.tint = eff_mix(Rgb(FULL_TINT), colour, frame * PSX_ONE / puff.look.frames());
        return puff.run(frame);
    }
};

void bless(int row) {
    eff_show(15, [point = eff_hit_point(row), glitter = Swarm<Glitter>()](Frame) {
        constexpr Rgb COLOURS[] = {{128, 64, 64}, {64, 128, 64}, {64, 64, 128}};
        const Puff mote = {.look = rain_and_sky_files.sprite(GLITTER),
                           .at = point + rand_in_box(800),
                           .velocity = {0, -20, 0},
                           .scale = rand_from(6144, 2048),
                           .push = -500};
        glitter.add({mote, COLOURS[rand_below(3)]});
    });
    eff_after(15, [=] { eff_hit_post(row); });
}

void start(const Cast& cast) {
    const PsxMatrix base =
        eff_matrix({0, eff_facing(cast.attacker) + HALF_TURN, 0}, eff_position(cast.attacker).on_floor());
    eff_camscript_start(SHOTS, {.frame = base, .actor = cast.attacker});
    const Held held;
    held.take_screen();
    held.hide_stage(STAGE_HIDE_RAIN);
    eff_timeline(166, [held, cast, scene = in_frame(base)](Frame frame) {
        if (frame.at(0)) {
            eff_stage_fade(2048, 10, {});
            rain(scene);
            eff_sound_play(578);
        }
        if (frame.at(40)) eff_stage_fade(0, 25);
        if (frame.at(65)) spread_pool(scene);
        if (frame.at(105)) open_sky(scene);
        if (frame.at(135)) {
            gather_halo(scene);
            eff_fan_out(cast.targets, 0, bless);
        }
    });
}

}  // namespace
}  // namespace rain_and_sky

void eff_limit20_start(const Cast& cast) { rain_and_sky::start(cast); }
