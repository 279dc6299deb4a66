// Bolts knot into a cage round the targets, which freezes and bursts. Its shards burn, comets hop away from the fire
// and meet in a blast, and out of that comes a giant whose hammer sends a wave through the floor.
#include "effects/kit/shake.h"
#include "effects/summons/lightning_cage/scenes.h"

// Holds the show's files, its two camera paths, its plan and the list of cues that starts each
// scene. The files are looked up by the values of the enum Entry, so the list must keep that
// order, with the 16 fireball pictures in one unbroken run. The scenes don't wait for one another:
// they follow on only because the cue frames match their lengths. Whoever changes the length of a
// scene must also move the cues, the plan's frames and the legs of both camera paths.
EffectFiles lightning_cage_files("SUMMON/CAGE",
                                 {glow_model("BOMB_1.RSD", 200),
                                  glow_model("FIRE_1.RSD", 200),
                                  glow_model("FIRE_2.RSD", 200),
                                  glow_model("FLASH_1.RSD", 200),
                                  glow_model("LINE_1.RSD", 200),
                                  glow_model("LINE_2.RSD", 200),
                                  glow_model("SONIC_1.RSD", 200),
                                  sprites("CAGE_1.TIM", "EXP1.SPT"),
                                  sprites("CAGE_1.TIM", "EXP2.SPT"),
                                  sprites("CAGE_1.TIM", "EXP3.SPT"),
                                  sprites("CAGE_1.TIM", "EXP4.SPT"),
                                  sprites("CAGE_1.TIM", "EXP5.SPT"),
                                  sprites("CAGE_1.TIM", "EXP6.SPT"),
                                  sprites("CAGE_1.TIM", "EXP7.SPT"),
                                  sprites("CAGE_1.TIM", "EXP8.SPT"),
                                  sprites("CAGE_2.TIM", "EXP9.SPT"),
                                  sprites("CAGE_2.TIM", "EXP10.SPT"),
                                  sprites("CAGE_2.TIM", "EXP11.SPT"),
                                  sprites("CAGE_2.TIM", "EXP12.SPT"),
                                  sprites("CAGE_2.TIM", "EXP13.SPT"),
                                  sprites("CAGE_2.TIM", "EXP14.SPT"),
                                  sprites("CAGE_2.TIM", "EXP15.SPT"),
                                  sprites("CAGE_2.TIM", "EXP16.SPT"),
                                  sheet_sprites(3, "JO_C01.SPT"),
                                  solid_packet_picture("ICE_1.TIM").for_triangles(),
                                  packet_picture("ICE_1.TIM").for_triangles(),
                                  packet_picture("CAGE_1.TIM")},
                                 {{626, 627, 628}, {623, 624, 625}, {629, 630, 631}, {632, 633, 634}});

namespace {

using namespace camera_tracks;
using namespace lightning_cage;

constexpr Xyz CAGE_FOCUS = {0, -500, 0};

// The eye's move ends just on its point, whatever its steps have lost by rounding.
CameraPath flight(int frames, Xyz to) { return {focus.wait(frames), eye.move(frames, to), eye.set(to)}; }

// A cut: both points are set at once and then held.
CameraPath shot(int frames, Xyz from, Xyz at) {
    return {focus.set(at), eye.set(from), focus.wait(frames), eye.wait(frames)};
}

// It looks up at the point where the bolts have their root for 9 frames, then swings down to the
// cage in 10. The two together take 19.
CameraPath down_with_the_bolts(Xyz to) {
    return eff_path_joined({shot(9, {0, 0, -2000}, {0, -10000, 0}),
                            {focus.move(10, CAGE_FOCUS), eye.move(10, to), focus.set(CAGE_FOCUS), eye.set(to)}});
}

CameraPath after_the_comets(Xyz to) {
    return {focus.move(25, CREATURE_PLACE), eye.move_relative(25, to), focus.set(CREATURE_PLACE), eye.set(to)};
}

// clang-format off
const CameraPath PATH_A = eff_path_joined({
    down_with_the_bolts({0, -3000, -10000}),
    flight(30, {10000, -1000, -5000}),  flight(15, {8000, -15000, 15000}),  flight(15, {5000, -15000, 15000}),
    flight(20, {6000, -20000, 15000}),  flight(20, {-3000, -8000, -20000}), flight(15, {-5000, -3000, -14000}),
    flight(30, {-4000, -1000, -13000}),
    after_the_comets({-2000, -3000, 12000}), flight(25, {-2000, -3000, 12000}), flight(15, {-4000, -6000, 16000}),
    shot(30, {-5000, 0, 5000}, {0, -3000, -4000}), shot(45, {-8000, -5000, -14000}, {0, 0, 0}),
    shot(30, {-10000, -8000, 12000}, {0, 0, -4000})});

// The legs are as long as those of the first path, since the cues are the same for both. Up to the
// three fixed shots they add up to 229 frames, the creature's entrance in PLAN, and the whole
// comes to 334 of the 336 that the show runs. The lone eye.set is a jump that takes no frames.
const CameraPath PATH_B = eff_path_joined({
    down_with_the_bolts({0, -8000, 12000}),
    flight(30, {8000, -4000, 4000}),    {eye.set({10000, -4000, 5000})},    flight(15, {8000, -13000, -20000}),
    flight(15, {5000, -15000, -20000}), flight(20, {2000, -5000, -20000}),  flight(20, {0, -20000, -20000}),
    flight(15, {-3000, -15000, -15000}), flight(30, {-5000, -5000, -10000}),
    after_the_comets({-5000, -3000, 15000}), flight(25, {-8000, -3000, 5000}), flight(15, {-5000, -3000, 18000}),
    shot(30, {-8000, 0, -2000}, {0, -3000, -4000}), shot(45, {-4000, -2500, 11000}, {0, 0, 0}),
    shot(30, {10000, -8000, 12000}, {0, 0, -4000})});
// clang-format on

const ShowPlan PLAN = {.runs = 336,
                       .paths = {PATH_A, PATH_B},
                       .entrance = {.frame = 229, .at = CREATURE_PLACE, .scale = 3328},
                       .exit_frame = 333,
                       .hit_frame = 305,
                       .sounds = {{10, 1, 180}, {90, 0, 268}, {180, 2}, {268, 3}}};

void turn_stage_colour(Rgb to) {
    // This refers to the live colour, which the timeline itself changes. The start colour is
    // therefore copied into the task once; read afresh in each frame, it would make the blend
    // start over from what it had already reached.
    const PsxColor& now = eff_stage_fade_colour;
    eff_timeline(5, [=, from = Rgb(now.r, now.g, now.b)](Frame age) {
        // Counting from age + 1 makes the last of the five frames land on the full 4096, which is
        // exactly the new colour. The level is passed back unchanged, so a fade under way goes on.
        eff_stage_fade_set(eff_stage_fade_level, eff_mix(from, to, (age + 1) * PSX_ONE / 5));
    });
}

}  // namespace

void eff_summon08_start(const Cast& cast) {
    const Show show(PLAN, cast);
    // The show is copied into the closure, as this function returns long before the last cue.
    show.direct([=](Frame frame) {
        if (frame.at(0)) {
            eff_stage_fade(2560, 5, {64, 64, 0});
            eff_flash_fade_start(7);
        }
        // The bolts writhe for 45 frames and then close the cage themselves, which takes 30 more:
        // 5 + 45 + 30 = 80, the cue for freeze_and_burst.
        if (frame.at(5)) strike_bolts(show);
        if (frame.at(12)) eff_flash_fade_back(10);
        if (frame.during(15, 76, 2)) flash_on_the_screen();
        if (frame.at(65)) turn_stage_colour({0, 48, 128});
        // This runs for 40 frames, 20 whole and 20 bursting, so it ends at 120, where the shards
        // are drawn in.
        if (frame.at(80)) freeze_and_burst(show);
        if (frame.during(90, 94)) shoot_lines(show);
        if (frame.at(95)) glow_in_the_shell(show);
        if (frame.at(120)) {
            turn_stage_colour({128, 0, 0});
            draw_shards_in(show);
        }
        if (frame.at(135)) light_fire_ring(show);
        if (frame.at(165)) {
            turn_stage_colour({});
            // The tenth comet leaves 9 frames after the first and hops for 36, so the last lands
            // about frame 210, shortly before the blast at 215.
            send_comets(show);
            eff_event_post({EFF_EVENT_LOADER_POLL});
        }
        if (frame.at(215)) blast(show);
        if (frame.at(230)) eff_stage_fade(0, 10);
        // The floor's timeline reaches its final frame, 75, at 335, the last of the show's 336. It
        // puts the enemies back there, so a later cue would need a longer run in PLAN.
        if (frame.at(260)) heave_the_floor(show);
        if (frame.at(268)) eff_shake({.runs = 30, .amplitude = {{20, 120}, {30, 0}}});
    });
}
