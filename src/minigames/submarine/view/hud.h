// The instruments and the messages.
#pragma once

#include "minigames/submarine/state.h"
#include "minigames/submarine/view/hud_layout.h"

// The layout, set to what the state says.
SubHud submarine_hud_values(const SubState& state);

void submarine_hud_draw(const SubState& state, const SubBatches& batches);
void submarine_hud_flush(const SubBatches& batches, EngineContext& ctx);
