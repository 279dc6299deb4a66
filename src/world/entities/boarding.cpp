#include "world/entities/boarding.h"

#include <algorithm>

#include "engine/input.h"
#include "ui/input.h"
#include "world/camera.h"
#include "world/encounters.h"
#include "world/entities/placing.h"
#include "world/mode.h"
#include "world/movement.h"
#include "world/music.h"
#include "world/saved_state.h"
#include "world/script/calls.h"
#include "world/track.h"
#include "world/view/mini_map.h"
#include "world/view/trails.h"

namespace {

constexpr size_t MOST_RIDERS = 8;
constexpr int LONGEST_TAP = 14;
constexpr int RIDER_ANIMATION = 2;
constexpr IdSet DEAF_WHILE_LEAVING = ids(MODEL_AIRSHIP, MODEL_WILD_BIRD);
constexpr IdSet DISMOUNTING_GROUND = ids(0, 1, 8, 9, 10, 11, 16, 17, 19, 20, 25, 29);

WmBoardState& boarding = wm_boarding;

int wm_vehicle_stack_pop() {
    const int model = wm_vehicle_stack_top();
    if (!boarding.riders.empty()) boarding.riders.pop_back();
    return model;
}

bool flies(const WmEntity& vehicle) {
    return vehicle.model == MODEL_AIRSHIP || (vehicle.model == MODEL_PLANE && vehicle.airborne);
}

void start_vehicle(WmEntity& vehicle) {
    if (vehicle.model == MODEL_BUGGY) wm_engine_start(SOUND_BUGGY);
    if (vehicle.model != MODEL_AIRSHIP) return;
    wm_take_off();
    wm_effect_board(vehicle);
    if (wm_music_current() < MUSIC_FIRST_SCRIPTED) wm_music_play(wm_story_mid() ? MUSIC_MAP : MUSIC_AIRSHIP);
}

bool wm_can_leave_here(const WmEntity& vehicle) {
    const int type = vehicle.ground.type;
    switch (vehicle.model) {
    case MODEL_AIRSHIP: return type == TERRAIN_MEADOW;
    case MODEL_PLANE: return SHALLOW_WATER.has(type);
    case MODEL_BUGGY: return DISMOUNTING_GROUND.has(type) || type == TERRAIN_MARSH;
    case MODEL_SUBMARINE: return true;
    default: return BIRDS.has(vehicle.model) && DISMOUNTING_GROUND.has(type);
    }
}

// Cancel was tapped, and on a bird no direction is held. Elsewhere than in a harbour it makes the submarine dive.
bool asks_to_leave(const WmEntity& player) {
    if (!wm_movement.control || menu_held_mask() & (BUTTON_CANCEL | (BIRDS.has(player.model) ? DIRECTION_BUTTONS : 0)))
        return false;
    if (player.model == MODEL_SUBMARINE && player.ground.type != TERRAIN_HARBOUR) return false;
    return boarding.press_frames >= 1 && boarding.press_frames <= LONGEST_TAP;
}

// The rider comes out on the bird's back, and the bird's script sets them down.
void dismount(WmEntity& bird, const WmVector& ground) {
    const WmVector aside = wm_way(bird.position, ground);
    wm_entity_face(wm_atan2(aside.x, aside.z) - QUARTER_TURN, bird);
    wm_vehicle_stack_pop();
    if (WmEntity* rider = wm_vehicle_leave(bird)) {
        rider->forced_anim = RIDER_ANIMATION;
        wm_entities.player = rider;
    }
    if (bird.model >= MODEL_SECOND_BIRD) wm_entities.player = wm_entity_find(wm_party_model());
    wm_music_play(MUSIC_MAP);
    wm_control_set(false, ControlReason::Anybody);
    if (bird.model == MODEL_WILD_BIRD) wm_track_arm();
    boarding.left_at = ground;
}

void disembark(const WmEntity& vehicle, const WmVector& ground) {
    const int model = wm_vehicle_stack_top();
    const bool on_a_bird = BIRDS.has(model);
    WmEntity* party = wm_entity_create(on_a_bird ? boarding.riders.front() : model);
    if (!party) return;
    wm_vehicle_stack_pop();
    wm_entities.player = party;
    if (WmEntity* bird = on_a_bird ? wm_entity_create(model) : nullptr) wm_vehicle_enter(*bird);
    if (vehicle.model == MODEL_AIRSHIP && !on_a_bird) wm_map_mode_restore();
    wm_player_place(ground);
    wm_music_play(on_a_bird ? MUSIC_BIRD : MUSIC_MAP);
    if (vehicle.model == MODEL_BUGGY) wm_engine_stop(SOUND_BUGGY);
    if (vehicle.model == MODEL_PLANE) wm_engine_stop(SOUND_PLANE);
    wm_focus_follow(ground, FocusEase::Start);
}

void complete_leave(WmEntity& vehicle) {
    wm_control_set(true, ControlReason::Boarding);
    if (DEAF_WHILE_LEAVING.has(vehicle.model)) vehicle.refuses_calls = false;
    if (wm_flat_length(wm_entity_move(vehicle)) == 0) {
        if (flies(vehicle)) wm_take_off();
        return;
    }

    const WmVector ground = {vehicle.position.x, vehicle.ground_y, vehicle.position.z};
    const bool lands_as_a_boat = vehicle.model == MODEL_PLANE && vehicle.airborne;
    wm_encounter_delay_short();
    if (flies(vehicle)) vehicle.airborne = false;
    wm_entity_undo_move(vehicle);
    wm_camera.bank = 0;
    if (lands_as_a_boat) return;

    wm_call_entity(vehicle.model, FUNCTION_LEFT);
    if (vehicle.model == MODEL_WILD_BIRD) vehicle.refuses_calls = true;
    if (BIRDS.has(vehicle.model))
        dismount(vehicle, ground);
    else
        disembark(vehicle, ground);
}

}  // namespace

void wm_vehicle_stack_push(int model) {
    if (boarding.riders.size() < MOST_RIDERS) boarding.riders.push_back(static_cast<uint8_t>(model));
}

int wm_vehicle_stack_top() { return boarding.riders.empty() ? 0 : boarding.riders.back(); }

void wm_board_step(bool board) {
    WmEntity* player = wm_entities.player;
    if (!player || wm_camera.takeoff != 0 || wm_on(MapKind::Small)) return;
    if (board && boarding.state == BoardState::Idle) {
        wm_board();
    } else if (asks_to_leave(*player)) {
        wm_leave_step();
    } else if (boarding.state == BoardState::LeaveRequested) {
        boarding.state = BoardState::TryingGround;
    } else if (boarding.state == BoardState::TryingGround) {
        complete_leave(*player);
        boarding.state = BoardState::Idle;
    }
    boarding.press_frames = wm_buttons_held() & BUTTON_CANCEL ? std::min(boarding.press_frames, LONGEST_TAP) + 1 : 0;
}

void wm_take_off() {
    wm_entities.player->airborne = true;
    wm_camera.takeoff = 1;
}

void wm_board() {
    WmEntity *rider = wm_entities.player, *vehicle = wm_entities.focus;
    if (rider && rider->model == MODEL_PLANE && boarding.plane_switch) return wm_take_off();
    if (!rider || !vehicle || vehicle == rider || vehicle->refuses_calls) return;

    wm_focus_follow(vehicle->position, vehicle->model == MODEL_AIRSHIP ? FocusEase::Stop : FocusEase::Start);
    wm_vehicle_stack_push(rider->model);
    if (BIRDS.has(vehicle->model)) {
        wm_vehicle_enter(*vehicle);
        return wm_music_play(MUSIC_BIRD);
    }
    wm_entity_free(rider->stored);
    wm_entity_free(rider);
    wm_entities.player = vehicle;
    start_vehicle(*vehicle);
}

void wm_leave_step() {
    WmEntity* vehicle = wm_entities.player;
    if (!vehicle) return;
    if (boarding.state == BoardState::Idle && wm_can_leave_here(*vehicle)) {
        if (flies(*vehicle)) {
            wm_camera.takeoff = -1;
        } else {
            wm_control_set(false, ControlReason::Boarding);
        }
        boarding.state = BoardState::LeaveRequested;
        if (DEAF_WHILE_LEAVING.has(vehicle->model)) vehicle->refuses_calls = true;
    }
    if (vehicle->ground.type == TERRAIN_CRATER) wm_call_system(SYSTEM_CRATER);
}

void wm_board_state_leave() { boarding.state = BoardState::LeaveRequested; }
