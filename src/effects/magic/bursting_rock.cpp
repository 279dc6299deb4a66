// Blades of light wheel over the ground, it flashes, and a rock grows out of it in a spray of chips. Under one target
// it sinks back, and under several it flies apart upwards.
#include "effects/kit/eruption.h"
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

// The eruption kit's own entries come first in the list below, so these three names count on from
// ERUPTION_ENTRIES and must keep the order of the last three files.
enum { BLADE = ERUPTION_ENTRIES, CHIPS, ROCK };
EffectFiles bursting_rock_files("MAGIC/HEAVE",
                                {solid_packet_picture("SKIN.TIM"), packet_picture("SKIN.TIM"),
                                 packet_picture("LIGHT_5.TIM"), picture("STONE.TIM"), glow_model("LIGHT_1.RSD"),
                                 solid_sprites("STONE.TIM", nullptr), solid_model("ROCK.RSD", 28)});

namespace {

EffectFiles& files = bursting_rock_files;
constexpr int ROCK_RADIUS = 1900;
const ChipKind CHIP = {files, CHIPS, 0, 0x78C8};
// The loaded rock must have the very same shape: the sample makes it by `breaking_heap` (effects/magic/earth.cpp).
const EffectMesh FRAGMENTS = eruption_heap(ROCK_RADIUS, 2000);

// `rise` is the height gained per frame out of PSX_ONE, so 186 takes 4096 / 186 = 22 frames to
// full height. The blade lives for 9 frames beyond `hold`, enough for the 8 frames of dimming to
// finish.
void raise_blade(Xyz ground, int hold, int angle, int size, int rise) {
    eff_task_add(Prop{.look = files.model(BLADE),
                      .at = ground,
                      .life = hold + 9,
                      .scale = eff_scale_for(size, LIGHT_BLADE_LENGTH),
                      .scale_y = Ramp{{0, 0}, {PSX_ONE / rise, PSX_ONE}},
                      .brightness = dimming(hold, 8),
                      .angles = {0, angle, 0},
                      .spin = {0, -32, 0}});
}

// From its middle outwards.
void fly_up(Shard& shard) {
    // The squared distance from the axis gives 0 in the middle and 24 at ROCK_RADIUS (1900 * 1900
    // / 150416). The delay therefore runs from -3 to 21, and the speed factor from 28 down to 4;
    // it must stay above 0, or the outer shards would go down.
    const int lateness = (shard.centre.x * shard.centre.x + shard.centre.z * shard.centre.z) / 150416;
    shard.delay = lateness - 3;
    shard.velocity = {0, -(28 - lateness) * rand_from(3, 2), 0};
    shard.spin = rand_tumble(16);
}

void under_one(int row) {
    const Xyz ground = eff_hit_point(row).on_floor();
    const int size = eff_capped_size(row, 224, ROCK_RADIUS), scale = eff_scale_for(size, ROCK_RADIUS);
    const Prop rock = {
        .look = files.model(ROCK), .at = ground, .life = 25, .scale = {{0, 0}, {6, scale}, {18, scale}, {24, 0}}};
    eff_timeline(37, [=](Frame frame) {
        if (frame.at(1)) raise_blade(ground, 23, 256, size, 186);
        if (frame.at(5)) raise_blade(ground, 26, 2304, size, 195);
        if (frame.at(18)) eff_task_add(rock);
        // The rock, started at 18, keeps its full size until its own frame 18, so the hit comes as
        // it begins to sink. A timeline shorter than 37 would lose the hit.
        if (frame.at(36)) eff_hit_post(row);
    });
}

void under_several(RowMask targets) {
    constexpr int SIZE = 1120, GROWS = 31, BURSTS = 63, GROWTH = 84;
    const Xyz ground = eff_targets_centre(targets);
    const auto flash = [=](int x, int z) { eruption_flash(files, 0x7888, ground + Xyz(x, 0, z), 4); };
    const Prop rock = {
        .look = files.model(ROCK), .at = ground, .life = BURSTS - GROWS, .scale = {{0, 0}, {23, PSX_ONE}}};
    eff_timeline(106, [=, fragments = Shards(FRAGMENTS, eruption_shards(files, 7, 29), {.at = ground}, fly_up)](
                          Frame frame) mutable {
        if (frame.at(1)) raise_blade(ground, 23, 256, 2 * SIZE, 186);
        if (frame.at(5)) raise_blade(ground, 25, 2304, 2 * SIZE, 195);
        if (frame.at(10)) raise_blade(ground, 26, 256, SIZE, 273);
        if (frame.at(14)) raise_blade(ground, 27, 2304, SIZE, 315);
        if (frame.at(20)) flash(1120, 840);
        if (frame.at(26)) flash(-1400, 980);
        if (frame.at(30)) flash(560, -1260);
        // Its life of BURSTS - GROWS ends it just as the fragments, which have its shape, take
        // over.
        if (frame.at(GROWS)) eff_task_add(rock);
        // The spray widens with the rock during its 23 frames of growth: frame 31 gives a reach of
        // 84, and frame 53 gives 1932, about ROCK_RADIUS.
        if (const int grown = frame + 1 - GROWS; grown >= 1 && grown <= 23)
            eruption_spray_chips(CHIP, ground, GROWTH * grown, grown);
        if (frame.at(BURSTS)) eff_hit_all(targets);
        if (frame >= BURSTS) fragments.run(frame - BURSTS);
    });
}

}  // namespace

void eff_magic37_start(const Cast& cast) {
    const bool one = eff_mask_count(cast.targets) == 1;
    if (one)
        under_one(cast.first_target());
    else
        under_several(cast.targets);
    eff_sound_play(one ? 64 : 212, eff_sound_pan_targets(cast.targets));
}
