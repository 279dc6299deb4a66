// What MAIN uses of the credits.
#pragma once

#include "engine/context.h"

enum class CreditsForm { Opening, Ending };
void credits_set_form(CreditsForm form);

// Where the opening form begins.
enum : int { CREDITS_ENTRY_AFTER_END_SCREEN = 0, CREDITS_ENTRY_START_UP = 7 };
void credits_set_entry(int entry);

void credits_begin(EngineContext& ctx);
void credits_end(EngineContext& ctx);
void credits_frame(EngineContext& ctx);
void credits_on_mouse(const WindowMessage& message, EngineContext& ctx);
void credits_on_key(const WindowMessage& message, EngineContext& ctx);
