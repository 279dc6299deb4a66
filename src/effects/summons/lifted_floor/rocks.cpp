// Rocks crumble from under the rising floor, are sucked into the breath, and rain down at the end.
#include "effects/summons/lifted_floor/scenes.h"

namespace lifted_floor {
namespace {

int any_rock() { return FIRST_ROCK + 2 * rand_below(ROCK_KINDS); }

// Its angles stay within a sixteenth of a turn, so it only jitters.
struct Crumb {
    Space in;
    Xyz at, velocity;
    int gloom;  // a fade that it has from the start
    int entry = any_rock(), scale = rand_from(256, 256);
    Xyz angles = {rand_below(256), rand_below(256), rand_below(256)};

    bool run(int age) {
        constexpr int FADES_AT = 20, LIFE = 25;
        const Fade fade = {eff_mix(gloom, PSX_ONE, fading_out(FADES_AT, LIFE - FADES_AT)(age))};
        eff_draw_model({files.model(entry + (age >= FADES_AT)), fade},
                       {.at = at, .angles = angles, .scale = scale, .in = in});
        eff_fly(at, velocity, {0, 50, 0});
        angles = {(angles.x + 8) % 256, (angles.y + 32) % 256, (angles.z + 48) % 256};
        return at.y <= 0 && age + 1 < LIFE;
    }
};

// From a cone that hangs under the floor.
Crumb crumb_under(const Show& show, int floor_height, int gloom) {
    const int outwards = rand_below(PSX_ONE);
    const Xyz at = rand_on_ring(4000).scaled(outwards).with_y(floor_height + eff_mix(4000, 0, outwards));
    return {show.in, at, eff_on_ring(outwards, rand_below(100)), gloom};
}

// These all have the size of the newest, and each of them adds to the turn of all.
struct Tumble {
    Xyz angles;
    int scale = 0;
};

// It starts towards the mouth, and is blown back.
struct SuckedRock {
    static constexpr int LIFE = 30;

    Space in;
    std::shared_ptr<Tumble> tumble;
    Xyz at, velocity, pull;
    int entry = any_rock();

    bool run(int age) {
        eff_draw_model({files.model(entry), Fade{fading_out(20, 10)(age)}},
                       {.at = at, .angles = tumble->angles, .scale = tumble->scale, .in = in});
        eff_fly(at, velocity, pull, 128);
        tumble->angles += Xyz(786, 0, 37).scaled(eff_eased(age, LIFE, -736));
        return age + 1 < LIFE;
    }
};

struct FallingRock {
    Space in;
    Xyz at = rand_in_box(2000).with_y(SKY_HEIGHT), velocity = {0, rand_below(100), 0}, angles = rand_angles();
    int entry = any_rock(), scale = rand_from(80, 496);

    bool run(int) {
        if (eff_flash_level() == 255) return false;  // so close to the eye it would cover the white
        eff_draw_model({files.model(entry)}, {.at = at + drift_at(at.y), .angles = angles, .scale = scale, .in = in});
        eff_fly(at, velocity, {0, 60, 0}, 64);
        angles += Xyz(1, 8, 16) * 16;
        return at.y < 0;
    }
};

}  // namespace

void crumble(const Show& show) {
    eff_show(120, [=, crumbs = Swarm<Crumb>()](Frame age) {
        for (int n = 0; n < 5 && age < 25; n++) crumbs.add(crumb_under(show, -111 * age, 0));
        if (age >= 45) crumbs.add(crumb_under(show, -200 * (age - 45), 512));
    });
}

void suck_up_rocks(const Show& show, int first_frame) {
    eff_show(40, [=, tumble = std::make_shared<Tumble>()](Frame age) {
        const Xyz at = rand_in_box(3000).on_floor(), way = eff_with_length(mouth_at(first_frame + age) - at);
        tumble->scale = rand_from(32, 256);
        eff_task_add(SuckedRock{show.in, tumble, at, way.scaled(rand_from(300, 200)),
                                -way.on_floor().scaled(rand_from(70, 30))});
    });
}

void rain_rocks(const Show& show) {
    eff_show(10, [=, rocks = Swarm<FallingRock>()](Frame) {
        for (int n = 0; n < 6; n++) rocks.add({show.in});
    });
}

}  // namespace lifted_floor
