// A rider stands on a crag before the moon, leaps down and charges three times. Then the camera goes from target to
// target: those that he has hit fall into halves, and the others get their result. He rides off.
#include "effects/summons/sword_rider/scenes.h"

EffectFiles sword_rider_files("SUMMON/TOLVEK2",
                              {mixed_model("IWA.RSD", 200), sprites("SKY_2.TIM", "SKY_2.SPT"),
                               sprites("VELT_1.TIM", "VELT_1.SPT"), sprites("KIRI_2.TIM", "KIRI_2.SPT"),
                               sheet_sprites(1, "SMOKE.SPT")},
                              {{569, 570, 571}, {572, 573, 574}, {583, 584, 585}, {419}, {586, 587, 588}});

namespace {

using namespace camera_tracks;
using namespace sword_rider;

constexpr int ENTERS = 84, SEEN_CLOSE = 144, VISITS_BEGIN = 259, RIDE_OFF_FRAMES = 15;
constexpr int VISIT_TIME = 1;  // the camera path's variable that says how long all visits take
constexpr Xyz ON_THE_CRAG = {0, -900, -2000};

// clang-format off
const CameraPath PATH = {
    focus.wait_hidden(9),            eye.wait_hidden(9),
    focus.set({2400, -1752, -5000}), eye.set({2400, -1752, -904}),
    focus.move(75, {0, -1752, -5000}),                              eye.move(75, {0, -1752, -904}),
    focus.move(40, {0, -1500, -5000}),                              eye.move(40, {0, 600, 3192}),
    focus.wait(20),                  eye.wait(20),
    focus.attach(SPECIAL_ROW),       eye.attach(SPECIAL_ROW),
    focus.set({0, -1000, 0}),        eye.set({0, 0, 5000}),         focus.wait(25), eye.wait(25),
    focus.wait(35),                  eye.move_relative(17, {-7000, 3000, 3000}), eye.move_relative(18, {-10000, -3000, 0}),
    focus.detach(),                  eye.detach(),
    focus.set({0, -2000, 2000}),     eye.set({3000, -3500, -1500}), focus.wait(25), eye.wait(25),
    focus.set({0, -2000, 3000}),     eye.set({1000, -7000, -4000}), focus.wait(15), eye.wait(15),
    focus.set({0, -2000, 3000}),     eye.set({0, 0, 9000}),         focus.wait(15), eye.wait(15),
    focus.wait_hidden(variable(VISIT_TIME)),                        eye.wait_hidden(variable(VISIT_TIME)),
    focus.attach(SPECIAL_ROW),
    focus.set({0, -1000, 0}),        eye.set({-500, -2000, -5000}), focus.wait(15), eye.wait(15)};
// clang-format on

// The slashes' list stays loaded to the end, since a release would cut off the third as it begins.
ShowPlan plan_for(int visit_time) {
    const int rides_off = VISITS_BEGIN + visit_time;
    return {.runs = rides_off + RIDE_OFF_FRAMES + 1,
            .stand_off = 5000,
            .turns_when_level = true,
            .keeps_rain = true,
            .paths = {PATH},
            .camera = {.ease = eff_camscript_ease_counted, .variables = {0, visit_time}},
            .entrance = {.frame = ENTERS, .at = {0, -30000, 0}, .scale = 512},
            .exit_frame = rides_off + RIDE_OFF_FRAMES - 1,
            .sounds = {{10, 0, 215}, {145, 1, 230}, {215, 2}, {230, 2}, {245, 2}, {rides_off, 4}}};
}

// Up to the visits. On the crag he is small and black, as if far away.
Xyz place_in(Frame frame) {
    constexpr Xyz STRIDE = {0, 15, 300};
    if (frame < SEEN_CLOSE) return ON_THE_CRAG;
    if (frame < 204) {
        const int steps = std::max(frame - 168, 0);
        return {0, growing(-5000, -150, 5)(steps), -4500 + 100 * steps};
    }
    if (frame < 229) return Xyz(0, -300, -3000) + STRIDE * std::min(frame - 203, 19);
    return Xyz(0, -150, 0) + STRIDE * std::min((frame - 229) % 15 + 1, 9);
}

// The path runs before he is moved, and so looks at where he was. That won't do in the frame in which he leaps away.
void look_after_leap(const Show& show, Xyz place, std::optional<Xyz> eye = {}) {
    if (eye) eye = show.world(place + *eye);
    eff_camera_override(eye, show.world(place + Xyz(0, -1000, 0)));
}

void ride_in(const Show& show, Frame frame) {
    BattleActor& rider = Show::creature();
    show.move_creature(place_in(frame));
    if (frame.at(ENTERS)) rider.fade_level = PSX_ONE;
    if (frame.at(SEEN_CLOSE)) {
        rider.fade_level = 0;
        rider.scale = PSX_ONE;
        look_after_leap(show, place_in(frame), Xyz(0, 0, 5000));
    }
    if (frame > ENTERS + 1) draw_sword_glow(std::max(frame - SEEN_CLOSE, 0));
    if (frame.during(169, 183)) add_hoof_glints();
    if (frame.at(214, 229, 244)) slash();
}

// He comes down, bounds up again and fades.
void ride_off(const Show& show, Frame age) {
    constexpr int BOUNDS_AT = 8;
    const int height = age <= BOUNDS_AT ? Ramp{{0, -1600}, {7, -200}}(age) : growing(-200, -500, 50)(age - BOUNDS_AT);
    const Xyz at = {0, height, 500 * (age + 1)};
    show.move_creature(at);
    if (age >= BOUNDS_AT) Show::fade_creature(fading_out(BOUNDS_AT, 7)(age));
    if (age == 0) return look_after_leap(show, at - Xyz(0, 200, 500));  // as far behind him as from then on
    draw_sword_glow(VISITS_BEGIN - 1 - SEEN_CLOSE);  // its pulse has stood still since the visits began
    eff_draw_model({SHADOW_MODEL}, {.at = {0, -10, at.z - 1000}, .scale = {4096, 4096, 8192}, .in = show.in});
}

// At each slash the targets stand still before a blank stage.
void freeze(const Show& show) {
    eff_stage_fade_set(4096, 128);
    show.held.freeze(show.cast.targets);
}

void thaw(const Show& show) {
    eff_stage_fade_set(2048, {});
    show.held.give_back(show.cast.targets, HOLD_PACE);
}

}  // namespace

void eff_summon05_start(const Cast& cast) {
    const int visit_time = VISIT_FRAMES * eff_mask_count(cast.targets), rides_off = VISITS_BEGIN + visit_time;
    const Show show(plan_for(visit_time), cast);
    show.direct([=](Frame frame) {
        if (frame.at(0)) eff_stage_fade(4096, 10, {});
        if (frame.at(9)) show.held.hide_stage(STAGE_HIDE_SCENERY | STAGE_HIDE_RAIN);
        if (frame.at(10)) show_night_sky(show);
        if (frame.at(85)) show_crag(show);
        if (frame.at(170)) {
            show.held.show_stage(STAGE_HIDE_SCENERY | STAGE_HIDE_RAIN);
            eff_stage_fade(0, 35);
        }
        if (frame < VISITS_BEGIN) ride_in(show, frame);
        if (frame.at(223, 238, 253)) freeze(show);
        if (frame.at(229, 244, VISITS_BEGIN)) thaw(show);

        if (frame.at(VISITS_BEGIN, rides_off)) Show::suspend_creature(frame < rides_off);
        if (frame.at(VISITS_BEGIN)) visit_targets(show);
        if (frame.at(std::max(rides_off - 1, VISITS_BEGIN))) eff_stage_fade_set(0, {});
        if (frame.during(rides_off, rides_off + RIDE_OFF_FRAMES - 1)) ride_off(show, {frame - rides_off});
    });
}
