// The roller coaster as a module. It leaves its score in VAR_COASTER_RESULT.
#pragma once

#include "engine/context.h"

void coaster_begin(EngineContext& ctx);
void coaster_end(EngineContext& ctx);
void coaster_frame(EngineContext& ctx);
void coaster_on_mouse(const WindowMessage& message, EngineContext& ctx);
void coaster_on_key(const WindowMessage& message, EngineContext& ctx);
