// Stands in for the menu until it exists: a black title that stays, and menus that close at once.
#include "engine/input.h"
#include "engine/log.h"
#include "menu/service.h"
#include "state/modes.h"

namespace {
MainMode opened_as;
}

void menu_begin(EngineContext&) {
    opened_as = app_next_mode;
    eng_log("Stand-in: %s\n", opened_as == MAIN_MODE_TITLE ? "title" : "menu");
}

void menu_frame(EngineContext& ctx) {
    input_map_frame(ctx);
    if (opened_as != MAIN_MODE_TITLE)
        app_leave_module(MAIN_MODE_MENU, MAIN_MODE_FIELD, ctx);
    else if (app_next_mode != MAIN_MODE_TITLE)
        app_leave_module(MAIN_MODE_TITLE, app_next_mode, ctx);
}

void menu_quit_dialog_run(EngineContext& ctx) { window_send({WM_CLOSE, static_cast<uint32_t>(ctx.exit_code)}); }

void menu_end(EngineContext&) {}
void menu_on_mouse(const WindowMessage&, EngineContext&) {}
void menu_on_key(const WindowMessage&, EngineContext&) {}
