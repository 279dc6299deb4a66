#include "world/setup.h"

#include "sound/sound.h"
#include "world/camera.h"
#include "world/chaser.h"
#include "world/encounters.h"
#include "world/entities/boarding.h"
#include "world/entities/model_lists.h"
#include "world/files.h"
#include "world/light_zones.h"
#include "world/lock.h"
#include "world/messages.h"
#include "world/mode.h"
#include "world/movement.h"
#include "world/music.h"
#include "world/saved_state.h"
#include "world/script/calls.h"
#include "world/script/machine.h"
#include "world/terrain/move_fan.h"
#include "world/terrain/streaming.h"
#include "world/track.h"
#include "world/view/mini_map.h"
#include "world/view/overlays.h"
#include "world/view/particles.h"
#include "world/view/sky.h"
#include "world/view/textures.h"

namespace {

constexpr IdSet DEEP_ENTRIES = ids(30, 31, 42, 56), VOYAGE_ENTRIES = ids(36, 37, 38, 39);
constexpr int FIRST_SMALL_MAP_ENTRY = 60;
constexpr int SURFACING_PUSH = 3000;

MapKind choose_map_kind() {
    if (wm_entry.kind != WM_FROM_FIELD) return wm_saved_map_kind();
    if (wm_mode.step == STEP_RELOAD_DEEP || DEEP_ENTRIES.has(wm_entry.location)) return MapKind::Deep;
    const bool small = wm_mode.step != STEP_RELOAD_MAIN && wm_entry.location >= FIRST_SMALL_MAP_ENTRY;
    return small ? MapKind::Small : MapKind::Main;
}

int choose_model_list() {
    if (wm_on(MapKind::Deep)) return LIST_DEEP;
    if (wm_on(MapKind::Small)) return LIST_SMALL;
    if (wm_entry.kind != WM_FROM_FIELD || !VOYAGE_ENTRIES.has(wm_entry.location)) return wm_story_variant();
    return wm_story_variant() > 0 ? LIST_LATE_VOYAGE : LIST_EARLY_VOYAGE;
}

bool wm_load_data(int list) {
    if (!wm_files_load(wm_mode.map_kind)) return false;
    wm_textures_load(wm_mode.map_kind, !wm_list_is_early(list));
    wm_models_load(list);
    wm_music_reset(list);
    return true;
}

void reset_everything() {
    wm_sounds_stop();
    wm_camera = {};
    wm_movement = {};
    wm_buttons_carry();
    wm_fan = {};
    wm_boarding = {};
    wm_mode.leave_requested = wm_mode.opening_done = false;
    wm_lock_clear();
    wm_map_reset();
    wm_terrain_reset();
    wm_zones_reset();
    wm_overlays_reset();
    wm_track_reset();
    wm_encounters_reset();
    wm_msg_init();
    wm_chaser_reset();
    wm_sky_reset();
    wm_particles_reset();
}

void start_script() {
    wm_music_volume(SOUND_VOLUME_FULL);
    wm_script_init();
    wm_call_system(SYSTEM_START);
    wm_script_run_all();
    wm_height_limit_set();
}

// A script or a vehicle may have chosen already.
void start_music() {
    if (wm_music_current() < MUSIC_FIRST_SCRIPTED) wm_music_enable(true);
    wm_music_play(wm_music_current() == MUSIC_NONE ? MUSIC_MAP : wm_music_current());
}

}  // namespace

bool wm_set_up() {
    const bool changing_depth = wm_mode.step == STEP_RELOAD_DEEP || wm_mode.step == STEP_RELOAD_MAIN;
    wm_mode.map_kind = choose_map_kind();
    if (!wm_load_data(choose_model_list())) return false;
    reset_everything();
    wm_state_restore(wm_entry);
    if (wm_on(MapKind::Deep)) wm_view_mode_set(VIEW_BEHIND);
    wm_zoom_apply();
    start_script();

    if (wm_entry.kind != WM_FROM_FIELD || changing_depth) wm_state_restore_vehicle();
    if (changing_depth) wm_entry_push_set(SURFACING_PUSH);
    if (WmEntity* player = wm_entities.player; player && wm_on(MapKind::Deep)) {
        player->airborne = true;
        player->position.y = DEEP_TOP;
    }
    wm_start_blocks_load(wm_player_position());
    wm_party_model_update();
    wm_model_slot(wm_party_model());
    start_music();
    wm_move_step();
    wm_mode.step = STEP_COUNTDOWN;
    wm_mode.initialised = true;
    return true;
}
