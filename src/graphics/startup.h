// Brings the graphics up, once the window exists, and takes them down again.
#pragma once

#include "engine/context.h"

class IDirectDrawSurface;

// Starts the driver that the context names and sets `ctx.gfx` and the main loop's hooks. A failure is reported to the
// person; what was made until then stays for eng_graphics_uninit.
bool eng_graphics_init(EngineContext& ctx);
void eng_graphics_uninit(EngineContext& ctx);

// A display surface of the current context: 0 front, 1 back. Null where the driver has none.
IDirectDrawSurface* eng_surface(int index);
