// The field as a module of the engine: its set-up, the loading and freeing of maps, and its turn in the main loop.
#include <algorithm>
#include <utility>

#include "engine/lgp.h"
#include "engine/log.h"
#include "field/buttons.h"
#include "field/driver.h"
#include "field/map_settings.h"
#include "field/pacer.h"
#include "field/people/frame_pass.h"
#include "field/people/model_fx/player.h"
#include "field/people/model_fx/splashes.h"
#include "field/people/models.h"
#include "field/picture/camera.h"
#include "field/picture/display.h"
#include "field/picture/draw.h"
#include "field/picture/layers.h"
#include "field/picture/sprites.h"
#include "field/picture/streaks.h"
#include "field/script/fade.h"
#include "field/script/scroll.h"
#include "field/service.h"
#include "field/tutorial.h"
#include "graphics/draw.h"
#include "model/pose.h"
#include "model/projection.h"
#include "movie/movie.h"
#include "platform/clock.h"
#include "sound/sound.h"
#include "state/field_words.h"
#include "state/modes.h"

namespace {

constexpr float FAR_DISTANCE = 32000;
constexpr uint32_t POSING_FLAGS = 0x4051;
constexpr int MAP_WITHOUT_EFFECTS = 389;

std::string ffile_data_folder;
bool map_running = false;
bool skip_present = false;  // the next frame leaves the presenting as it is

void fld_map_settings_apply(EngineContext& ctx) {
    fld_map_settings = fld_map_presentation(fld_current_map_id);
    ctx.near_plane = fld_map_settings.near_distance;
    skip_present = true;
    fld_fade_clear_colour = {};
    fld_tutorial_load(fld_current_map_id);
    if (fld_current_map_id == MAP_WITHOUT_EFFECTS) snd_effects_stop();
}

// All but the file.
void free_map() {
    map_running = false;
    fld_tutorial_free();
    fbg_free();
    fent_models_free();
    fld_streaks_free();
}

bool report_bad_file(const std::string& file) {
    eng_report_failure(
        eng_format("Map %d could not be loaded: the file \"%s\" in the archives of %s is missing or damaged.",
                   fld_current_map_id, file.c_str(), ffile_data_folder.c_str()));
    return false;
}

bool report_unknown_map() {
    eng_report_failure(
        eng_format("Map %d could not be loaded: the game has no map of that number.", fld_current_map_id));
    return false;
}

bool fld_map_load(bool keep_file) {
    std::optional<std::string> name = ffile_map_name(fld_current_map_id);
    if (!name) return ffile_map_name(0) ? report_unknown_map() : report_bad_file("MAPLIST");
    if (keep_file && !fld_file.bytes.empty() && fld_file.name == *name) return true;
    return ffile_load(*name, fld_map_file_capacity(fld_current_map_id)) || report_bad_file(*name);
}

bool fld_field_start(EngineContext& ctx) {
    fld_camera_reset(ctx);
    fld_streaks_init(ctx);
    fld_view.layer_pos = {};
    fld_view.pointer = {FIELD_NO_POSITION, FIELD_NO_POSITION};
    fld_fade_colour = FADE_COLOUR_NONE;
    if (!fbg_load(ctx)) return report_bad_file(fld_file.name);
    if (std::string file; !fent_models_load(ctx, file)) return report_bad_file(file);

    if (fld_start_state()) fent_effects_restore(ctx);
    return true;
}

void start_map(bool keep_file, EngineContext& ctx) {
    free_map();
    fld_map_settings_apply(ctx);
    map_running = fld_map_load(keep_file) && fld_field_start(ctx);
    fld_pacer_reset();
}

void set_up_view(EngineContext& ctx) {
    ctx.far_plane = FAR_DISTANCE;
    psx_set_fov_reference(FIELD_PICTURE_HEIGHT);
    anm_set_rotation_flags(POSING_FLAGS);
    gfx_set_viewport(fld_display.origin.x, fld_display.origin.y, fld_display.size.x, fld_display.size.y, ctx);
}

void fld_return_to_main(bool free, EngineContext& ctx) {
    if (free) fld_quit(ctx);
    fld_input_latches_clear();
    app_leave_module(MAIN_MODE_FIELD, app_next_mode, ctx);
}

void fld_quit_game(EngineContext& ctx) {
    app_next_mode = MAIN_MODE_QUIT;
    fld_return_to_main(true, ctx);
}

void change_map(EngineContext& ctx) {
    float shade = std::ranges::count(fld_fade_clear_colour, 255) == 3 ? 1 : 0;
    fld_blank_screen(shade, shade, shade, ctx);
    gfx_deferred_reset(ctx);
    start_map(false, ctx);
    if (!map_running) fld_quit_game(ctx);
}

FrameOutcome run_logic(EngineContext& ctx) {
    if (!std::exchange(skip_present, false)) ctx.present_enabled = true;
    return fld_frame_update(ctx);
}

void prepare_picture(EngineContext& ctx) {
    auto [blue, green, red, alpha] = fld_map_settings.clear_colour;
    gfx_deferred_reset(ctx);
    gfx_set_background_color({blue, green, red, alpha}, ctx);
    gfx_clear_all(ctx);
    fent_models_frame(ctx);
}

// What the logic has filled for a picture that won't be drawn must not turn up in the next one.
void leave_map(FrameOutcome outcome, EngineContext& ctx) {
    fld_frame_end_reset(ctx);
    if (outcome == FrameOutcome::NextMap) return change_map(ctx);
    fld_return_to_main(outcome == FrameOutcome::LeaveFreed, ctx);
}

bool fld_frame_catchup(EngineContext& ctx) {
    FrameOutcome outcome = run_logic(ctx);
    if (outcome != FrameOutcome::NextMap) prepare_picture(ctx);
    if (outcome == FrameOutcome::Stay) return true;
    if (outcome == FrameOutcome::LeaveFreed) fld_frame_draw_last(ctx);
    leave_map(outcome, ctx);
    return false;
}

}  // namespace

void fld_display_setup(bool software_driver, int graphics_mode) {
    fld_cpu_renderer = software_driver;
    fld_display = FIELD_DISPLAYS[graphics_mode == 1 || graphics_mode == 2 ? graphics_mode : 0];
    fld.first_dispatch = true;
}

void fld_setup(const std::string& field_folder, EngineContext& ctx) {
    ffile_data_folder = field_folder;
    ffile_unload();
    fld_map_sizes_load();
    ffile_maplist_load();

    RsdLoadOptions sprites = rsd_options_init_sprite(BlendMode::None);
    sprites.file = file_in_archive(LGP_FIELD_MAPS);
    fld_sprite_batch_create(sprites, ctx);
    fld_splash_batches_create(ctx);
    fld_fade_layer_create(ctx);
    fld.fade.type = FADE_NONE;
}

void fld_quit(EngineContext&) {
    free_map();
    if (app_next_mode != MAIN_MODE_SWIRL && app_next_mode != MAIN_MODE_BATTLE) ffile_unload();
    eng_log("Field Quit\n");
}

void fld_shutdown() {
    ffile_unload();
    ffile_maplist_free();
    fld_sprite_batch_free();
    fld_splash_batches_free();
    fld_fade_layer_free();
}

void fld_begin(EngineContext& ctx) {
    eng_log("Field Start\n");
    fld_driver_begin();
    fld_field_begin_defaults();
    bool from_menu = app_current_mode == MAIN_MODE_MENU;
    if (map_running && (from_menu || app_current_mode == MAIN_MODE_FIELD_MENU_OP)) {
        fld_map_settings_apply(ctx);
        set_up_view(ctx);
        if (from_menu) fld_fade_in(false);
        return fld_pacer_reset();
    }
    rsd_default_flags_set(LOAD_DRAW_WHEN_POSED);
    rsd_build_mode_set(false);
    gfx_set_render_pass(RenderPass::Scene3d, ctx);
    set_up_view(ctx);
    start_map(app_current_mode == MAIN_MODE_BATTLE, ctx);
}

void fld_frame(EngineContext& ctx) {
    constexpr int PAUSE_MS = 10;
    if (!map_running) return fld_quit_game(ctx);             // a module can't be left from its begin
    if (movie_is_paused()) return clock_sleep_ms(PAUSE_MS);  // the people on it must keep to its pictures
    FrameOutcome outcome = run_logic(ctx);
    if (outcome != FrameOutcome::Stay) return leave_map(outcome, ctx);
    prepare_picture(ctx);
    fld_frame_present(ctx, fld_frame_catchup);
}

bool fld_has_map(int map) {
    const std::optional<std::string> name = ffile_map_name(map);
    return name && lgp_find(*name, LGP_FIELD_MAPS) != 0;
}

void fld_on_key(const WindowMessage&, EngineContext&) {}
