// The game around the engine: what is brought up at the start and taken down at the end.
#pragma once

#include "engine/context.h"

// The hook for eng_win_main: looks at the machine and the settings, then makes the context. False ends the program.
bool app_setup();

bool app_init(EngineContext& ctx);

// Also runs after an app_init that failed half-way or never ran, so each step must cope with nothing to undo.
void app_exit(EngineContext& ctx);
