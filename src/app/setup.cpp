// What happens before there is a window.
#include "app/app.h"
#include "app/main_module.h"
#include "app/window_callbacks.h"
#include "engine/config.h"
#include "engine/log.h"
#include "engine/memory.h"
#include "graphics/driver_library.h"
#include "menu/service.h"
#include "platform/process.h"
#include "platform/settings.h"
#include "state/modes.h"

namespace {

constexpr uint64_t MEMORY_NEEDED = 50'000'000;

bool enough_memory() {
    if (process_free_memory().value_or(MEMORY_NEEDED) >= MEMORY_NEEDED) return true;
    eng_report_failure("There is insufficient swap space to play VMR.", "No Swap Space");
    return false;
}

// It lies beside the game program: AppPath is itself a setting, and missing on a first start.
bool run_configuration_program() {
    std::string program = process_program_folder() + "vmrconfig";
    std::optional<int> exit_code = process_run_and_wait(program);
    settings_reload();
    if (exit_code == 0) return true;
    eng_report_failure(eng_format("The settings in %s are incomplete, and %s %s.", settings_path().c_str(),
                                  program.c_str(), exit_code ? "failed to fill them in" : "could not be run"));
    return false;
}

void install_callbacks(EngineContext& ctx) {
    ctx.on_init = app_init;
    ctx.on_exit = app_exit;
    ctx.on_activate_app = app_on_activate;
    ctx.on_quit_dialog = menu_quit_dialog_run;
    ctx.on_may_quit = app_may_quit;
    app_main_module = {app_main_begin, app_main_end, app_main_frame, app_on_mouse, app_on_key};
    ctx.module = app_main_module;
}

}  // namespace

bool app_setup() {
    mem_set_tracking(false);
    app_paths_init();
    if (!enough_memory() || (!app_settings_present() && !run_configuration_program())) {
        app_next_mode = MAIN_MODE_QUIT;
        return false;
    }

    EngineContext* ctx = eng_context_create();
    if (!ctx) {
        eng_report_failure("There is not enough memory to start.");
        return false;
    }
    ctx->window_title = "Velmora";
    ctx->field_of_view = 90;
    ctx->near_plane = 125;
    ctx->far_plane = 50000;
    app_apply_graphics_settings(*ctx);
    if (!gfx_driver_select(ctx->driver_type, ctx->driver_path, *ctx)) ctx->driver_type = DriverType::Software;
    install_callbacks(*ctx);
    return true;
}
