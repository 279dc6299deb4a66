// The weather in which the rider comes: rain, a dark cloud that winds out smoke, and the smoke that clings to him.
#include "effects/kit/pen.h"
#include "effects/kit/spawning.h"
#include "effects/summons/shared/drifting.h"
#include "effects/summons/spear_rider/scenes.h"

namespace spear_rider {
namespace {

constexpr Xyz GLOOM_CENTRE = {0, -2000, -3000};
constexpr int SMOKE_SCALE = 8192, SMOKE_TINT = 32;

struct Raindrop {
    Space in;
    Xyz at = {rand_about(4500), rand_from(-5000, 500), rand_below(5000)};

    // The streak runs from the last place, dark, to the new one. A drop that would end below the
    // floor, where y is above 0, is not drawn and is done.
    bool run(int) {
        const Xyz from = std::exchange(at, at + Xyz(0, 500, -50));
        if (at.y <= 0) Pen({.in = in}).line({from, 0}, {at, 128});
        return at.y <= 0;
    }
};

Puff puff_at(const Show& show, Xyz at, Xyz velocity) {
    return {.look = files.sprite(SMOKE),
            .at = at,
            .velocity = velocity,
            .scale = SMOKE_SCALE,
            .tint = SMOKE_TINT,
            .in = show.in};
}

// It throws a few puffs in a curve, and then starts anew elsewhere.
struct Spout {
    int angle = 0, slant = 0, speed = 0, puffs_left = 0;

    // With no puffs left, as at the very first call, all four values are drawn afresh. Otherwise
    // slant and speed stay and the angle goes on by 256, a sixteenth of a turn, which bends the
    // row of puffs into a curve.
    Xyz next_velocity(FarAngles& angles) {
        if (puffs_left == 0) *this = {angles.next(), rand_from(384, 128), rand_from(100, 50), rand_from(3, 2)};
        puffs_left--;
        return eff_turned({0, speed, 0}, {std::exchange(angle, angle + 256), 1024, slant});
    }
};

}  // namespace

void swell_gloom(const Show& show) {
    eff_task_add(Prop{.look = files.model(GLOOM),
                      .at = GLOOM_CENTRE,
                      .life = 185,
                      .scale = {{0, 0}, {15, 3072}, {125, 3072}, {185, 0}},
                      .in = show.in});
}

void rain(const Show& show) {
    constexpr int FRAMES = 245;
    // The one frame more is for the clearing at 245, which takes away drops still in the air.
    eff_show(FRAMES + 1, [=, drops = Swarm<Raindrop>(360)](Frame frame) {
        // The rate grows thirtyfold within 15 frames, at about the time the rider has come out of
        // the cloud.
        constexpr Ramp RATE = {{110, 128}, {125, 3840}};
        if (frame.at(FRAMES)) return drops.clear();
        for (int n = eff_due_at_rate(RATE(frame), frame); n > 0; n--) drops.add({show.in});
    });
}

// Five of the spouts take their turn in each frame. When they stop, all their smoke dies away together.
void pour_smoke(const Show& show) {
    constexpr int FRAMES = 80, DYING_FRAMES = 15, AT_ONCE = 5;
    eff_show(FRAMES, [=, cloud = Swarm<Drifting>(500), spouts = std::array<Spout, 3 * AT_ONCE>(),
                      angles = FarAngles()](Frame frame) mutable {
        // Frame 7 gives 7 % 3 = 1 and so spouts 5 to 9; a spout has its turn in every third frame.
        for (Spout& spout : std::span(spouts).subspan(frame % 3 * AT_ONCE, AT_ONCE)) {
            Puff puff = puff_at(show, GLOOM_CENTRE + rand_in_box(100), spout.next_velocity(angles));
            // A puff from frame 70 lives 95 - 70 = 25 frames and dims from its age of 10 on; one
            // from frame 79 lives 16 and dims from 1. Both are gone at 95. One from frame 20 ends
            // at 65, before the dimming sets in.
            puff.life = std::min(45, FRAMES + DYING_FRAMES - frame);
            puff.playing = still(0);
            puff.brightness = dimming(FRAMES - frame, DYING_FRAMES);
            cloud.add({puff, {4080, 4080, 4160}});
        }
    });
}

void shed_smoke(const Show& show) {
    eff_show(30, [=, wisps = Swarm<Puff>()](Frame) {
        for (int n = 0; n < 3; n++) {
            // The wisp starts at a limb picked at random, but is placed in the show and not tied
            // to the bone, so it stays behind as he rides on.
            const Xyz limb = show.creature_part(rand_below(Show::creature().bone_count));
            wisps.add(puff_at(show, limb + Xyz(-1000, 0, 500) + rand_in_box(200), {0, -20, -40}));
        }
    });
}

void kick_up_dust(const Show& show) {
    eff_show(5, [=, dust = Swarm<Drifting>()](Frame) {
        for (int n = 0; n < 5; n++) {
            // Its y turns the velocity and also picks the place on the ring, so the dust flies on
            // outwards from where it starts.
            const Xyz way = {rand_from(256, 256), rand_about(512), 0};
            const Xyz velocity = eff_turned({0, 0, rand_from(200, 100)}, way);
            dust.add({puff_at(show, eff_on_ring(way.y, rand_from(300, 200)), velocity), {3840, 4224, 3840}});
        }
    });
}

}  // namespace spear_rider
