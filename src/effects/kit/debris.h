// Scattered sprites that several enemies' attacks share. Those that answer a task leave it to the caller to add it.
#pragma once

#include <functional>

#include "effects/kit/particles.h"

// A fragment that spins, bounces without losing any of its speed, and dims at its end.
struct Debris {
    Puff puff;
    bool run(int frame);
};

struct DebrisKind {
    int small_scale;  // of the frames below 4
    int dims_from, life;
};
constexpr DebrisKind DEBRIS_LARGE = {8192, 12, 20}, DEBRIS_MIXED = {5120, 12, 20}, DEBRIS_BRIEF = {5120, 7, 15};
Debris eff_debris_sprite_task(const DebrisKind& kind, SpriteLook look, int frame, Xyz at, Xyz velocity, int angle = 0);

// It drifts and turns.
Puff eff_tumble_sprite_task(SpriteLook look, Xyz at, Xyz velocity);
// It spins and falls through the floor. `piece` is 0 to 8: the first six are of `usual`, the others of `rare`.
Puff eff_falling_sprite_task(SpriteLook usual, SpriteLook rare, int piece, Xyz at, Xyz velocity, int angle = 0);

// Like the flare in a lens: thirteen sprites, the entries from `first_entry` on, on the line through the origin.
void eff_sprite_chain_task(EffectFiles& files, int first_entry, Xyz at, Xyz velocity);

// Drops spout from a point for 60 frames, and dim once they fall.
void eff_fountain_task(SpriteLook look, Xyz centre);

// A sprite that swells, spirals away and shrinks in 60 frames. `divisor` is 5 for its full size.
struct OrbitSparks {
    std::function<void(Xyz at)> while_flying, while_shrinking;
};
void eff_orbit_sprite_task(SpriteLook look, Xyz at, Xyz velocity, int divisor, const OrbitSparks& sparks);
