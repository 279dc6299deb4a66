// What gathers over the attacker: three stars, a sphere that draws in streaks of light, and three rings of orbs.
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/limits/star_sphere/star_sphere.h"

namespace star_sphere {
namespace {

EffectFiles& files = star_sphere_files;

// It has one picture for its first frame, and another for the rest.
void flare(Xyz at) {
    const auto draw = [=](Frame frame) {
        // The plus makes a plain int of the frame, because std::min wants both its arguments of
        // one type.
        eff_draw_sprite({files.sprite(FLARE), std::min(+frame, 1), dimming(0, 8)(frame)}, eff_point_matrix(at, 8192));
    };
    eff_show(8, draw, eff_second_pool);
}

// It stops a tenth of its way short of the centre, and flares there.
void draw_in_streak(Xyz centre) {
    const Aim way = {centre + rand_on_ball(4000), centre};
    eff_show(9, [=](Frame frame) {
        // The streak covers a tenth of the way in each frame, 8/10 in the last, and the flare
        // follows one step on at 9/10. At 10/10 both ends of the aim would be the same point and
        // give it no direction.
        eff_draw_model({files.model(STREAK)}, {.scale = 12288, .in = Aim{way.at(frame, 10), centre}.space({0, -1, 0})});
        if (frame.at(8)) flare(way.at(9, 10));
    });
}

}  // namespace

void spin_stars(Xyz at) {
    eff_show(120, [=](Frame frame) {
        constexpr Ramp FADE = {{0, 4096}, {16, 0}};
        const Space axle = inside({.at = at, .angles = {16 * frame, 16 * frame + 1024, 0}});
        // The spacing starts at 800, passes zero after frame 102 and ends near -130, so the outer
        // stars run through the middle one and change sides. The scale stays positive, down to 382
        // in frame 119.
        const int spacing = 800 * (4096 - 40 * frame) / PSX_ONE, scale = 32512 - 270 * frame;
        // The middle star, n = 1, sits on the centre and is the largest. The three turn at
        // different speeds, by 48, 64 and 80 a frame.
        for (int n = 0; n < 3; n++)
            eff_draw_model({files.model(STAR), Fade{FADE(frame)}}, {.at = {0, 0, (n - 1) * spacing},
                                                                    .angles = {1024, frame * (16 * n + 48), 0},
                                                                    .scale = n == 1 ? scale : scale * 5 / 8,
                                                                    .order = Order::Xyz,
                                                                    .in = axle});
    });
}

void swell_sphere(Xyz at) {
    eff_show(150, [=](Frame frame) {
        // It swells by 64 a frame for 120 frames and collapses four times as fast, by 256 a frame,
        // to the size it began with.
        constexpr Ramp SIZE = {{0, 1024}, {120, 8704}, {150, 1024}};
        for (int shell : {SPHERE, INNER_SPHERE}) eff_draw_model({files.model(shell)}, {.at = at, .scale = SIZE(frame)});
        eff_draw_sprite({files.sprite(HALO), frame % 2}, eff_point_matrix(at, SIZE(frame)));
        if (frame.during(20, 109)) draw_in_streak(at);
    });
}

void circle_orbs(Xyz at) {
    eff_show(120, [=](Frame frame) {
        constexpr Ramp SIZE = {{0, 1024}, {40, 6144}, {120, 384}};
        // The radius follows the orbit's own size curve: 150 at first, 900 in frame 40 and then
        // down to about 56.
        const int radius = 600 * SIZE(frame) / PSX_ONE;
        for (int ring = 0; ring < 3; ring++) {
            // 1365 is a third of a turn, which spreads the planes of the three rings evenly.
            const PsxMatrix plane = eff_matrix({64 * frame, 1365 * ring, 0}, at, Order::Xyz);
            // Steps of 256 put 16 orbs on a ring. Each frame moves them on by 128, half the gap
            // between two, so they stand on the same set of places every second frame.
            for (int angle = 128 * frame; angle < 128 * frame + PSX_TURN; angle += 256)
                eff_draw_sprite({files.sprite(ORB)}, eff_point_matrix(eff_transform(
                                                         plane, {eff_cos(angle, radius), eff_sin(angle, radius), 0})));
        }
    });
}

}  // namespace star_sphere
