#include "effects/kit/cards.h"

#include "arena/camera/view.h"
#include "effects/common/hit_marks.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"

namespace {

constexpr int SOUND_RISES = 469, SOUND_FLOATS = 470, SOUND_THROWN = 471, SOUND_STRIKES = 472;
constexpr int MARK_STYLE = 24;

// It swings up from the floor about a hinge above the attacker, and then rises ever faster.
void eff_card_rise_task(ModelLook card, Xyz hinge, int facing, int hinge_height) {
    eff_show(19, [=, speed = -300](Frame frame) mutable {
        const Xyz swung = {-std::min(128 * frame, QUARTER_TURN), facing, 0};
        eff_draw_model({card}, {.at = hinge + eff_turned({0, hinge_height, 0}, swung),
                                .angles = swung + Xyz(0, 0, HALF_TURN),
                                .scale = 8192});
        if (frame < 8) return;
        hinge.y += speed;
        speed += speed / 6;
    });
}

void eff_card_float_task(ModelLook card) {
    eff_show(49, [=, y = -266, speed = 33](Frame frame) mutable {
        const int turn = -170 * std::clamp(frame - 22, 0, 12);
        eff_draw_model({card}, {.at = {0, y - 40, 896}, .angles = {QUARTER_TURN, turn, 0}, .in = in_camera()});
        y = frame.during(8, 39) ? eff_sin(128 * (frame - 8), 24) : y + speed;
        if (frame < 8) speed -= speed >> 5;
        if (frame >= 40) speed += speed >> 2;
    });
}

void eff_card_throw_task(const CardThrow& cards, const Aim& aim) {
    eff_timeline(21, [=, at = aim.from, velocity = aim.step(12)](Frame frame) mutable {
        eff_draw_model({frame >= 12 && cards.fading ? cards.fading : cards.card, Brightness{dimming(12, 8)(frame)}},
                       {.at = at, .angles = {0, aim.facing(), HALF_TURN}, .scale = 9830});
        if (frame.at(10)) {
            const int pan = eff_sound_pan_at(at);
            if (row_is_valid(cards.target))
                eff_hitmark_show(cards.target, MARK_STYLE | (pan > SOUND_PAN_CENTRE ? HITMARK_MIRROR : 0));
            eff_sound_play(SOUND_STRIKES, pan);
        }
        at += velocity;
        velocity += velocity >> 4;
    });
}

}  // namespace

void eff_card_director_task(const CardThrow& cards) {
    const Xyz hinge = eff_top_point(cards.attacker) - Xyz(0, 224, 0);
    eff_timeline(91, [=, facing = eff_facing(cards.attacker)](Frame frame) {
        if (frame.at(2)) {
            eff_card_rise_task(cards.card, hinge, facing, std::abs(eff_position(cards.attacker).y - hinge.y));
            eff_sound_play(SOUND_RISES, hinge);
        }
        if (frame.at(24)) {
            eff_card_float_task(cards.card);
            eff_sound_play(SOUND_FLOATS);
        }
        if (frame.at(72)) {
            const Xyz heart = eff_hit_point(cards.target);
            eff_card_throw_task(cards, {Xyz(bcam_eye).with_y(heart.y), heart});
            eff_sound_play(SOUND_THROWN, heart);
        }
    });
}
