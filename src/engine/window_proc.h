// The engine's side of the window: making it from the context, and turning its messages into state and callbacks.
#pragma once

#include "engine/context.h"

// Opens the window, then runs `on_init` and the first module's begin. False when the game can't start.
bool eng_window_create(EngineContext& ctx);

void eng_window_proc(const WindowMessage& message);
