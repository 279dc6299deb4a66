// The zandrel race: a long course over summer meadows, a short one through the autumn dusk, and who runs on them.
#pragma once

#include "sample/game.h"

namespace sample {

constexpr const char* ZANDREL_ARCHIVE = "data/minigame/zandrel.lgp";

// The bird that the attendant lends for each class.
struct LentBird {
    int top_speed, dash_speed, stamina;
};
constexpr LentBird LENT_BIRDS[] = {{1700, 2140, 5500}, {2230, 2850, 7000}, {3050, 3930, 8500}, {4040, 5120, 9900}};
constexpr int LENT_ACCELERATION = 50, LENT_COOPERATION = 100, LENT_INTELLIGENCE = 80;

void add_zandrel_race(Game& game);

}  // namespace sample
