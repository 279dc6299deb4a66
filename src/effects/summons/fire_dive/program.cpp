// The ground opens and a salamander rises in flames. It snorts smoke, wraps itself in a vortex and dives through the
// targets as a column of fire. Flames stand in its track, and the whole picture wobbles in the heat.
#include "effects/summons/fire_dive/scenes.h"

// Drives the salamander's show from one clock. The director starts each scene at its frame and,
// from the entrance until the exit, also sets the creature's place, which creature_place works out
// from the frame alone. The vortex and the column of fire keep to that same motion by their own
// counts, so their starting frames are tied to it. Two camera paths share their opening and differ
// in how they watch the charge. The order of the files has to match Entry in scenes.h.
EffectFiles fire_dive_files("SUMMON/FIREDIVE",
                            {glow_model("CIRCLE.RSD", 75), glow_model("FLAME_2.RSD", 75),
                             glow_model("FLAME_1.RSD", 100), glow_model("RING_1.RSD", 500),
                             sprites("SHEETS_1.TIM", "FLAME_A.SPT"), sprites("SHEETS_1.TIM", "FLAME_B.SPT"),
                             sprites("SHEETS_1.TIM", "FLAME_C.SPT"), sprites("SHEETS_1.TIM", "FLAME_D.SPT"),
                             sprites("SHEETS_1.TIM", "FLAME_E.SPT"), sprites("SHEETS_2.TIM", "FLAME_F.SPT"),
                             sprites("SHEETS_2.TIM", "FLAME_G.SPT"), sprites("SHEETS_2.TIM", "FLAME_H.SPT"),
                             sprites("SHEETS_2.TIM", "FLAME_I.SPT"), glow_model("EXP_2.RSD", 200),
                             sprites("SMOKE.TIM", "SMOKE_1.SPT"), packet_picture("FLAME_1.TIM").shaded(),
                             solid_packet_picture("GRAUND.TIM").shaded()},
                            {{428, 429, 430}, {431, 432, 433}, {434, 435, 436}, {437, 438, 439}});

namespace {

using namespace camera_tracks;
using namespace fire_dive;

// Where the eye is until the vortex. The focus does the same on both paths.
struct Eyes {
    Xyz over_the_ground, after_the_rise, near_the_flames, far_from_them, from_above, lower, at_the_head;
};

// clang-format off
CameraPath path(const Eyes& eyes, const CameraPath& charge) {
    // The shared part takes 143 frames on both tracks: 18 + 25 + 50 + 21 + 29. It ends by setting
    // the focus, because both charges open by setting the eye alone.
    return eff_path_joined({
        {eye.set(eyes.over_the_ground), focus.set({0, 0, 0}), eye.wait(18), focus.wait(18),
         focus.move(25, {0, -3500, 0}), eye.move(25, eyes.after_the_rise),
         focus.set({0, -3000, 0}),      eye.set(eyes.near_the_flames), focus.wait(50), eye.ease(50, 767, eyes.far_from_them),
         focus.set({0, 0, 2000}),       eye.set(eyes.from_above),      focus.wait(21), eye.move(21, eyes.lower),
         focus.set({0, -3500, 700}),    eye.set(eyes.at_the_head),     focus.wait(29), eye.wait(29),
         focus.set({0, -3000, 0})},
        charge,
        {focus.wait(10), eye.wait(10)}});
}

// Eye and focus have to add up to the same time, or the joined tail would begin at different
// moments. Here the eye takes 18 + 20 + 20 and the focus 18 + 10 + 10 + 20, both 58.
const CameraPath PATH_A = path(
    {{0, -5000, 5000}, {-1000, -1000, 5000}, {2000, -2000, 2000}, {6000, -2000, 6000}, {-2000, -10000, -2000},
     {-2000, -9000, -3000}, {-700, -3500, 1000}},
    {eye.set({-7000, -3000, 1000}), focus.wait(18), eye.wait(18),
     focus.set({0, 0, -5000}), eye.set({-6000, -3000, 3000}), focus.move(10, {0, 0, 5000}), eye.wait(20), focus.wait(10),
     focus.move(20, {-1000, 0, 5000}), eye.move(20, {-12000, -6000, 1000})});

// This charge takes 58 frames as well, so the plan's timing fits either path.
const CameraPath PATH_B = path(
    {{2500, -5000, 2500}, {-6000, -1000, 6000}, {-1000, -2000, 2000}, {-4000, 0, 6000}, {2000, -10000, -2000},
     {2000, -9000, -3000}, {-200, -3500, 1500}},
    {eye.set({-2000, -3000, 1000}), focus.wait(18), eye.move(18, {-11000, -3000, 5000}),
     focus.set({0, 0, -5000}), eye.set({-5000, -1000, 7000}), focus.move(20, {-1000, 0, 5000}), eye.wait(20),
     focus.move(20, {-1000, 0, 5000}), eye.move(20, {-12000, -2000, -6000})});
// clang-format on

const ShowPlan PLAN = {.runs = 213,
                       .stand_off = 5000,
                       .paths = {PATH_A, PATH_B},
                       .entrance = {14},
                       .exit_frame = 182,
                       .hit_frame = 197,
                       .sounds = {{4, 0, 94}, {44, 1, 162}, {94, 2}, {162, 3}}};

// It rises, hangs, draws back, and dives.
Xyz creature_place(int frame) {
    // After the rise it hangs until 143, is drawn back by 10 up and 20 back a frame until 158, and
    // dives by 1000 down and 2000 ahead a frame until 161.
    constexpr Ramp HEIGHT = {{14, 0}, {43, -1933}, {143, -1933}, {158, -2083}, {161, 917}};
    constexpr Ramp ADVANCE = {{143, 0}, {158, -300}, {161, 5700}};
    // In frame 162 it jumps from z = 5700 back to -5000 and shares the column's ramp from there:
    // in 172 both are at 10000.
    return frame < 162 ? Xyz(0, HEIGHT(frame), ADVANCE(frame)) : Xyz(0, 500, CHARGE_Z(frame - 162));
}

}  // namespace

void eff_summon02_start(const Cast& cast) {
    const Show show(PLAN, cast);
    show.direct([=](Frame frame) {
        if (frame.at(0)) eff_stage_fade(1024, 4, {128, 0, 0});
        if (frame.at(4)) open_ground(show);
        if (frame.at(14)) erupt(show);
        // 181 is the last frame before the exit, and also the last of the column's twenty.
        if (frame.during(14, 181)) show.move_creature(creature_place(frame));
        if (frame.during(44, 48)) explode(show);
        if (frame.during(115, 143)) breathe_smoke(show);
        // It has to start in the first frame of the drawing back, as the cone repeats the
        // creature's steps by its own age.
        if (frame.at(144)) wind_up_vortex(show);
        // The 162 here and in creature_place belong together, or the creature and the fire would
        // part.
        if (frame.at(162)) drive_fire_column(show);
        if (frame.at(182)) raise_flame_sheets(show);
        // This is the plan's hit frame.
        if (frame.at(197)) wobble_the_screen();
        // This is the last of the 213 frames, and the fade back takes four, so it goes on after
        // the director has finished.
        if (frame.at(212)) eff_stage_fade(0, 4);
    });
}
