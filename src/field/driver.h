// One logic frame of the field, and the state that a map starts in. The driver turns the pending request into the next
// main mode; the module acts on the outcome.
#pragma once

#include "engine/context.h"

enum class FrameOutcome {
    Stay,
    LeaveLoaded,  // for the menu: the map stays as it is
    LeaveFreed,
    NextMap,  // `fld_current_map_id` is to be loaded
};

FrameOutcome fld_frame_update(EngineContext& ctx);

// The field module begins: no fade-out of the driver's is under way.
void fld_driver_begin();

// At the end of every map's start. Where the game came from decides whether the scripts resume (true) or start afresh.
bool fld_start_state();

// Fills both buffers, and keeps the main loop from presenting this frame.
void fld_blank_screen(float red, float green, float blue, EngineContext& ctx);
