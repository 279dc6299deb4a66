// Lightning cuts out the floor under the enemies and lifts it through the clouds. Up there a drake comes down to it,
// gathers its power and breathes. The floor flies apart, and what is left falls back to the ground.
#include "effects/kit/shake.h"
#include "effects/summons/lifted_floor/scenes.h"
#include "engine/log.h"

EffectFiles lifted_floor_files("SUMMON/VESKAR2",
                               {glow_model("BRESS_1.RSD", 200).two_sided(),
                                glow_model("FLASH_1.RSD", 200).two_sided(),
                                glow_model("FLASH_2.RSD", 200).two_sided(),
                                glow_model("LINE_1.RSD", 500).two_sided(),
                                glow_model("MASK.RSD", 220).two_sided(),
                                solid_model("ROCK_1.RSD", 200),
                                glow_model("ROCK_1.RSD", 200),
                                solid_model("ROCK_2.RSD", 200),
                                glow_model("ROCK_2.RSD", 25),  // this kind shrinks to an eighth as it fades
                                solid_model("ROCK_3.RSD", 200),
                                glow_model("ROCK_3.RSD", 200),
                                solid_model("SKY_A.RSD", 500),
                                glow_model("SKY_A.RSD", 500),
                                solid_model("SKY_B.RSD", 500),
                                glow_model("SKY_C.RSD", 500).two_sided(),
                                glow_model("SONIC_1.RSD", 200),
                                dark_sprites("VESK2_1.TIM", "ELEC_1.SPT"),
                                sprites("VESK2_00.TIM", "TAMA1.SPT"),
                                sheet_sprites(1, "SMOKE.SPT"),
                                solid_sprites("VESK2_N.TIM", "ELEC_1.SPT")},
                               {{648, 649, 650}, {651, 652, 653}, {654, 655, 656}, {657, 658, 659}});

namespace {

using namespace camera_tracks;
using namespace lifted_floor;

constexpr int ARRIVES = 207, RECOILS = 429, LEAVES = 518;
constexpr Xyz FIRST_MOUTH = {0, -1500, -7500};

// clang-format off
const CameraPath PATH = {
    /*   0 */ focus.wait_hidden(4), eye.wait_hidden(4),
    /*   4 */ focus.set({0, 1000, 0}), eye.set({-10000, -5000, -10000}), focus.wait(20), eye.wait(20),
    /*  24 */ focus.move(25, {0, -2000, 0}), eye.wait(25),
    /*  49 */ focus.set({0, 0, 0}), eye.set({-8000, -30000, -10000}), focus.wait(20), eye.wait(20),
    /*  69 */ focus.projection(96),  focus.set({0, -10000, 0}), eye.set({0, 0, 5000}), focus.move(100, {0, -15000, 0}), eye.wait(100),
    /* 169 */ focus.projection(256), focus.set({5000, 8000, 0}), focus.move(55, {1000, -1000, -2000}),
                                     eye.set({-3000, -3000, 3000}), eye.move(55, {-5000, -10000, -6000}),
    /* 224 */ focus.projection(512), focus.set({0, 2000, -30000}), focus.move(93, {0, 0, -5000}),
                                     eye.set({5000, -1000, 0}), eye.move(93, {-15000, -8000, 25000}),
    /* 317 */ focus.set(FIRST_MOUTH), eye.set({15000, 3500, 7500}),  focus.wait(70), eye.move(70, {2000, -1500, -6000}),
    /* 387 */ focus.set(FIRST_MOUTH), eye.set({2000, -1500, -6000}), focus.wait(42), eye.move(42, {-3000, -500, -4500}),
    /* 429 */ focus.move(50, {0, -500, 2500}), eye.move(50, {-4500, 200, 12500}),
    /* 479 */ focus.set({0, 1000, 0}),       eye.set({-30000, -2000, 10000}),  focus.wait(40), eye.wait(40),
    /* 519 */ focus.set({0, -20000, -3000}), eye.set({0, 0, 0}),               focus.wait(40), eye.wait(40),
    /* 559 */ focus.set({0, -1000, 0}),      eye.set({-13000, -8000, -15000}), focus.wait(20), eye.wait(20)};
// clang-format on

// Its recoil stops a frame short of its end.
Xyz creature_place(int frame) {
    constexpr Eased HEIGHT = {{ARRIVES, -10000}, {ARRIVES + 110, 1200, 992}};
    constexpr Eased DISTANCE = {{RECOILS, -10000}, {RECOILS + 15, -18000, 448}};
    return {0, HEIGHT(frame), DISTANCE(std::min(frame, RECOILS + 14))};
}

const ShowPlan PLAN = {.runs = 562,
                       .paths = {PATH},
                       .entrance = {ARRIVES, {0, -10000, -10000}},
                       .exit_frame = LEAVES,
                       .hit_frame = 561,
                       .sounds = {{5, 0, 388}, {170, 1, 520}, {388, 2}, {520, 3}}};

// Of all shows only this one tells the log how far it has got.
constexpr std::pair<int, const char*> PROGRESS_LINES[] = {
    {4, "begin scan ground"},
    {4, "finish scan ground"},
    {5, "begin thunder"},
    {5, "Effect_play3 group 0"},
    {5, "finished effect play"},
    {25, "Link ground, dust_manager, rock1_manager"},
    {70, "link cloud1, sky_mask"},
    {85, "link cloud2"},
    {100, "link line_light3_manager"},
    {150, "white out"},
    {170, "white-in, link cloudsea, backsky"},
    {170, "effect play3 group 1"},
    {170, "finished effect play 3"},
    {388, "linke ball_manager, circle, line_light1_manager"},
    {388, "effect_play3 group 2"},
    {388, "finished effect play3"},
    {430, "link breath"},
    {445, "rock2_manager"},
    {520, "link flash2, rock3_manager, line_light2_manager"},
    {520, "effect_play3 group 3"},
    {520, "finished effect_play3"},
    {540, "white-out"},
    {560, "white-in"},
    {561, "finish Orun Veskar"},
};

void direct_the_ascent(const Show& show, Frame frame, std::optional<GroundPicture>& floor) {
    if (frame.at(0, 160)) eff_stage_fade_level = 0;
    if (frame.at(4)) floor.emplace(show.world({}), FLOOR_RADIUS);
    if (frame.at(5, 70)) eff_event_post({EFF_EVENT_LOADER_POLL});
    if (frame.at(5)) {
        strike_the_rim(show);
        eff_shake({.runs = 20, .amplitude = 50, .what = Shaken::ViewDown});
    }
    if (frame.at(10)) eff_stage_fade(2048, 25, {});
    if (frame.at(24)) {
        lift_enemies(show);
        for (int row : RowsOf{show.cast.targets}) show.held.actor(row, HOLD_FLAGS).flags.no_shadow = true;
    }
    if (frame.at(25)) {
        lift_floor(show, *floor);
        raise_dust(show);
        crumble(show);
        eff_shake({.runs = 45, .amplitude = 100, .what = Shaken::ViewDown});
    }
    if (frame.at(68)) show.held.hide_stage(STAGE_HIDE_SCENERY);
    if (frame.at(70)) draw_overcast(show);
    if (frame.at(85)) part_the_clouds(show);
    if (frame.at(100)) let_in_sunbeams(show);
    if (frame.at(150)) eff_flash_fade_start(10);
}

void direct_the_attack(const Show& show, Frame frame) {
    if (frame.at(170)) {
        eff_flash_fade_back(15);
        spread_cloud_sea(show);
        paint_the_sky(show);
    }
    if (frame.during(ARRIVES, LEAVES)) show.move_creature(creature_place(frame));
    if (frame.at(388)) gather_power(show, frame);
    if (frame.at(430)) breathe(show, frame);
    if (frame.at(445)) suck_up_rocks(show, frame);
    if (frame.at(520)) {
        flash_far_above(show);
        rain_rocks(show);
    }
    if (frame.at(540)) eff_flash_fade_start(10);
    if (frame.at(546)) show.held.hide(show.cast.targets);  // they fall on the eye, and so close they cover the white
    if (frame.at(559)) {
        show.held.show_stage(STAGE_HIDE_SCENERY);
        show.held.give_back(show.cast.targets, HOLD_FLAGS);
    }
    if (frame.at(560)) eff_flash_fade_back(10);
}

}  // namespace

Xyz lifted_floor::mouth_at(int frame) { return FIRST_MOUTH + creature_place(frame) - creature_place(RECOILS); }

void eff_summon11_start(const Cast& cast) {
    const Show show(PLAN, cast);
    show.direct([=, floor = std::optional<GroundPicture>()](Frame frame) mutable {
        for (const auto& [due, line] : PROGRESS_LINES)
            if (frame.at(due)) eng_log("[Orun] %s\n", line);
        direct_the_ascent(show, frame, floor);
        direct_the_attack(show, frame);
    });
}
