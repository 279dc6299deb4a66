// A core of fire falls and the ground ripples. Out of wings of flame a bird rises in a ring of pillars, spreads its
// wings under a rainbow, and rolls a tunnel of fire over the targets.
#include "arena/camera/view.h"
#include "effects/summons/fire_wings/scenes.h"
#include "effects/summons/shared/rippling_floor.h"

EffectFiles fire_wings_files("SUMMON/FIREWING",
                             {glow_model("fire_1.rsd", 200), glow_model("fire_2.rsd", 200),
                              glow_model("shine_1.rsd", 200), glow_model("rainbow.rsd", 200),
                              glow_model("flame1.rsd", 200), glow_model("flame2.rsd", 200),
                              sprites("tama_1.tim", "tama_1.spt"), sprites("kira_1.tim", "kira_1.spt"),
                              sprites("tama_2.tim", "tama_2.spt")},
                             {{497, 498, 499}, {500, 501, 502}, {503, 504, 505}});

namespace {

using namespace camera_tracks;
using namespace fire_wings;

// The two paths differ only in the eye's z on its way back from the falling core.
CameraPath path(int first_z, int second_z, int third_z) {
    // clang-format off
    return {focus.set({0, -2500, 0}),          eye.set({-1500, -2000, first_z}), focus.wait(14), eye.wait(14),
            focus.move(15, {0, 0, 0}),         eye.wait(15),
            focus.wait(25),                    eye.move(25, {-3000, -500, second_z}),
            focus.wait(20),                    eye.move(20, {-5000, -1000, third_z}),
            focus.move(45, {0, -3000, 0}),     eye.move_relative(45, {0, -2000, 7000}),
            focus.wait(30),                    eye.wait(30),
            focus.ease(5, 767, {0, -1500, 0}), eye.ease(5, 767, {0, 0, 15000}),
            focus.wait(15),                    eye.wait(15),
            focus.move(45, {0, -5000, 0}),     eye.move(45, {0, 0, 10000}),
            focus.set({-500, 0, 6000}),        eye.set({-8000, -7000, 10000}),   focus.wait(15), eye.wait(15)};
    // clang-format on
}

const ShowPlan PLAN = {.runs = 216,
                       .stand_off = 5000,
                       .turns_when_level = true,
                       .paths = {path(1500, 3000, 5000), path(0, -1000, -4000)},
                       .entrance = {74, {0, -1000, 0}},
                       .exit_frame = 213,
                       .hit_frame = 215,
                       .sounds = {{10, 0}, {55, 1}, {150, 2}}};

constexpr Ramp BIRD_HEIGHT = {{75, -1000}, {119, -2466}};

// Three raised rings run outwards, ever lower.
void ripple(RipplingFloor& floor, int age) {
    constexpr Ramp HEIGHT = {{0, -150}, {24, 0}};
    for (int ring = 0; ring <= RipplingFloor::RINGS; ring++) {
        const int behind_the_first = 2 * age - ring;
        floor.heights[ring] = Frame{behind_the_first}.during(0, 19, 8) ? HEIGHT(age) : 0;
    }
    floor.draw();
}

void draw_shine(const Show& show, int frame) {
    constexpr Ramp SIZE = {{75, 2048}, {135, 6144}};
    eff_draw_model({.model = files.model(SHINE), .light = Fade{fading_out(125, 10)(frame)}},
                   show.billboard({0, BIRD_HEIGHT(frame) - 300, 0}, SIZE(frame), 1000));
}

void follow_the_bird(const Show& show) {
    const Xyz root = btl_actor(SPECIAL_ROW).position;
    eff_camera_override(root + eff_rotate(show.matrix, {0, -800, 1500}), root + Xyz(0, 200, 0));
}

}  // namespace

void eff_summon10_start(const Cast& cast) {
    const Show show(PLAN, cast);
    show.direct([=, floor = RipplingFloor(show.world({}), 72)](Frame frame) mutable {
        if (frame.at(10)) drop_core(show);
        if (frame.during(30, 53)) ripple(floor, frame - 30);
        if (frame.at(55)) unfold_wings(show);
        if (frame.at(75)) {
            raise_flames(show);
            raise_pillars(show);
        }
        if (frame.during(95, 109)) follow_the_bird(show);  // before it moves on from where it was drawn
        if (frame.during(75, 120)) show.move_creature({0, BIRD_HEIGHT(frame), 0});
        if (frame.during(75, 134)) draw_shine(show, frame);
        if (frame.at(120)) scatter_embers(show);
        if (frame.at(130)) show_rainbow(show);
        if (frame.at(150)) {
            spin_rays(show);
            roll_flame_chain(show);
            stream_ring_sparks(show);
        }
    });
}
