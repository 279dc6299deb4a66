// The picture that closes a lost game. It waits for any button, and leads to the opening.
#pragma once

#include "engine/context.h"

void app_end_screen_begin(EngineContext& ctx);
void app_end_screen_frame(EngineContext& ctx);
void app_end_screen_end(EngineContext& ctx);
