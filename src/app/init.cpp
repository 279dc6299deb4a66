// Bringing every subsystem up once the window exists, and taking them down again.
#include "app/app.h"
#include "app/archives.h"
#include "app/main_module.h"
#include "app/screen.h"
#include "engine/config.h"
#include "engine/input.h"
#include "engine/log.h"
#include "field/service.h"
#include "graphics/load_options.h"
#include "graphics/startup.h"
#include "menu/service.h"
#include "minigames/condor/service.h"
#include "minigames/zandrel/service.h"
#include "model/convert.h"
#include "movie/movie.h"
#include "sound/midi.h"
#include "sound/sound.h"
#include "state/game_clock.h"
#include "state/kernel.h"
#include "state/modes.h"
#include "ui/textures.h"
#include "world/service.h"

namespace {

void start_input(EngineContext& ctx) {
    input_start(ctx);
    input_config_read();
    input_set_repeat(REPEAT_DELAY_MS, REPEAT_INTERVAL_MS);
}

// Only missing effect files are a failure; without a sound card or without MIDI the game plays on in silence.
bool start_sound() {
    if (app_paths.sound_enabled) {
        if (!snd_init(app_paths.sound_path, app_paths.music_path)) {
            eng_report_failure("The sound files audio.fmt and audio.dat could not be read from " +
                               app_paths.sound_path + ".");
            app_next_mode = MAIN_MODE_QUIT;
            return false;
        }
        snd_effect_load(SWIRL_EFFECT);
    }
    if (app_paths.midi_enabled) midi_init(app_paths.midi_path);
    return true;
}

void stop_sound() {
    snd_effect_unload(SWIRL_EFFECT);
    snd_shutdown();
    midi_shutdown();
}

void set_up_modules(EngineContext& ctx) {
    rsd_texture_converter_set(rsd_convert_texture);
    rsd_build_mode_set(false);
    fld_display_setup(ctx.driver_type == DriverType::Software, app_graphics_mode());
    fld_setup(app_paths.disc_data_path + "field/", ctx);
    condor_set_display_mode(ctx.driver_type == DriverType::Software, app_graphics_mode());
    zan_set_layout(ctx.driver_type == DriverType::Software, app_graphics_mode());
    rsd_default_flags_set(LOAD_DRAW_WHEN_POSED);
}

void hide_cursor() {
    while (window_cursor_show(false) >= 0) continue;
}

void app_load_volumes() {
    if (std::optional<Volumes> volumes = app_read_volumes()) menu_sound_volume_set(volumes->music, volumes->effects);
}

}  // namespace

bool app_init(EngineContext& ctx) {
    app_ending_movie_started = false;
    if (app_next_mode == MAIN_MODE_QUIT || !app_data_folder_found()) return false;

    if (!eng_graphics_init(ctx)) return false;
    menu_textures_reset();
    start_input(ctx);
    if (!start_sound()) return false;
    if (!app_open_menu_and_battle_archives() || !app_open_field_archives()) return false;
    set_up_modules(ctx);
    hide_cursor();
    app_set_default_view(ctx);
    if (!kernel_load()) return false;
    snd_command(SOUND_MUSIC_VOLUME, SOUND_VOLUME_FULL);

    movie_system_init();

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
    wm_shutdown();
    lgp_close_all();
    stop_sound();
    input_stop();
    if (app_current_mode != MAIN_MODE_GAME_OVER) menu_textures_free();  // the end screen frees them itself
    fld_shutdown();
    eng_graphics_uninit(ctx);
    movie_camera_free();
    movie_close();
    movie_system_shutdown();
}
