// What the application uses of the world map. Its shared words are in state/world_words.h.
#pragma once

#include "engine/context.h"

// The module. It needs neither mouse nor keys.
void wm_begin(EngineContext& ctx);
void wm_end(EngineContext& ctx);
void wm_frame(EngineContext& ctx);

// At the exit: frees the map that has stayed loaded for the menu.
void wm_shutdown();
