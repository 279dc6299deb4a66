// Clouds of sprites: puffs round each target that turn it into a frog or shrink it, and foul air or bubbles over all.
#include "effects/kit/sprite_cloud.h"

#include "effects/kit/scales.h"

// Fills a space with puffs and posts the hits after a delay. Two of the spells work target by
// target; the other two make one cloud about the centre of all targets through a shared routine
// and hit them together. The tables say when puffs appear, but the hit frames are separate
// numbers, so a change to one calls for a look at the other. The single index serves all four file
// sets, which hold one sprite each.
enum { PUFF };
EffectFiles shrinking_cloud_files("MAGIC/SHRINK", {sprites("PUFF.TIM", "PUFF.SPT")});
EffectFiles frog_cloud_files("MAGIC/CROAK", {sprites("PUFF.TIM", "PUFF.SPT")});
EffectFiles foul_cloud_files("BLUE/FOULAIR", {sprites("PUFF.TIM", "PUFF.SPT")});
EffectFiles bubble_cloud_files("BLUE/BUBBLES", {sprites("PUFF.TIM", "PUFF.SPT")});

namespace {

constexpr SpriteCloud SHRINKING = {.first_frame = 2, .last_frame = 27, .a_frame = 3, .life = 8};
constexpr SpriteCloud CROAKING = {.first_frame = 2, .last_frame = 27, .a_frame = 4};
constexpr SpriteCloud FOUL_AIR = {.first_frame = 2, .last_frame = 32, .a_frame = 4, .tint = 32};
constexpr SpriteCloud BUBBLES = {.first_frame = 2, .last_frame = 32, .a_frame = 2, .life = 14, .swells = true};

void over_all(const Cast& cast, EffectFiles& files, const SpriteCloud& cloud, int reach, int scale, int sound) {
    sprite_cloud_fill({eff_targets_centre(cast.targets), reach, reach * 9 / 10}, files.sprite(PUFF), cloud, scale);
    // The hit at 40 comes after the last new sprites of frame 32. The timeline keeps its own copy
    // of the cast, since it goes on after the start function has returned.
    eff_timeline(49, [=](Frame frame) {
        if (frame.at(40)) eff_hit_all(cast.targets);
    });
    eff_sound_play(sound, eff_sound_pan_targets(cast.targets));
}

}  // namespace

void eff_magic09_start(const Cast& cast) {
    eff_fan_out(cast.targets, 1, [](int row) {
        const Xyz heart = eff_hit_point(row);
        const int reach = eff_capped_size(row, 224, 1266);
        // Up is negative, so a heart at -600 gives a centre at -300 and a height of 1200.
        sprite_cloud_fill({heart.with_y(heart.y / 2), reach, -2 * heart.y}, shrinking_cloud_files.sprite(PUFF),
                          SHRINKING, eff_scale_for(reach, 540));
        eff_after(28, [=] {
            eff_hit_post(row);
            eff_sound_play(177, heart);
        });
    });
    eff_sound_play(308, eff_sound_pan_targets(cast.targets));
}

void eff_magic10_start(const Cast& cast) {
    eff_fan_out(cast.targets, 1, [](int row) {
        sprite_cloud_round(row, frog_cloud_files.sprite(PUFF), CROAKING);
        // The hit falls within the cloud, while puffs are still being added up to frame 27.
        eff_after(12, [=] { eff_hit_post(row); });
    });
    eff_sound_play(308, eff_sound_pan_targets(cast.targets));
}

void eff_eskill11_start(const Cast& cast) { over_all(cast, foul_cloud_files, FOUL_AIR, 2240, 10194, 162); }

void eff_eskill13_start(const Cast& cast) {
    // The tint holds from 8 to 40 and lets go as the hit lands. It is back to nothing at 48, the
    // last frame of the shared timeline.
    eff_stage_tint({{0, 0, 48}, {{0, 0}, {8, 3072}, {40, 3072}, {48, 0}}});
    over_all(cast, bubble_cloud_files, BUBBLES, 2560, 2995, 157);
}
