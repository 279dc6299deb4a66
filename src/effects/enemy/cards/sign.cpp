// The card that puts a dial in front of the target, with a glowing ring and a needle on either side. The needles swing
// round, and then all spins away.
#include "effects/enemy/cards/card.h"
#include "effects/kit/kit.h"

enum { NEEDLE = CARD + 1, NEEDLE_TRAIL, SIGN, RING };
EffectFiles sign_card_files("special/joker2",
                            {mixed_model("CARD1.RSD"), solid_model("HARI_1.RSD", 100).two_sided(),
                             glow_model("HARI_1.RSD", 100).two_sided(), solid_model("STOP_1.RSD", 100).two_sided(),
                             glow_model("STOP_2.RSD", 100).two_sided()});

namespace {

EffectFiles& files = sign_card_files;

constexpr int SIGN_RADIUS = 1000, RING_RADIUS = 1120;
constexpr int FIRST_RING = 3, FIRST_NEEDLE = 15, LEAVES = 25, GONE = 35;

struct Dial {
    Xyz heart;
    int facing;
    int distance, radius = std::min(distance, 1266);

    int scale_of(int model_radius) const { return radius * PSX_ONE / model_radius; }
    static int leaving(int frame) { return std::max(frame - LEAVES, 0); }

    // So far in front of the sign, or behind it. As they leave, those on both sides move back by as much.
    Placement place(int frame, int offset, int angle, int scale) const {
        return {.at = heart - eff_on_ring(facing, distance + offset - std::abs(offset) / 10 * leaving(frame)),
                .angles = {0, facing, angle + 128 * leaving(frame)},
                .scale = scale};
    }

    void draw_sign(int frame) const {
        const int full = scale_of(SIGN_RADIUS);
        eff_draw_model({files.model(SIGN)},
                       place(frame, 0, 0, Ramp{{0, 0}, {4, full}, {LEAVES, full}, {GONE, 0}}(frame)));
    }

    void draw_ring(int frame, int side) const {
        const int full = scale_of(RING_RADIUS);
        const Ramp scale = {{FIRST_RING, 0}, {11, full}, {LEAVES, full}, {GONE, 0}};
        eff_draw_model({files.model(RING)}, place(frame, side * radius / 5, 0, scale(frame)));
    }

    // It shrinks from twice its size in half a turn. Its trail shows where it was in the last four frames of that.
    void draw_needle(int frame, int side) const {
        constexpr int SWING = 8, TRAIL_FADES[] = {2048, 3072, 3328, 3584};
        const int full = scale_of(SIGN_RADIUS), swung = frame - FIRST_NEEDLE;
        const int scale =
            Ramp{{FIRST_NEEDLE, 2 * full}, {FIRST_NEEDLE + SWING, full}, {LEAVES, full}, {GONE, 0}}(frame);
        Placement needle = place(frame, side * radius * 264 / 1000, 2048 + 256 * std::min(swung, SWING), scale);
        eff_draw_model({files.model(NEEDLE)}, needle);
        for (int back = 1; back <= std::ssize(TRAIL_FADES); back++) {
            if (swung < back || swung - back >= SWING) continue;
            needle.angles.z = 2048 + 256 * (swung - back);
            needle.scale = std::min(scale + back * full / SWING, 2 * full);
            eff_draw_model({files.model(NEEDLE_TRAIL), Fade{TRAIL_FADES[back - 1]}}, needle);
        }
    }
};

void show_dial(const Cast& cast, int row) {
    const Dial dial = {eff_hit_point(row), eff_facing(row), eff_capped_size(row, 256, 1900)};
    eff_timeline(GONE + 1, [=](Frame frame) {
        dial.draw_sign(frame);
        for (int side : {1, -1}) {
            if (frame >= FIRST_RING) dial.draw_ring(frame, side);
            if (frame >= FIRST_NEEDLE) dial.draw_needle(frame, side);
        }
        if (frame.at(LEAVES)) eff_hit_post(row);
    });
    eff_sound_play(87, eff_sound_pan_targets(cast.targets));
}

}  // namespace

void eff_enemy55_start(const Cast& cast) { eff_card_begin(cast, files, CardFades::ByItself, show_dial); }
