// The stage takes all colours in turn, and out of swirling winds looks a glutton. It blows up a whirlwind and turns the
// world over, so that rocks fall into the sky, and with them every target that has been caught.
#include "arena/action.h"
#include "effects/summons/glutton_whirlwind/scenes.h"

namespace {

using namespace camera_tracks;
using namespace glutton_whirlwind;

std::vector<FolderEntry> entries() {
    constexpr const char* PUFFS[PUFF_FRAMES][2] = {
        {"SMOKE_1.TIM", "SMOKE_1.SPT"},   {"SMOKE_2.TIM", "SMOKE_2.SPT"},   {"SMOKE_3.TIM", "SMOKE_3.SPT"},
        {"SMOKE_4.TIM", "SMOKE_4.SPT"},   {"SMOKE_5.TIM", "SMOKE_5.SPT"},   {"SMOKE_6.TIM", "SMOKE_6.SPT"},
        {"SMOKE_7.TIM", "SMOKE_7.SPT"},   {"SMOKE_8.TIM", "SMOKE_8.SPT"},   {"SMOKE_9.TIM", "SMOKE_9.SPT"},
        {"SMOKE_10.TIM", "SMOKE_10.SPT"}, {"SMOKE_11.TIM", "SMOKE_11.SPT"}, {"SMOKE_12.TIM", "SMOKE_12.SPT"},
        {"SMOKE_13.TIM", "SMOKE_13.SPT"}, {"SMOKE_14.TIM", "SMOKE_14.SPT"}, {"SMOKE_15.TIM", "SMOKE_15.SPT"},
        {"SMOKE_16.TIM", "SMOKE_16.SPT"}};
    std::vector<FolderEntry> all = {glow_model("EYE_1.RSD", 200), mixed_model("SKY_1.RSD", 200).two_sided(),
                                    glow_model("WIND_1.RSD", 200).two_sided(),
                                    glow_model("WIND_2.RSD", 200).two_sided()};
    for (const auto& [picture, table] : PUFFS) all.push_back(sprites(picture, table).darkened());
    all.insert(all.end(), {sprites("SMOKE_A.TIM", "SMOKE_A.SPT").darkened(), packet_picture("FUNNEL_1.TIM"),
                           packet_picture("FUNNEL_2.TIM")});
    return all;
}

constexpr int LAST_SHOT = 1;  // the variable that says how long it is

// clang-format off
const CameraPath PATH = {
    /*   0 */ focus.set({0, 0, 0}),          eye.set({5000, -4000, 5000}),    focus.wait(4), eye.wait(4),
    /*   4 */ focus.move(70, {0, -2000, 2500}), eye.move_relative(70, {3000, -15000, 15000}),
    /*  74 */ focus.set({0, -4000, 0}),      eye.set({0, -4000, 7000}),       focus.wait(15), eye.wait(15),
    /*  89 */ focus.wait(30), eye.wait(5), eye.ease(25, 4, {0, -4000, 17000}),
    /* 119 */ focus.set({0, -4000, 2000}),   eye.set({-15000, -3000, 10000}), focus.move(35, {0, -3000, 2000}), eye.move(35, {-15000, -500, 10000}),
    /* 154 */ focus.move(15, {0, -500, 7000}), eye.wait(15),
    /* 169 */ focus.move(50, {0, -3000, 7000}), eye.move_relative(50, {-10000, -5000, 25000}),
    /* 219 */ focus.set({0, -4000, 0}),      eye.set({-8000, -5000, 8000}),   focus.move(30, {0, -3000, 1500}), eye.move(30, {-8500, -6000, 10000}),
    /* 249 */ focus.wait(35), eye.wait(35),
    /* 284 */ focus.set({0, -10000, 7000}),  eye.set({-30000, -10000, 7000}), focus.wait(25), eye.wait(25),
    /* 309 */ focus.set({0, 0, 7000}),       eye.set({-20000, -5000, 7000}),  focus.wait(20), eye.wait(20),
    /* 329 */ focus.move(25, {0, -20000, 7000}),     eye.move(25, {-10000, -15000, 7000}),
    /* 354 */ focus.move(50, {-3000, -20000, 7000}), eye.move(50, {-10000, 0, 2000}),
    /* 404 */ focus.set({0, 0, 7000}),       eye.set({-10000, -5000, 2000}),  focus.wait(variable(LAST_SHOT)), eye.wait(variable(LAST_SHOT))};
// clang-format on

const ShowPlan PLAN = {.runs = 406,
                       .stand_off = TARGETS.z,
                       .paths = {PATH},
                       .camera = {.ease = eff_camscript_ease_counted},
                       .entrance = {74, {0, -20000, 0}},
                       .exit_frame = 308,
                       .sounds = {{5, 0, 280}, {120, 1, 310}, {280, 2}, {310, 3}}};

void colour_the_stage(int frame) {
    constexpr Rgb COLOURS[] = {{144, 144, 0}, {176, 176, 176}, {64, 144, 64},
                               {64, 64, 64},  {0, 144, 144},   {160, 0, 160}};
    constexpr int COUNT = std::size(COLOURS), FRAMES_TO_A_COLOUR = 16;
    const int first = frame / FRAMES_TO_A_COLOUR, share = frame % FRAMES_TO_A_COLOUR * PSX_ONE / FRAMES_TO_A_COLOUR;
    eff_stage_fade_set(eff_stage_fade_level, eff_mix(COLOURS[first % COUNT], COLOURS[(first + 1) % COUNT], share));
}

// It is there at once, and takes shape behind its eyes.
void condense_creature(const Show& show, int age) {
    show.move_creature({0, -3000, 0});
    show.creature().scale = 3072;
    show.fade_creature(Ramp{{5, 4096}, {15, 0}}(std::min(age, 14)));
    show.creature().flags.blended = age < 15;
}

}  // namespace

EffectFiles glutton_whirlwind_files("SUMMON/GLUTTON", entries(),
                                    {{538, 539, 540}, {541, 542, 543}, {544, 545, 546}, {547, 548, 549}});

void eff_summon13_start(const Cast& cast) {
    const Show show(PLAN, cast);
    const RowMask caught = cast.targets & btl_connected_mask, left_standing = cast.targets & ~caught;
    show.camera->options.variables[LAST_SHOT] = left_standing ? 15 : 0;
    show.held.actors(cast.targets, HOLD_PLACE);

    show.direct([=, soil = SharedSoil(), fallers = Fallers(300)](Frame frame) mutable {
        if (frame.at(0)) eff_stage_fade(4096, 5);
        if (frame.during(0, 404)) colour_the_stage(frame);
        if (frame.at(5)) stir_the_air(show);
        if (frame.at(75)) open_eyes(show);
        if (frame.during(75, 89)) condense_creature(show, frame - 74);
        if (frame.at(154)) soil = std::make_shared<const Soil>(show.world(TARGETS), 5000, eff_three_stones());
        if (frame.at(155)) blow_puffs(show);
        if (frame.at(170)) {
            raise_funnel(show);
            tear_out_rocks(show, soil);
        }
        if (frame.at(280)) eff_flash_fade_start(4);
        if (frame.at(284)) {
            eff_flash_fade_back(4);
            turn_the_view(show);
        }
        if (frame.at(285)) spread_ceiling(show);
        if (frame.at(310)) {
            drop_rocks(show, soil, fallers);
            whiten_backdrop(show);
        }
        if (frame.at(320)) eff_fan_out(caught, 2, [=](int row) { drop_target(show, row, fallers); });
        if (frame.at(380)) eff_flash_fade_start(15);
        if (frame.at(404)) {
            show.held.give_back(cast.targets);
            show.held.show_stage(STAGE_HIDE_BACKDROP);
            eff_stage_fade_level = 0;
        }
        if (frame.at(405)) {
            eff_stage_fade_set(0, {});
            eff_flash_fade_back(5);
            eff_hit_all(left_standing);
        }
    });
}
