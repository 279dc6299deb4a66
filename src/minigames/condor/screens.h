// What the buttons do, screen by screen.
#pragma once

#include "minigames/condor/state.h"

enum { CONDOR_ANSWER_YES, CONDOR_ANSWER_NO };  // the rows of the preparation's menu

void condor_screen_step(CondorState& state);
void condor_map_screen_step(CondorState& state);
