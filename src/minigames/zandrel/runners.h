// The field of six: who they are, and where they start.
#pragma once

#include "minigames/zandrel/state.h"

void zan_setup_runners(ZanState& race);
