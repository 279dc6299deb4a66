// The bird race as a module. It reads the race from VAR_ZANDREL, and leaves the place and the prize there.
#pragma once

#include "engine/context.h"

void zan_set_layout(bool software_driver, int graphics_mode);  // once, at the start

void zan_begin(EngineContext& ctx);
void zan_end(EngineContext& ctx);
void zan_frame(EngineContext& ctx);
void zan_on_mouse(const WindowMessage& message, EngineContext& ctx);
void zan_on_key(const WindowMessage& message, EngineContext& ctx);
