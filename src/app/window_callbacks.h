// The game's answers to the window: focus, the wish to quit, and MAIN's mouse and keys.
#pragma once

#include "engine/context.h"

struct AppOptions {
    bool ctrl_down = false;
    bool shift_down = false;
    bool f1_toggle = false;  // flipped by Shift+F1
};
extern AppOptions app_options;

void app_on_activate(bool active, EngineContext& ctx);
bool app_may_quit(EngineContext& ctx);
void app_on_mouse(const WindowMessage& message, EngineContext& ctx);
void app_on_key(const WindowMessage& message, EngineContext& ctx);
