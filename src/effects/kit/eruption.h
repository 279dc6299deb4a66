// What the two spells share in which a rock grows out of the ground and breaks.
#pragma once

#include "effects/kit/shards.h"

// Both folders begin with these entries.
enum EruptionEntry { ROCK_SKIN, ROCK_SKIN_FADING, GROUND_FLASH, CHIPS_FADING, ERUPTION_ENTRIES };
constexpr int LIGHT_BLADE_LENGTH = 2500;

// A heap of stone on y = 0, of 96 faces.
EffectMesh eruption_heap(int radius, int height);
ShardLook eruption_shards(EffectFiles& files, int solid_frames, int life);
void eruption_flash(EffectFiles& files, int palette, Xyz ground, int frames);

struct ChipKind {
    EffectFiles& files;
    int entry, v, palette;
};
// The later the `frame` of the rock's growth, the less high they get.
void eruption_spray_chips(const ChipKind& kind, Xyz ground, int reach, int frame, int count = 4,
                          int least_scale = 2048);
