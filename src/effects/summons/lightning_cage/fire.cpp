// The ring of fire, the comets that hop out of it, and the blast in which they meet.
#include "effects/summons/lightning_cage/scenes.h"
#include "effects/summons/shared/flipbook.h"

namespace lightning_cage {
namespace {

// Starts three scenes of fire as tasks with fixed lives: a ring with smaller rings and flares
// about it, ten comets that set out one frame apart, and a blast. The comets work out each hop
// from where the last one left them, so that they end at CREATURE_PLACE, which is also the centre
// of the blast. The domes, the ring and the shocks of the blast all take their size from
// blast_scale, and that keeps them together as it grows.
constexpr int COMETS = 10, COMET_SCALE = 10240;

Prop small_ring(const Show& show) {
    return {.look = files.model(SMALL_RING),
            .at = rand_on_ring(rand_from(1000, 500)),
            .life = 15,
            .scale = {{0, 0}, {15, 8192}},
            .scale_y = Ramp{{0, 0}, {15, 6144}},
            .fade = {{0, 4096}, {5, 0}, {10, 0}, {15, 4096}},
            .spin = {0, 80, 0},
            .in = show.in};
}

Prop flare(const Show& show) {
    return {.look = files.model(FLASH),
            .at = rand_on_ring(rand_from(500, 1000), rand_from(-1000, 1000)),
            .life = 6,
            .scale = {{0, 0}, {2, rand_from(512, 3584)}},
            .fade = fading_out(2, 4),
            .facing = Facing::Eye,
            .in = show.in};
}

// Its first hop goes anywhere, and its third ends where the creature will stand.
struct Comet {
    static constexpr int HOPS = 3, FLIGHT = 10, HOP_FRAMES = 12;

    Space in;
    Swarm<Flipbook> trail;
    Xyz direction = rand_on_ring(PSX_ONE);
    Xyz position = {};
    int speed = 0, height = 0;

    bool run(int age) {
        // A hop takes 12 frames: 10 in flight, each with one move by the speed, and 2 at rest on
        // the floor.
        const int in_hop = age % HOP_FRAMES;
        if (in_hop == 0) take_off(age / HOP_FRAMES);
        position = in_hop < FLIGHT
                       ? (position + direction.scaled(speed)).with_y(-eff_sin(in_hop * HALF_TURN / FLIGHT, height))
                       : position.on_floor();
        eff_draw_sprite({files.sprite(FIREBALL)},
                        {.at = position, .scale = COMET_SCALE, .facing = Facing::Eye, .in = in});
        trail.add(Flipbook({.look = files.sprite(FIREBALL),
                            .at = position,
                            .velocity = {0, -50, 0},
                            .life = FIREBALL_FRAMES,
                            .scale = COMET_SCALE,
                            .in = in}));
        return age + 1 < HOPS * HOP_FRAMES;
    }

    void take_off(int hops) {
        const Xyz way = (CREATURE_PLACE - position).on_floor();
        // The weight is 0, 2048 and 4096 for the three hops: the random direction, halfway to the
        // goal, and straight at it.
        direction = eff_mix(direction, eff_with_length(way), hops * 2048);
        // The hops cover two thirds, three quarters and then all of the distance that is left.
        // From 5000 away the first speed is 5000 * 4 / 2 / 3 / 10 = 333, or 3330 in ten frames.
        speed = eff_length(way) * (4 - hops) / 2 / (HOPS - hops) / FLIGHT;
        height = rand_from(2000, 1000);
    }
};

int blast_scale(int age) { return eff_mix(0, 5120, eff_camscript_ease_a(std::min(age, 29) * PSX_ONE / 30, 767)); }

// A blade of light that rides outwards on the blast's rim.
void add_shock(const Space& centre, int blast_age) {
    eff_show(8, [=, angle = rand_angle()](Frame age) {
        // The blast's age when the shock began is added to its own, so it keeps moving out with
        // the rim and doesn't stay where it started.
        eff_draw_model({.model = files.model(SHOCK), .light = Fade{fading_out(3, 5)(age)}},
                       {.at = eff_on_ring(angle, 4380).scaled(blast_scale(blast_age + age)),
                        .angles = {-256, angle, 0},
                        .scale = {8192, 8192, Ramp{{0, 0}, {3, 8192}}(age)},
                        .in = centre});
    });
}

}  // namespace

void light_fire_ring(const Show& show) {
    eff_task_add(Prop{.look = files.model(FIRE_RING),
                      .life = 40,
                      .scale = {{0, 0}, {10, 4608}},
                      .fade = {{0, 4096}, {10, 0}, {30, 0}, {40, 4096}},
                      .spin = {0, 80, 0},
                      .in = show.in});
    eff_show(30, [=](Frame age) {
        if (age % 2 != 0) return;
        eff_task_add(small_ring(show));
        eff_task_add(flare(show));
    });
}

void send_comets(const Show& show) {
    const Swarm<Flipbook> trail;
    eff_show(COMETS, [=](Frame) { eff_task_add(Comet{show.in, trail}); });
}

void blast(const Show& show) {
    eff_show(30, [centre = inside({.at = CREATURE_PLACE, .in = show.in})](Frame age) {
        const auto draw = [&](Entry entry, int fade, int turn) {
            eff_draw_model({.model = files.model(entry), .light = Fade{fade}},
                           {.angles = {0, turn, 0}, .scale = blast_scale(age), .in = centre});
        };
        const int fade = fading_out(20, 10)(age);
        draw(BLAST_DOME, fade, 64 * age);
        // This dome turns the other way and starts half faded. It runs from 2048 to 4096 while the
        // first runs from 0 to 4096, so both are gone together.
        draw(BLAST_DOME, fade / 2 + 2048, -64 * age);
        draw(BLAST_RING, fade, 0);
        // The last shock starts at frame 19 and lives for 8, so it is over before the blast's 30
        // frames are.
        if (age < 20) add_shock(centre, age);
    });
}

}  // namespace lightning_cage
