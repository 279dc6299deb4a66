#include "minigames/visit.h"

#include "engine/config.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "graphics/state.h"
#include "model/geometry_state.h"
#include "model/pose.h"
#include "sound/sound.h"

namespace {

struct Surroundings {
    PictureArea viewport;
    float aspect_height, field_of_view, near_plane, far_plane, shift_x, shift_y;
    bool sprite_half_texel, depth_sort_enabled;
    MATRIX model_matrix, view_matrix;
    GeomState geometry;
    uint32_t posing_flags, load_flags;
    std::array<bool, STATE_ID_COUNT> switches;
};

std::optional<Surroundings> found;

void put_view_back(const Surroundings& old, EngineContext& ctx) {
    ctx.aspect_height = old.aspect_height;
    ctx.field_of_view = old.field_of_view;
    ctx.near_plane = old.near_plane;
    ctx.far_plane = old.far_plane;
    ctx.projection_offset_x = old.shift_x;
    ctx.projection_offset_y = old.shift_y;
    gfx_set_viewport(old.viewport.x, old.viewport.y, old.viewport.width, old.viewport.height, ctx);
    mat_view_set(old.view_matrix, ctx);
    mat_model_set(old.model_matrix, ctx);
    psx_geom = old.geometry;
    anm_set_rotation_flags(old.posing_flags);
    rsd_default_flags_set(old.load_flags);
}

// Each pass renews the states anyway; but the software driver, for one, never switches culling on again by itself.
void put_states_back(const Surroundings& old, EngineContext& ctx) {
    ctx.sprite_half_texel = old.sprite_half_texel;
    ctx.depth_sort_enabled = old.depth_sort_enabled;
    gfx_end_blend_override(ctx);
    for (int id = 0; id < STATE_ID_COUNT; id++) gfx_set_render_state(StateId(id), old.switches[id], ctx);
}

void put_sound_back() {
    snd_command(SOUND_RESUME_ALL);
    snd_command(SOUND_EFFECTS_STOP);
    snd_command(SOUND_ALL_VOLUME, SOUND_VOLUME_FULL);
    snd_command(SOUND_ALL_PAN, SOUND_PAN_CENTRE);
    snd_command(SOUND_ALL_PITCH, 0);
    snd_command(SOUND_MUSIC_VOLUME, SOUND_VOLUME_FULL);
}

}  // namespace

void minigame_arrive(EngineContext& ctx) {
    found = {.viewport = {ctx.viewport_x, ctx.viewport_y, ctx.viewport_width, ctx.viewport_height},
             .aspect_height = ctx.aspect_height,
             .field_of_view = ctx.field_of_view,
             .near_plane = ctx.near_plane,
             .far_plane = ctx.far_plane,
             .shift_x = ctx.projection_offset_x,
             .shift_y = ctx.projection_offset_y,
             .sprite_half_texel = ctx.sprite_half_texel,
             .depth_sort_enabled = ctx.depth_sort_enabled,
             .model_matrix = ctx.gfx->model_matrix,
             .view_matrix = ctx.gfx->scene_matrices.view.value_or(mat_identity()),
             .geometry = psx_geom,
             .posing_flags = anm_get_rotation_flags(),
             .load_flags = rsd_default_flags_get(),
             .switches = ctx.gfx->state_blocks->switches.on};
}

void minigame_put_back(EngineContext& ctx) {
    if (!found) return;
    put_view_back(*found, ctx);
    put_states_back(*found, ctx);
    put_sound_back();
    found.reset();
}

void minigame_leave(MainMode own_mode, EngineContext& ctx) {
    app_leave_module(own_mode, app_next_mode == MAIN_MODE_QUIT ? MAIN_MODE_QUIT : MAIN_MODE_FIELD, ctx);
}

void minigame_report_file(std::string_view name) {
    const std::string sentence =
        "The file " + std::string(name) + " is missing or damaged, so this game can't be played.";
    eng_log("%s\n", sentence.c_str());
    window_message_box(sentence, "Velmora");
}

bool minigame_open_archive(const std::string& name, LgpSlot slot) {
    const std::string path = app_minigame_dir() + name;
    if (lgp_open(path, slot)) return true;
    minigame_report_file(path);
    return false;
}

RsdLoadOptions minigame_batch_options(LgpSlot slot, BlendMode blend_mode, uint32_t render_flags) {
    RsdLoadOptions options = rsd_options_init_sprite(blend_mode);
    options.build_mode = false;
    options.file = file_in_archive(slot);
    options.folder = "";
    options.render_flags |= render_flags;
    return options;
}

FrameSchedule minigame_schedule(int steps_per_second) { return {TICKS_PER_SECOND / steps_per_second, clock_ticks()}; }

int minigame_steps_due(FrameSchedule& schedule, int most) {
    const Ticks missed = frame_schedule_wait(schedule) / schedule.period;
    schedule.due += missed * schedule.period;
    return int(std::min<Ticks>(1 + missed, most));
}
