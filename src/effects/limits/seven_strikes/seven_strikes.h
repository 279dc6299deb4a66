// Limits 21 to 27 are up to seven strikes, each an action of its own, whose show the attacker's script starts. This is
// what the strikes share.
#pragma once

#include "effects/kit/kit.h"
#include "effects/limits/shared/wink.h"

extern EffectFiles seven_strikes_files;

namespace seven_strikes {

enum Entry {
    IMPACT,
    SMALL_IMPACT,
    DROPLET,
    BLAST,
    FLASH,
    FALLING_STREAK,
    SHOCK_RING,
    SONIC_WAVE,
    FOUNTAIN,
    SPLASH,
    GROUND_BURST,
    SMOKE,
    FIRST_ROCK,
};
inline EffectFiles& files = seven_strikes_files;

// The attacker's bones.
constexpr int HIPS = 1, STANDING_FOOT = 16, KICKING_FOOT = 23, FREE_HAND = 28, FIST = 32;

inline Xyz bone_point(int row, int bone, Xyz offset = {}) { return eff_world_point(on_bone(row, bone), offset); }
inline Xyz grip_of(int attacker) { return bone_point(attacker, FIST, {0, 0, -100}); }  // by which she carries

// The strikes. Each hits its target once.
using Stage = void(int attacker, int target);
Stage quick_hands, cartwheel, low_sweep, throw_down, wellspring, dive, eruption;

// pieces.cpp
void show_impact(Entry entry, Xyz at, int scale, int palette_row);
void kick_up_dust(int attacker, int foot);
void draw_glow_disc(const Placement& place, int radius, int sides, Rgb centre, Rgb rim);

// A model that grows by `size` at first and then by `kept` 4096ths of its last growth, and fades out at its end.
Prop swelling(Entry entry, Xyz at, int size, int kept, int fades_from, int last_frame);
constexpr int FOUR_FIFTHS = 3277, FIVE_SIXTHS = 3413, SEVEN_EIGHTHS = 3584;

struct BladeKind {
    int distance, speed;  // of its tip from the root
    int width;            // at first, and its widening
    int last_frame;
    int curl = 0;  // how far the tip goes sideways in a frame
};
void add_blade(Xyz root, const BladeKind& kind);

}  // namespace seven_strikes
