// A round terrace afloat in an evening sky, which wheels about it: the stage of the attack that breaks that sky.
#pragma once

#include "sample/game.h"
#include "sample/picture.h"

namespace sample {

constexpr int STAGE_SKY = 57;

Picture evening_sky();           // the attack's folder has a copy
void add_sky_stage(Game& game);  // as split files, and as the container that the attack reads

}  // namespace sample
