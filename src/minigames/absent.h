// The motorbike chase and the snowboard, which this system doesn't have. A script that asks for one simply goes on.
#pragma once

#include "engine/context.h"

void bike_begin(EngineContext& ctx);
void bike_end(EngineContext& ctx);
void bike_frame(EngineContext& ctx);

void snow_begin(EngineContext& ctx);
void snow_end(EngineContext& ctx);
void snow_frame(EngineContext& ctx);

// For the mouse and the keys of both.
void absent_on_message(const WindowMessage& message, EngineContext& ctx);
