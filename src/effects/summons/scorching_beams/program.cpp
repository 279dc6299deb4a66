// The floor heaves and opens, and a hall on iron legs climbs out of the pit. It stamps, and scribbles over the targets
// with two beams. Where they have scorched the floor it blows up.
#include "effects/kit/shake.h"
#include "effects/summons/scorching_beams/scenes.h"

// The order must match Entry: flash, dome, smoke, and then the twelve explosion pictures in a row,
// as many as EXPLOSION_FRAMES.
EffectFiles scorching_beams_files(
    "SUMMON/IRONKEEP",
    {glow_model("FLASH_1.RSD", 400), glow_model("EXP_1.RSD", 200), sprites("KEEP_0.TIM", "SMOKE_1.SPT"),
     sprites("KEEP_1.TIM", "EXP_1A.SPT"), sprites("KEEP_1.TIM", "EXP_2.SPT"), sprites("KEEP_1.TIM", "EXP_3.SPT"),
     sprites("KEEP_1.TIM", "EXP_4.SPT"), sprites("KEEP_2.TIM", "EXP_5.SPT"), sprites("KEEP_2.TIM", "EXP_6.SPT"),
     sprites("KEEP_2.TIM", "EXP_7.SPT"), sprites("KEEP_2.TIM", "EXP_8.SPT"), sprites("KEEP_3.TIM", "EXP_9.SPT"),
     sprites("KEEP_3.TIM", "EXP_10.SPT"), sprites("KEEP_3.TIM", "EXP_11.SPT"), sprites("KEEP_3.TIM", "EXP_12.SPT")},
    {{525, 526, 527}, {528, 529, 530}, {531, 532, 533}, {534, 535, 536}});

namespace {

using namespace camera_tracks;
using namespace scorching_beams;

// What differs between the two paths. The rest, above all the timing, stands in path(), which
// splices the three partial paths in.
struct Views {
    Xyz at_the_heave, at_the_rise;
    CameraPath up_the_walls, at_the_stamp, at_the_muzzles;
    Xyz on_the_beams;  // the focus from then on
    Xyz first_step_back, second_step_back, third_step_back;
};

// The eye's second step back comes while it is still waiting, and cuts that short.
// clang-format off
CameraPath path(const Views& views) {
    // The focus is on the spot after its first move. The later moves name the same goal, so only
    // the eye still travels.
    const Xyz spot = views.on_the_beams;
    return eff_path_joined({
        {focus.set({0, 0, 1500}),     eye.set(views.at_the_heave), focus.wait(44), eye.wait(44),
         focus.set({0, 10000, 2000}), eye.set({0, -15000, 3000}),  focus.wait(30), eye.wait(30),
         focus.set({0, -3000, 0}),    eye.set(views.at_the_rise),  focus.move(30, {0, -3500, 0}), eye.wait(30),
         focus.set({0, -2000, 0}),    focus.move(40, {0, -5000, 0})},
        views.up_the_walls,
        {focus.wait(10), eye.wait(10), focus.set({0, -1500, 2000}), focus.move(35, {-1000, -1500, 4000})},
        views.at_the_stamp,
        views.at_the_muzzles,
        {focus.wait(25), eye.wait(25),
         focus.move(5, spot), eye.move(25, views.first_step_back), focus.wait(25), eye.wait(25),
         focus.move(5, spot), eye.move(5, views.second_step_back), focus.wait(5),  eye.wait(5),
         focus.move(20, spot), eye.move(20, views.third_step_back), focus.wait(20), eye.wait(20),
         focus.wait(21), eye.wait(21)}});
}

// Here the eye's waits add up to 44, 74, 104, 144, 154, 189 and 214 by the time the beams come.
// The show starts the climb at 44, the dust at 105, the jets at 190 and the beams at 215, so a
// changed wait must be matched there.
const CameraPath PATH_A = path({
    {10000, -3000, -4500}, {10000, -5000, 5000},
    {eye.set({0, -1000, 10000}), eye.wait(40)},
    {eye.set({-8000, 0, 14000}), eye.wait(35)},
    {focus.set({0, -3800, 2000}), eye.set({-5000, -3800, 7000})},
    {1000, 0, 3000}, {-10000, -4000, 12000}, {-10000, -5000, 14000}, {-10000, -7000, 22000}});

// The eye travels where the other path lets it stand. Its moves last 40 and 35 frames like the
// waits there, in step with the focus in path().
const CameraPath PATH_B = path({
    {-10000, -3000, -4500}, {-10000, -8000, 5000},
    {eye.set({0, -15000, 8000}), eye.move(40, {2000, 1000, 18000})},
    {eye.set({4000, 0, 7000}), eye.move(35, {4000, 0, 18000})},
    {focus.set({0, -4000, 2000}), eye.set({-1000, -2500, 7000})},
    {0, 0, 4000}, {-1000, -5000, 18000}, {0, -8000, 18000}, {0, -10000, 20000}});
// clang-format on

constexpr int DEPTH = 20000;

// The creature enters at the bottom of the pit one frame before raise_creature first moves it, at
// 44. The last of the 292 runs is frame 291, that of the hit.
const ShowPlan PLAN = {.runs = 292,
                       .stand_off = 5000,
                       .paths = {PATH_A, PATH_B},
                       .entrance = {43, {0, DEPTH, 0}},
                       .exit_frame = 289,
                       .hit_frame = 291,
                       .sounds = {{5, 0, 155}, {85, 1, 215}, {155, 2}, {215, 3}}};

// It comes slowly out of the dark, shudders as it nears the top, overshoots and settles.
void raise_creature(const Show& show, int age) {
    const auto risen = [&](int frames) {
        // Easing what is left of the way, and not what is done, turns the curve round. The min
        // holds the result at its end once the frames are over.
        return PSX_ONE - eff_camscript_ease_fixed(PSX_ONE - std::min(age + 1, frames) * PSX_ONE / frames, 0);
    };
    // Swings to and fro ever wider: 0 at age 30, then 100, -200, 300 and so on up to 900 at 39.
    const int shudder = age >= 30 && age < 40 ? (age - 30) * (age % 2 ? 100 : -100) : 0;
    BattleActor& hall = show.creature();
    // At age 39 it stands 1000 above the floor. From 40 on it sinks by 200 a frame and reaches 0
    // at 44, the last age it is called with. The shudder is added after show.world, so it isn't
    // turned with the show.
    hall.position =
        show.world({0, eff_mix(DEPTH, -1000, risen(40)) + 200 * std::max(age - 39, 0), 0}) + Xyz(0, 0, shudder);
    // Grows from half to full size while the darkness lifts, both done at age 29, before the
    // shudder starts.
    hall.scale = eff_mix(2048, PSX_ONE, risen(30));
    hall.tint = {};
    hall.fade_level = PSX_ONE - risen(30);
}

}  // namespace

void eff_summon09_start(const Cast& cast) {
    const Show show(PLAN, cast);
    show.direct([=, soil = SharedSoil(), wisps = Wisps(200)](Frame frame) mutable {
        // The soil must be captured before frame 5, when open_pit takes its mesh and texture from
        // it and then hides the stage's ground. The lambda keeps it for the debris and the rubble.
        if (frame.at(0)) soil = capture_floor(show);
        if (frame.at(5)) {
            open_pit(show, soil);
            roll_smoke(show, wisps);
            eff_shake({.runs = 40, .amplitude = 50, .what = Shaken::EyeAndFocus});
        }
        // 45 frames, so the age runs from 0 to 44, just as far as the settling needs.
        if (frame.during(44, 88)) raise_creature(show, frame - 44);
        if (frame.at(45)) eff_shake({.runs = 30, .amplitude = 50, .what = Shaken::EyeAndFocus, .along = {0, 0, 1}});
        if (frame.at(75)) {
            eff_shake({.runs = 10, .amplitude = {{0, 50}, {10, 0}}, .what = Shaken::EyeAndFocus});
            shed_debris(show, soil);
        }
        // The stage darkens over 50 frames and stays so until frame 289.
        if (frame.at(105)) {
            eff_stage_fade(1024, 50, {});
            pour_dust(show, wisps);
        }
        if (frame.at(179)) {
            eff_shake({.runs = 10, .amplitude = {{0, 40}, {10, 0}}, .what = Shaken::EyeAndFocus});
            stamp_up_smoke(show);
        }
        if (frame.at(190)) vent_jets(show, wisps);
        // The scorched lines last until 35 frames after this, so they go out at 250, when the
        // floor blows up.
        if (frame.at(215)) sweep_beams(show);
        // The flash lives for five frames and so leads right up to the blast.
        if (frame.at(245)) ignite(show);
        if (frame.at(250)) blow_up(show, soil);
        if (frame.at(270)) fill_the_screen_with_fire();
        if (frame.at(272)) eff_flash_fade_start(10);
        // Undoes the darkening of frame 105 in a single frame, between the start of the flash fade
        // at 272 and its way back at 291.
        if (frame.at(289)) eff_stage_fade(0, 1);
        if (frame.at(291)) eff_flash_fade_back(8);
    });
}
