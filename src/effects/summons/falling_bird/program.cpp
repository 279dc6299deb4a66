// A shadow spreads round the targets, and a huge round bird drops on them out of a black sky. Dust flies, and it fades.
#include "arena/camera/view.h"
#include "effects/kit/rocks.h"
#include "effects/summons/shared/flipbook.h"
#include "effects/summons/shared/plain_sky.h"
#include "effects/summons/shared/show.h"

// Drops a creature on the targets by a fixed timetable. The plan brings it in high up, a timeline
// lowers it step by step, and the shadow, ring, dust and shaking camera are timed to the frame in
// which it lands, 46. The director's lambda starts them all, and it also hides the stage for the
// part of the fall that is seen against black. The shadow and the creature start to fade together
// in frame 76.
enum { RING, FIRST_DUST };
// The ring has to stay entry 0 and the first dust picture entry 1, as the enum numbers them.
EffectFiles falling_bird_files("SUMMON/ZANDREL2", with_dust_entries({glow_model("RING_1.RSD", 200)}),
                               {{507, 508, 509}});

namespace {

using namespace camera_tracks;

EffectFiles& files = falling_bird_files;

// Together they cover the height of the entrance: 15 * 666 = 9990, which takes the creature from y
// = -10000 to -10, just above the ground. Change one and the other, or the entrance, has to
// follow.
constexpr int FALL_FRAMES = 15, FALL_STEP = 666;

// clang-format off
const CameraPath PATH = {
    focus.set({0, 0, 0}),      eye.set({-4000, -4000, -4000}),    eye.move(30, {-8000, -8000, -8000}), focus.wait(30),
    eye.wait(30),              focus.set({0, -10000, 0}),         eye.set({-5000, 0, -2500}),
    focus.move(12, {0, -8000, 0}),
    eye.wait(12),              focus.set({0, -1000, 0}),          eye.set({13000, -15000, -13000}),    focus.wait(48),
    eye.wait(48),
    focus.set({0, 0, 0}),      eye.set({-10000, -5000, -5000}),   focus.wait(15),                      eye.wait(15)};
// clang-format on

const ShowPlan PLAN = {.runs = 92,
                       .paths = {PATH},
                       .entrance = {.frame = 30, .at = {0, -10000, 0}, .turn = 0},
                       .exit_frame = 90,
                       .hit_frame = 91,
                       .sounds = {{1, 0}}};

void spread_shadow(const Show& show) {
    eff_show(90, [=](Frame frame) {
        // The shadow starts in frame 1, so age 44 is the last frame of the fall and age 45 the
        // landing, where it snaps back from 28126 to 24576.
        constexpr Ramp SIZE = {{0, 4096}, {44, 28126}, {45, 24576}};

        eff_draw_shadow({}, SIZE(frame), Fade{fading_out(75, 15)(frame)}, show.in);
    });
}

// It slows down on its way out, and rises ever faster.
Flipbook dust(const Show& show) {
    // One angle serves both the place and the velocity, so a puff flies straight outwards from
    // where it starts.
    const int angle = rand_angle();
    // Measured against 4096, the last three numbers are 15/16 for x and z and 17/16 for y.
    return Flipbook({.look = files.sprite(FIRST_DUST),
                     .at = eff_on_ring(angle, 3500),
                     .velocity = eff_on_ring(angle, rand_from(100, 200), -rand_from(50, 100)),
                     .life = DUST_FRAMES,
                     .scale = rand_from(16384, 16384),
                     .in = show.in},
                    {3840, 4352, 3840});
}

Prop ring(const Show& show) {
    return {.look = files.model(RING),
            .life = 15,
            .scale = {{0, 4096}, {15, 6 * 4096}},
            .fade = fading_out(10, 5),
            .in = show.in};
}

void bob_camera(int age) {
    constexpr Ramp HEIGHT = {{0, 500}, {30, 0}};
    // Eye and focus are lifted by the same amount, so the view shifts without tilting. The lift is
    // 500 at age 0 and about 333 at age 10.
    const Xyz up = {0, -HEIGHT(age), 0};
    eff_camera_override(bcam_eye + up, bcam_focus + up);
}

}  // namespace

void eff_summon16_start(const Cast& cast) {
    const Show show(PLAN, cast);
    const Swarm<Flipbook> cloud;
    show.direct([=](Frame frame) {
        if (frame.at(1)) spread_shadow(show);
        // The steps fall in frames 31 to 45, one frame after the entrance.
        if (frame.at(31)) eff_timeline(FALL_FRAMES, [](Frame) { Show::creature().position.y += FALL_STEP; });
        // The black lies behind everything, or it would cut into the bird. So the stage is left out meanwhile.
        if (frame.at(30)) show.held.hide_stage(STAGE_HIDE_SCENERY);
        if (frame.during(31, 42)) eff_draw_plain_sky({});
        // The focus track cuts at 30 and at 42, so the scenery goes and comes back on a change of
        // shot.
        if (frame.at(42)) show.held.show_stage(STAGE_HIDE_SCENERY);
        if (frame.at(46)) eff_task_add(ring(show));
        // Six frames of fifteen puffs make 90.
        if (frame.during(46, 51))
            for (int n = 0; n < 15; n++) cloud.add(dust(show));
        if (frame.during(46, 75, 2)) bob_camera(frame - 46);
        // This ramp is written in the director's frames, so unlike the camera's it needs no
        // subtraction.
        if (frame.during(76, 90)) Show::fade_creature(fading_out(76, 15)(frame));
    });
}
