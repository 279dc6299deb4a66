#include "world/entities/placing.h"

#include <algorithm>
#include <cstdlib>

#include "engine/numbers.h"

namespace {

constexpr int SMOOTHED_FRAMES = 30, SMALL_STEP = 50;

// It sinks in while it stands, and runs on the surface.
int bob(int type) {
    int& offset = wm_entities.bob_offset;
    const int deepest = type == TERRAIN_FORD || type == TERRAIN_SHALLOWS ? -50 : -250;
    if (wm_entities.player && wm_entities.player->moved) {
        offset = std::min(offset + 20, 0);
    } else if (offset > deepest) {
        offset -= 10;
    } else if (offset < deepest - 20) {
        offset = deepest;
    }
    return offset;
}

int height_over_ground(const WmEntity& entity) {
    const int type = entity.ground.type;
    if (entity.model == MODEL_WARSHIP) return -15;
    if (entity.model == MODEL_SUBMARINE) return -240;
    if (entity.model == MODEL_ROCK) return 0;
    if (entity.model == MODEL_TAME_BIRD) {
        if ((SHALLOW_WATER | ids(TERRAIN_SEA, TERRAIN_OUTER_SEA)).has(type)) return bob(type);
        wm_entities.bob_offset = 0;
    }
    if (FORESTS.has(type)) return -192;
    return type == TERRAIN_FORD || type == TERRAIN_MARSH ? -64 : 0;
}

// A sudden step is climbed by 1, 2, 4, 8 ... an update.
void smooth_height(WmEntity& player) {
    int& step = wm_entities.vertical_step;
    const int gap = player.position.y - player.previous.y, sign = sign_of(gap);
    int climbed = 0;
    if (step == 0) {
        if (std::abs(gap) <= SMALL_STEP) return;
        step = sign;
    } else if (sign * step <= 0) {
        step = 0;
    } else if (player.moved && std::abs(step) <= std::abs(gap)) {
        climbed = std::exchange(step, 2 * step);
    } else if (player.moved) {
        climbed = gap;
        step = 0;
    }
    player.position.y = player.previous.y + climbed;
}

}  // namespace

void wm_entity_set_position(const WmVector& position, WmEntity& entity) {
    const int y = entity.airborne ? entity.position.y : position.y + height_over_ground(entity);
    entity.position = wm_wrap_position({position.x, y, position.z});
    entity.ground_y = static_cast<int16_t>(position.y);
    entity.moved = wm_flat_length(wm_entity_move(entity)) != 0;
}

void wm_player_place(const WmVector& position) {
    WmEntity* player = wm_entities.player;
    if (!player) return;
    wm_entity_set_position(position, *player);
    player->previous = player->position;
}

void wm_player_ground(const WmVector& position, const TerrainWord& ground) {
    WmEntity& player = *wm_entities.player;
    int& frames = wm_entities.climb_frames;
    const int old_type = std::exchange(player.ground, ground).type;
    wm_entity_set_position(position, player);
    if (FORESTS.has(old_type)) frames = SMOOTHED_FRAMES;
    if (old_type == TERRAIN_MOUNTAIN || old_type == TERRAIN_CLIFF || player.airborne) frames = 0;
    if (frames == 0) {
        wm_entities.vertical_step = 0;
        return;
    }
    if (player.moved) frames--;
    smooth_height(player);
}

void wm_entity_ground_pass(const WmMesh& mesh) {
    for (WmEntity* entity : wm_entities.listed) {
        if (entity == wm_entities.player || wm_mesh_of(entity->position) != mesh.place) continue;
        if (auto ground = wm_ground_lookup(mesh, entity->position, entity->model, &entity->ground_cache)) {
            entity->ground = ground->word;
            entity->ground_y = ground->height;
        }
        if (!entity->airborne) entity->position.y = entity->ground_y + height_over_ground(*entity);
        entity->changed = true;
    }
}

WmVector wm_entity_move(const WmEntity& entity) { return wm_way(entity.previous, entity.position); }

void wm_entity_move_by(const WmVector& way, WmEntity& entity) {
    if (way.x == 0 && way.z == 0) return;
    entity.position = wm_wrap_position(entity.position + WmVector{way.x, 0, way.z});
    entity.moved = true;
}

void wm_entity_undo_move(WmEntity& entity) {
    entity.position = {entity.previous.x, entity.keeps_height ? entity.position.y : entity.previous.y,
                       entity.previous.z};
    entity.moved = false;
}

void wm_player_push_back(int distance) {
    WmEntity* player = wm_entities.player;
    if (!player) return;
    wm_entity_undo_move(*player);
    if (distance == 0) distance = player->airborne ? 100 : 800;
    const bool afloat = player->model == MODEL_PLANE || player->model == MODEL_SUBMARINE;
    wm_entity_move_by(afloat ? wm_ahead(distance, player->heading()) : wm_ahead(300, player->heading() + QUARTER_TURN),
                      *player);
}

void wm_entity_face(int direction, WmEntity& entity) {
    entity.facing_dir = entity.move_dir = modulo(direction, PSX_TURN);
}

void wm_entity_turn_at_once(int direction, WmEntity& entity) {
    wm_entity_face(direction, entity);
    entity.shown_dir = entity.facing_dir;
    entity.dir_offset = 0;
}

void wm_entity_ease_dir(int target, WmEntity& entity) {
    const int nearest = entity.shown_dir + modulo_signed(target - entity.shown_dir, PSX_TURN);
    entity.shown_dir = modulo((3 * entity.shown_dir + nearest) / 4, PSX_TURN);
}

void wm_entity_ease_offset(int target, WmEntity& entity) {
    entity.dir_offset = entity.moved ? (7 * entity.dir_offset + target) / 8 : (entity.dir_offset + target) / 2;
}
