// Which model a thrown weapon is, and how it flies.
#pragma once

#include "effects/weapons/flights.h"

enum class ThrownSet { Swords, GunArms, Rods, Spears, Stars, Megaphones, Guns };

enum class Throw {
    SwordThrust,
    GunArmTumble,
    GunArmArc,
    RodThrust,
    RodWhirl,
    RodEither,  // one of those two, by chance
    SpearArc,
    SpearThrust,
    SpearWithRibbons,
    StarWhirl,
    StarReturning,
    StarVolley,
    MegaphoneTumble,
    GunTumble,
};

struct ThrownWeapon {
    ThrownSet set;
    int variant;
    Throw how;
    bool operator==(const ThrownWeapon&) const = default;
};
ThrownWeapon eff_thrown_weapon(int id);

constexpr int COIN_VARIANT = 14;  // among the stars
ThrownLook eff_thrown_look(ThrownSet set, int variant);

// Two ribbons of light wind round each other behind it.
void eff_trail_ribbons(const Flight& spear);

// The rows that the coins fly at, for each frame of the flurry.
std::vector<std::vector<int>> eff_coin_throws(RowMask targets);
