#include "effects/common/glitter.h"

#include "effects/kit/kit.h"

namespace {

constexpr int SHORT_STRIP = 128;  // the others show their first cell once more

struct Glitter {
    int sound = 0;
    std::vector<int> strips, palettes;  // each sparkle takes one of either
    int frames = 30;
    bool all_at_once = false;
};

const Glitter MIXED = {69, {0, 32, 64}, {0x7807, 0x7847, 0x7947, 0x7887, 0x78C7}};

int any_of(const std::vector<int>& choices) { return choices[rand_below(int(choices.size()))]; }

Puff sparkle(const Glitter& glitter, Xyz near) {
    const int v = any_of(glitter.strips);
    return {.look = glitter_strip(v, any_of(glitter.palettes)),
            .at = near + rand_in_box(250),
            .life = v == SHORT_STRIP ? 8 : 9,
            .scale = rand_from(PSX_ONE, PSX_ONE),
            .push = -500};
}

void cover(RowMask targets, const Glitter& glitter) {
    const Swarm<Puff> sparkles;
    eff_fan_out(targets, glitter.all_at_once || eff_mask_count(targets) < 5 ? 0 : 10, [=](int row) {
        eff_timeline(glitter.frames, [=, part = 0](Frame frame) mutable {
            for (int n = 0; n < 2; n++) {
                part = (part + rand_from(1, 4)) % eff_part_count(row);
                sparkles.add(sparkle(glitter, eff_part_point(row, part)));
            }
            if (frame.at(glitter.frames - 1)) eff_hit_post(row);
        });
    });
}

void start(const Cast& cast, const Glitter& glitter) {
    cover(cast.targets, glitter);
    eff_sound_play(glitter.sound, eff_sound_pan_targets(cast.targets));
}

}  // namespace

void eff_item00_start(const Cast& cast) { start(cast, {6, {0}, {0x7807}}); }
void eff_item01_start(const Cast& cast) { start(cast, {7, {32}, {0x7847}}); }
void eff_item02_start(const Cast& cast) { start(cast, {8, {64}, {0x7947}}); }
void eff_item03_start(const Cast& cast) { start(cast, {31, {0}, {0x7A47}}); }
void eff_item04_start(const Cast& cast) { start(cast, {31, {32}, {0x7907}}); }
void eff_item05_start(const Cast& cast) { start(cast, MIXED); }
void eff_item07_start(const Cast& cast) { start(cast, {382, {32}, {0x78C7}}); }
void eff_item08_start(const Cast& cast) { start(cast, {92, {32, SHORT_STRIP}, {0x7887}, 16}); }
void eff_magic03_start(const Cast& cast) { start(cast, {91, {96}, {0x7887}}); }
void eff_enemy94_start(const Cast& cast) {
    start(cast, {.sound = 358, .strips = {0}, .palettes = {0x7A07}, .all_at_once = true});
}

void eff_mixed_glitter(RowMask targets, int sound, int channel) {
    cover(targets, MIXED);
    eff_sound_play_on(channel, sound, eff_sound_pan_targets(targets));
}
