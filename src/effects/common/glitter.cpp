#include "effects/common/glitter.h"

#include "effects/kit/kit.h"

namespace {

// On the first shared sheet: the five strips by their v, and palette words.
enum Strip { STRIP_A = 0, STRIP_B = 32, STRIP_C = 64, STRIP_D = 96, SHORT_STRIP = 128 };
enum Palette {
    GREEN = 0x7807,
    MINT = 0x7847,
    GOLD = 0x7887,
    ROSE = 0x78C7,
    AZURE = 0x7907,
    BLUE = 0x7947,
    LIME = 0x7A07,
    VIOLET = 0x7A47
};

struct Glitter {
    int sound = 0;
    std::vector<int> strips, palettes;  // each sparkle takes one of either
    int frames = 30;
    bool all_at_once = false;
};

const Glitter MIXED = {69, {STRIP_A, STRIP_B, STRIP_C}, {GREEN, MINT, BLUE, GOLD, ROSE}};

int any_of(const std::vector<int>& choices) { return choices[rand_below(int(choices.size()))]; }

Puff sparkle(const Glitter& glitter, Xyz near) {
    const int v = any_of(glitter.strips);
    return {.look = glitter_strip(v, any_of(glitter.palettes)),
            .at = near + rand_in_box(250),
            .life = v == SHORT_STRIP ? 8 : 9,  // the others show their first cell once more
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

void eff_item00_start(const Cast& cast) { start(cast, {6, {STRIP_A}, {GREEN}}); }
void eff_item01_start(const Cast& cast) { start(cast, {7, {STRIP_B}, {MINT}}); }
void eff_item02_start(const Cast& cast) { start(cast, {8, {STRIP_C}, {BLUE}}); }
void eff_item03_start(const Cast& cast) { start(cast, {31, {STRIP_A}, {VIOLET}}); }
void eff_item04_start(const Cast& cast) { start(cast, {31, {STRIP_B}, {AZURE}}); }
void eff_item05_start(const Cast& cast) { start(cast, MIXED); }
void eff_item07_start(const Cast& cast) { start(cast, {382, {STRIP_B}, {ROSE}}); }
void eff_item08_start(const Cast& cast) { start(cast, {92, {STRIP_B, SHORT_STRIP}, {GOLD}, 16}); }
void eff_magic03_start(const Cast& cast) { start(cast, {91, {STRIP_D}, {GOLD}}); }
void eff_enemy94_start(const Cast& cast) {
    start(cast, {.sound = 358, .strips = {STRIP_A}, .palettes = {LIME}, .all_at_once = true});
}

void eff_mixed_glitter(RowMask targets, int sound, int channel) {
    cover(targets, MIXED);
    eff_sound_play_on(channel, sound, eff_sound_pan_targets(targets));
}
