// The submarine as a module. VAR_SUBMARINE holds the mission's number, and gets the result: 1 for a success, else 0.
#pragma once

#include "engine/context.h"

void submarine_begin(EngineContext& ctx);
void submarine_end(EngineContext& ctx);
void submarine_frame(EngineContext& ctx);
