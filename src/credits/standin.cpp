// Stands in for the credits until they exist: goes on to the title at once.
#include "credits/service.h"
#include "engine/input.h"
#include "engine/log.h"
#include "state/modes.h"

void credits_begin(EngineContext&) { eng_log("Stand-in: credits\n"); }

void credits_frame(EngineContext& ctx) {
    input_map_frame(ctx);
    app_leave_module(app_next_mode, MAIN_MODE_TITLE, ctx);
}

void credits_set_form(CreditsForm) {}
void credits_set_entry(int) {}
void credits_end(EngineContext&) {}
void credits_on_mouse(const WindowMessage&, EngineContext&) {}
void credits_on_key(const WindowMessage&, EngineContext&) {}
