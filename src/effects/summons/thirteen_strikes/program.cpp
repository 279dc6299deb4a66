// The floor gives way, and the targets fall through a tube of light into the void. Thirteen champions strike them, one
// after the other and each before a backdrop of its own. Then the void breaks like a shell.
#include "arena/action.h"
#include "effects/kit/shake.h"
#include "effects/summon.h"
#include "effects/summons/thirteen_strikes/strike.h"

// clang-format off
EffectFiles thirteen_strikes_files("SUMMON/PALDENS",
    {glow_model("BEAM_1.RSD", 200).two_sided(), glow_model("CIRCLE_1.RSD", 200).two_sided(),
     glow_model("CYLINDER.RSD", 200),           glow_model("EXP_1.RSD", 200),
     glow_model("HIT1.RSD", 200).two_sided(),   glow_model("HIT2.RSD", 200).two_sided(),
     glow_model("HIT3.RSD", 200).two_sided(),   solid_model("ICE_1.RSD", 200), glow_model("ICE_1.RSD", 200),
     solid_model("VRM_A.RSD", 200),             glow_model("RING1.RSD", 200),  glow_model("SENKOU.RSD", 200),
     glow_model("SPHERE_1.RSD", 200),           glow_model("SPHERE_3.RSD", 200),
     glow_model("TUBE_1.RSD", 200).two_sided(),
     sprites("BOMB_A.TIM", "BOMB_A.SPT"),       sprites("HIT_1.TIM", "HIT_1.SPT"), packet_picture("BG_1.TIM")},
    {{689}, {692}, {694}, {696}, {698}, {700}, {702}, {724}, {706}, {708}, {710}, {712}, {714}, {716}, {719}, {728}});
// clang-format on

namespace {

using namespace camera_tracks;
using namespace thirteen_strikes;

constexpr int FLOOR_SINKS = 15, LAST_FRAME = 1130;

// The camera runs after the strikes, so it is not the plan's.
// clang-format off
const ShowPlan PLAN = {
    .runs = LAST_FRAME + 1,
    .sounds = {{15, 0, 169},  {105, 1, 228},  {189, 2, 272},  {233, 3, 336},   {307, 4, 387}, {336, 5, 429},
               {387, 6, 493}, {429, 7, 536},  {503, 8, 652},  {536, 9, 718},   {667, 10, 779}, {738, 11, 850},
               {809, 12, 895}, {850, 13, 1080}, {900, 14},    {1080, 15}}};
// clang-format on

CameraPath hold(int frames) { return {focus.wait(frames), eye.wait(frames)}; }

// To the view that a strike is staged for, where it stays a while.
CameraPath swing_to(int strike, int frames, int stay) {
    const StrikeView& view = strike_plan(strike).view;
    return {focus.move(frames, view.focus), eye.move_relative(frames, view.eye), focus.wait(stay), eye.wait(stay)};
}

// Beside a figure's chest.
CameraPath ride_with(int strike, int frames, Xyz at, Xyz from) {
    return {focus.attach(strike, CHEST), eye.attach(strike, CHEST), focus.set(at),  eye.set(from),
            focus.wait(frames),          eye.wait(frames),          focus.detach(), eye.detach()};
}

// clang-format off
CameraPath path() {
    return eff_path_joined({
        {focus.wait_hidden(4), eye.wait_hidden(4), focus.set({0, 0, 0}), eye.set({-10000, -5000, -5000})}, hold(50),
        {focus.projection(256), focus.set({0, 0, 0}), eye.set({0, -20000, -1000}),
         focus.ease(30, -511, {0, 5000, 0}), eye.ease(30, -511, {0, 0, -250}),
         focus.projection(512), focus.set({0, 5000, 0}), eye.set({0, 5000, 10000})},
        /*  84 */ swing_to(1, 25, 66), swing_to(2, 20, 33), swing_to(3, 20, 34), swing_to(4, 16, 36), swing_to(5, 14, 17),
        /* 365 */ {focus.wait(6), eye.arc(6, 0, 1024, {-4000, 0, 12000})}, hold(10),
        /* 381 */ swing_to(6, 10, 35), swing_to(7, 18, 44), swing_to(8, 14, 34), swing_to(9, 20, 25),
        /* 581 */ ride_with(9, 30, {0, 700, 0}, {-5000, 700, 0}), swing_to(9, 14, 25), swing_to(10, 12, 18),
        /* 680 */ ride_with(10, 10, {0, 0, 0}, {5000, 0, 0}),
        /* 690 */ {focus.ease(37, 767, {0, 0, 1000}), eye.ease(37, 767, {0, -15000, 3000}),
                   focus.move(20, {0, 0, 0}), eye.move_relative(20, {0, -600, 10500}),
                   focus.wait(5), eye.move(5, strike_plan(11).view.eye)}, hold(32), swing_to(12, 16, 14),
        /* 814 */ ride_with(12, 10, {0, 0, 0}, {5000, 0, 0}), swing_to(12, 8, 17),
        /* 849 */ {focus.move(45, {0, 0, 0}), eye.move(45, {0, 1500, 14000}),
                   focus.move(45, {0, -2000, -2000}), eye.move_relative(45, {0, -1000, 9000})}, hold(5),
        /* 944 */ {focus.attach(13), eye.attach(13), focus.set({0, -2200, 0}), eye.set({0, -2200, 1000}),
                   focus.wait(16), eye.move(16, {0, -2200, 5000}), focus.detach(), eye.detach(),
                   focus.ease(54, 767, {0, -2500, -5000}), eye.ease(54, 767, {0, 4000, 15000})}, hold(25),
        {focus.ease(30, 736, {0, -2500, 0}), eye.wait(30)}, hold(45)});
}
// clang-format on

// One hit on several targets: a run of the target list in which the rows go up. Answers where the next begins.
int post_hit_group(int index) {
    while (eff_hit_listed(index++))
        if (index == std::ssize(btl_hit_results) || btl_hit_results[index].row <= btl_hit_results[index - 1].row) break;
    return index;
}

void run_strikes(std::vector<Strike>& strikes, Frame frame, int& next_hit) {
    for (Strike& strike : strikes) {
        const int age = frame - strike.plan().start;
        strike.run({age});
        if (age == strike.plan().hit) next_hit = post_hit_group(next_hit);
    }
}

}  // namespace

void eff_summon15_start(const Cast& cast) {
    const Show show(PLAN, cast);
    const RowMask fallers = eff_with_those_on_their_spots(cast.targets), bystanders = ENEMY_SIDE & ~fallers;
    const auto strikes = std::make_shared<std::vector<Strike>>();
    for (int number = 1; number <= STRIKE_COUNT; number++) strikes->emplace_back(show, number);
    const auto anchor = [=](int number, int bone) { return (*strikes)[number - 1].world_point(bone); };
    CameraPathRun camera = {path(), {.frame = show.matrix, .anchored = true, .anchor = anchor}};

    show.direct([=, fall = Fall(), next_hit = 0](Frame frame) mutable {
        if (frame.at(FLOOR_SINKS)) {
            sink_floor(show);
            show.held.hide_stage(STAGE_HIDE_GROUND_DEPTH);
            eff_shake({.runs = 40, .amplitude = {{10, 50}, {40, 0}}});
        }
        if (frame >= FLOOR_SINKS) fall.step(show, fallers, {frame - FLOOR_SINKS});
        if (frame.at(25)) raise_tube(show);
        if (frame.at(55)) eff_stage_fade(4096, 30, {});
        if (frame.at(84)) {
            show.held.hide_stage(STAGE_HIDE_SCENERY);
            show.held.hide(bystanders);
        }

        draw_backdrops(frame);
        if (frame.at(306, 661)) add_streaks(frame.at(306));
        run_strikes(*strikes, frame, next_hit);
        camera.run(frame);

        // The eye is still under the floor, on purpose: the shell bursts against the sky.
        if (frame.at(1040)) {
            eff_stage_fade_set(0, {});
            show.held.show_stage(STAGE_HIDE_SCENERY | STAGE_HIDE_GROUND_DEPTH);
            show.held.give_back(bystanders, HOLD_FLAGS);
            break_shell(show);
        }
        if (frame.at(LAST_FRAME)) eff_summon_return_start();
    });
}
