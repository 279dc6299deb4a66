// What the application uses of the battle. Its shared words are in state/battle_words.h.
#pragma once

#include "engine/context.h"

// The module. It reads the buttons itself, so it has no callbacks for mouse and keys.
void btl_begin(EngineContext& ctx);
void btl_end(EngineContext& ctx);
void btl_frame(EngineContext& ctx);
