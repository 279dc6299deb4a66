#include "app/main_module.h"

#include "app/archives.h"
#include "app/end_screen.h"
#include "app/screen.h"
#include "app/swirl.h"
#include "app/window_callbacks.h"
#include "battle/service.h"
#include "credits/service.h"
#include "engine/config.h"
#include "engine/log.h"
#include "field/service.h"
#include "graphics/draw.h"
#include "graphics/load_options.h"
#include "menu/service.h"
#include "minigames/absent.h"
#include "minigames/coaster/service.h"
#include "minigames/condor/service.h"
#include "minigames/submarine/service.h"
#include "minigames/zandrel/service.h"
#include "movie/movie.h"
#include "party/party.h"
#include "sound/sound.h"
#include "state/battle_words.h"
#include "state/field_words.h"
#include "state/game_clock.h"
#include "state/kernel.h"
#include "state/location.h"
#include "state/modes.h"
#include "state/played_game.h"
#include "state/request.h"
#include "state/save_vars.h"
#include "state/world_words.h"
#include "ui/textures.h"
#include "world/service.h"

namespace {

constexpr ModuleCallbacks FIELD_MODULE = {fld_begin, nullptr, fld_frame, app_on_mouse, fld_on_key};
constexpr ModuleCallbacks MENU_MODULE = {menu_begin, menu_end, menu_frame, menu_on_mouse, menu_on_key};
constexpr ModuleCallbacks WORLD_MODULE = {wm_begin, wm_end, wm_frame};
constexpr ModuleCallbacks BATTLE_MODULE = {btl_begin, btl_end, btl_frame};
constexpr ModuleCallbacks CREDITS_MODULE = {credits_begin, credits_end, credits_frame, credits_on_mouse,
                                            credits_on_key};
constexpr ModuleCallbacks BIKE_MODULE = {bike_begin, bike_end, bike_frame, absent_on_message, absent_on_message};
constexpr ModuleCallbacks COASTER_MODULE = {coaster_begin, coaster_end, coaster_frame, coaster_on_mouse,
                                            coaster_on_key};
constexpr ModuleCallbacks CONDOR_MODULE = {condor_begin, condor_end, condor_frame, condor_mouse, condor_key};
constexpr ModuleCallbacks SUBMARINE_MODULE = {submarine_begin, submarine_end, submarine_frame};
constexpr ModuleCallbacks SNOW_MODULE = {snow_begin, snow_end, snow_frame, absent_on_message, absent_on_message};
constexpr ModuleCallbacks ZANDREL_MODULE = {zan_begin, zan_end, zan_frame, zan_on_mouse, zan_on_key};
constexpr ModuleCallbacks SWIRL_MODULE = {app_swirl_begin, app_swirl_end, app_swirl_frame};
constexpr ModuleCallbacks END_SCREEN_MODULE = {app_end_screen_begin, app_end_screen_end, app_end_screen_frame};

void enter_field(EngineContext& ctx) {
    app_clear_screen(ctx);
    gfx_set_render_state(STATE_ADDRESS_WRAP, true, ctx);
    eng_request_module(FIELD_MODULE, ctx);
}

template <const ModuleCallbacks& GAME>
void enter_minigame(EngineContext& ctx) {
    app_clear_screen(ctx);
    eng_request_module(GAME, ctx);
}

void enter_world_map(EngineContext& ctx) {
    app_location_store(fld_player_place());
    if (wm_entry.kind != WM_FROM_LOADED_GAME) {
        wm_entry.kind = app_current_mode == MAIN_MODE_BATTLE ? WM_FROM_BATTLE : WM_FROM_FIELD;
        wm_entry.location = fld_current_map_id;
    }
    wm_module = WORLD_MODULE;
    wm_menu_module = MENU_MODULE;
    eng_request_module(WORLD_MODULE, ctx);
}

void enter_battle(EngineContext& ctx) {
    app_clear_screen(ctx);
    eng_request_module(BATTLE_MODULE, ctx);
}

void enter_menu(EngineContext& ctx) { eng_request_module(MENU_MODULE, ctx); }

void enter_menu_from_battle(EngineContext& ctx) {
    if (app_transition_code == TRANSITION_REWARDS) menu_rewards_init();
    enter_menu(ctx);
}

void enter_menu_from_field(EngineContext& ctx) {
    app_clear_screen(ctx);
    app_location_store(fld_player_place());
    enter_menu(ctx);
}

void enter_title(EngineContext& ctx) {
    snd_command(SOUND_MUSIC_VOLUME, SOUND_VOLUME_FULL);
    menu_batches_create();
    enter_menu(ctx);
}

void return_to_field(EngineContext&) {
    fld_request_state = REQUEST_SERVED;
    app_current_mode = app_next_mode;
    app_next_mode = MAIN_MODE_FIELD;
}

void close_window(EngineContext& ctx) { window_send({WM_CLOSE, static_cast<uint32_t>(ctx.exit_code)}); }

// A new game and a loaded one begin here, with nothing left of whatever was played before.
void start_at_saved_location() {
    played_game = {};
    app_location_restore();
    options_controller_from_file();
    party_changed();
    app_current_mode = MAIN_MODE_NONE;
    if (app_clock_start()) return;
    eng_report_failure("The game clock could not be started.");
    app_next_mode = MAIN_MODE_QUIT;
}

// Another version of the game may lack the room in which a game was saved.
void refuse_saved_game(int map) {
    const std::string sentence =
        eng_format("This game can't be continued: it was saved on map %d, which is missing.", map);
    eng_log("%s\n", sentence.c_str());
    window_message_box(sentence, "Velmora");
    app_next_mode = MAIN_MODE_TITLE;
}

void continue_game(EngineContext& ctx) {
    app_clear_screen(ctx);
    movie_close();
    const SavedLocation& saved = save_record.location;
    if (saved.next_mode != MAIN_MODE_WORLD_MAP && !fld_has_map(saved.map_id)) return refuse_saved_game(saved.map_id);
    start_at_saved_location();
}

void start_new_game(EngineContext& ctx) {
    app_clear_screen(ctx);
    {
        auto lock = app_clock_lock();
        save_record = {};
    }
    if (!kernel_reload_characters()) return;
    party_new_game_setup();
    fld_game_vars_reset();
    app_location_new_game();
    start_at_saved_location();
}

void take_world_map_battle() {
    played_game.encounter.battle_state = played_game.world_battle & WM_BATTLE_PREEMPTIVE ? ENCOUNTER_PREEMPTIVE : 0;
    if (played_game.world_battle & WM_BATTLE_COUNTDOWN) played_game.encounter.battle_state |= ENCOUNTER_COUNTDOWN;
    app_mode_request_arg = static_cast<int16_t>(played_game.world_battle & WM_BATTLE_ID);
}

void enter_swirl(EngineContext& ctx) {
    eng_request_module(SWIRL_MODULE, ctx);
    save_var_set(VAR_BATTLES_ENTERED, save_var(VAR_BATTLES_ENTERED) + 1);
    if (app_current_mode != MAIN_MODE_FIELD) {
        take_world_map_battle();
    } else if (!played_game.keep_music && played_game.battle_music != 0) {
        snd_command(SOUND_MUSIC_PLAY_ALT, played_game.battle_music);
    }
    app_battle_request_start();
}

// Runs in every frame for as long as the movie plays.
void play_ending_movie(EngineContext& ctx) {
    app_current_mode = MAIN_MODE_ENDING_MOVIE;
    if (app_ending_movie_started) {
        if (!movie_is_stopped()) return;
        movie_close();
        app_next_mode = MAIN_MODE_ENDING_CREDITS;
        return;
    }
    app_clear_screen(ctx);
    app_ending_movie_started = true;
    snd_effects_stop();
    std::string path = app_paths.movie_path + "ending2.avi";
    eng_log("Opening movie: %s\n", path.c_str());
    movie_create(path, false);
    AMStart();
}

void show_playing_movie(EngineContext& ctx) {
    if (movie_is_stopped()) return;
    if (gfx_begin_scene(RenderPass::Scene3d, ctx)) {
        ctx.present_enabled = true;
        AMBlt();
        gfx_end_scene(ctx);
    }
    if (movie_has_ended()) movie_stop();
}

void enter_end_screen(EngineContext& ctx) {
    app_clear_screen(ctx);
    app_clock_stop();
    movie_close();
    snd_effects_stop();
    eng_request_module(END_SCREEN_MODULE, ctx);
}

bool open_credits_archive() { return app_open_archive(app_paths.data_path + "cd/cr_us.lgp", LGP_CREDITS); }

void enter_opening_credits(EngineContext& ctx) {
    if (!open_credits_archive()) return;
    credits_set_first_scene(app_current_mode == MAIN_MODE_GAME_OVER ? OpeningScene::MakerLogo
                                                                    : OpeningScene::PublisherLogo);
    credits_set_ending(false);
    eng_request_module(CREDITS_MODULE, ctx);
}

void enter_ending_credits(EngineContext& ctx) {
    if (!open_credits_archive()) return;
    app_clear_screen(ctx);
    credits_set_ending(true);
    eng_request_module(CREDITS_MODULE, ctx);
}

// Whether the module's loaders read binary files or convert their sources.
enum class BuildMode { AsItIs, Off, On };

struct ModeAction {
    MainMode mode;
    ContextCallback run;
    BuildMode build_mode = BuildMode::AsItIs;
};

constexpr ModeAction MODE_ACTIONS[] = {
    {MAIN_MODE_FIELD, enter_field, BuildMode::Off},
    {MAIN_MODE_BATTLE, enter_battle, BuildMode::Off},
    {MAIN_MODE_WORLD_MAP, enter_world_map, BuildMode::Off},
    {MAIN_MODE_MENU, enter_menu_from_field, BuildMode::Off},
    {MAIN_MODE_BIKE, enter_minigame<BIKE_MODULE>, BuildMode::Off},
    {MAIN_MODE_ZANDREL, enter_minigame<ZANDREL_MODULE>, BuildMode::Off},
    {MAIN_MODE_SNOWBOARD, enter_minigame<SNOW_MODULE>},
    {MAIN_MODE_CONDOR, enter_minigame<CONDOR_MODULE>, BuildMode::Off},
    {MAIN_MODE_SUBMARINE, enter_minigame<SUBMARINE_MODULE>, BuildMode::On},
    {MAIN_MODE_COASTER, enter_minigame<COASTER_MODULE>, BuildMode::Off},
    {MAIN_MODE_SNOWBOARD_ALT, enter_minigame<SNOW_MODULE>},
    {MAIN_MODE_FIELD_RETURN, return_to_field},
    {MAIN_MODE_MENU_DIRECT, enter_menu_from_battle, BuildMode::Off},
    {MAIN_MODE_QUIT, close_window},
    {MAIN_MODE_TITLE, enter_title, BuildMode::Off},
    {MAIN_MODE_CONTINUE, continue_game, BuildMode::Off},
    {MAIN_MODE_NEW_GAME, start_new_game, BuildMode::Off},
    {MAIN_MODE_SWIRL, enter_swirl},
    {MAIN_MODE_ENDING_MOVIE, play_ending_movie},
    {MAIN_MODE_GAME_OVER, enter_end_screen},
    {MAIN_MODE_OPENING_CREDITS, enter_opening_credits, BuildMode::Off},
    {MAIN_MODE_ENDING_CREDITS, enter_ending_credits, BuildMode::Off},
};

}  // namespace

void app_main_begin(EngineContext& ctx) {
    d3d_log_line("Entering MAIN\n");
    ctx.present_enabled = false;

    ModeRequest request = app_mode_request;
    if (request == REQ_GAME_OVER) {
        app_mode_request = REQ_NONE;
        app_next_mode = MAIN_MODE_GAME_OVER;
        snd_command(SOUND_MUSIC_VOLUME, SOUND_VOLUME_FULL);
    } else if (request == REQ_ENDING_MOVIE) {
        app_mode_request = REQ_NONE;
        app_next_mode = MAIN_MODE_ENDING_MOVIE;
    }
}

void app_main_end(EngineContext& ctx) {
    d3d_log_line("Exiting MAIN\n");
    ctx.present_enabled = true;
}

void app_main_frame(EngineContext& ctx) {
    if (ctx.minimised) return;
    show_playing_movie(ctx);
    for (const ModeAction& action : MODE_ACTIONS) {
        if (action.mode != app_next_mode) continue;
        if (action.build_mode != BuildMode::AsItIs) rsd_build_mode_set(action.build_mode == BuildMode::On);
        return action.run(ctx);
    }
}

void app_battle_request_start() {
    snd_channels_save_loops();
    btl_battle_id = static_cast<uint16_t>(app_mode_request_arg);
    btl_flags = played_game.battle_options | played_game.encounter.battle_state;
    played_game.encounter.battle_state = 0;
}

void app_swirl_sound(int effect) {
    if (save_var(VAR_SWIRL_FLAGS) & SWIRL_SILENT) return;
    snd_command(SOUND_EFFECTS_STOP);
    snd_effect_play_direct(effect, SOUND_PAN_CENTRE, SOUND_VOLUME_FULL, 0);
}
