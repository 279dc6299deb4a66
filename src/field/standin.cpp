// Stands in for the field until it exists: a black room that is left when something sets another mode.
#include "engine/input.h"
#include "engine/log.h"
#include "field/service.h"
#include "state/modes.h"

void fld_begin(EngineContext&) { eng_log("Stand-in: field\n"); }

void fld_frame(EngineContext& ctx) {
    input_map_frame(ctx);
    if (app_next_mode != MAIN_MODE_FIELD) app_leave_module(MAIN_MODE_FIELD, app_next_mode, ctx);
}

FieldPlace fld_player_place() { return fld_globals.saved_place; }

void fld_display_setup(bool, int) {}
void fld_setup(const std::string&, EngineContext&) {}
void fld_quit(EngineContext&) {}
void fld_shutdown() {}
void fld_on_mouse(const WindowMessage&, EngineContext&) {}
void fld_on_key(const WindowMessage&, EngineContext&) {}
