// The picture of a mission.
#pragma once

#include "minigames/submarine/state.h"
#include "minigames/submarine/view/batches.h"

void submarine_view_setup(EngineContext& ctx);

// The picture of the last step, inside a scene.
void submarine_draw(const SubState& state, const SubBatches& batches, EngineContext& ctx);

// After the scene. It shows nothing under OpenGL.
void submarine_draw_debug_overlay(const SubState& state, EngineContext& ctx);
