#include "world/entities/poses.h"

#include <algorithm>

#include "graphics/mesh_effect.h"
#include "model/projection.h"
#include "world/camera.h"
#include "world/entities/model_lists.h"
#include "world/entities/placing.h"
#include "world/entities/shadows.h"
#include "world/music.h"
#include "world/terrain/move_fan.h"
#include "world/view/trails.h"

namespace {

enum Animations { ANIM_STAND, ANIM_MOVE, ANIM_RIDE_STANDING, ANIM_RIDE_MOVING };
enum BuggyAnimations { BUGGY_DRIVE = 1, BUGGY_WADE_IN, BUGGY_WADE, BUGGY_WADE_OUT };

constexpr int FULL_SPEED = 32, TICK = 16;                   // of WmEntity::anim_speed
constexpr int WALKING_MOVE = 100, TAIL_TURNING_MOVE = 200;  // squared
constexpr int BUGGY_CHANGE_FRAMES = 5;

// In the deep they fade with the distance: the first by their palettes, the others by their vertices.
constexpr IdSet PALETTE_FADED = ids(MODEL_WRECK, MODEL_SUNKEN_ARCH, MODEL_SUNKEN_BELL);
constexpr IdSet VERTEX_FADED = ids(MODEL_GIANT_CLAM, MODEL_OTHER_SUBMARINE, MODEL_DEEP_GIANT);

struct Placement {
    WmVector from_focus;
    int drop = 0;
    MATRIX turn;  // in column form
};

int64_t squared_move(const WmEntity& entity) {
    const WmVector move = wm_entity_move(entity);
    return int64_t{move.x} * move.x + int64_t{move.z} * move.z;
}

int wm_buggy_anim(WmEntity& buggy) {
    const int type = wm_entities.player->ground.type, state = wm_entities.buggy_anim;
    const bool change_done = buggy.anim_frame > BUGGY_CHANGE_FRAMES;
    int next = state == 0 ? BUGGY_DRIVE : state;
    if (state == BUGGY_DRIVE && type == TERRAIN_BANK) next = BUGGY_WADE_IN;
    if (state == BUGGY_WADE_IN && change_done) next = BUGGY_WADE;
    if (state == BUGGY_WADE && type != TERRAIN_FORD && type != TERRAIN_BANK) next = BUGGY_WADE_OUT;
    if (state == BUGGY_WADE_OUT && change_done) next = BUGGY_DRIVE;
    if (next != state) buggy.anim_frame = 0;
    return wm_entities.buggy_anim = next;
}

int choose_animation(WmEntity& entity) {
    if (entity.forced_anim != 0) return entity.forced_anim;
    const int64_t move = squared_move(entity);
    if (entity.model == MODEL_BUGGY) {
        entity.anim_speed = &entity == wm_entities.player ? FULL_SPEED : 0;
        return move != 0 ? wm_buggy_anim(entity) : ANIM_STAND;
    }
    if (entity.model == MODEL_SUBMARINE) entity.anim_speed = move != 0 ? FULL_SPEED : 0;
    return move >= WALKING_MOVE ? ANIM_MOVE : ANIM_STAND;
}

// It leans with the ground.
MATRIX buggy_tilt(const WmEntity& buggy) {
    int &pitch = wm_entities.buggy_pitch, &roll = wm_entities.buggy_roll;
    if (buggy.moved) {
        const WmVector normal = wm_ground_normal();
        pitch = (3 * pitch - wm_atan2(normal.z, -normal.y)) / 4;
        roll = (3 * roll + wm_atan2(normal.x, -normal.y)) / 4;
    }
    return mat_mul(wm_rotation(Axis::Z, roll), wm_rotation(Axis::X, pitch));
}

Placement place(const WmEntity& entity) {
    const bool is_player = &entity == wm_entities.player;
    if (is_player && entity.airborne) {
        const VehicleAttitude& attitude = wm_entities.attitude;
        const MATRIX banked =
            mat_mul(wm_rotation(Axis::Y, attitude.yaw + entity.heading()), wm_rotation(Axis::Z, attitude.roll));
        return {{0, entity.position.y, 0}, 0, mat_mul(banked, wm_rotation(Axis::X, 16 * attitude.pitch))};
    }
    Placement placement = {wm_from_focus(entity.position), 0, wm_rotation(Axis::Y, entity.heading() & ~15)};
    if (!is_player) placement.drop = wm_curvature_drop(placement.from_focus);
    placement.from_focus.y += entity.height_offset - placement.drop;
    if (is_player && entity.model == MODEL_BUGGY) placement.turn = mat_mul(buggy_tilt(entity), placement.turn);
    return placement;
}

void fade_with_distance(int model, WmModelSlot& slot) {
    if (!(PALETTE_FADED | VERTEX_FADED).has(model)) return;
    MeshEffect effect = {.kind = PALETTE_FADED.has(model) ? MeshEffectKind::PaletteFade : MeshEffectKind::Fade,
                         .colour = psx_get_far_color()};
    effect.set_amount(std::clamp(255 - ((static_cast<int>(slot.transform.position.z) / 4 - 4000) >> 3), 0, 255));
    anm_model_set_colour_effect(effect, slot.skeleton.get());
}

void wm_model_pose(const Placement& placement, int animation, int frame, WmModelSlot& slot) {
    // A model's own y is down, and it looks along -z.
    const MATRIX stood_up = mat_mul(placement.turn, wm_rotation(Axis::X, HALF_TURN));
    slot.transform.matrix = mat_transpose(mat_mul(wm_camera.rotation, stood_up));
    slot.transform.position = wm_view_point(psx_floats(placement.from_focus));
    slot.animation = std::min<int>(animation, slot.animations.size() - 1);
    slot.frame = frame % slot.frame_count(slot.animation);
    slot.busy = true;
}

void show_close_up(WmModelSlot& slot) {
    slot.transform.position.z -= wm_camera.distance / 2;
    if (--wm_camera.close_up_frames == 0) wm_music_play_previous();
}

void pose_rider(const WmEntity& vehicle, const Placement& placement, int animation) {
    WmModelSlot* slot = wm_model_slot(vehicle.stored->model);
    if (!slot) return;
    if (vehicle.model == MODEL_AIRSHIP) return wm_model_pose(placement, ANIM_STAND, vehicle.stored->anim_frame, *slot);
    wm_model_pose(placement, animation == ANIM_STAND ? ANIM_RIDE_STANDING : ANIM_RIDE_MOVING, vehicle.anim_frame,
                  *slot);
}

void advance_animation(WmEntity& entity, int frame_count) {
    if (const int ticks = entity.anim_speed / TICK; ticks > 0) {
        entity.anim_fraction += WM_FRAME_STEP;
        entity.anim_frame += entity.anim_fraction / ticks;
        entity.anim_fraction %= ticks;
    }
    if (entity.model != MODEL_AIRSHIP && entity.model != MODEL_PLANE) return;
    // Propellers run down until the byte overflows.
    const bool running = entity.model == MODEL_AIRSHIP ? entity.airborne : &entity == wm_entities.player;
    entity.anim_speed = running ? FULL_SPEED : entity.anim_speed + (entity.anim_speed != 0);
    if (entity.model == MODEL_AIRSHIP && entity.stored && squared_move(entity) >= TAIL_TURNING_MOVE) {
        entity.stored->anim_frame = (entity.stored->anim_frame + 1) % frame_count;
    }
}

void wm_model_pose_entity(WmEntity& entity, WmModelSlot& slot) {
    const int animation = std::min<int>(choose_animation(entity), slot.animations.size() - 1);
    const int frame_count = slot.frame_count(animation);
    if (entity.anim_frame >= frame_count) entity.anim_frame = entity.holds_last_frame ? frame_count - 1 : 0;

    const Placement placement = place(entity);
    wm_model_pose(placement, animation, entity.anim_frame, slot);
    if (entity.model == wm_player_model() && wm_camera.close_up_frames > 0) show_close_up(slot);
    fade_with_distance(entity.model, slot);
    if (entity.stored) pose_rider(entity, placement, animation);
    wm_entity_trail(entity);
    advance_animation(entity, frame_count);
    wm_shadow_draw(entity, {placement.from_focus.x, entity.ground_y - placement.drop, placement.from_focus.z});
}

}  // namespace

void wm_models_update() {
    if (!wm_entities.player) return;
    for (WmEntity* entity : wm_entities.listed) {
        WmModelSlot* slot = entity->changed && !entity->hidden ? wm_model_slot(entity->model) : nullptr;
        if (slot) wm_model_pose_entity(*entity, *slot);
    }
}
