// The power that gathers at the drake's mouth, its breath, and the flash in which the floor ends.
#include "effects/kit/spawning.h"
#include "effects/summons/lifted_floor/scenes.h"
#include "effects/summons/shared/wedge.h"

namespace lifted_floor {
namespace {

constexpr Xyz AIM = {-21, 0, 0};
constexpr int BREATH_MODEL_LENGTH = 9000, BREATH_SPEED = 7875, SHOOTING_FRAMES = 4;

Puff ball_towards(const Show& show, Xyz mouth) {
    constexpr int FLIGHT = 20;
    const Xyz offset = eff_turned({rand_from(3000, 2000), 0, 0}, {rand_angle(), -QUARTER_TURN, rand_below(768)});
    return {.look = files.sprite(BALL),
            .at = mouth + offset,
            .velocity = -offset / FLIGHT,
            .life = FLIGHT,
            .playing = still(0),
            .scale = rand_from(768, 768),
            .brightness = {{0, 0}, {10, 128}},
            .in = show.in};
}

void add_turning_ray(const Show& show, Xyz from, int angle) {
    const int spin = rand_from(32, 32) * rand_sign(), size = rand_from(2048, 4096);
    eff_show(15, [=](Frame age) {
        const Ramp width = {{0, 0}, {5, size}, {10, size}, {15, 0}};
        eff_draw_wedge({.far_end = {64, 128, 128}}, show.world(from), angle + spin * age, width(age));
    });
}

void add_ring(const Space& along_the_breath, int distance) {
    eff_show(10, [=, angle = rand_angle()](Frame age) {
        const int spent = eff_eased(age, 10, 511);
        eff_draw_model({files.model(BREATH_RING), Fade{spent}}, {.at = {0, 0, distance},
                                                                 .angles = {0, 0, angle + 128 * age},
                                                                 .scale = eff_mix(1024, 2048, spent),
                                                                 .in = along_the_breath});
    });
}

}  // namespace

void gather_power(const Show& show, int first_frame) {
    eff_show(62, [=, balls = Swarm<Puff>(), angles = FarAngles()](Frame age) mutable {
        constexpr Ramp SIZE = {{0, 0}, {37, 2048}, {47, 8192}, {62, 2048}};
        const Xyz mouth = mouth_at(first_frame + age);
        for (int n = 0; n < 3 && age < 22; n++) balls.add(ball_towards(show, mouth));
        if (age.during(1, 25, 2)) add_turning_ray(show, mouth, angles.next());
        eff_draw_model({files.model(CHARGE)}, show.billboard(mouth, SIZE(age)));
    });
}

// It goes back with the recoiling drake, but its rings count from where the mouth was before.
void breathe(const Show& show, int first_frame) {
    const Space before_the_recoil = inside({.at = mouth_at(first_frame - 1), .angles = AIM, .in = show.in});
    eff_show(109, [=](Frame age) {
        const int length = BREATH_SPEED * std::min<int>(age, SHOOTING_FRAMES - 1);
        const int width = Eased{{39, 1280}, {79, 12288, 384}}(age);
        eff_draw_model({files.model(BREATH)}, {.at = mouth_at(first_frame + age),
                                               .angles = AIM,
                                               .scale = {width, width, length * PSX_ONE / BREATH_MODEL_LENGTH},
                                               .mirror = MIRROR_X | MIRROR_Z,
                                               .in = show.in});
        if (age >= SHOOTING_FRAMES) return;
        add_ring(before_the_recoil, length - 500);
        add_ring(before_the_recoil, length - 500 - BREATH_SPEED / 2);
    });
}

void flash_far_above(const Show& show) {
    constexpr int RAY_FRAMES = 40;
    eff_show(30, [=](Frame age) {
        eff_draw_model({files.model(FAR_FLASH), Fade{fading_out(15, 15)(age)}},
                       show.billboard(FAR_ABOVE, Eased{{0, 1280}, {30, 20480, -528}}(age)));
    });
    eff_show(RAY_FRAMES, [=](Frame born) {
        const Ramp width = {{0, 0}, {5, rand_from(2048, 4096)}, {10, 0}};
        eff_show(std::min(10, RAY_FRAMES - born), [=, angle = rand_from(-512, 2048)](Frame age) {
            eff_draw_wedge({.far_end = {128, 128, 32}}, show.world(FAR_ABOVE), angle, width(age));
        });
    });
}

}  // namespace lifted_floor
