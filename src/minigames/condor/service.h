// The battle for the pass as a module. It reads VAR_CONDOR_STAGE, VAR_CONDOR_ROSTER and the money, and leaves its
// result in the other VAR_CONDOR_* bytes of round.h.
#pragma once

#include "engine/context.h"

void condor_set_display_mode(bool software, int mode);  // once, at the start

void condor_begin(EngineContext& ctx);
void condor_end(EngineContext& ctx);
void condor_frame(EngineContext& ctx);
void condor_mouse(const WindowMessage& message, EngineContext& ctx);
void condor_key(const WindowMessage& message, EngineContext& ctx);
