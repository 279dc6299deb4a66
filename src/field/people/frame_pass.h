// Between a frame's logic and its drawing: places the models in the camera's view, decides which are drawn, and runs
// their effects and their blinking.
#pragma once

struct EngineContext;

// For every logic frame, drawn or not.
void fent_models_frame(EngineContext& ctx);

// For scripts that resume after their models were loaded anew, as after a battle: makes the models look as the
// effects had left them. Call it before the next script frame, with the camera set.
void fent_effects_restore(EngineContext& ctx);
