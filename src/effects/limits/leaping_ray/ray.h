// The ray itself, and the smoke that comes before it.
#pragma once

#include "effects/program.h"

namespace leaping_ray {

enum Entry { RAY, FLASH, RING, SMOKE, HIT, MUZZLE_SMOKE };

constexpr int MUZZLE = 150;  // along the weapon

void stream_smoke(int attacker);
// It opens along the weapon, and then sweeps over the targets, lowest row first. There must be one.
void fire_ray(const Cast& cast);

}  // namespace leaping_ray

extern EffectFiles leaping_ray_files;
