// Condor Pass: the sample's battle, in which bought defenders hold the ways up to a mill.
#pragma once

#include "sample/game.h"

namespace sample {

constexpr const char* CONDOR_ARCHIVE = "data/minigame/condor.lgp";
constexpr int CONDOR_PURSE = 6000;

void add_condor(Game& game);

}  // namespace sample
