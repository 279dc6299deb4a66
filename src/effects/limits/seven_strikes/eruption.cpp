// The seventh strike. Light gathers in the attacker's fist, time stands still, and she lunges: the ground erupts under
// the target and throws it into the air. It is hit as it lands on its head.
#include "effects/kit/ground_picture.h"
#include "effects/kit/shake.h"
#include "effects/limits/seven_strikes/carried.h"
#include "effects/limits/seven_strikes/limb_band.h"
#include "effects/limits/seven_strikes/seven_strikes.h"
#include "effects/script_tasks.h"

namespace seven_strikes {
namespace {

constexpr int ROCK_KINDS = 3;

Xyz fist_of(int attacker) { return bone_point(attacker, FIST, {0, 0, -180}); }

void glow_in_fist(int attacker) {
    eff_show(89, [=, scale = 0](Frame frame) mutable {
        if (frame < 12) return;
        const int light = PSX_ONE - fading_out(84, 4)(frame);
        draw_glow_disc(eff_point_matrix(fist_of(attacker), scale, -(scale >> 4)), 1024, 32,
                       Rgb(136, 136, 16).scaled(light), Rgb(4, 4, 0).scaled(light));
        // Six frames of 150 bring it to 900, and then it pulses until frame 67. From 68, when time
        // stands still, it loses an eighth a frame, while its light goes out between 84 and 88.
        scale += frame <= 17 ? 150 : frame <= 67 ? eff_sin(380 * (frame - 18), 240) : -(scale >> 3);
    });
}

// It flies at the fist and shrinks, and ends when it comes no nearer.
struct GatheringStreak {
    int attacker;
    Xyz at;
    int shrinking, speed, green;
    // Starting `distance` at INT_MAX keeps the first frame from being taken for a move away from
    // the fist.
    int length = rand_from(210, 100), distance = INT_MAX;

    bool run(int age) {
        const Xyz way = fist_of(attacker) - at;
        const Rgb colour = {32, green + 56 + age, 32};
        // Drawn before the tests, so it is still seen on the frame that ends it. Its tail points
        // away from the fist.
        Pen({}).line({at, colour}, {at - eff_with_length(way, length), colour});
        const int before = std::exchange(distance, eff_length(way));
        if (distance < 60 || distance > before || length < 0) return false;
        at += eff_with_length(way, speed);
        length -= shrinking;
        shrinking += shrinking >> 3;
        return true;
    }
};

// The later they come, the farther off they start, and on the whole they fly and shrink faster:
// 458 to 697 away on frame 12, but 899 to 1138 on frame 61.
GatheringStreak gathering_streak(int attacker, int frame) {
    return {attacker, fist_of(attacker) + rand_on_ball(9 * frame + rand_from(350, 240)), frame / 2 + rand_from(16, 16),
            frame / 2 + rand_from(22, 26), frame / 2 + rand_from(10, 56)};
}

void lunge_trail(int attacker) {
    eff_show(ENDLESS, [=, band = LimbBand()](Frame frame) mutable {
        if (frame < 10)
            band.add({bone_point(attacker, FIST, {-170, 0, -130}), bone_point(attacker, FIST, {-110, -120, -130})});
        band.draw();
        // It is shortened only when the 10 frames of adding are over. The show is endless, so it
        // is this result that stops it.
        return frame < 10 || band.shorten(1);
    });
}

// A chunk of the floor, whose shadow is the same model, black and flat.
struct Chunk {
    int kind, scale;
    Xyz at;
    EffectTexture floor;
    int speed = -rand_from(380, 240), gravity = rand_from(24, 16);
    int angle = rand_angle(), last_frame = rand_from(12, 10);
    Xyz spin = {rand_from(96, 180), 0, rand_from(78, 200)};

    bool run(int frame) {
        const ModelLook model = files.model(FIRST_ROCK + kind);
        // Full size until 4 frames are left, then three quarters, a half, a quarter and nothing,
        // so the shadow does not vanish at a stroke.
        const int shadow = scale * std::min(last_frame - frame, 4) / 4;
        eff_draw_model({.model = model, .texture = floor},
                       {.at = at, .angles = Xyz(angle, 0, angle) + spin * frame, .scale = scale, .order = Order::Xyz});
        // The full fade makes it black and a height of 0 flattens it. Lying 10 above the floor
        // keeps it from being lost in it.
        eff_draw_model({.model = model, .light = Fade{4096}, .texture = floor},
                       {.at = at.with_y(-10), .angles = {0, angle, 0}, .scale = {shadow, 0, shadow}});
        if (at.y > 0 || frame >= last_frame) return false;
        at.y += speed;
        speed += gravity;
        gravity += gravity >> 4;
        return true;
    }
};

Chunk chunk(Xyz heart, int size, const EffectTexture& floor) {
    constexpr int SCALES[ROCK_KINDS] = {400 * PSX_ONE / 600, 350 * PSX_ONE / 550, 550 * PSX_ONE / 750};
    const int kind = rand_below(ROCK_KINDS), reach = size * 3 / 2;
    // with_y applies to the random offset and not to the sum, so a chunk starts 450 or more above
    // the heart.
    return {kind, SCALES[kind] * rand_from(1280, 5632) / PSX_ONE,
            heart + rand_in_box(reach).with_y(-rand_from(450, reach / 4)), floor};
}

void burst_open(Xyz ground, int size) {
    Prop burst = swelling(GROUND_BURST, ground, size * PSX_ONE / 4290, FIVE_SIXTHS, 12, 18);
    burst.angles.y = rand_angle();
    eff_task_add(burst);
    for (int tier = 0; tier < 3; tier++) {
        // One random stretch sets both the height and the width of a tier. With 50, tier 2 is 1800
        // higher than tier 0 and 300 wider, apart from the scatter.
        const int stretch = rand_below(100), width = size + (stretch + 100) * tier + rand_from(100, 200);
        Prop smoke = swelling(SMOKE, ground.with_y(-tier * (4 * stretch + 700) - rand_from(500, 650)),
                              width * PSX_ONE / 3750, FIVE_SIXTHS, 12, 18);
        smoke.scale_y = 2293;
        smoke.angles.y = rand_angle();
        smoke.spin.y = rand_from(46, 64);
        eff_task_add(smoke);
    }
    eff_sound_play(374, ground);
}

// It tumbles about its heart. With these numbers it is down again after 20 to 26 frames.
struct Launch {
    int target;
    // The members below are filled in this order, and `height` reads carried.home, so `carried`
    // must stay above it.
    Carried carried = Carried(target);
    Xyz heart = eff_hit_point(target), spin = {rand_from(168, 180), 0, rand_from(150, 208)};
    int height = carried.home.y, speed = -rand_from(650, 100), gravity = rand_from(38, 14);
    bool landed = false;

    void fly(int frame) {
        height += speed;
        speed += gravity;
        gravity += gravity >> 4;
        landed = height >= carried.home.y;
        if (!landed) return carried.hang(heart, heart.with_y(height), carried.home_angles + spin * frame);
        // It stands on its head: 2048 is half a turn, and with y at carried.top the part that was
        // highest comes down to the floor. As `landed` now stops further calls, the hit and the
        // shake come once.
        carried.put(carried.home.with_y(carried.top), {2048, 4 * (spin.x + spin.z), 0});
        eff_hit_post(target);
        eff_shake({.runs = 6, .amplitude = 300, .one_sided = true});
    }

    bool run(int frame) {
        if (frame > 0 && !landed) fly(frame);
        // It stays on its head until frame 30, which must lie beyond the longest flight. Then the
        // task goes, and its hold on the target with it.
        return frame <= 30;
    }
};

// From the moment in which time stands still, which is the strike's frame 68.
void release(int attacker, int target) {
    // A third of the way, as it is added on the three frames 84 to 86. From 3000 away she moves
    // 1000 on each.
    const Xyz heart = eff_hit_point(target), stride = (heart - eff_hit_point(attacker)).on_floor() / 3;
    const int reach = std::clamp(eff_size(target) + 300, 1000, 1900), size = reach * 3 / 2;
    const GroundPicture floor(heart, reach);
    for (int kind = 0; kind < ROCK_KINDS; kind++) floor.map(files.model(FIRST_ROCK + kind), {.at = heart});
    const Held held;
    held.freeze(ALL_ROWS);
    eff_event_post({EFF_EVENT_LOADER_POLL});

    eff_timeline(58, [=, chunks = Swarm<Chunk>()](Frame since) {
        // The cues below use the strike's own count. The 58 frames from 68 on end at 125, together
        // with the timeline in eruption.
        const Frame frame = {68 + since};
        for (int n = 0; n < 7 && frame.during(68, 70); n++)
            add_blade(fist_of(attacker), {.distance = 4500,
                                          .speed = 0,
                                          .width = rand_from(100, 30),
                                          .last_frame = 10,
                                          .curl = rand_from(126, 96)});
        if (frame.at(82)) {
            // The freeze takes in all rows, the attacker's too, so it has to end before she can
            // lunge.
            held.give_back();
            lunge_trail(attacker);
        }
        if (frame.at(84)) eff_shake({.runs = 11, .amplitude = 340, .one_sided = true});
        if (frame.during(84, 86)) btl_actor(attacker).position = eff_position(attacker) + stride;
        if (frame.at(85)) eff_wink(files.model(FLASH), heart, size * 12288 / 1000, SHORT_WINK);
        if (frame.at(89)) {
            burst_open(heart.on_floor(), size);
            // This task posts the hit when the target lands, so without it the strike would do
            // nothing to the target.
            eff_task_add_essential(Launch{target});
        }
        for (int n = 0; n < 12 && frame.during(89, 94); n++) chunks.add(chunk(heart, size, floor.texture()));
    });
}

}  // namespace

// The attacker stays where her lunge has taken her.
void eruption(int attacker, int target) {
    const Held held;
    held.take_screen();
    eff_stage_tint({.level = {{0, 0}, {16, 2048}, {117, 2048}, {125, 0}}});
    glow_in_fist(attacker);
    // `held` is captured though the body does not use it: the copy keeps the screen taken until
    // this timeline is over.
    eff_timeline(126, [held, attacker, target, streaks = Swarm<GatheringStreak>(87)](Frame frame) {
        if (frame.at(12)) eff_sound_play(577, fist_of(attacker));
        for (int n = 0; n < 6 && frame.during(12, 61); n++) streaks.add(gathering_streak(attacker, frame));
        if (frame.at(68)) release(attacker, target);
        if (frame.at(11, 69) || frame.during(82, 87)) eff_weapon_flash_start(attacker);
    });
}

}  // namespace seven_strikes
