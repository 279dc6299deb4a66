// Four orbs, each a sphere within a sphere, fly from the attacker to a ring round the targets. They bob there, and then
// swell and redden until they are gone.
#include "effects/kit/kit.h"
#include "effects/kit/shapes.h"

enum { SKIN };
EffectFiles swelling_orbs_files("limit2/lb62", {packet_picture("exp_1.TIM").for_triangles()});

namespace {

constexpr int RING_RADIUS = 1792, RING_HEIGHT = -896, HEIGHT_SPREAD = 448;
// Counted from an orb's own start, after its delay. It flies in frames 0 to 5, bobs in 6 to 19 and
// swells from 20 on.
constexpr int FLIGHT_FRAMES = 6, SWELLS_FROM = 20, LAST_FRAME = 42;

const EffectMesh SPHERE = textured(triangulated(mesh_ball({809, 809, 809}, 16, 11)), {0, 0, 127, 127});

struct Orb {
    Xyz at, velocity;
    int delay = 0;
    Xyz tilt = {rand_angle(), 0, rand_angle()};
    // Either 0 or half a turn, so some orbs bob up first and others down.
    int bob = 2048 * rand_below(2);
    int turn = rand_angle(), spin = rand_from(256, 320);
    // `swelling` is set from `scale` and has to be declared after it. A random 3328 gives 3328 *
    // 6656 / 4096 / 20 = 270, and a swelling of 1620.
    int scale = rand_from(3328, 1280) * 6656 / PSX_ONE / 20, swelling = 6 * scale;

    // The fade runs for 16 frames from frame 26, and so ends on LAST_FRAME; its two numbers must
    // be changed along with that.
    void draw_sphere(int frame, int angle, int size, Rgb colour, Rgb heated) const {
        constexpr Ramp HEAT = {{SWELLS_FROM, 0}, {LAST_FRAME, 4096}};
        eff_draw_mesh(
            SPHERE,
            {.texture = swelling_orbs_files.texture(SKIN),
             .fade = fading_out(26, 16)(frame),
             .tint = eff_mix(colour, heated, HEAT(frame)),
             .front_only = true},
            {.angles = {0, angle, 0}, .scale = size, .in = inside({.at = at, .angles = tilt, .order = Order::Xyz})});
    }

    void move(int frame) {
        turn += spin;
        if (frame < FLIGHT_FRAMES) {
            at += velocity;
            // Only the level part of the speed is slowed, by a quarter a frame; the climb stays
            // even and takes exactly six steps.
            velocity -= velocity.on_floor() >> 2;
        } else if (frame < SWELLS_FROM) {
            at.y += eff_sin(bob, 80);
            bob += rand_from(150, 44);
        } else {
            spin -= spin >> 3;
            scale += swelling;
            // Each frame adds a fifth less than the one before. As the first step is six times the
            // scale, the sum nears 30 times, and the orb ends at about 31 times its size.
            swelling -= swelling / 5;
        }
    }

    bool run(int age) {
        const int frame = age - delay;
        // True keeps a waiting orb alive; false would end it before its delay is over.
        if (frame < 0) return true;
        draw_sphere(frame, turn, scale, 128, {192, 64, 64});
        // The inner sphere has two thirds of the size and turns the other way at half the speed.
        draw_sphere(frame, -(turn >> 1) - 1024, scale / 3 * 2, frame < SWELLS_FROM ? 128 : 96, {80, 40, 40});
        move(frame);
        return frame < LAST_FRAME;
    }
};

void burst(const Cast& cast, Xyz centre) {
    const Xyz origin = eff_top_point(cast.attacker);
    int angle = rand_angle(), least_delay = INT_MAX;
    for (int n = 0; n < 4; n++) {
        angle += rand_from(512, 512);
        const Xyz goal = centre + eff_on_ring(angle, -rand_from(RING_RADIUS, RING_RADIUS / 2),
                                              RING_HEIGHT + rand_about(HEIGHT_SPREAD / 2));
        const Xyz step = (goal - origin) / FLIGHT_FRAMES;
        // The level speed starts doubled to make up for the slowing: 2 * (1 + 0.75 + 0.56 + 0.42 +
        // 0.32 + 0.24) is about 6.6 steps, a little beyond the goal.
        const Orb orb = {origin, step + step.on_floor(), rand_from(n, 7)};
        eff_task_add(orb);
        // The delays are random, so the first orb made need not be the first to swell. The least
        // delay times the one swelling sound to whichever orb leads.
        least_delay = std::min(least_delay, orb.delay);
    }
    eff_sound_play(333, origin);
    eff_after(least_delay + SWELLS_FROM, [=] { eff_sound_play(373, centre); });
}

}  // namespace

void eff_limit62_start(const Cast& cast) {
    eff_stage_tint({.level = {{8, 0}, {16, 3072}, {66, 3072}, {74, 0}}});
    eff_timeline(75, [cast, centre = Xyz(eff_targets_centre(cast.targets))](Frame frame) {
        if (frame.at(25)) burst(cast, centre);
        if (frame.at(62)) eff_hit_all(cast.targets);
    });
}
