// The stances of each kind of weapon, and those that are made from another.
#pragma once

#include "sample/content/battle/stance.h"

namespace sample {

enum class FightingStyle { Swing, Staff, Thrust, Blade, Bow, Sling, Bell };

constexpr bool strikes_from_afar(FightingStyle style) { return style >= FightingStyle::Bow; }

struct Style {
    Stance ready, wound_up, struck;
    int wind_up_frames = 3;
};

constexpr Point3 LUNGING_FOOT = {90, -ANKLE_HEIGHT, -290};

const Style& style_of(FightingStyle style);

Stance crouched(Stance stance, float depth);
Stance in_the_air(Stance stance, float height, float back = 0);
Stance breathing(Stance stance, float phase);
Stance running(Stance stance, float phase);
Stance kneeling(Stance stance);
Stance thrown_back(Stance stance, float force);
Stance guarding(Stance stance);
// The weapon is out of the way, and the free hand does the work.
Stance gesturing(Stance stance, Point3 free_hand, Point3 chest);
Stance weapon_raised(Stance stance);
Stance spun(Stance stance, float degrees);

}  // namespace sample
