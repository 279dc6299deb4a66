// The attacker holds up a stick of powder, lights its fuse and lobs it among the targets, where it goes off.
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/limits/shared/bouncing_chip.h"

// Numbers the entries of lit_explosive_files, so the two must keep the same order.
enum { STICK, BLAST, CHIP };
EffectFiles lit_explosive_files("LIMIT3/LB31",
                                {solid_model("KAYAKU.RSD"), glow_model("LB31.RSD"),
                                 sprites("B_PIECE.TIM", "B_PIECE.SPT")},
                                {{278, 250}});

namespace {

EffectFiles& files = lit_explosive_files;

constexpr int FLIGHT_FRAMES = 20;

// The scale of 3072 is for the model alone. The fuse tip is a point of the unscaled space, and the
// sparks spread from it in world directions, however the stick is turned. They are drawn anew each
// frame.
void draw_stick(const Placement& place, bool lit) {
    constexpr Xyz FUSE_TIP = {0, -180, 0};
    constexpr Rgb EMBER = {128, 64, 0};
    const Space own = inside(place);
    eff_draw_model({files.model(STICK)}, {.scale = 3072, .in = own});
    const Pen pen({.at = eff_world_point(own, FUSE_TIP)});
    for (int n = 0; lit && n < 10; n++) {
        pen.line({{}, 0}, {rand_on_ball(rand_from(100, 100)), EMBER});
        pen.dot({rand_on_ball(rand_from(100, 100)), EMBER});
    }
}

Placement in_hand(int row) {
    return {.at = {20, -50, -30},
            .angles = {-600, 0, -400},
            .order = Order::Xyz,
            .in = on_bone(row, btl_actor_special_part(row, SPECIAL_WEAPON_A))};
}

// Only the level part of the speed is aimed. The rise of 200 a frame is used up by a pull of 20
// over 20 frames, so the stick comes down near the height it left, whatever the goal's height.
void lob(Xyz at, Xyz goal) {
    const int heading = psx_atan2(goal.x - at.x, goal.z - at.z);
    eff_show(FLIGHT_FRAMES, [=, velocity = ((goal - at) / FLIGHT_FRAMES).with_y(-200)](Frame frame) mutable {
        draw_stick({.at = at, .angles = {0, heading + 1024, -512 * frame}}, true);
        eff_fly(at, velocity, {0, 20, 0});
    });
}

void explode(Xyz at) {
    eff_task_add(Prop{.look = files.model(BLAST),
                      .at = at,
                      .life = 30,
                      .scale = growing(1024, 200),
                      .fade = growing(0, 120),
                      .spin = {0, 32, 0}});
    for (int n = 0; n < 20; n++) eff_task_add(bouncing_chip(files.sprite(CHIP), at, eff_random_point_near(-300, 50)));
    eff_sound_play(250);
}

}  // namespace

void eff_limit31_start(const Cast& cast) {
    // The centre is taken once, so the throw on frame 70 and the blast on 90 meet at one point
    // even if the targets move. The hits follow on 110.
    eff_timeline(120, [cast, centre = Xyz(eff_targets_centre(cast.targets))](Frame frame) {
        if (frame.during(17, 69)) draw_stick(in_hand(cast.attacker), frame >= 42);
        if (frame.at(42)) eff_sound_play(278, btl_actor_pan(cast.attacker));
        if (frame.at(70)) lob(eff_special_point(cast.attacker, SPECIAL_MUZZLE), centre);
        if (frame.at(70 + FLIGHT_FRAMES)) explode(centre);
        if (frame.at(110)) eff_hit_all(cast.targets);
    });
}
