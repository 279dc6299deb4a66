// The first three strikes: a rattle of knocks, a wheeling kick and a low sweep.
#include "effects/kit/over_floor.h"
#include "effects/limits/seven_strikes/limb_band.h"
#include "effects/limits/seven_strikes/seven_strikes.h"
#include "effects/script_tasks.h"

namespace seven_strikes {
namespace {

constexpr Rgb PALE = {88, 88, 120}, DEEP_BLUE = {2, 2, 40};

// Two bands that meet in a bright ridge follow the fist, and then shrink from their old ends.
void swoosh(int attacker, int length, int growing_frames) {
    // Both trails share the ridge point and differ only in the sign of the other edge point. They
    // gain and lose edges together, so testing the first for emptiness answers for both.
    eff_show(ENDLESS, [=, sides = std::array{Trail(length), Trail(length)}](Frame frame) mutable {
        for (int side : {0, 1}) {
            if (frame < growing_frames)
                sides[side].add(bone_point(attacker, FIST, {-170, 0, -80}),
                                bone_point(attacker, FIST, {-110, side ? 120 : -120, -80}));
            sides[side].draw(Pen({}), PALE, DEEP_BLUE, 820);
            // Shortening comes after drawing, so the full length is still seen on the first frame
            // after the growth ends.
            if (frame >= growing_frames) sides[side].shorten();
        }
        return !sides[0].edges().empty();
    });
}

void wheel_trail(int attacker) {
    eff_show(ENDLESS, [=, band = LimbBand()](Frame frame) mutable {
        const Xyz hips = bone_point(attacker, HIPS), leg = bone_point(attacker, KICKING_FOOT) - hips;
        // The edge is placed by the direction of the leg alone, at 600 and 300 from the hips, so
        // the band keeps its width however far the leg is bent.
        if (frame < 6) band.add_round(hips, {hips + eff_with_length(leg, 600), hips + eff_with_length(leg, 300)}, 192);
        band.draw();
        // The test on the frame comes first, so shorten is not called while the band is still
        // growing; from frame 6 it takes 4 edges a frame.
        return frame < 6 || band.shorten(4);
    });
}

void low_trail(int attacker) {
    eff_show(13, [=, band = LimbBand()](Frame frame) mutable {
        const Xyz pivot = bone_point(attacker, STANDING_FOOT).on_floor(), foot = bone_point(attacker, KICKING_FOOT);
        // The outer point lies 300 beyond the foot, measured level with the floor and away from
        // the pivot. Edges are still added after frame 7, while the old end is already being eaten
        // away.
        band.add_round(pivot, {foot + eff_with_length(foot.on_floor() - pivot, 300), foot.with_y(-60)}, 128);
        band.draw();
        return frame < 7 || band.shorten(4);
    });
}

struct Mote {
    Xyz at, velocity;
    int last_age;
    int red = rand_from(32, 48), scale = 800 * rand_from(2560, 2048) / PSX_ONE;

    bool run(int age) {
        draw_glow_disc(eff_point_matrix(at, scale, -(scale >> 3)), 256, 8, {red, 48, 82}, {2, 4, 16});
        at += velocity;
        // The loss grows with age: 0, 2, 4 and so on, so a mote has lost 20 in all after its age 4
        // and shrinks faster towards its end.
        scale -= 2 * age;
        return age < last_age;
    }
};

void burst_of_motes(Xyz at, int speed, int last_age) {
    eff_show(4, [=, motes = Swarm<Mote>(100)](Frame frame) {
        // Frame 0 throws nothing. Each later frame adds 20 motes from the same point, so that they
        // leave in waves and not as one shell.
        for (int n = 0; n < 20 && frame > 0; n++) motes.add({at, rand_on_ball(rand_from(speed, speed / 2)), last_age});
    });
}

// The ring is a flat band between radii 512 and 384 in its own units, which the scale enlarges.
// Its colours are mixed towards black as the fade rises.
void flat_ring(Xyz at, int size, int fades_from, int last_frame) {
    const Ramp scale = damped(size, size, 3072), fade = fading_out(fades_from, last_frame - fades_from);
    eff_show(last_frame + 1, [=](Frame frame) {
        const auto corner = [&](int angle, int radius, Rgb colour) {
            return Corner{{eff_cos(angle, radius), eff_sin(angle, radius), 0}, eff_mix(colour, {}, fade(frame))};
        };
        const Pen pen(eff_over_floor(eff_point_matrix(at, scale(frame), -(scale(frame) >> 3)), 512));
        for (int angle = 0; angle < PSX_TURN; angle += 128)
            pen.quad(corner(angle, 512, PALE), corner(angle + 128, 512, PALE), corner(angle, 384, DEEP_BLUE),
                     corner(angle + 128, 384, DEEP_BLUE));
    });
}

}  // namespace

// The knocks fall on frames 5, 9 and 12. The last is drawn larger, and the target's one hit is
// posted with it; the swooshes of frames 1 and 7 start ahead of the knocks that they lead into.
void quick_hands(int attacker, int target) {
    eff_timeline(21, [=](Frame frame) {
        if (frame.at(5, 9, 12)) {
            const Xyz at = bone_point(attacker, FIST, {0, 0, -300}) + rand_in_box(50);
            show_impact(IMPACT, at, (frame.at(12) ? rand_from(4096, 1536) : rand_from(2560, 2048)) * 5 / 4, 2);
            eff_sound_play(347, at);
        }
        if (frame.at(1)) swoosh(attacker, 4, 4);
        if (frame.at(7)) swoosh(attacker, 6, 6);
        if (frame.at(5, 12)) eff_weapon_flash_start(attacker);
        if (frame.at(12)) eff_hit_post(target);
    });
}

void cartwheel(int attacker, int target) {
    // The place of the hit is found once, on frame 12, and kept for the later frames, so blades
    // and flash stay together even if the target moves. The block that sets it must stay above
    // those that use it.
    eff_timeline(29, [=, at = Xyz()](Frame frame) mutable {
        if (frame.at(11)) wheel_trail(attacker);
        if (frame.at(12)) {
            at = eff_hit_point(target);
            // A larger y is lower down: with the hit point at -900 and the foot at -700, the
            // result is -700.
            at.y = std::max(at.y, bone_point(attacker, KICKING_FOOT).y);  // no higher than the foot reaches
            show_impact(IMPACT, at + rand_in_box(50), rand_from(4096, 2048) * 5 / 4, 1);
            eff_sound_play_on(1, 293, eff_sound_pan_at(at));
            eff_sound_play_on(2, 231, eff_sound_pan_at(at));
            burst_of_motes(at, 140, 5);
        }
        for (int n = 0; n < 8 && frame.at(12, 13); n++) {
            // The tip starts one frame's travel away from the root, as distance and speed are the
            // same number.
            const int speed = rand_from(900, 200);
            add_blade(at, {.distance = speed, .speed = speed, .width = rand_from(400, 100), .last_frame = 3});
        }
        if (frame.at(13)) eff_hit_post(target);
        if (frame.at(14)) {
            eff_wink(files.model(FLASH), at, PSX_ONE);
            eff_weapon_flash_start(attacker);
        }
    });
}

void low_sweep(int attacker, int target) {
    eff_timeline(17, [=, at = Xyz()](Frame frame) mutable {
        if (frame.at(0)) {
            low_trail(attacker);
            eff_sound_play(231, eff_position(target));
        }
        if (frame.at(5)) {
            // The sideways position comes from the target and the height from the foot, 320 above
            // a point near it. Frames 6 and 8 use the same place again.
            at = eff_hit_point(target).with_y(bone_point(attacker, KICKING_FOOT, {0, 200, 0}).y - 320);
            burst_of_motes(at, 270, 6);
        }
        if (frame.at(6)) {
            show_impact(IMPACT, at + rand_in_box(50), rand_from(4352, 2048) * 5 / 4, 1);
            for (int n = rand_from(6, 4); n > 0; n--)
                show_impact(SMALL_IMPACT, at + rand_in_box(350), rand_from(2560, 1280) * 3520 / PSX_ONE, 1);
            flat_ring(at, 2933, 5, 9);
            eff_sound_play(293, at);
            eff_hit_post(target);
        }
        // The second ring starts 2 frames later and lives 2 frames less, so both end together: 6 +
        // 9 = 8 + 7 = 15.
        if (frame.at(8)) flat_ring(at, 2200, 3, 7);
    });
}

}  // namespace seven_strikes
