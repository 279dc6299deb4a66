// The creature gathers light, charges it in its mouth, and fires it at the world.
#include "effects/kit/eased.h"
#include "effects/kit/spawning.h"
#include "effects/summons/ray_from_space/scenes.h"
#include "effects/summons/shared/wedge.h"

namespace ray_from_space {
namespace {

// Shows the ray from its first motes to its hit, in four scenes that the show starts in turn.
// gather_light works round a fixed point in the show's space, for the far view; charge works in
// the space of the creature's head, so its lights follow the mouth. fire begins in the head's
// space and changes to the show's after 15 frames, when the camera cuts away. strike_the_air then
// sets two waves at the point where the ray ends.
constexpr Xyz ORBIT = {0, -10000, -10000};  // where the creature is in the far views
constexpr Space HEAD = on_bone(SPECIAL_ROW, 6);
constexpr Xyz MOUTH = {0, 150, -750};

Prop mote(const Show& show) {
    const int angle = rand_angle(), distance = rand_from(1400, 600);
    const Xyz out = {eff_sin(angle, distance), -eff_cos(angle, distance), 0};
    // Ten steps of a tenth cover the whole of out, but the start lies at 4863/4096 of it, so a
    // mote stops short of the centre: from a distance of 1400 it goes from 1662 to about 262. The
    // angle lays the streak along its path.
    return {.look = files.model(MOTE),
            .at = ORBIT + out.scaled(4863),
            .velocity = -out / 10,
            .life = 10,
            .scale = 1024,
            .scale_y = Ramp{{0, 20480}, {10, 0}},
            .angles = {0, 0, angle},
            .in = show.in};
}

void add_mouth_ring() {
    eff_show(10, [](Frame frame) {
        constexpr Eased SIZE = {{0, 4096}, {10, 0, -767}};
        eff_draw_model({files.model(MOUTH_RING), Fade{Ramp{{0, 4096}, {5, 0}}(frame)}},
                       {.at = MOUTH, .scale = SIZE(frame), .in = HEAD});
    });
}

// A wedge that turns round the mouth.
void add_spoke(int angle) {
    // Drawn once, outside the show, so that a spoke keeps its speed and size. The spin is at least
    // 32 either way, so none stands still.
    const int spin = rand_from(32, 32) * rand_sign(), size = rand_from(1536, 2560);
    eff_show(12, [=](Frame frame) {
        const Ramp width = {{0, 0}, {3, size}, {9, size}, {12, 0}};
        eff_draw_wedge({.far_end = {32, 32, 128}}, eff_world_point(HEAD, MOUTH), angle + spin * frame, width(frame));
    });
}

}  // namespace

void gather_light(const Show& show) {
    eff_show(35, [=, motes = Swarm<Prop>()](Frame) {
        for (int n = 0; n < 8; n++) motes.add(mote(show));
    });
    eff_task_add(Prop{.look = files.model(GATHERED),
                      .at = ORBIT,
                      .life = 45,
                      .scale = {{0, 0}, {45, 2560}},
                      .fade = fading_out(10, 35),
                      .facing = Facing::Eye,
                      .in = show.in});
}

void charge() {
    eff_show(90, [rings = Drip(), angles = FarAngles()](Frame frame) mutable {
        constexpr Ramp RING_RATE = {{0, 4}, {65, 128}};
        constexpr Eased BALL = {{0, 0}, {75, 1024}, {83, 8192, 1279}, {85, 1536, 511}};
        if (frame < 65 && rings.due(RING_RATE(frame))) add_mouth_ring();
        // Spokes last 12 frames and rings 10, so with these limits both are gone by frame 75, when
        // the ball bursts out and fire starts.
        if (frame < 63) add_spoke(angles.next());
        eff_draw_model({files.model(MOUTH_BALL)},
                       {.at = MOUTH, .scale = BALL(frame), .facing = Facing::Eye, .in = HEAD});
    });
}

// First from close by, and then in the far view, where its end sets the air aglow.
void fire(const Show& show) {
    eff_show(70, [=](Frame frame) {
        constexpr Ramp REACH = {{0, 0}, {30, 9141}};
        constexpr int MODEL_LENGTH = 5103;
        // Turns a length into a scale for the model: the full 9141 gives 7337, where 4096 would be
        // its own 5103.
        const int reach = REACH(frame), stretch = reach * PSX_ONE / MODEL_LENGTH;
        const Fade flicker = {frame % 2 ? 0 : 128};
        if (frame < 15)
            return eff_draw_model({files.model(RAY), flicker},
                                  {.at = {0, -50, -950}, .scale = {2304, 2304, 6 * stretch}, .in = HEAD});

        // The ray runs down the negative z axis of this space, hence the minus before reach below.
        const Space aim = inside({.at = ORBIT, .angles = {512, 2048, 512}, .in = show.in});
        eff_draw_model({files.model(RAY), flicker}, {.scale = {384, 384, stretch}, .in = aim});
        if (frame < 30)
            eff_draw_model({files.model(RAY_TIP), flicker}, {.at = {0, 0, 637 - reach}, .scale = 512, .in = aim});
        else
            eff_draw_model({files.model(GLOW)}, {.at = {0, 0, 300 - reach},
                                                 .scale = Eased{{30, 0}, {70, 32, 767}}(frame),
                                                 .facing = Facing::Eye,
                                                 .in = aim});
    });
}

void strike_the_air(const Show& show) {
    const auto wave = [&](int entry, int life, int size, Ramp fade) {
        eff_task_add(Prop{.look = files.model(entry),
                          .at = {0, -3536, -3536},
                          .life = life,
                          .scale = {{0, 0}, {life, size}},
                          .fade = fade,
                          .angles = {-512, 2048, 0},
                          .in = show.in});
    };
    wave(AIR_RING, 30, 6144, fading_out(5, 25));
    wave(AIR_BLAST, 40, 8192, 0);
}

}  // namespace ray_from_space
