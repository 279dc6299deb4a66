// The sky turns, and a drake comes down out of it in a whirl of wind. It draws in light, and breathes it on the
// targets.
#include "effects/kit/eased.h"
#include "effects/kit/shake.h"
#include "effects/summons/sky_breath/scenes.h"

// clang-format off
EffectFiles sky_breath_files("SUMMON/VESKAR",
    {sprites("FLASH_2.TIM", "FLASH_2.SPT"),
     glow_model("SKY_A.RSD", 200),   glow_model("WIND_1.RSD", 200),  glow_model("WIND_2.RSD", 200),
     glow_model("CIRCLE_1.RSD", 200), glow_model("BRESS_1.RSD", 200), glow_model("BRESS_2.RSD", 200),
     glow_model("RING_1.RSD", 200),  glow_model("EXP_1.RSD", 200),   glow_model("RING_2.RSD", 200),
     glow_model("LIGHT_1.RSD", 200),
     sprites("BOMB_1.TIM", "BOMB_1.SPT"),   sprites("BOMB_2.TIM", "BOMB_2.SPT"),   sprites("BOMB_3.TIM", "BOMB_3.SPT"),
     sprites("BOMB_4.TIM", "BOMB_4.SPT"),   sprites("BOMB_5.TIM", "BOMB_5.SPT"),   sprites("BOMB_6.TIM", "BOMB_6.SPT"),
     sprites("BOMB_7.TIM", "BOMB_7.SPT"),   sprites("BOMB_8.TIM", "BOMB_8.SPT"),   sprites("BOMB_9.TIM", "BOMB_9.SPT"),
     sprites("BOMB_10.TIM", "BOMB_10.SPT"), sprites("BOMB_11.TIM", "BOMB_11.SPT"), sprites("BOMB_12.TIM", "BOMB_12.SPT"),
     sprites("BOMB_13.TIM", "BOMB_13.SPT"), sprites("BOMB_14.TIM", "BOMB_14.SPT"), sprites("BOMB_15.TIM", "BOMB_15.SPT"),
     sprites("BOMB_16.TIM", "BOMB_16.SPT")},
    {{636, 637, 638}, {639, 640, 641}, {642, 643, 644}, {645, 646, 647}});
// clang-format on

namespace {

using namespace camera_tracks;
using namespace sky_breath;

// clang-format off
const CameraPath LOOKING_UP = {
    eye.set({-5000, -1000, 0}), focus.set({0, -1000, 0}), eye.move(9, {-5000, -2000, 0}), focus.move(9, {0, -5000, 0})};

const CameraPath PATH_A = eff_path_joined({LOOKING_UP, {
    eye.set({-7000, -16000, 0}),    focus.set({0, -19500, 0}),   eye.move(75, {-9000, -14000, 0}), focus.wait(75),
    eye.wait(10),                   focus.wait(10),
    focus.projection(256),          focus.set({0, -20000, -300}), eye.set({0, -5000, -200}),
    focus.move(45, {0, -5000, -400}),                             eye.move(45, {0, 0, -100}),
    focus.move(15, {0, -4500, 0}),                                eye.move_relative(15, {0, -6000, 5000}),
    focus.move(55, {0, -8800, 0}),                                eye.move_relative(55, {0, -9000, 2000}),
    focus.projection(512),          eye.set({2000, -15000, -2000}), focus.set({0, -2500, 5000}),
    eye.move_relative(35, {-3000, -8500, 2000}),                  focus.move(35, {0, -9000, 1500}),
    eye.set({-3000, -8500, 2000}),  focus.set({0, -9000, 1500}), eye.wait(50),                     focus.wait(50),
    eye.move(10, {-10000, -4000, 10000}),                         focus.move(10, {0, -3500, 6000}),
    eye.set({0, 1000, 14000}),      focus.set({0, -1800, 10000}), eye.wait(10),                    focus.wait(10),
    eye.set({-1000, -2000, -1000}), focus.set({0, 0, 10000}),    eye.move(15, {-11000, -10000, -5000}), focus.wait(15),
    eye.wait(30),                   focus.wait(30)}});

const CameraPath PATH_B = eff_path_joined({LOOKING_UP, {
    eye.set({9000, -15000, 0}),     focus.set({0, -19500, 0}),   eye.wait(75),                     focus.wait(75),
    eye.wait(10),                   focus.wait(10),
    focus.projection(256),          focus.set({0, -20000, 0}),   eye.set({0, -8000, 5000}),
    focus.move(50, {0, -4000, 1000}),                             eye.move(50, {-4000, -4000, 5000}),
    focus.move(10, {0, -4000, 1000}),                             eye.move_relative(10, {-3000, -3500, 4000}),
    focus.move(55, {0, -8800, 1000}),                             eye.move_relative(55, {-2000, -9000, 2300}),
    focus.projection(512),          eye.set({-4000, -6000, 15000}), focus.set({0, -7500, 5000}),
    eye.move(35, {4000, -6000, 15000}),                           focus.wait(35),
    eye.set({1500, -8500, 1500}),   focus.set({0, -8500, 1500}), eye.move(50, {3000, -8000, 5000}), focus.wait(50),
    eye.move(10, {4000, -4000, 10000}),                           focus.move(10, {0, -3500, 6000}),
    eye.set({4000, -4000, 10000}),  focus.set({0, -3500, 6000}),
    eye.move(10, {4500, -2000, -1000}),                           focus.move(10, {0, 0, 10000}),
    eye.set({4500, -2000, -1000}),  focus.set({0, 0, 10000}),    eye.move(15, {5000, -6000, -6000}), focus.wait(15),
    eye.wait(30),                   focus.wait(30)}});
// clang-format on

const ShowPlan PLAN = {.runs = 361,
                       .stand_off = 10000,
                       .paths = {PATH_A, PATH_B},
                       .entrance = {.frame = 84, .at = {0, START_HEIGHT, 0}, .scale = 3072},
                       .exit_frame = 313,
                       .hit_frame = 330,
                       .sounds = {{10, 0, 255}, {145, 1, 315}, {255, 2}, {315, 3}}};

constexpr Eased HEIGHT = {{84, START_HEIGHT}, {144, -4000, 640}, {209, -7000, -511}};

}  // namespace

void eff_summon07_start(const Cast& cast) {
    const Show show(PLAN, cast);
    show.direct([=](Frame frame) {
        if (frame.during(0, PLAN.exit_frame)) show.move_creature({0, HEIGHT(frame), 0});

        if (frame.at(0)) eff_stage_fade(4096, 5, {});
        if (frame.at(9)) show.held.hide_stage(STAGE_HIDE_SCENERY);
        if (frame.at(10)) {
            twinkle(show);
            turn_sky(show);
        }
        if (frame.at(85)) blow_wind(show);
        if (frame.at(155)) {
            show.held.show_stage(STAGE_HIDE_SCENERY);
            eff_stage_fade(2048, 55, {});
        }
        if (frame.at(250)) gather_rays(show);
        if (frame.at(255)) swell_glow(show);
        if (frame.at(285)) breathe(show);
        if (frame.at(315)) {
            scatter_bombs(show);
            eff_shake({.runs = 45, .amplitude = {{15, 100}, {45, 0}}});
        }
        if (frame.during(315, 323, 2)) add_blast(show);
        if (frame.at(360)) eff_stage_fade(0, 5);
    });
}
