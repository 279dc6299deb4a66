// The axis of a whirlwind. Its foot staggers at random, and each stagger travels up by a ring a frame.
#pragma once

#include <array>

#include "effects/kit/chance.h"
#include "effects/space.h"

class StaggeringAxis {
public:
    static constexpr int RINGS = 16;
    static constexpr int share_at(int ring) { return ring * PSX_ONE / (RINGS - 1); }  // of the height

    void step() {
        for (int ring = RINGS - 1; ring > 0; ring--) phases_[ring] = phases_[ring - 1] + rand_in_box(16);
        pace_ += rand_in_box(128);
        phases_[0] += eighth_of_sines(pace_);
    }

    // A ring's centre, counted from the foot. The top strays by `sway`, and the foot by an eighth of that.
    Xyz centre(int ring, int height, int sway) const {
        const Xyz aside = eff_turned({eff_mix(sway / 8, sway, share_at(ring)), 0, 0}, eighth_of_sines(phases_[ring]));
        return aside.with_y(aside.y / 16 - eff_mix(0, height, share_at(ring)));
    }

private:
    static Xyz eighth_of_sines(Xyz angles) { return Xyz(psx_sin(angles.x), psx_sin(angles.y), psx_sin(angles.z)) / 8; }

    std::array<Xyz, RINGS> phases_ = {};
    Xyz pace_;
};
