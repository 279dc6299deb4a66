// The zandrel race: a long course over summer meadows, a short one through the autumn dusk, and who runs on them.
#pragma once

#include "sample/game.h"

namespace sample {

constexpr const char* ZANDREL_ARCHIVE = "data/minigame/zandrel.lgp";

// The bird that the attendant lends for each class.
struct LentBird {
    int top_speed, dash_speed, stamina;
};
constexpr LentBird LENT_BIRDS[] = {{1750, 2900, 4000}, {2300, 3550, 4500}, {3150, 4200, 5000}, {4150, 5800, 6000}};
constexpr int LENT_ACCELERATION = 50, LENT_COOPERATION = 100, LENT_INTELLIGENCE = 80;

void add_zandrel_race(Game& game);

}  // namespace sample
