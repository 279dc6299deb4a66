// Bringing every subsystem up once the window exists, and taking them down again.
#include "app/app.h"
#include "app/archives.h"
#include "app/main_module.h"
#include "app/screen.h"
#include "engine/config.h"
#include "engine/input.h"
#include "field/service.h"
#include "menu/service.h"
#include "state/battle_words.h"
#include "state/game_clock.h"
#include "state/kernel.h"
#include "state/location.h"
#include "state/modes.h"

namespace {

constexpr int REPEAT_DELAY_MS = 200, REPEAT_INTERVAL_MS = 50;

void start_input(EngineContext& ctx) {
    input_start(ctx);
    input_config_read();
    input_set_repeat(REPEAT_DELAY_MS, REPEAT_INTERVAL_MS);
}

void set_up_modules(EngineContext& ctx) {
    fld_display_setup(ctx.driver_type == DriverType::Software, app_graphics_mode());
    fld_setup(app_paths.disc_data_path + "field/", ctx);
}

void hide_cursor() {
    while (window_cursor_show(false) >= 0) continue;
}

bool load_game_data() {
    app_transition_code = 0;
    if (!app_load_new_game_data()) return false;
    fld_globals.battle_options = 0;
    fld_globals.battle_no_game_over = false;
    app_clear_battle_request();
    return true;
}

void app_load_volumes() {
    if (std::optional<Volumes> volumes = app_read_volumes()) menu_sound_volume_set(volumes->music, volumes->effects);
}

}  // namespace

bool app_init(EngineContext& ctx) {
    btl_stats_display = false;
    app_ending_movie_started = false;
    if (app_next_mode == MAIN_MODE_QUIT) return false;

    graphics_standin_start(ctx);
    menu_textures_reset();
    start_input(ctx);
    app_location_new_game();
    if (!app_open_menu_and_battle_archives() || !app_open_field_archives()) return false;
    set_up_modules(ctx);
    hide_cursor();
    app_set_default_view(ctx);
    if (!load_game_data()) return false;

    app_next_mode = MAIN_MODE_OPENING_CREDITS;
    app_current_mode = MAIN_MODE_NONE;
    app_load_volumes();
    window_cursor_show(false);
    return true;
}

void app_exit(EngineContext& ctx) {
    app_next_mode = MAIN_MODE_QUIT;
    app_clock_stop();
    fld_quit(ctx);
    lgp_close_all();
    input_stop();
    if (app_current_mode != MAIN_MODE_GAME_OVER) menu_textures_free();  // the end screen frees them itself
    fld_shutdown();
}
