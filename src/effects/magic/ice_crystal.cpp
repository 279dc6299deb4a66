// Spikes of ice rush in from six sides, the view flashes, and a crystal stands there and bursts. Round a group, bands
// of cold swirl first.
#include "effects/kit/ice_bands.h"
#include "effects/kit/ice_spikes.h"
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"
#include "effects/kit/shards.h"

enum { SPIKE, CRYSTAL };
EffectFiles ice_crystal_files("MAGIC/FLOE", {glow_model("SPIKE.RSD"), glow_model("CRYSTAL.RSD", 50)});

namespace {

const EffectMesh TWO_SKINS = joined(ice_crystal_mesh(), ice_crystal_mesh());

void form_crystal(Xyz heart, int scale, int frames, int fade_frames) {
    eff_task_add(Prop{.look = ice_crystal_files.model(CRYSTAL),
                      .at = heart,
                      .life = frames,
                      .scale = scale,
                      .fade = {{0, 4096}, {fade_frames, 0}}});
}

// From the top down, and the later the faster.
Shards rising_shards(Xyz heart, int scale) {
    const EffectMesh mesh = reshaped(TWO_SKINS, [=](Xyz at) { return at.scaled(scale); });
    return Shards(mesh, {.life = 10, .fade = fading_out(3, 7)}, {.at = heart}, [](Shard& shard) {
        const int depth = TWO_SKINS.centre_of(TWO_SKINS.faces[shard.number]).y + 2200;
        const int lateness = depth * depth / 484000;
        shard.delay = lateness - 5;
        shard.velocity = {0, -(lateness + 12) * rand_from(2, 4), 0};
        shard.spin = rand_tumble(12);
    });
}

Shards bursting_shards(Xyz heart, int scale) {
    return Shards(TWO_SKINS, {.life = 14, .fade = fading_out(6, 8)}, {.at = heart, .scale = scale}, [](Shard& shard) {
        shard.velocity = shard.normal.scaled(rand_from(280, 120));
        shard.gravity = -shard.normal.scaled(rand_from(9, 12));
    });
}

void freeze_one(int row) {
    const Xyz heart = eff_hit_point(row);
    const int size = eff_capped_size(row, 256, 1644), scale = eff_scale_for(size, 1000);
    ice_darken_until(SPIKES_CLOSED + 23);
    ice_spikes_close_in(ice_crystal_files.model(SPIKE), heart, size);
    eff_timeline(SPIKES_CLOSED + 16, [=](Frame frame) {
        if (frame.at(SPIKES_CLOSED)) form_crystal(heart, scale, 11, 8);
        if (frame.at(SPIKES_CLOSED + 11))
            eff_show(23, [shards = rising_shards(heart, scale)](Frame age) mutable { return shards.run(age); });
        if (frame.at(SPIKES_CLOSED + 15)) eff_hit_post(row);
    });
    eff_sound_play(121, eff_sound_pan_targets(row_bit(row)));
}

void freeze_group(RowMask targets) {
    constexpr int SIZE = 1792, SCALE = eff_scale_for(SIZE, 1000), SPIKES = 20, FORMED = SPIKES + SPIKES_CLOSED;
    const Xyz heart = Xyz(eff_targets_centre(targets)).with_y(-1280);
    ice_darken_until(FORMED + 23);
    ice_bands_swirl(IceBands::Narrow, heart);
    eff_timeline(FORMED + 9, [=](Frame frame) {
        if (frame.at(SPIKES)) {
            ice_spikes_close_in(ice_crystal_files.model(SPIKE), heart, SIZE);
            eff_sound_play_on(1, 121, eff_sound_pan_targets(targets));
        }
        if (frame.at(FORMED)) form_crystal(heart, SCALE, 2, 2);
        if (frame.at(FORMED + 2)) eff_task_add(bursting_shards(heart, SCALE));
        if (frame.at(FORMED + 8)) eff_hit_all(targets);
    });
    eff_sound_play_on(2, 163, eff_sound_pan_targets(targets));
}

}  // namespace

void eff_magic32_start(const Cast& cast) {
    if (eff_mask_count(cast.targets) == 1) return freeze_one(cast.first_target());
    freeze_group(cast.targets);
}
