// In rain and lightning a rider comes out of a dark cloud, and throws a spear through the sky. It comes down on the
// first target alone.
#include "arena/overlays.h"
#include "arena/screen.h"
#include "effects/kit/shake.h"
#include "effects/summons/spear_rider/scenes.h"

// The order is that of Entry in scenes.h, from CLOUDS at 0 to SPEAR_GLOW at 9, and the two must be
// changed together.
EffectFiles spear_rider_files("SUMMON/TOLVEK1",
                              {mixed_model("SKY_A.RSD", 200).two_sided(), glow_model("SKY_C.RSD", 200).two_sided(),
                               mixed_model("WIND_1.RSD", 200), glow_model("FLASH_1.RSD", 200),
                               glow_model("RING_2.RSD", 200), dark_sprites("SMOKE_X.TIM", "SMOKE_X2.SPT"),
                               sprites("SMOKE_X.TIM", "KEMU_1.SPT"), mixed_model("01.RSD", 200),
                               mixed_model("KESP.RSD", 50), mixed_model("YARI_1.RSD", 50)},
                              {{595, 596, 597}, {598, 599}, {600, 601, 602}, {603, 604, 605}, {606, 607, 608}});

namespace {

using namespace camera_tracks;
using namespace spear_rider;

// clang-format off
const CameraPath PATH = {
    focus.set({0, -1000, 0}),     eye.set({-3000, -1000, 8000}),   focus.wait(69), eye.wait(69),
    focus.set({0, 0, 1000}),      eye.set({-10000, -5000, 12000}),
    focus.move(30, {0, -1500, -500}),                              eye.move(30, {-5000, -5000, 3000}),
    focus.wait(30),               eye.wait(30),
    focus.set({0, -1000, 0}),     eye.set({0, -500, 5000}),        focus.wait(60), eye.move(60, {10000, -1000, 8000}),
    focus.set({0, -2300, -400}),  eye.set({-400, -2300, 100}),     focus.wait(15), eye.wait(15),
    focus.move(45, {0, -1800, -500}),                              eye.move_relative(45, {-5000, -500, 5000}),
    focus.set({0, -2500, -1000}), eye.set({-2000, -800, -1000}),   focus.wait(12), eye.move(12, {-4000, -500, -2500}),
    focus.set({0, 0, 0}),         eye.set({-500, -5000, 500}),     focus.wait(18), eye.ease(18, 928, {0, -25000, 1500}),
    focus.set({0, -20000, 0}),    eye.set({0, -18000, -4000}),     focus.wait(35), eye.move(35, {0, -18500, -3000}),
    focus.set({0, 0, 3000}),      eye.set({0, -5000, -10000}),     focus.wait(25), eye.wait(25),
    focus.set({0, 0, 3400}),      eye.set({0, -30000, 6400}),      focus.wait(15), eye.ease(15, -640, {0, -10000, 4400}),
    focus.set({0, -8000, 3000}),  eye.set({0, -2000, 12000}),      focus.move(10, {0, -1000, 5000}), eye.wait(10),
    focus.wait(30),               eye.wait(30)};
// clang-format on

constexpr Xyz IN_THE_GLOOM = {0, -1000, -3000};

// The distance to the first target is TARGET.z, so that what is placed at TARGET in the show's
// space lands on it. He enters at 99, the frame in which ride_in begins to move him.
const ShowPlan PLAN = {.runs = 396,
                       .stand_off = TARGET.z,
                       .turns_when_level = true,
                       .on_first_target = true,
                       .paths = {PATH},
                       .camera = {.ease = eff_camscript_ease_c},
                       .entrance = {99, IN_THE_GLOOM},
                       .exit_frame = 338,
                       .sounds = {{5, 0, 190}, {130, 1, 300}, {190, 2, 365}, {300, 3}, {365, 4}}};

constexpr Rgb MURK = {16, 16, 0};
constexpr int MURK_LEVEL = 4080;

// Steps run from 1 to 30. The last brings him to {0, -10, 0} and his fade to 4096 - 30 * 4096 / 30
// = 0, fully seen. Multiplying before dividing is what lets it end at 0 exactly.
void ride_in(const Show& show, int steps) {
    show.move_creature(IN_THE_GLOOM + Xyz(0, 33, 100) * steps);
    Show::creature().fade_level = PSX_ONE - steps * PSX_ONE / 30;
}

// A flash is white for one frame and half as bright in the next. Starts must lie at least two
// frames apart, or the second frame of one would fall together with the first of another.
void flash_lightning(Frame frame) {
    for (int start : {25, 48, 85, 88, 110, 155, 201}) {
        const int grey = frame.at(start) ? 255 : 127;
        if (frame.during(start, start + 1)) eff_screen_quad(grey, grey, grey, ScreenQuadMode::Add, 0.2f);
    }
}

// From the murk to white, and back to its own colours.
void bleach_stage(int age) {
    // The sign picks the colour and the size tells how much of it. At age 7 the level is about 265
    // of the murk and at 8 about 280 of white, so the colours change over where the stage is
    // nearly its own and no jump is seen.
    const int level = Ramp{{0, MURK_LEVEL}, {15, -4096}, {25, -4096}, {65, 0}}(age);
    eff_stage_fade_set(std::abs(level), level > 0 ? MURK : Rgb(255));
}

}  // namespace

void eff_summon17_start(const Cast& cast) {
    const Show show(PLAN, cast);
    const int victim = cast.first_target();
    // The point is taken once, as the summon starts, and the flash at 365 uses that same place.
    show.direct([=, hit_point = eff_hit_point(victim)](Frame frame) {
        flash_lightning(frame);
        if (frame.at(5)) {
            swell_gloom(show);
            rain(show);
        }
        if (frame.at(20)) {
            pour_smoke(show);
            // Reaches the murk at about 130, when he has ridden in. bleach_stage starts from this
            // same level and colour at 315, so the two join up.
            eff_stage_fade(MURK_LEVEL, 110, MURK);
        }
        if (frame.during(99, 128)) ride_in(show, frame - 98);
        if (frame.at(100)) {
            wield_spear(show);
            shed_smoke(show);
        }
        if (frame.at(130)) kick_up_dust(show);

        // These changes fall on cuts of PATH, whose waits and moves add up to 261, 279, 339 and
        // 354, so the jump in width goes unseen. The distance is shared by the whole battle view
        // and must be back at its usual value by the end.
        if (frame.at(261)) btl_projection_distance = 128;
        if (frame.at(339)) btl_projection_distance = 256;
        if (frame.at(279, 354)) btl_projection_distance = BTL_PROJECTION_DISTANCE;
        // Suspended at 279 and let go at 314, which spans the view of the sky.
        if (frame.at(279, 314)) Show::suspend_creature(frame.at(279));
        if (frame.at(280)) open_sky(show);
        if (frame.at(315)) shine_down(show);
        if (frame.during(315, 380)) bleach_stage(frame - 315);
        if (frame.at(355)) add_wind_rings(show);
        if (frame.at(365)) {
            strike(show, hit_point);
            eff_shake({.runs = 10, .amplitude = {{0, 200}, {10, 0}}, .what = Shaken::ViewDown});
            // Without a target the show still plays to its end, but no hit is posted.
            if (victim != NO_ACTOR) eff_hit_post(victim);
        }
    });
}
