// What the scene's frame pacer uses of the field module. Its callbacks are in service.h.
#pragma once

#include "engine/context.h"

// One extra logic frame with its frame pass, for when the display has fallen behind. False when the field was left
// or another map was started in it: then nothing more is to be drawn in this frame.
bool fld_frame_catchup(EngineContext& ctx);
