// The models that run along the track.
#include <algorithm>

#include "world/camera.h"
#include "world/entities/boarding.h"
#include "world/entities/placing.h"
#include "world/movement.h"
#include "world/script/calls.h"
#include "world/track.h"

namespace {

constexpr int SPEED = 120, TARGET_RADIUS = 2000, FAR_AWAY = 32767;

struct Role {
    int model;
    int last_entry_backward;
};
constexpr Role ROLES[] = {{MODEL_TRACK_LEADER, 0}, {MODEL_SECOND_BIRD, 2}, {MODEL_THIRD_BIRD, 3}};

enum class Gait { Off, Waiting, Moving };

struct Runner {
    Gait gait = Gait::Off;
    int entry = 0;
    int step = 1;  // -1: towards the player
    bool advance = true;
    WmVector waypoint;
    int direction = 0;
    int last_distance = 0;
};

std::array<Runner, std::size(ROLES)> runners;
int mode = TRACK_NONE;

int last_entry() { return static_cast<int>(wm_track.path.size()) - 1; }

WmVector centre_of(int entry) { return wm_track.path[std::clamp(entry, 0, last_entry())].centre; }

// Between two centres, which smooths the zigzag of the triangles.
void aim(Runner& runner, const WmEntity& model) {
    runner.advance = false;
    runner.entry += runner.step;
    runner.waypoint = centre_of(runner.entry);
    if (runner.entry > 0 && runner.entry < last_entry()) {
        const WmVector on = wm_way(runner.waypoint, centre_of(runner.entry + runner.step));
        runner.waypoint = runner.waypoint + WmVector{on.x / 2, 0, on.z / 2};
    }
    const WmVector way = wm_way(model.position, runner.waypoint);
    runner.direction = wm_atan2(way.x, way.z);
    runner.last_distance = FAR_AWAY;
}

// False at the end of its run.
bool run(Runner& runner, const Role& role, WmEntity& model) {
    if (runner.advance) aim(runner, model);
    wm_entity_face(runner.direction, model);
    wm_entity_move_by(wm_ahead(SPEED, runner.direction), model);
    const int distance = wm_flat_length(wm_way(model.position, runner.waypoint));
    runner.advance = distance > std::exchange(runner.last_distance, distance);

    if (wm_track.toward_target && wm_flat_length(TRACK_TARGET - model.position) < TARGET_RADIUS) return false;
    const bool at_the_end = runner.step > 0 ? runner.entry >= last_entry() : runner.entry <= role.last_entry_backward;
    return !(runner.advance && at_the_end);
}

void arrive(WmEntity& model) {
    if (!model.stored) return wm_call_entity(model.model, FUNCTION_LEFT);
    wm_entities.player = &model;
    wm_board_state_leave();
}

void depart(WmEntity& model, const Role& role) {
    wm_entity_free(model.stored);
    wm_entity_free(&model);
    const int last_to_go =
        wm_entity_with(MODEL_THIRD_BIRD) || role.model == MODEL_THIRD_BIRD ? MODEL_THIRD_BIRD : MODEL_SECOND_BIRD;
    if (role.model != last_to_go) return;
    wm_orbit_mode_set(ORBIT_FREE);
    wm_control_set(true, ControlReason::Track);
}

void step_runner(Runner& runner, const Role& role) {
    WmEntity* model = wm_entity_find(mode == TRACK_WILD_BIRD ? +MODEL_WILD_BIRD : role.model);
    if (!model || wm_track.path.empty()) {
        runner.gait = Gait::Off;  // or a script would wait for it for ever
    } else if (runner.gait == Gait::Waiting) {
        if (model->position.x == 0 && model->position.z == 0)
            return wm_entity_set_position(centre_of(runner.entry), *model);
        runner.gait = Gait::Moving;
    } else if (!run(runner, role, *model)) {
        runner.gait = Gait::Off;
        if (mode == TRACK_ARRIVE) arrive(*model);
        if (mode == TRACK_DEPART) depart(*model, role);
        if (mode != TRACK_WILD_BIRD) return;
        wm_entity_free(model);
        mode = TRACK_NONE;
    }
}

}  // namespace

void wm_track_models_reset() {
    runners = {};
    mode = TRACK_NONE;
}

void wm_track_mode_set(int new_mode) { mode = new_mode; }

void wm_track_place(int new_mode) {
    if (wm_track.state != TrackState::Found || new_mode < TRACK_ARRIVE || new_mode > TRACK_WILD_BIRD) return;
    mode = new_mode;
    WmEntity* model = mode == TRACK_WILD_BIRD ? wm_entity_find(MODEL_WILD_BIRD) : wm_entities.focus;
    if (!model) return;
    const size_t slot = (std::ranges::find(ROLES, model->model, &Role::model) - ROLES) % std::size(ROLES);
    const int entry = mode == TRACK_ARRIVE ? last_entry() : mode == TRACK_DEPART ? std::min(2, last_entry()) : 0;
    runners[slot] = {.gait = Gait::Waiting, .entry = entry, .step = mode == TRACK_ARRIVE ? -1 : 1};
    wm_entity_set_position(centre_of(entry), *model);
}

void wm_track_models_step() {
    for (size_t slot = 0; slot < runners.size(); slot++) {
        if (runners[slot].gait != Gait::Off) step_runner(runners[slot], ROLES[slot]);
    }
}

bool wm_track_busy() {
    return std::ranges::any_of(runners, [](const Runner& runner) { return runner.gait != Gait::Off; });
}
