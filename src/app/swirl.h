// The way into every battle: the last picture is cut into a grid that turns, grows and fades, and smears as it goes,
// since the screen isn't cleared.
#pragma once

#include "engine/context.h"

void app_swirl_begin(EngineContext& ctx);
void app_swirl_frame(EngineContext& ctx);
void app_swirl_end(EngineContext& ctx);
