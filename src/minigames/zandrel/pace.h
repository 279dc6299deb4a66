// What a bird decides each time it passes a line of the track. Between two lines its speed and lane stay as they are.
#pragma once

#include "minigames/zandrel/state.h"

void zan_runner_decide(int number, ZanState& race);
