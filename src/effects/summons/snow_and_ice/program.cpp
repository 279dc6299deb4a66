// Snow falls, and the frost queen comes down in a shaft of light. The snow whirls round her hand; she throws it, and
// four blocks of ice grow over the targets and burst.
#include "effects/summons/snow_and_ice/scenes.h"

// The looks stand in the order of Entry in scenes.h, whose values pick them out: the four blocks
// are 0 to 3, STREAK is 4, SPOT 5, and so on up to SHARD_TEXTURE at 11. A look put in here needs
// its name at the same place there, or the ones after it are drawn in each other's stead.
EffectFiles snow_and_ice_files("SUMMON/SNOWICE",
                               {glow_model("ICE_1.RSD", 50), glow_model("ICE_2.RSD", 50), glow_model("ICE_3.RSD", 50),
                                glow_model("ISE_4.RSD", 50), glow_model("PARTIC_1.RSD", 200),
                                glow_model("SPOT_1.RSD", 200), glow_model("STOME_1.RSD", 200).two_sided(),
                                glow_model("STOME_2.RSD", 200).two_sided(), sprites("FROST_A.TIM", "KIRA_1.SPT"),
                                sprites("FROST_B.TIM", "SMOKE_1.SPT"), sprites("FROST_A.TIM", "SNOW_1.SPT"),
                                packet_picture("WATER1.TIM").for_triangles()},
                               {{612, 613, 614}, {615, 616}, {617, 618, 619}, {620, 621, 622}});

namespace {

using namespace camera_tracks;
using namespace snow_and_ice;

// clang-format off
const CameraPath PATH_A = {
    focus.wait_hidden(4), eye.wait_hidden(4),
    focus.set({0, -2000, 2000}), eye.set({0, -1500, 10000}),     focus.wait(30), eye.wait(30),
    focus.set({0, -4000, 0}),    eye.set({0, -3000, 8000}),
    focus.move(45, {0, -3800, 0}), eye.move_relative(45, {-1000, -4150, 600}),   focus.wait(5), eye.wait(5),
    focus.set({0, -3000, 0}),    eye.set({0, -6000, 2000}),      focus.wait(25), eye.move(25, {1000, -4000, 2000}),
    focus.set({0, -3000, 0}),    eye.set({1000, -4000, 2000}),   focus.wait(60), eye.move_relative(60, {-8000, -2000, 5000}),
    focus.set({0, -1800, 0}),    eye.set({0, -4000, 5000}),      focus.wait(30), eye.move(30, {0, -2000, 20000}),
    focus.set({0, 0, 5000}),     eye.set({-3000, -5000, -5000}), focus.wait(35), eye.move(35, {-3000, -12000, -12000}),
    focus.wait(20), eye.wait(20)};

// In both tracks the waits and moves add up to 4 + 30 + 50 + 25 + 60 + 30 + 35 + 20 = 254 frames,
// as they do in PATH_A, and both paths change their view at 34, 84, 109, 169, 199 and 234. So one
// set of frame numbers in the director suits either path.
const CameraPath PATH_B = {
    focus.wait_hidden(4), eye.wait_hidden(4),
    focus.set({0, -2000, 1000}), eye.set({-12000, -1000, 0}),     focus.wait(30), eye.move(30, {-8000, -1000, -1000}),
    focus.set({0, -2000, 1000}), eye.set({-8000, -1000, -1000}),
    focus.move(50, {0, -3800, 0}), eye.move_relative(50, {-2000, -3000, -2500}),
    focus.set({0, -3800, 0}),    eye.set({-2000, -3000, -2500}),  focus.move(25, {0, -3000, 0}), eye.move(25, {0, -4000, 2000}),
    focus.set({0, -3000, 0}),    eye.set({0, -4000, 2000}),       focus.wait(60), eye.move_relative(60, {6000, -2000, 8000}),
    focus.set({0, -1800, 0}),    eye.set({0, -2000, 4000}),       focus.move(30, {0, -800, 0}), eye.move(30, {0, -500, 20000}),
    focus.set({0, -500, 5000}),  eye.set({-10000, -5000, -3000}), focus.wait(35), eye.wait(35),
    focus.wait(20), eye.wait(20)};
// clang-format on

constexpr Ramp HEIGHT = {{34, -3000}, {108, -1027}};

// She enters at HEIGHT(34), where her descent begins, so the first move in that same frame makes
// no jump. The hit at 235 comes about ten frames after the blocks burst, while their shards still
// fly.
const ShowPlan PLAN = {.runs = 256,
                       .stand_off = 5000,
                       .paths = {PATH_A, PATH_B},
                       .entrance = {.frame = 34, .at = {0, HEIGHT(34), 0}, .scale = 6144},
                       .exit_frame = 198,
                       .hit_frame = 235,
                       .sounds = {{5, 0, 170}, {85, 1, 200}, {170, 2}, {200, 3}}};

// A fade of 4096 hides it and 0 shows it in full. Started at frame 5, it is at its brightest from
// about 35, just after she enters, until 85, and has gone by 105, shortly before she comes to rest
// at 108.
Prop shaft_of_light(const Show& show) {
    return {.look = files.model(SPOT),
            .life = 100,
            .scale = 12288,
            .fade = {{0, 4096}, {30, 0}, {80, 0}, {100, 4096}},
            .facing = Facing::Eye,
            .push = 500,
            .in = show.in};
}

}  // namespace

void eff_summon01_start(const Cast& cast) {
    const Show show(PLAN, cast);
    show.direct([=](Frame frame) {
        // Half of the full 4096, reached as the snow sets in at frame 5.
        if (frame.at(0)) eff_stage_fade(2048, 5, {});
        if (frame.at(5)) {
            let_it_snow(show);
            eff_task_add(shaft_of_light(show));
        }
        if (frame.during(34, 108)) show.move_creature({0, HEIGHT(frame), 0});
        if (frame.at(120)) gather_at_the_hand(show);
        // The snow's age is 165 here, its WHIRL_ENDS, so the motes are let go as she throws. Move
        // one and the other must follow.
        if (frame.at(170)) throw_streaks(show);
        // The blocks stand for 25 frames and their shards last 30 more, which fills the time up to
        // 255, the last of the 256 frames.
        if (frame.at(200)) {
            grow_ice_blocks(show);
            raise_smoke(show);
        }
        if (frame.at(255)) eff_stage_fade(0, 4);
    });
}
