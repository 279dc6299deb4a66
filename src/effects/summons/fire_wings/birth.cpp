// The fire out of which the bird is born.
#include <bitset>

#include "effects/kit/pen.h"
#include "effects/summons/fire_wings/scenes.h"

namespace fire_wings {
namespace {

// It widens, stands, and leans outwards as it thins away.
struct Pillar {
    Placement placement;
    int half_width, lean;

    bool run(int age) {
        constexpr int STOREYS = 8, STOREY = 1000;
        constexpr Rgb COLOUR = {128, 128, 64};
        if (age >= 35) placement.angles.x -= lean;
        const int half = Ramp{{0, 0}, {5, half_width}, {40, half_width}, {45, 0}}(age);
        // In pieces, so that the eye's coming near one doesn't take the whole away.
        const Pen pen(placement);
        for (int storey = 1; storey <= STOREYS; storey++)
            pen.rectangle(-half, -storey * STOREY, 2 * half, STOREY, COLOUR);
        return age + 1 < 45;
    }
};

}  // namespace

void drop_core(const Show& show) {
    eff_show(20, [=](Frame age) {
        const Xyz at = {0, -3125 + 156 * age, 0};
        eff_draw_sprite({files.sprite(FIREBALL)}, show.billboard(at, 1024));
        if (age % 4 != 0) eff_task_add(Puff{.look = files.sprite(SPARKLE), .at = at + rand_in_box(200), .in = show.in});
    });
}

void unfold_wings(const Show& show) {
    for (const auto& [entry, spin] : {std::pair(WING_A, 128), {WING_B, -128}})
        eff_task_add(Prop{.look = files.model(entry),
                          .life = 65,
                          .scale = {{0, 0}, {20, 4096}, {65, 6144}},
                          .fade = fading_out(20, 45),
                          .spin = {0, spin, 0},
                          .in = show.in});
}

void raise_flames(const Show& show) {
    const Swarm<Puff> flames;
    eff_show(45, [=](Frame) {
        for (int n = 0; n < 3; n++)
            flames.add({.look = files.sprite(FIREBALL),
                        .at = rand_on_ring(rand_from(500, 1000), -500),
                        .velocity = {0, -rand_from(500, 500), 0},
                        .drag = 768,
                        .life = 15,
                        .playing = still(0),
                        .scale = rand_from(512, 1536),
                        .brightness = dimming(10, 5),
                        .in = show.in});
    });
}

// One in each frame, and each in a sector of its own.
void raise_pillars(const Show& show) {
    constexpr int SECTORS = 20;
    eff_show(SECTORS, [=, taken = std::bitset<SECTORS>()](Frame) mutable {
        int sector = rand_below(SECTORS);
        while (taken[sector]) sector = (sector + 1) % SECTORS;
        taken.set(sector);
        const int angle = sector * PSX_TURN / SECTORS + rand_below(153);
        eff_task_add(Pillar{{.at = eff_on_ring(angle, 1500, -500), .angles = {0, angle, 0}, .in = show.in},
                            rand_from(50, 250),
                            rand_from(16, 16)});
    });
}

void scatter_embers(const Show& show) {
    const Swarm<Puff> embers;
    for (int n = 0; n < 100; n++)
        embers.add({.look = files.sprite(FIREBALL),
                    .at = {0, -2000, 0},
                    .velocity = eff_turned({0, -rand_from(300, 200), 0}, {rand_below(512), 0, rand_angle()}),
                    .drag = 256,
                    .life = 30,
                    .playing = still(0),
                    .scale = {{0, 0}, {5, rand_from(512, 1024)}},
                    .brightness = dimming(25, 5),
                    .in = show.in});
}

}  // namespace fire_wings
