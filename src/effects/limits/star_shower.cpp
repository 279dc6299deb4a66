// The stage dims, a glow lights each target's feet, glints drift down on it, and at last it throws up stars.
#include "effects/kit/kit.h"

enum { GLOW, STAR, GLINT };
EffectFiles star_shower_files("LIMIT/LB19", {glow_model("GL_LIGHT.RSD", 100), sprites("LB19.TIM", "LB19.SPT"),
                                             sprites("HL_LIGHT.TIM", "HL_LIGHT.SPT")});

namespace {

EffectFiles& files = star_shower_files;
// Both timelines below count from the same start and share this frame, so that the glow, the
// glints, the sound and the dimming begin together.
constexpr int LIGHTS_UP = 56;

// A fade of 4096 hides it: it comes in over 15 frames, holds at half until frame 40 and goes out
// over the last 15.
Prop glow(int row, Xyz ground) {
    return {.look = files.model(GLOW),
            .at = ground,
            .life = 55,
            .scale = 2048,
            .fade = {{0, 4096}, {15, 2048}, {40, 2048}, {55, 4096}},
            .facing = Facing::Eye,
            .push = -eff_size(row)};
}

// It comes to rest on the part above which it began, and goes out there.
struct Glint {
    // DRIFT belongs to the numbers in glint(): 25 frames at 75 cover the 1875 by which a glint
    // starts above its part. If one of the three changes, another must follow.
    static constexpr int DRIFT = 25, LIFE = 30;
    Puff puff;

    bool run(int frame) {
        // Cleared before the puff runs, so that frame 25 adds no further step. The remaining five
        // frames only shrink and dim it on the spot.
        if (frame == DRIFT) puff.velocity = puff.spin = {};
        return puff.run(frame);
    }
};

Glint glint(int row) {
    const int scale = rand_from(1024, 1024);
    return {{.look = files.sprite(GLINT),
             .at = eff_part_point(row, rand_below(eff_part_count(row))) + rand_in_box(100) - Xyz(0, 1875, 0),
             .velocity = {0, 75, 0},
             .life = Glint::LIFE,
             .playing = still(0),
             .scale = {{Glint::DRIFT, scale}, {Glint::LIFE, 0}},
             .brightness = {{0, 0}, {5, FULL_TINT}, {Glint::DRIFT, FULL_TINT}, {Glint::LIFE, 0}},
             .angles = {0, 0, rand_angle()},
             .spin = {0, 0, 128},
             .push = -eff_size(row)}};
}

// Its rise is slowed only half as much as its spreading.
struct Star {
    Puff puff;

    bool run(int frame) {
        // Worked out anew from the present speed, before the puff uses it. At a rise of -400 the
        // drag of 1024 in 4096 takes off 100, and -400 / 8 gives 50 of that back; the 30 is its
        // constant weight.
        puff.gravity.y = 30 + puff.velocity.y / 8;
        return puff.run(frame);
    }
};

Star star(Xyz from) {
    return {{.look = files.sprite(STAR),
             .at = from,
             .velocity = eff_turned({rand_from(300, 200), 0, 0}, {0, rand_angle(), -rand_from(512, 256)}),
             .drag = 1024,
             .playing = {.hold = 2},
             .push = -256}};
}

void shower(int row) {
    // The point is taken once, so the glow and the stars keep to where the target stood at the
    // start, while each glint looks up its part when it is made.
    eff_timeline(98, [row, point = eff_hit_point(row), glints = Swarm<Glint>(), stars = Swarm<Star>()](Frame frame) {
        if (frame.at(LIGHTS_UP)) eff_task_add(glow(row, point.on_floor()));
        if (frame.during(LIGHTS_UP, LIGHTS_UP + 9)) glints.add(glint(row));
        // The last glints start in frame 65 and live for 30, so they are out before the twenty
        // stars burst in frame 97 together with the hit.
        for (int n = 0; frame.at(97) && n < 20; n++) stars.add(star(point));
        if (frame.at(97)) eff_hit_post(row);
    });
}

}  // namespace

void eff_limit19_start(const Cast& cast) {
    eff_fan_out(cast.targets, 0, shower);
    // One frame longer than LIGHTS_UP, or the step in that very frame would be missed.
    eff_timeline(LIGHTS_UP + 1, [voice = eff_hit_point(cast.attacker)](Frame frame) {
        if (frame.at(5)) eff_sound_play(21, voice);
        if (frame.at(LIGHTS_UP)) {
            eff_sound_play(286, voice);
            eff_stage_tint({}, 2048, 15, 40);
        }
    });
}
