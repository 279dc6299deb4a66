// The light and the fire that the bird sends out.
#include "effects/kit/spawning.h"
#include "effects/summons/fire_wings/scenes.h"
#include "effects/summons/shared/wedge.h"

namespace fire_wings {
namespace {

constexpr int HEIGHT = -3000;
constexpr Xyz DOWN_AT_THE_TARGETS = {-128, 0, 0};

void add_ray(const Show& show, int angle) {
    constexpr Wedge RAY = {.far_end = {16, 16, 0}, .apex = 255, .length = 375};
    const int size = rand_from(1024, 2048), spin = rand_from(16, 48) * rand_sign();
    eff_show(11, [=, source = show.world({0, HEIGHT, -1000})](Frame age) {
        eff_draw_wedge(RAY, source, angle + spin * age, Ramp{{0, 0}, {5, size}, {6, size}, {11, 0}}(age));
    });
}

}  // namespace

void show_rainbow(const Show& show) {
    eff_task_add(Prop{.look = files.model(RAINBOW),
                      .at = {0, HEIGHT, 0},
                      .life = 15,
                      .scale = {{0, 2048}, {15, 2816}},
                      .fade = {{0, 4096}, {5, 0}, {10, 0}, {15, 4096}},
                      .facing = Facing::Eye,
                      .push = -1000,
                      .in = show.in});
}

void spin_rays(const Show& show) {
    eff_show(54, [=, angles = FarAngles()](Frame) mutable { add_ray(show, angles.next()); });
}

// Four links in a row, which jump back by one link's length as they roll on.
void roll_flame_chain(const Show& show) {
    constexpr int LINKS = 4, LINK_LENGTH = 9216, LEAD_Z = -7000, FURTHEST_Z = 15000;
    const Space tilted = inside({.angles = DOWN_AT_THE_TARGETS, .in = show.in});
    eff_show(65, [=, first_z = 14000](Frame age) mutable {
        const auto draw = [&](Entry entry, int z) {
            eff_draw_model({.model = files.model(entry), .light = Fade{fading_out(50, 15)(age)}},
                           {.at = {0, HEIGHT, z},
                            .angles = {0, HALF_TURN, 32 * age},
                            .scale = {16384, 16384, 24576},
                            .order = Order::Xyz,
                            .in = tilted});
        };
        for (int link = 0; link < LINKS; link++) draw(CHAIN_LINK, first_z - link * LINK_LENGTH);
        draw(CHAIN_LEAD, LEAD_Z);
        first_z += 1000;
        if (first_z >= FURTHEST_Z) first_z -= LINK_LENGTH;
    });
}

void stream_ring_sparks(const Show& show) {
    const Space tilted = inside({.at = {0, HEIGHT, 0}, .angles = DOWN_AT_THE_TARGETS, .in = show.in});
    const Swarm<Puff> sparks;
    eff_show(35, [=](Frame) {
        for (int n = 0; n < 2; n++)
            sparks.add({.look = files.sprite(RING_SPARK),
                        .at = eff_turned({0, 1800, 0}, {0, 0, rand_angle()}),
                        .velocity = {0, 0, rand_from(300, 200)},
                        .life = 30,
                        .playing = still(0),
                        .scale = rand_from(4096, 8192),
                        .in = tilted});
    });
}

}  // namespace fire_wings
