// A dark orb flies from the caster into the target and bursts there, crackling: within a ring that swells and
// collapses, or in a sphere that shrinks inside two tumbling rings of dots.
#include "effects/kit/darkness.h"
#include "effects/kit/dot_ring.h"
#include "effects/kit/over_floor.h"

// The ring follows the shared entries, and the small orb's files alone have it.
enum { RING = DARK_ENTRIES };
EffectFiles small_dark_orb_files("MAGIC/BURDEN",
                                 darkness_entries("ELEC_3.SPT", "TRAIL.SPT", {dark_sprites("DARK.TIM", "RING.SPT")}));
EffectFiles dark_orb_files("MAGIC/CRUSH", darkness_entries("ELEC_4.SPT", "TRAIL.SPT"));

namespace {

void swell_and_collapse(Xyz at) {
    eff_show(36, [=](Frame frame) {
        // The growth starts at 720 a frame and loses 40 each frame, so it turns into shrinking at
        // about 18, halfway through the showing.
        const int size = growing(512, 720, -40)(frame);
        eff_draw_sprite({small_dark_orb_files.sprite(RING), 1},
                        eff_over_floor(eff_point_matrix(at, size, -size / 16), 420));
    });
}

// It takes three steps a frame, and its trail ages by as many.
void throw_small_orb(int attacker, int row) {
    constexpr int STEPS = 3, LAST_PICTURE = 4;
    const Xyz from = eff_hit_point(attacker), step = (eff_hit_point(row) - from) / (STEPS * DARK_ORB_FLIGHT);
    eff_show(DARK_ORB_FLIGHT + 1, [=](Frame frame) {
        for (int age = 0; age <= LAST_PICTURE; age++) {
            // In frame 0 the front picture is at step 2, and each older one is a step behind it;
            // steps before the start or past the end of the flight are skipped. The extra frame of
            // the showing lets the two oldest pictures, ages 3 and 4, finish the path.
            const int steps = STEPS * (frame + 1) - 1 - age;
            if (steps < 0 || steps >= STEPS * DARK_ORB_FLIGHT) continue;
            eff_draw_sprite({small_dark_orb_files.sprite(DARK), age}, eff_point_matrix(from + step * steps, 2048));
        }
    });
    eff_after(DARK_ORB_FLIGHT - 1, [=] {
        // This is where the orb's whole steps lead, which integer division can leave a little
        // short of the hit point.
        const Xyz at = from + step * (STEPS * DARK_ORB_FLIGHT);
        darkness_burst(small_dark_orb_files, eff_point_matrix(at, PSX_ONE, -200), 36, FULL_TINT);
        swell_and_collapse(at);
        eff_hit_post(row);
        eff_sound_play(30, eff_position(row));
    });
    eff_sound_play(80, eff_position(attacker));
}

void tumble_dots(int row, Xyz angles) {
    eff_show(25, [=, heart = eff_hit_point(row)](Frame frame) {
        DotRing{.dot = {darkness_dot(dark_orb_files), 0, coming_and_going(25)(frame)},
                .dot_scale = 1536,
                .push = -eff_size(row),
                .centre = heart,
                .angles = angles + Xyz(80, 64, 80) * frame,
                .figure = [](int angle) { return Xyz(eff_sin(angle, 500), eff_cos(angle, 500), 0); }}
            .draw();
    });
}

void throw_orb(int attacker, int row) {
    darkness_throw_orb(dark_orb_files, attacker, row, 3328);
    eff_after(DARK_ORB_FLIGHT, [=] {
        // The hit point is taken on arrival here, not at the throw.
        const Xyz heart = eff_hit_point(row);
        // The sphere shrinks to nothing over its 40 frames, and is at full brightness from 20.
        darkness_sphere(dark_orb_files, row, 40, {{0, 12288}, {40, 0}}, {{0, 0}, {20, FULL_TINT}});
        tumble_dots(row, {});
        // A quarter turn from the first, so that the two rings cross at right angles while they
        // tumble alike.
        tumble_dots(row, {0, 1024, 0});
        darkness_burst(dark_orb_files, eff_point_matrix(heart, 8192, -eff_size(row)), 45, coming_and_going(45));
        eff_hit_post(row);
        eff_sound_play(75, heart);
    });
}

}  // namespace

void eff_magic42_start(const Cast& cast) {
    eff_fan_out(cast.targets, 8, [=](int row) { throw_small_orb(cast.attacker, row); });
}

void eff_magic43_start(const Cast& cast) {
    eff_fan_out(cast.targets, 8, [=](int row) { throw_orb(cast.attacker, row); });
}
