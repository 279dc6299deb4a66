// What the application itself does to the picture.
#pragma once

#include "engine/context.h"

// Sets the viewport for the graphics mode and shows black, so that nothing of one module is seen in the next.
// Leaves presenting switched off.
void app_clear_screen(EngineContext& ctx);

void app_set_default_view(EngineContext& ctx);
