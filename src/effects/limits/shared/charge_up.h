// Something swells on the attacker's weapon while flecks stream into it. After a flash each target is hit.
#pragma once

#include <functional>

#include "effects/kit/particles.h"

struct ChargeLook {
    ModelLook core, halo;  // they turn against each other
    Xyz at;                // on the weapon
    Ramp scale;
    Puff (*fleck)();  // gives its look and its push; the rest is filled in
};

// `burst` comes with the hit, for each target.
void eff_charge_up(const Cast& cast, const ChargeLook& look, std::function<void(int row)> burst);

// A piece of such a burst. It is gone when it reaches the ground.
struct Splinter {
    Puff puff;
    bool run(int frame) { return puff.run(frame) && puff.at.y <= 0; }
};
