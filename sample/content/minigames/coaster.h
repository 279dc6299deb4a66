// The Night Flyer: the sample's roller coaster.
#pragma once

#include "sample/game.h"

namespace sample {

constexpr const char* COASTER_ARCHIVE = "data/minigame/coaster.lgp";

// Who has fewer points at half-way is braked.
constexpr int COASTER_GATE_SCORE = 500, COASTER_PRIZE_SCORE = 3000;

void add_coaster(Game& game);

namespace flyer {
std::vector<ArchiveMember> pictures();
}

}  // namespace sample
