// The order in which a frame of the field is drawn.
#pragma once

struct EngineContext;

void fld_frame_draw(EngineContext& ctx);

// Empties what was filled for this frame, whether it was drawn or not.
void fld_frame_end_reset(EngineContext& ctx);
