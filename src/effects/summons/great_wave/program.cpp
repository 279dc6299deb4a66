// Drops gather in two spheres of water, which burst and flood the field. A sea worm rears up, the water rises behind
// it, and a great wave curls over the targets.
#include "effects/summons/great_wave/scenes.h"

namespace {

constexpr int SURF = 14, ROAR = 17, DRIPPING = 19;

}  // namespace

EffectFiles great_wave_files("SUMMON/TIDEWORM",
                             {glow_model("WATER_1.RSD", 100), solid_model("WAVE_1.RSD", 100),
                              glow_model("WAVE_22.RSD", 100), solid_model("TEST.RSD", 500), solid_model("108.RSD", 150),
                              glow_model("108.RSD", 150), sprites("WAVEHIT.TIM", "WAVEHIT.SPT"), picture("WATER.TIM"),
                              packet_picture("WATER_1.TIM")},
                             {{SURF, ROAR, DRIPPING}});

namespace {

using namespace camera_tracks;
using namespace great_wave;

constexpr int HEAD_PART = 8;

struct Eyes {
    Xyz at_the_head, at_the_body;
    Xyz beside_the_head, before_it;  // these two count from the head
    Xyz first_at_the_waves, last_at_the_waves;
};

// clang-format off
CameraPath path(const CameraPath& at_the_spheres, const Eyes& eyes, const CameraPath& over_the_wave) {
    return eff_path_joined({
        {focus.set({0, -1000, 0})}, at_the_spheres,
        {focus.set({0, -2400, 1500}), eye.set(eyes.at_the_head), focus.wait(20), eye.wait(20),
         focus.set({0, -1000, 2500}), eye.set(eyes.at_the_body), focus.wait(10), eye.wait(10),
         focus.attach(SPECIAL_ROW, HEAD_PART), eye.attach(SPECIAL_ROW, HEAD_PART),
         focus.set({0, 300, 0}), eye.set(eyes.beside_the_head), focus.wait(45), eye.move_relative(30, eyes.before_it), eye.wait(15),
         focus.detach(), eye.detach(),
         focus.set({0, -1000, -5000}), eye.set(eyes.first_at_the_waves),
         focus.move(45, {0, -2000, 0}), eye.move(45, eyes.last_at_the_waves)},
        over_the_wave,
        {focus.wait(35), eye.wait(35)}});
}

const CameraPath PATH_A = path(
    {eye.set({-2000, -500, 15000}), focus.wait(74), eye.wait(74)},
    {{-1000, -2500, 4500}, {-10000, -2000, -2000}, {-10000, 300, 0}, {-1000, 300, 3000}, {0, -400, 15000}, {0, -400, 15000}},
    {focus.set({-1000, 0, 3000}), eye.set({-3000, -3000, -2000}), focus.wait(13), eye.move(13, {-15000, -10000, 0})});

const CameraPath PATH_B = path(
    {eye.set({2000, -1000, 5000}), focus.wait(74), eye.move(74, {4000, -500, 15000})},
    {{3000, -600, 2500}, {-5000, -500, -10000}, {10000, 300, 0}, {3000, 300, 2000}, {-1000, -400, 15000}, {1000, -400, 15000}},
    {focus.set({0, -1000, 2000}), eye.set({2000, -1500, 8000}), focus.move(13, {0, -500, 6000}), eye.move(13, {-2000, -15000, 19000})});
// clang-format on

const ShowPlan PLAN = {.runs = 244,
                       .stand_off = 5000,
                       .turns_when_level = true,
                       .paths = {PATH_A, PATH_B},
                       .entrance = {60},
                       .exit_frame = 193,
                       .hit_frame = 208};

}  // namespace

void eff_summon06_start(const Cast& cast) {
    const Show show(PLAN, cast);
    show.direct([=](Frame frame) {
        if (frame.at(0)) {
            eff_sound_play_on(3, DRIPPING);
            gather_drops(show);
        }
        if (frame.at(15)) swell_spheres(show);
        if (frame.at(60)) {
            scatter_droplets(show);
            flood(show);
        }
        if (frame.at(105)) {
            eff_sound_play_on(1, SURF);
            eff_sound_play_on(2, ROAR);
        }
        if (frame.at(150)) raise_waves(show);
        if (frame.at(195)) send_great_wave(show);
        if (frame.at(208)) splash_targets(cast);
        if (frame.at(243)) eff_sound_release_list(0);
    });
}
