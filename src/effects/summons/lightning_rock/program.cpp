// Stars crackle on the floor, and a rock heaves up under them in three jerks. On its tip an old man raises his staff,
// from which eight beams of lightning wheel over the targets.
#include "effects/kit/shake.h"
#include "effects/summons/lightning_rock/scenes.h"

// Runs one summon as a timetable: eff_summon03_start builds a Show from PLAN and hands it a
// function that starts scenes, fades and jolts by frame number. The scenes share one Source, which
// says where light comes from; raise_rock moves its tip as the rock grows, and the timetable later
// sets its staff, which then takes precedence. The entries of the file list stand in the order of
// the Entry enum in scenes.h, which indexes them, so the two must be changed together.
EffectFiles lightning_rock_files("SUMMON/RUMBLE",
                                 {picture("RUMBLE_0.TIM"), solid_model("STONE_1.RSD"), glow_model("STONE_1.RSD"),
                                  sprites("RUMBLE_1.TIM", "SMOKE_1.SPT"), picture("RUMBLE_2.TIM"),
                                  picture("RUMBLE_3.TIM"), sprites("RUMBLE_0.TIM", "HOUDEN_2.SPT"),
                                  sheet_sprites(3, "JO_C04.SPT"), solid_packet_picture("ROCK.TIM").shaded()},
                                 {{317, 318, 319}, {314, 315, 316}, {320, 321, 322}, {323, 324, 325}, {326, 327, 328}});

namespace {

using namespace camera_tracks;
using namespace lightning_rock;

constexpr int STAFF_BONE = 45;

// clang-format off
CameraPath path(const CameraPath& opening, Xyz under_the_staff, Xyz over_the_targets, Xyz drifted_to) {
    // Both openings last 103 frames, and this shared ending adds 80 + 10 + 5 + 10, then 30, then
    // 20, which makes 258 of the show's 260. The eye and the focus must add up to the same length
    // in every shot, or one of them cuts early.
    return eff_path_joined({
        opening,
        {eye.move(80, under_the_staff), focus.move(80, {0, -5800, 0}), eye.wait(10), focus.wait(10),
         eye.move(5, {0, 0, 25000}),    focus.move(5, {0, -3000, 0}),  eye.wait(10), focus.wait(10),
         eye.set(over_the_targets),       focus.set({0, 0, 5000}), eye.move(20, drifted_to), focus.wait(30), eye.wait(10),
         eye.set({-15000, -5000, -5000}), focus.set({0, 0, 5000}), eye.wait(20), focus.wait(20)}});
}

const CameraPath PATH_A = path(
    {eye.set({-12000, -1000, 5000}), focus.set({0, -500, 0}),       eye.wait(43), focus.wait(43),
     eye.set({-5000, -12000, 1500}), focus.set({-500, -1000, 500}), eye.wait(45), focus.move(45, {-500, -4000, 500}),
     eye.set({-2000, 0, 15000}),     focus.set({0, -3000, 0}),      eye.wait(15), focus.wait(15)},
    {500, -4800, 2000}, {-5000, -20000, 10000}, {-3000, -16000, 8000});

// 18 + 25 + 45 + 15 is 103 frames, as 43 + 45 + 15 is in PATH_A. An opening of another length
// would shift the shared shots away from the frames of the timetable.
const CameraPath PATH_B = path(
    {eye.set({-10000, -500, 3000}), focus.set({0, -500, 0}), eye.wait(18), focus.wait(18),
     eye.move(25, {-12000, -1500, 6000}), focus.wait(25),
     eye.set({2000, -12000, 5000}), focus.set({-500, -1000, 500}), eye.move(45, {2000, 0, 15000}), focus.move(45, {0, -3000, 0}),
     eye.set({2000, 0, 15000}),     focus.set({0, -3000, 0}),      eye.wait(15), focus.wait(15)},
    {-500, -4800, 2000}, {5000, -10000, 10000}, {3000, -20000, 8000});
// clang-format on

const ShowPlan PLAN = {.runs = 260,
                       .stand_off = 5000,
                       .paths = {PATH_A, PATH_B},
                       .entrance = {104, {0, SUMMIT, 0}},
                       .exit_frame = 209,
                       .hit_frame = 239,
                       .sounds = {{4, 1}, {24, 0}, {104, 2}, {114, 3}, {184, 4}}};

// Starts together with raise_rock, so its drop to 10 at age 55 falls where the rock stops growing.
constexpr Shake QUAKE = {
    .runs = 70, .amplitude = {{9, 50}, {10, 30}, {54, 30}, {55, 10}}, .what = Shaken::EyeAndFocus, .along = {1, 0, 0}};

void jolt_targets(const Show& show, int age) {
    // Steps in turn back and forward, so an even number of calls leaves a target where it stood.
    for (int row : RowsOf{show.cast.targets}) show.held.actor(row, HOLD_PLACE).position.x += age % 2 ? 50 : -50;
}

void strike_targets(const Show& show) {
    for (int row : RowsOf{show.cast.targets})
        eff_task_add(Puff{.look = files.sprite(HIT_SPARK),
                          .at = eff_hit_point(row),
                          .life = 20,
                          .playing = looping(files.sprite(HIT_SPARK).frames()),
                          .scale = 16384,
                          .brightness = dimming(0, 20),
                          .push = -500});
    // Ends the hold through which jolt_targets moved the targets, after the hit points have been
    // read.
    show.held.give_back(show.cast.targets);
}

}  // namespace

void eff_summon03_start(const Cast& cast) {
    const Show show(PLAN, cast);
    // The scenes hold copies of the pointer, so they all see a change to the source, and it lives
    // as long as the last of them.
    show.direct([=, source = std::make_shared<Source>()](Frame frame) {
        if (frame.at(0)) eff_stage_fade(2048, 4, {});
        if (frame.at(4)) add_star(show, source, 15);
        if (frame.during(4, 16, 4) || frame.during(24, 180, 4)) add_glitter(show, source);
        if (frame.during(24, 180)) add_star(show, source, 3, rand_in_box({512, 0, 512}));
        if (frame.at(34)) {
            raise_rock(show, source);
            eff_shake(QUAKE);
        }
        if (frame.at(103)) eff_flash_fade_start(1);
        if (frame.at(104)) eff_flash_fade_back(10);
        // The staff's point is turned into the show's own space, because the tip it replaces is
        // kept there too. It is never reset, so after frame 193 the last point stays in force.
        if (frame.during(154, 193))
            source->staff = show.local(eff_world_point(on_bone(SPECIAL_ROW, STAFF_BONE), {0, 0, -500}));
        // flare_up takes a point in battle space, so the source's point is turned back.
        if (frame.at(184)) flare_up(show.world(source->point()));
        if (frame.at(194)) {
            spread_beams(show, source);
            shower_the_screen();
        }
        if (frame.during(209, 238)) jolt_targets(show, frame - 209);
        if (frame.at(239)) strike_targets(show);
        if (frame.at(259)) eff_stage_fade(0, 4);
    });
}
