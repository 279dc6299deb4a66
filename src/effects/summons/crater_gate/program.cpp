// Flames mark a ring, in which a crater opens and four vents rise. Under a swinging lamp a cook stirs a pot of ash, and
// flings it at the targets, who break out in colours.
#include "effects/summons/crater_gate/scenes.h"

// Plays the summon from one timetable. The start function makes a Show from the plan and gives it
// a lambda, which starts the scenes by the director's frame number; those with tasks of their own
// then count their own age. The plan's entrance, exit, hit, sounds and camera run on the same
// clock, so a scene that is moved may need them moved too. The files are numbered by their place
// in this list, which has to keep the order of Entry in scenes.h.
EffectFiles crater_gate_files("SUMMON/GRIMSEL",
                              {solid_packet_picture("MAGIC_A.TIM"), solid_packet_picture("STONE.TIM"),
                               sprites("FIRE_1.TIM", "FIRE_1.SPT"), sprites("SMOKE_1.TIM", "SMOKE_1.SPT"),
                               glow_model("ERUPT_2.RSD"), solid_model("LIGHT_1.RSD"), glow_model("LIGHT_1.RSD"),
                               glow_model("LIGHT_2.RSD"), solid_model("ROPE_1.RSD")},
                              {{660, 661, 662}, {663, 664, 665}, {666, 667, 668}, {669, 670, 671}});

namespace {

using namespace camera_tracks;
using namespace crater_gate;

// clang-format off
const CameraPath PATH = {
    /*   0 */ focus.set({0, 0, 0}),     eye.set({7000, -2000, 7000}),    focus.wait(22),                eye.wait(22),
    /*  22 */                                                          focus.move(33, {0, 0, 0}),     eye.move(33, {7000, -5000, 10000}),
    /*  55 */ focus.set({0, 0, 0}),     eye.set({0, -5000, -8000}),      focus.move(60, {0, 0, 0}),     eye.move(60, {0, -15000, -15000}),
    /* 115 */ focus.set({0, 0, 0}),     eye.set({-3000, -2000, -15000}), focus.move(60, {0, 0, 0}),     eye.move(60, {3000, -2000, -15000}),
    /* 175 */ focus.set({0, -5000, 0}), eye.set({-3000, -2000, -13000}), focus.move(60, {0, -1000, 0}), eye.move(60, {0, -2000, -13000}),
    /* 235 */ focus.set({0, -1000, 0}), eye.set({0, -2000, -13000}),     focus.wait(16),                eye.wait(16),
    /* 251 */ focus.set({0, -2300, 0}), eye.set({0, -2300, -1000}),      focus.wait(24),                eye.wait(24),
    /* 275 */ focus.set({0, -2000, 0}), eye.set({4200, -5600, 4200}),    focus.move(70, {0, -2000, 0}), eye.move_relative(70, {0, -1800, -1500}),
    /* 345 */ focus.set({0, -2000, 0}), eye.set({0, -1800, -1500}),      focus.move(20, {0, -2000, 0}), eye.move(20, {0, -3000, -10000}),
    /* 365 */ focus.set({0, -2000, 0}), eye.set({0, -3000, -10000}),     focus.move(12, {0, -2000, 0}), eye.move(12, {0, -3000, -10000}),
    /* 377 */ focus.set({0, 0, -5000}), eye.set({5000, -6600, 3000}),    focus.move(76, {0, 0, -5000}), eye.move(76, {5000, -3000, 6000})};
// clang-format on

const ShowPlan PLAN = {.runs = 444,
                       .stand_off = 5500,
                       .backwards = true,
                       .keeps_rain = true,
                       .paths = {PATH},
                       .camera = {.swings_by_own_count = true},
                       .entrance = {.frame = 231, .at = {0, -440, 875}, .turn = 0, .scale = 3584},
                       .exit_frame = SCENERY_GOES,
                       .hit_frame = 417,
                       .sounds = {{5, 0, 276}, {178, 1, 348}, {276, 2}, {348, 3}}};

}  // namespace

// The lambda copies the show, because it is still called frame after frame when this function and
// its locals are gone.
void eff_summon12_start(const Cast& cast) {
    const Show show(PLAN, cast);
    show.direct([=](Frame frame) {
        // The level climbs by 384 a frame: 0 in frame 0, 1536 in frame 4, 2688 in frame 7.
        if (frame.during(0, 7)) eff_stage_fade_set(384 * frame, {});
        light_ground_flames(show, frame);
        // The ribbons start to shorten at their age of 40, which is frame 65, four frames after
        // the crater has opened.
        if (frame.at(25)) circle_ribbons(show);
        if (frame.at(CRATER_OPENS)) open_crater(show);
        raise_vents(show, frame);
        if (frame.at(177)) hang_lamp(show, frame);
        // The scene adds its own age to this frame to find the crater's top, so at age 5 it asks
        // for the place in frame 212.
        if (frame.at(207)) raise_streaks(show, frame);
        // The tube is white all over from age 13, frame 226, and fades from age 20, frame 233. The
        // creature enters in 231, while the tube is at its brightest.
        if (frame.at(213)) raise_tube(show, frame);
        if (frame.at(232)) boil_ash(show, frame);
        // Steps of six give pulses in 347, 353, 359, 365 and 371.
        if (frame.during(347, SCENERY_GOES - 1, 6)) add_pulse(show, frame);
        if (frame.at(348)) spit_cinders(show);
        // This is the first frame without the creature and its gear, and the last camera shot
        // begins here.
        if (frame.at(377)) eff_fan_out(show.cast.targets, 2, burst_colours);
        if (frame.at(378)) blow_embers(show);
        // The plan runs 444 frames, so this is the last one. The tint takes eight frames to go and
        // so outlasts the director.
        if (frame.at(443)) eff_stage_tint({.level = {{0, 3072}, {8, 0}}});
    });
}
