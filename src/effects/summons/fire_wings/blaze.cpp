// The light and the fire that the bird sends out.
#include "arena/screen.h"
#include "effects/kit/pen.h"
#include "effects/summons/fire_wings/scenes.h"

namespace fire_wings {
namespace {

constexpr int HEIGHT = -3000;
constexpr Xyz DOWN_AT_THE_TARGETS = {-128, 0, 0};

// As large on the screen from any distance.
struct Ray {
    Xyz source;  // in battle space
    int angle, half_width, spin;

    bool run(int age) const {
        constexpr Rgb RIM = {16, 16, 0};
        const int half = Ramp{{0, 0}, {5, half_width}, {6, half_width}, {11, 0}}(age);
        const Xyz seen = eff_point_to_camera(source);
        const Pen pen({.at = seen.scaled(8 * btl_projection_distance, seen.z),
                       .angles = {0, 0, angle + spin * age},
                       .in = in_camera()});
        pen.triangle({{-half, -3000, 0}, RIM}, {{half, -3000, 0}, RIM}, {{}, 255});
        return age + 1 < 11;
    }
};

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
    eff_show(54, [source = show.world({0, HEIGHT, -1000}), angle = 0](Frame) mutable {
        angle += rand_from(1024, 2048);
        eff_task_add(Ray{source, angle, rand_from(100, 200), rand_from(16, 48) * (rand_below(2) ? -1 : 1)});
    });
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
                        .scale = rand_from(4096, 8192),
                        .in = tilted});
    });
}

}  // namespace fire_wings
