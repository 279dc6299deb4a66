// The view leaves the world behind and turns once round among the stars. A drake flies out of the sunrise, gathers
// light and fires it down. The clouds part over the field, and it goes up in a dome of fire.
#include "effects/kit/eased.h"
#include "effects/summons/ray_from_space/scenes.h"

namespace {

// Runs the longest of the shows here as a timetable over one fixed camera path. On each frame
// eff_summon14_start first lets Flight place the creature, up to its exit, and then starts the
// scenes due on that frame. Flight keeps its position from frame to frame, which is why the
// function is mutable. The cuts in PATH, the jumps in Flight and the starts of the scenes are
// separate lists of frame numbers that must agree, so a change to one calls for the others.
FolderEntry light(const char* name, int scale = 200) { return glow_model(name, scale).two_sided(); }

}  // namespace

// clang-format off
EffectFiles ray_from_space_files("SUMMON/VESKAR3",
    {sprites("LENS02.TIM", "LENS_1.SPT"), sprites("LENS01.TIM", "LENS_2.SPT"),
     sprites("LENS02.TIM", "LENS_3.SPT"), sprites("LENS02.TIM", "LENS_4.SPT"),
     solid_model("EARTH_1.RSD", 200), glow_model("EARTH_2.RSD", 200), light("SUN_1.RSD"), light("SUN_2.RSD"),
     light("BRESS_1.RSD"), light("BRESS_2.RSD"), light("BRESS_3.RSD"), light("BRESS_4.RSD"),
     light("BRESS_5.RSD"), light("BRESS_6.RSD"), light("BRESS_7.RSD"), light("BRESS_8.RSD"),
     light("TERA_1.RSD", 3000), glow_model("STER.RSD", 4000), glow_model("KIRA_1.RSD", 205), glow_model("K01.RSD", 50000),
     light("SONIC_2.RSD"), light("LINE_1.RSD"), light("TERA_2.RSD"),
     packet_picture("SKY_A.TIM").darkened(), packet_picture("SKY_B.TIM"), picture("BOMB_1.TIM"), packet_picture("NIVRA_2.TIM"),
     packet_picture("NEBULA_1.TIM"), packet_picture("NEBULA_2.TIM"), packet_picture("NEBULA_3.TIM"),
     packet_picture("EXP2.TIM").shaded()},
    {{674, 675, 676}, {677, 678, 679}, {680, 681, 682}, {683, 684, 685}, {686, 687, 688}});
// clang-format on

namespace {

using namespace camera_tracks;
using namespace ray_from_space;

// clang-format off
const CameraPath PATH = {
    /*   0 */ focus.projection(256), focus.set({0, 0, 0}), eye.set({-200, -2000, -200}),
              focus.wait(34),                               eye.ease(34, -736, {-3000, -30000, -3000}),
    /*  34 */ focus.projection(512), focus.set({0, 0, 0}), eye.set({-100, -2000, -50}),
              focus.wait(20),                               eye.ease(20, 640, {-1000, -30000, -500}),
    /*  54 */ eye.ease(90, -511, {-1250, -14500, -4750}),   focus.ease(90, -511, {-750, -2250, 0}),
    /* 144 */ eye.ease(90, 511, {-1500, -9000, -9000}),     focus.ease(90, 511, {-1500, -4500, 0}),
    /* 234 */ focus.wait(30),                               eye.wait(30),
    /* 264 */ eye.ease(80, 511, {0, -14800, -15000}),
              focus.attach(SPECIAL_ROW), focus.move(40, {0, 0, 0}), focus.wait(40), focus.detach(),
    /* 344 */ focus.set({-1600, -11750, -10500}), eye.set({-4800, 250, -8900}),    focus.wait(20), eye.wait(20),
    /* 364 */ focus.set({1600, -11750, -10500}),  eye.set({4800, 250, -8900}),     focus.wait(30), eye.wait(30),
    /* 394 */ focus.set({0, -10000, -10000}),     eye.set({0, -10000, -10000}),    focus.wait(45), eye.move(45, {0, -10000, -5000}),
    /* 439 */ focus.set({0, -13750, -9540}),      eye.set({-960, -13750, -7140}),  focus.wait(68), eye.wait(63),
    /* 502 */ eye.ease(10, -511, {-8000, -14150, -8740}),   focus.move(5, {-3200, -12950, -8740}),
    /* 512 */ focus.wait(17),                               eye.wait(17),
    /* 529 */ focus.set({0, 0, 0}),               eye.set({-2000, -16000, -18000}), focus.wait(55), eye.move(55, {-1000, -10000, -13000}),
    /* 584 */ focus.set({0, -20000, -400}),       eye.set({0, -16000, -300}),      focus.wait(70), eye.wait(70),
    /* 654 */ focus.set({0, 0, 0}),               eye.set({-5000, -6000, -5000}),  focus.wait(10), eye.move(10, {-20000, -20000, -15000}),
    /* 664 */ focus.wait(90),                               eye.move(90, {-20000, -20000, -15000}),
    /* 754 */ focus.set({0, 0, 0}),               eye.set({-15000, -10000, -5000}), focus.wait(20), eye.wait(20)};
// clang-format on

constexpr Xyz FAR_AWAY = {-2240, -5000, 360};

// The third number of the first three sounds is the frame on which a later sound starts: 440, 595
// and 665.
const ShowPlan PLAN = {.runs = 756,
                       .paths = {PATH},
                       .camera = {.anchored = true},
                       .entrance = {.frame = 264, .at = FAR_AWAY, .turn = 0, .scale = 16},
                       .exit_frame = 563,
                       .hit_frame = 755,
                       .sounds = {{5, 0, 440}, {240, 1, 595}, {440, 2, 665}, {595, 3}, {665, 4}}};

// It flies up and turns about. Beside the world it is an eighth of the size that it has in the close views.
struct Flight {
    Xyz at = FAR_AWAY;

    void step(const Show& show, Frame frame) {
        constexpr Xyz VELOCITY = {40, -200, -360};
        constexpr Ramp GROWTH = {{264, 16}, {289, 512}}, TURN = {{304, 0}, {324, -HALF_TURN}};
        constexpr Eased SPEED = {{289, 4096}, {344, 0, 704}};
        BattleActor& creature = Show::creature();

        // Takes over at 16, the scale that the plan's entrance gives, so the size doesn't jump.
        if (frame.during(264, 289)) creature.scale = GROWTH(frame);
        if (frame.during(304, 324)) creature.rotation.y = int16_t(show.facing + TURN(frame));
        // The velocity turns with the body, so it keeps flying the way it faces: after the half
        // turn x and z are reversed, while the climb of -200 stays. The speed runs out at 344,
        // where the next shot sets a new place.
        if (frame.during(266, 343)) at += eff_turned(VELOCITY, {0, TURN(frame), 0}).scaled(SPEED(frame));
        if (frame.at(344)) at = {0, -9750, -10500};
        if (frame.at(529)) {
            at = {0, -10050, -10650};
            creature.rotation.x = 384;
        }
        // Frames 344 and 439 cut to close views, and 394 and 529 to far ones. Each cut must set
        // the size anew, because it stays until it is written again.
        if (frame.at(344, 439)) creature.scale = 4096;
        if (frame.at(394, 529)) creature.scale = 512;

        if (frame.at(394)) creature.tint = {255, 255, 255};
        // The angle gains 512 a frame, so the level swings between 0 and 1024 once in eight
        // frames.
        if (frame.during(394, 513)) creature.fade_level = 512 + eff_sin(512 * (frame - 394), 512);
        // The swing stops at frame 513 partway through a wave, at about 150, and that would
        // otherwise stay on the creature.
        if (frame.at(514)) creature.fade_level = 0;
        show.move_creature(at);
    }
};

void leave_the_field(const Show& show) {
    show.held.hide_stage(STAGE_HIDE_SCENERY);
    show.held.hide(ENEMY_SIDE);
    show.held.suspend(ENEMY_SIDE);
}

// Undoes leave_the_field, then starts the stage fade from 0, so that it runs to 4096 over the ten
// frames before the blast.
void return_to_the_field(const Show& show) {
    show.held.show_stage(STAGE_HIDE_SCENERY);
    show.held.give_back(ENEMY_SIDE);
    eff_stage_fade_set(0, {});
    eff_stage_fade(4096, 10);
}

}  // namespace

void eff_summon14_start(const Cast& cast) {
    const Show show(PLAN, cast);
    show.direct([=, flight = Flight()](Frame frame) mutable {
        // After the exit frame the creature must no longer be moved.
        if (frame <= PLAN.exit_frame) flight.step(show, frame);
        if (frame.at(5, 565, 585, 642)) eff_event_post({EFF_EVENT_LOADER_POLL});

        // The flash is full by about frame 30 and clears from 40, so the field is swapped for
        // space behind it.
        if (frame.at(5)) eff_flash_fade_start(25);
        if (frame.at(34)) leave_the_field(show);
        if (frame.at(35)) show_space(show);
        if (frame.at(40)) eff_flash_fade_back(15);
        if (frame.at(235)) raise_sun(show);
        if (frame.at(395)) gather_light(show);
        if (frame.at(440)) charge();
        if (frame.at(515)) fire(show);
        // Frame 30 of fire, when the ray reaches its full length.
        if (frame.at(545)) strike_the_air(show);
        if (frame.at(576)) eff_flash_fade_start(6);
        // The flash begun at 576 has had its six frames, and the 70 of fire are over, so the
        // change from space to sky is covered.
        if (frame.at(585)) {
            eff_flash_fade_back(6);
            part_clouds();
        }
        if (frame.at(610)) close_in();
        if (frame.at(655)) return_to_the_field(show);
        // The scenery goes once the fade of return_to_the_field has nearly run out, one frame
        // before the ray lands.
        if (frame.at(664)) show.held.hide_stage(STAGE_HIDE_SCENERY);
        if (frame.at(665)) strike_the_ground(show);
        if (frame.at(666)) explode(show);
        if (frame.at(725)) eff_flash_fade_start(15);
        // The last frame of the 756: the stage fade is cleared while the flash still covers the
        // view.
        if (frame.at(755)) {
            eff_flash_fade_back(15);
            eff_stage_fade_set(0, {});
        }
    });
}
