// Up to six dice leave the attacker's hand, tumble, bump one another, lie still and fade.
#include "effects/limits/dice.h"

#include "effects/kit/kit.h"
#include "state/battle_display.h"

// Both come from the same model file, once solid and once glowing. `show` swaps them when the fade
// begins.
enum { DIE, DIE_FADING };
EffectFiles dice_files("limit2/lb42", {solid_model("lb42.rsd"), glow_model("lb42.rsd")});

namespace {

constexpr int MOST_DICE = 6;
// Negative y is up, so a resting die has its middle 100 above the floor, and a smaller y means it
// is in the air.
constexpr int SCALE = 1489, RESTING_Y = -100;
constexpr int NEARLY_UPRIGHT = 512;  // from this angle a die just tips over

// The clamp to RESTING_Y is what later tells `move` that the die has landed. Gravity loses a
// sixteenth a frame, as in 80, 75, 71, and stops shrinking below 16.
void fall(Die& die) {
    die.at += die.velocity;
    die.at.y = std::min(die.at.y, RESTING_Y);
    die.velocity.y += die.gravity;
    die.gravity -= die.gravity >> 4;
}

// Plays the hop through in advance to count its frames, so that the roll can be shared out over
// them. A speed of -100 with gravity 32 peaks at -210 and gives 6. The result is at least 1
// because `rebound` divides by it.
int hop_frames(int speed, int gravity) {
    int height = speed, frames = 0;
    for (speed += gravity; frames < 99; frames++) {
        height += speed;
        speed += gravity;
        gravity -= gravity >> 4;
        if (height >= 0 && speed >= 1) break;
    }
    return std::max(frames, 1);
}

// It goes on in another direction, more slowly, and rolls by `angle` meanwhile.
void rebound(Die& die, int swerve, int angle, int frames) {
    die.motion = Die::Motion::Hopping;
    die.velocity = eff_turned(die.velocity.on_floor(), {0, swerve, 0}) / 3 * 2;
    die.roll_step = angle / frames;
    die.steps_left = frames;
}

// `rebound` has to come first, since it flattens the velocity to which the upward speed is then
// given.
void hop(Die& die, int angle, int speed, int gravity) {
    rebound(die, rand_angle(), angle, hop_frames(-speed, gravity));
    die.at.y -= speed;
    die.velocity.y = gravity - speed;
    die.gravity = gravity - (gravity >> 4);
}

void slide(Die& die) {
    rebound(die, rand_about(300), die.upright + 2 * PSX_TURN, rand_from(6, 4));
    // One unit above rest counts as in the air, so `move` keeps calling `fall`, and without
    // gravity the die glides level.
    die.at = (die.at + die.velocity).with_y(RESTING_Y - 1);
    die.gravity = 0;
    eff_sound_play(550, die.at);
}

void land(Die& die) {
    Xyz axis;
    die.upright =
        eff_vector_angle_axis(eff_turned(DIE_FACE_NORMALS[die.face], die.tumble, Order::Xyz), {0, -4096, 0}, axis);
    // A zero axis gives nothing to roll about, so the default one stays.
    if (axis != Xyz{}) die.axis = axis;
    if (die.upright <= NEARLY_UPRIGHT)
        die.motion = Die::Motion::Rolling;
    else if (die.upright % 2)
        hop(die, std::min(die.upright, 1024) + PSX_TURN, rand_from(100, 40), rand_from(32, 16));
    else
        slide(die);
}

// No roll goes too far, so what is missing always lies ahead.
void roll(Die& die) {
    // The mask wraps the difference into 0 to 4095, which needs PSX_TURN to be a power of two.
    const int missing = (die.upright - die.roll) & (PSX_TURN - 1);
    if (die.steps_left > 0) {
        die.roll += die.roll_step;
        die.steps_left--;
    } else if (missing > NEARLY_UPRIGHT) {
        hop(die, missing, rand_from(80, 30), rand_from(26, 10));
    } else {
        // This also makes up what the division in `rebound` cut off: 9192 over 7 frames is 7 *
        // 1313 = 9191, so 1 is missing. After that it adds 0 and the die lies still.
        die.roll += missing;
        die.at.y = RESTING_Y;
    }
}

void move(Die& die) {
    const bool in_the_air = die.at.y < RESTING_Y;
    if (die.motion == Die::Motion::Flying && in_the_air) {
        fall(die);
        die.tumble += die.tumble_speed;
        return;
    }
    if (die.motion == Die::Motion::Flying)
        land(die);
    else if (die.motion == Die::Motion::Hopping && in_the_air && die.steps_left > 0)
        fall(die);
    else
        die.motion = Die::Motion::Rolling;
    roll(die);
}

// It swerves away from the other, and gets a push.
void bump(Die& die, Xyz to_other) {
    Xyz axis;
    // Only the sign of the axis matters: it tells on which side the other die lies.
    eff_vector_angle_axis(die.velocity.on_floor(), to_other.on_floor(), axis);
    const int swerve = rand_from(400, 200);
    const Xyz away = eff_turned(die.velocity.on_floor(), {0, axis.y > 0 ? -swerve : swerve, 0});
    die.velocity = away.with_y(die.velocity.y);
    die.at += away + (away >> 1);
}

void show(std::vector<Die> dice) {
    constexpr int FADES_FROM = 42;
    eff_timeline(51, [=](Frame frame) mutable {
        for (const Die& die : dice)
            eff_draw_model(
                {dice_files.model(frame < FADES_FROM ? DIE : DIE_FADING), Brightness{dimming(FADES_FROM, 8)(frame)}},
                {.scale = SCALE, .in = in_frame(die_matrix(die))});
        // Moved after the draw, so the first frame shows the dice as thrown. The lambda owns the
        // list and keeps it between frames.
        dice_move(dice, frame);
    });
}

}  // namespace

std::vector<Die> dice_throw(Xyz hand, int facing) {
    std::vector<Die> dice;
    for (int n = 0; n < MOST_DICE; n++) {
        // Each entry holds two faces, the low four bits first: 0x52 gives face 2, then face 5. A
        // value past the last face means no die, and would overrun DIE_FACE_NORMALS in `land`.
        const int face = btl_dice_faces[n / 2] >> 4 * (n % 2) & 15;
        if (face >= std::ssize(DIE_FACE_NORMALS)) continue;
        dice.push_back({.face = face,
                        .at = hand + rand_in_box({100, 0, 100}),
                        .velocity = eff_on_ring(facing + rand_about(350), -rand_from(80, 30), -rand_from(320, 90)),
                        .gravity = rand_from(80, 20),
                        .tumble_speed = {rand_from(400, 100), 0, rand_from(340, 90)}});
    }
    return dice;
}

void dice_move(std::vector<Die>& dice, int age) {
    for (Die& die : dice) {
        // The dice start within a small box, closer than 150, so bumps wait until they have spread
        // out. Each die moves right after its bumps, and the next ones see its new place.
        for (const Die& other : dice)
            if (age > 7 && &other != &die && eff_length(other.at - die.at) <= 150) bump(die, other.at - die.at);
        move(die);
    }
}

PsxMatrix die_matrix(const Die& die) {
    PsxMatrix matrix;
    // The tumble is applied first and the roll on top, about the axis that `land` found for the
    // tumbled die. The tumble must therefore stay unchanged after landing.
    psx_mul_matrix0(eff_matrix_axis_angle(die.roll, die.axis), eff_matrix(die.tumble, {}, Order::Xyz), matrix);
    return psx_trans_matrix(matrix, die.at);
}

void eff_limit42_start(const Cast& cast) {
    eff_timeline(61, [=](Frame frame) {
        if (frame.at(9)) {
            const Xyz hand = eff_special_point(cast.attacker, SPECIAL_WEAPON_A);
            show(dice_throw(hand, eff_facing(cast.attacker)));
            eff_sound_play(21, hand);
        }
        if (frame.at(55) && cast.first_target() != NO_ACTOR) eff_hit_post(cast.first_target());
    });
}
