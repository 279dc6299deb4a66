#include "world/steps.h"

#include <algorithm>

#include "engine/log.h"
#include "state/played_game.h"
#include "world/camera.h"
#include "world/chaser.h"
#include "world/currents.h"
#include "world/encounters.h"
#include "world/entities/boarding.h"
#include "world/entities/poses.h"
#include "world/errors.h"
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
#include "world/setup.h"
#include "world/terrain/frame.h"
#include "world/track.h"
#include "world/view/mini_map.h"
#include "world/view/overlays.h"
#include "world/view/particles.h"
#include "world/view/sky.h"
#include "world/view/textures.h"

namespace {

constexpr int FADE_SPEED = 16;
constexpr int FIRST_DIVE_SPEED = 20, FASTEST_DIVE = 8000;
constexpr int CLOSE_UP_FRAMES = 30;

void mark_opening_done() { wm_mode.opening_done |= wm_on(MapKind::Main); }

void count_down() {
    if (++wm_mode.step < STEP_OPENING) return;
    mark_opening_done();
    wm_mode.step = STEP_PLAY;
    wm_fade_in(FADE_SPEED);
}

// The camera draws back from where a script has put it.
void open_view() {
    const ViewPreset preset = wm_view_preset();
    int &distance = wm_camera.distance_override, &pitch = wm_camera.pitch_override;
    if (distance == 0 && pitch == 0) return;
    if (distance != 0) {
        distance += 80;
        if (distance >= preset.distance / 2) mark_opening_done();
        if (distance >= preset.distance) distance = 0;
    }
    if (pitch != 0 && (pitch += 3) >= preset.pitch) {
        pitch = 0;
        mark_opening_done();
    }
    if (distance == 0 && pitch == 0) wm_mode.step = STEP_PLAY;
}

void cut_opening_short() {
    if (wm_mode.step >= STEP_PLAY) return;
    wm_camera.distance_override = wm_camera.pitch_override = 0;
    wm_mode.opening_done = true;
    wm_mode.step = STEP_PLAY;
}

void enter_menu() {
    wm_location_name_store(wm_entities.player ? wm_entities.player->ground.region : 0);
    wm_state_store();
    wm_lock_acquire(LOCK_LEAVING);
    wm_mode.party_before_menu = save_var(VAR_FIELD_PARTY);
    wm_in_menu = true;
    wm_fade_draw();
}

void return_from_menu() {
    wm_lock_release(LOCK_LEAVING);
    wm_control_set(true, ControlReason::Menu);
    wm_buttons_carry();
    wm_boarding.press_frames = 0;  // or Cancel, pressed while the menu was opening, would now leave the vehicle
    save_var_set(VAR_FIELD_PARTY, wm_mode.party_before_menu);  // so that the scripts are told who has joined or left
    wm_party_model_update();
    wm_fade_in(FADE_SPEED);
    wm_mode.step = STEP_PLAY;
    wm_mode.catch_up_allowed = true;
    wm_in_menu = false;
}

void after_fade() {
    if (wm_mode.leave_requested)
        wm_mode.step = STEP_LEAVING;
    else
        enter_menu();
}

void dive_step(WmStep next) {
    int& speed = wm_mode.dive_speed;
    if (wm_entities.player) wm_entities.player->position.y += speed;
    speed = std::clamp(speed + (speed >> 2), -FASTEST_DIVE, FASTEST_DIVE);
    if (wm_fade_done()) wm_mode.step = next;
}

void step_machine() {
    if (wm_mode.step < STEP_OPENING) return count_down();
    switch (wm_mode.step) {
    case STEP_OPENING: return open_view();
    case STEP_FADING_OUT:
        if (wm_fade_done()) after_fade();
        return;
    case STEP_LEAVING: wm_mode.step = STEP_LEFT; return;
    case STEP_GOING_DOWN: return dive_step(STEP_RELOAD_DEEP);
    case STEP_GOING_UP: return dive_step(STEP_RELOAD_MAIN);
    default: return;
    }
}

void move_and_look() {
    wm_projection_set();
    wm_texture_animate();
    wm_entities_begin_frame();
    wm_camera_follow_height();
    wm_move_step();
    wm_camera_orbit();
    wm_zones_apply(wm_player_position());
    wm_script_run_all();
    wm_camera_matrix();
    wm_terrain_frame();
    wm_mesh_trigger();
    wm_camera_dip();
}

void finish_update() {
    const bool staying = wm_mode.step < STEP_LEFT;
    if (staying) wm_msg_update();
    wm_currents_step();
    wm_height_clamp();
    wm_sky_frame();
    wm_overlays_frame();
    if (staying && !wm_on(MapKind::Small)) wm_map_draw();
    wm_board_step(false);
    wm_track_step();
    if (wm_mode.step >= STEP_OPENING) wm_models_update();
    wm_effects_update();
    wm_chaser_step();
    if (wm_mode.step == STEP_PLAY) wm_encounter_step();
}

void close_map() {
    wm_script_finish();
    wm_state_store_out();
    if (wm_handover.kind == EXIT_TO_BATTLE) wm_lock_acquire(LOCK_LEAVING);
    wm_sounds_stop();
    wm_mode.initialised = false;
}

// A script may go on after it has asked for a fight or another place, and has its last words while the map is closed.
// The first request counts.
bool is_leaving() { return wm_mode.step == STEP_LEAVING || wm_mode.step >= STEP_RELOAD_DEEP; }

void change_depth(WmStep step, int speed) {
    if (is_leaving() || wm_on(MapKind::Small)) return;  // its places lie at sea on the others
    wm_mode.step = step;
    wm_mode.dive_speed = speed;
    wm_exit_set(0);
    wm_control_set(false, ControlReason::HandOver);
    wm_fade_out(FADE_SPEED);
}

void fade_out_of_play(ControlReason reason) {
    wm_mode.step = STEP_FADING_OUT;
    wm_mode.catch_up_allowed = false;
    wm_control_set(false, reason);
    wm_fade_out(FADE_SPEED);
}

}  // namespace

UpdateOutcome wm_update() {
    if (!wm_mode.initialised && !wm_set_up()) return UpdateOutcome::Failed;
    if (wm_in_menu) return_from_menu();  // first, so that this update already draws the ground
    move_and_look();
    step_machine();
    if (!wm_in_menu) finish_update();

    if (wm_mode.step < STEP_RELOAD_DEEP) return UpdateOutcome::Stay;
    close_map();
    return wm_mode.step == STEP_LEFT ? UpdateOutcome::Left : UpdateOutcome::Stay;
}

void wm_open_menu() { fade_out_of_play(ControlReason::Menu); }

void wm_go_down() { change_depth(STEP_GOING_DOWN, -FIRST_DIVE_SPEED); }

void wm_go_up() { change_depth(STEP_GOING_UP, FIRST_DIVE_SPEED); }

void wm_leave_to_field(int entry) {
    if (!wm_field_entry(entry)) return wm_log_once(eng_format("no field has the entry 0x%X", entry));
    cut_opening_short();
    // A menu that is still opening gives way: it would lose this request, and the control that the script has taken.
    if (wm_mode.step > STEP_FADING_OUT || wm_mode.leave_requested) return;
    fade_out_of_play(ControlReason::HandOver);
    wm_exit_set(entry);
    wm_mode.leave_requested = true;
}

void wm_reenter_at(int entry) {
    if (is_leaving()) return;
    wm_exit_set(entry);
    wm_mode.step = STEP_REENTER;
}

void wm_leave_to_battle(uint32_t battle_word) {
    cut_opening_short();
    if (wm_mode.step != STEP_PLAY && wm_mode.step != STEP_FADING_OUT) return;
    if (played_game.keep_music) {
        wm_camera.close_up_frames = CLOSE_UP_FRAMES;
        return wm_encounter_delay_long();
    }
    wm_mode.step = STEP_LEAVING;
    wm_control_set(false, ControlReason::HandOver);
    wm_exit_flags_set(battle_word);
    wm_flash_strong_off();
    wm_mode.draw_enabled = true;  // the swirl starts from the last picture
    wm_mode.catch_up_allowed = false;
}
