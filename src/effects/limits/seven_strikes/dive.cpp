// The sixth strike leaps with the target, and drives it head first into the ground.
#include "effects/kit/aim.h"
#include "effects/kit/shake.h"
#include "effects/limits/seven_strikes/carried.h"
#include "effects/limits/seven_strikes/seven_strikes.h"
#include "effects/script_tasks.h"

namespace seven_strikes {
namespace {

constexpr int UPSIDE_DOWN = HALF_TURN;

// Moves both: the attacker's leap is the program's doing too.
struct Leap {
    // RISE is applied on 5 frames and DESCENT on 9, so 4200 up is matched by 4194 down.
    static constexpr int RISE = 840, DESCENT = 466;
    int attacker;
    Carried carried;
    Held held = {};
    // These last from frame to frame, and start as the target stood, so it stays put until frame
    // 8.
    Xyz at = carried.home, turn = carried.home_angles, drop = {};

    void hold_up(Frame frame) {
        // The fist is known as it was last drawn, so the target must be sent ahead.
        const int ahead = frame.during(30, 35) ? RISE : 0;
        // This brings its lowest part to the grip: if the target stood at y = 0 with that part at
        // -50, it is placed 50 below the grip.
        at = grip_of(attacker) + Xyz(0, carried.home.y - carried.bottom - ahead, 0);
        if (frame >= 19) turn.y = btl_actor_anim_root_rotation(attacker);
    }

    // `drop` must be worked out before `at` is raised. Its five steps, on frames 45 to 49, then
    // end over the target's spot with y at carried.top. Upside down, a part that was highest at
    // -1500 hangs 1500 below the target's place, and so meets the floor.
    void turn_over() {
        drop = (carried.home.on_floor() - at) / 5;
        at.y += carried.top;
        turn.x = UPSIDE_DOWN;
    }

    // Setting the place outright clears what the division by 5 has lost. The turns shrink from
    // 1280 on frame 50 to 128 on frame 59, 7040 in all, or about one and three quarter circles.
    void spin_on_its_head(int frames_left) {
        at = carried.home.with_y(carried.top);
        turn.y += 128 * frames_left;
    }

    void operator()(Frame frame) {
        const int climb = frame.during(31, 35) ? -RISE : frame.during(48, 56) ? DESCENT : 0;
        held.actor(attacker, HOLD_PLACE).position.y += int16_t(climb);
        if (frame.during(8, 44)) hold_up(frame);
        if (frame.at(45)) turn_over();
        if (frame.during(45, 49)) at += drop;
        if (frame.during(50, 59)) spin_on_its_head(60 - frame);
        carried.put(at, turn);
    }
};

void show_fall(int target, const Carried& carried, int size) {
    eff_show(6, [=, home = carried.home, height = carried.bottom - carried.top](Frame frame) {
        const Aim way = {eff_position(target), home};
        // The target is upside down by now, so its head is its own height below its place, +y
        // being down. The tip lies two thirds of `size` beyond that, along the fall.
        const Xyz tip = way.from + way.velocity(size / 3 * 2) + Xyz(0, height, 0);
        eff_draw_model({.model = files.model(FALLING_STREAK), .palette = frame % 2 * 64},
                       {.scale = size * PSX_ONE / 840, .in = Aim{tip, tip + way.to - way.from}.space({0, 1, 0})});
    });
}

void whirling_blast(Xyz ground, int size, int spin, int palette) {
    const Ramp scale = damped(size, size, FIVE_SIXTHS), turn = damped(rand_angle(), spin, FIVE_SIXTHS);
    eff_show(19, [=](Frame frame) {
        const int width = scale(frame);
        eff_draw_model({.model = files.model(BLAST), .light = Fade{fading_out(12, 6)(frame)}, .palette = palette},
                       {.at = ground, .angles = {0, turn(frame), 0}, .scale = {width, width * 5 / 4, width}});
    });
}

void crash(Xyz ground, int size) {
    whirling_blast(ground, size * PSX_ONE / 900 / 3, rand_from(262, 180), 0);
    // Smaller than the first and spinning against it: for a size of 900 the scales are 1117 and
    // 1365.
    whirling_blast(ground, size * PSX_ONE / 1100 / 3, -rand_from(262, 180), 64);
    eff_task_add(swelling(SONIC_WAVE, ground, size * PSX_ONE / 1130 / 3, FIVE_SIXTHS, 12, 18));
    eff_sound_play(250, ground);
}

// The later, the higher and the smaller.
Prop landing_ring(Xyz ground, int size, int lateness) {
    // `lateness` runs 1, 3, 5, 7, 9. At a size of 800 the first ring is 480 to 534 up, and the
    // last 2000 to 2486.
    const int height = (lateness * rand_from(190, 55) + 290) * size / 800;
    return swelling(SHOCK_RING, ground.with_y(-height),
                    size * PSX_ONE / (rand_from(220, 300) + lateness * rand_below(25)) / 4, FOUR_FIFTHS, 4, 10);
}

}  // namespace

void dive(int attacker, int target) {
    const Carried carried(target);
    const Xyz ground = carried.home.on_floor();
    const int size = eff_capped_size(target, 680, 1900);
    // Both timelines hold a copy of `carried`, so the target is not put back before both are over.
    eff_timeline(61, Leap{attacker, carried});
    eff_timeline(61, [=](Frame frame) {
        if (frame.at(9)) eff_sound_play(21, grip_of(attacker));
        if (frame.at(31)) eff_sound_play(33, grip_of(attacker));
        if (frame.at(28, 58)) {
            eff_weapon_flash_start(attacker);
            for (int foot : {KICKING_FOOT, STANDING_FOOT}) kick_up_dust(attacker, foot);
        }
        if (frame.at(45)) show_fall(target, carried, size);
        if (frame.at(48)) eff_shake({.runs = 9, .amplitude = 250, .one_sided = true});
        if (frame.at(50)) crash(ground, size);
        if (frame.during(51, 59, 2)) eff_task_add(landing_ring(ground, size, frame - 50));
        if (frame.at(55)) eff_hit_post(target);
    });
}

}  // namespace seven_strikes
