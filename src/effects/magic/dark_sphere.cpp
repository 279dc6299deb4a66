// The stage pales, an orb flies into the target, and a dark sphere wraps it, crackling, within two figures of eight,
// while thin streaks rush in from all sides.
#include "effects/kit/darkness.h"
#include "effects/kit/dot_ring.h"
#include "effects/kit/pen.h"

EffectFiles dark_sphere_files("MAGIC/ABYSS", darkness_entries("ELEC_4.SPT", "TRAIL.SPT"));

namespace {

EffectFiles& files = dark_sphere_files;

// In the plane through `heart` that faces the eye. Its head runs in first, and then its tail follows.
struct Streak {
    Xyz heart, outer, inner;

    bool run(int age) const {
        constexpr Rgb COLOUR = 0x11;
        const Xyz way = inner - outer;
        const Xyz head = outer + way * std::min(age, 2) / 2, tail = outer + way * std::max(age - 2, 0) / 2;
        if (const auto spot = eff_project(heart)) {
            const Xyz aside = eff_with_length({way.y, -way.x, 0}, int(1 / spot->zoom));
            Pen(eff_point_matrix(heart), {Blend::Opaque})
                .quad({head + aside, COLOUR}, {tail, COLOUR}, {head, 0}, {head - aside, COLOUR});
        }
        return age < 3;
    }
};

Streak streak(Xyz heart) {
    const int angle = rand_angle(), inner = rand_from(500, 1500);
    const auto at = [=](int radius) { return Xyz(eff_sin(angle, radius), eff_cos(angle, radius), 0); };
    return {heart, at(inner + rand_from(1000, 1000)), at(inner)};
}

void tumble_eight(Xyz heart, Xyz angles, int phase) {
    eff_show(40, [=](Frame frame) {
        const int radius = 750 + eff_sin((phase + frame) * PSX_TURN / 30, 250);
        const auto eight = [=](int angle) {
            const int height = eff_cos(angle + 64 * frame, radius);
            return Xyz(eff_sin(angle + 64 * frame, height), height, 0);
        };
        DotRing{.dot = {darkness_dot(files), 0, coming_and_going(40)(frame)},
                .dot_scale = 2304,
                .centre = heart,
                .angles = angles + Xyz(80, 64, 80) * frame,
                .figure = eight}
            .draw();
    });
}

void wrap(int row, const Swarm<Streak>& streaks) {
    const Xyz heart = eff_hit_point(row);
    for (int first_frame = 0; Xyz nudge : {Xyz(0, -500, 0), Xyz(-300, 0, 0), Xyz(300, 200, 0)}) {
        const Placement place = {
            .at = heart, .scale = 8192, .facing = Facing::Eye, .push = -eff_size(row), .nudge = nudge};
        darkness_burst(files, place, 50, coming_and_going(50), first_frame);
        first_frame += 2;
    }
    darkness_sphere(files, row, 50, {{0, 256}, {15, 9472}, {35, 9472}, {50, 16384}}, dimming(35, 15));
    eff_show(40, [=](Frame) {
        for (int n = 0; n < 5; n++) streaks.add(streak(heart));
    });
    eff_sound_play(74, heart);
}

}  // namespace

void eff_magic44_start(const Cast& cast) {
    eff_stage_tint_until_alone(255, 1024, 4);
    eff_fan_out(cast.targets, 8, [=, streaks = Swarm<Streak>(20)](int row) {
        eff_timeline(20, [=](Frame frame) {
            if (frame.at(4)) darkness_throw_orb(files, cast.attacker, row, 4608);
            if (frame.at(12)) wrap(row, streaks);
            if (frame.at(16)) {
                tumble_eight(eff_hit_point(row), {}, 0);
                tumble_eight(eff_hit_point(row), {0, 1024, 0}, 15);
            }
            if (frame.at(19)) eff_hit_post(row);
        });
    });
}
