#include "world/entities/pool.h"

#include <algorithm>

#include "world/entities/model_lists.h"
#include "world/errors.h"
#include "world/saved_state.h"

namespace {

WmEntityPool& pool = wm_entities;

void wm_entity_setup(int model, WmEntity& entity) {
    constexpr IdSet STARTING_STILL = ids(MODEL_AIRSHIP, MODEL_PLANE, MODEL_SUBMARINE, MODEL_OTHER_SUBMARINE);
    entity.model = static_cast<uint8_t>(model);
    if (!STARTING_STILL.has(entity.model)) entity.anim_speed = entity.model == MODEL_WALKING_GIANT ? 128 : 32;
    if (entity.model == MODEL_AIRSHIP && !wm_airship_second_form()) entity.stored = &pool.airship_tail;
    if (entity.model == MODEL_WILD_BIRD) wm_model_tint(MODEL_WILD_BIRD, 0);
    wm_position_restore(entity);
}

}  // namespace

void wm_entity_pool_reset() {
    pool = {};
    pool.airship_tail.model = MODEL_AIRSHIP_TAIL;
}

WmEntity* wm_entity_create(int model) {
    auto record = std::ranges::find(pool.records, 0u, &WmEntity::serial);
    if (record == pool.records.end()) {
        wm_error(WM_ERR_NO_FREE_ENTITY);
        return nullptr;
    }
    *record = {.serial = ++pool.last_serial};
    wm_entity_setup(model, *record);
    pool.listed.insert(pool.listed.begin(), &*record);
    return pool.focus = &*record;
}

WmEntity* wm_entity_with(int model) {
    auto found = std::ranges::find(pool.listed, model, &WmEntity::model);
    return found != pool.listed.end() ? *found : nullptr;
}

WmEntity* wm_entity_find(int model) {
    WmEntity* entity = wm_entity_with(model);
    if (entity) pool.focus = entity;
    return entity;
}

void wm_entity_unlink(WmEntity& entity) {
    auto forget = [&](WmEntity*& pointer) {
        if (pointer == &entity) pointer = nullptr;
    };
    forget(pool.focus);
    forget(pool.player);
    for (WmEntity& other : pool.records) {
        forget(other.contact);
        forget(other.stored);
    }
    std::erase(pool.listed, &entity);
}

void wm_entity_free(WmEntity* entity) {
    if (!entity) return;
    wm_entity_unlink(*entity);
    entity->serial = 0;
}

int wm_player_model() { return pool.player ? pool.player->model : 0; }

WmVector wm_player_position() { return pool.player ? pool.player->position : WmVector{}; }

void wm_vehicle_enter(WmEntity& vehicle) {
    WmEntity* rider = pool.player;
    if (!rider || rider == &vehicle || vehicle.stored) return;
    wm_entity_unlink(*rider);
    vehicle.stored = rider;
    pool.player = &vehicle;
}

WmEntity* wm_vehicle_leave(WmEntity& vehicle) {
    WmEntity* rider = std::exchange(vehicle.stored, nullptr);
    if (!rider) return nullptr;
    if (!std::ranges::count(pool.listed, rider)) pool.listed.insert(pool.listed.begin(), rider);
    rider->contact = &vehicle;
    rider->position = vehicle.position;
    rider->previous = vehicle.previous;
    rider->ground = vehicle.ground;
    rider->facing_dir = vehicle.facing_dir;
    rider->move_dir = vehicle.move_dir;
    rider->shown_dir = vehicle.shown_dir;
    rider->dir_offset = vehicle.dir_offset;
    rider->changed = true;
    return rider;
}

void wm_entities_begin_frame() {
    for (WmEntity* entity : pool.listed) {
        if (entity->contact && (entity->moved || entity->contact->moved)) entity->contact = nullptr;
        entity->previous = entity->position;
    }
    for (WmEntity* entity : pool.listed) entity->moved = entity->changed = entity->keeps_height = false;
    wm_models_begin_frame();
}
