// Draws what an update has put into the batches and posed, in the order that the blending needs.
#pragma once

#include "engine/context.h"

void wm_draw_passes(EngineContext& ctx);
