#include "world/script/calls.h"

#include <algorithm>

#include "world/entities/placing.h"
#include "world/errors.h"
#include "world/script/machine.h"

namespace {

constexpr int KEY_MODEL = 0x4000, KEY_MESH = 0x8000;
constexpr int TOP_PRIORITY = 3;
constexpr size_t MOST_INTERRUPTED = 4;
constexpr int SUBMARINE_TRIGGER_HEIGHT = 500;

int priority_of(int function) { return std::clamp(function - FUNCTION_IDLE, 0, TOP_PRIORITY); }

// So a running idle function refuses the exit function.
void wm_call_request(int key, int priority, WmEntity& entity) {
    const bool running = entity.call.pc != 0;
    if (running && entity.call.priority >= priority && priority != TOP_PRIORITY) return;
    const uint16_t start = wm_script_function(static_cast<uint16_t>(key));
    if (start == 0) return;
    if (running && entity.interrupted.size() == MOST_INTERRUPTED) return wm_error(WM_ERR_CALLS_TOO_DEEP);
    if (running) entity.interrupted.push_back(entity.call);
    entity.call.pc = start;
    entity.call.priority = static_cast<uint8_t>(priority);
}

void call_the_focus(int key, int function) {
    WmEntity* focus = wm_entities.focus;
    if (focus && !focus->refuses_calls) wm_call_request(key | (function & 0xFF), priority_of(function), *focus);
}

void wm_call_mesh(MeshPlace mesh, int function) {
    wm_entities.focus = &wm_entities.system;
    wm_call_request(KEY_MESH | (mesh.row * MESH_COLUMNS + mesh.column) << 4 | function, TOP_PRIORITY,
                    wm_entities.system);
}

}  // namespace

void wm_call_entity(int model, int function) {
    wm_entity_find(model);
    call_the_focus(KEY_MODEL | (model & 0x3F) << 8, function);
}

void wm_call_system(int function) {
    wm_entities.focus = &wm_entities.system;
    if (function == FUNCTION_EXIT) wm_script.exiting = true;
    wm_call_request(function, priority_of(function), wm_entities.system);
}

void wm_call_focus(int system_function) { call_the_focus(0, system_function); }

void wm_mesh_trigger() {
    WmEntity* player = wm_entities.player;
    if (wm_script.exiting || !player || player->hidden) return;
    const bool submarine = player->model == MODEL_SUBMARINE;
    if (submarine ? player->position.y - player->ground_y >= SUBMARINE_TRIGGER_HEIGHT : player->airborne) return;

    const int code = player->ground.trigger >= FIRST_CALLING_TRIGGER ? player->ground.trigger : 0;
    if (std::exchange(wm_script.last_trigger, code) != code && code != 0) {
        wm_call_mesh(wm_mesh_of(player->position), code - FIRST_CALLING_TRIGGER);
    }
    if (code == TRIGGER_BARRIER && !submarine) wm_entity_undo_move(*player);
}
