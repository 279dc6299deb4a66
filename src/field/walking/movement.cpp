#include "field/walking/movement.h"

#include <cmath>

#include "engine/input.h"
#include "engine/numbers.h"
#include "field/map_settings.h"
#include "field/people/scene.h"
#include "field/script/animation.h"
#include "field/walking/contact.h"
#include "field/walking/encounters.h"
#include "field/walking/geometry.h"
#include "field/walking/walk.h"
#include "state/played_game.h"
#include "state/request.h"

namespace {

constexpr uint32_t BUTTON_RUN = BUTTON_CANCEL;
constexpr int64_t GRAVITY = -16000;

bool is_running(FieldCurve curve) { return curve == CURVE_LINEAR || curve == CURVE_SMOOTH; }

// A player who is moved by anything but the buttons no longer touches a line.
void moved_by_script(const FieldModel& model) {
    if (&model == &fld_player()) fent_lines_touch_clear();
}

void fent_anim_step(FieldModel& model) {
    int index = fld_model_index(model);
    // In place of an animation that the model lacks its last one plays on, so that a script that waits sees an end.
    if (model.anim != fent_model_current_anim(index) && fent_model_anim_set(index, model.anim)) model.anim_frame = 0;
    if (!fld_frame_is_late() || index != fld_map_settings.logic_only_model) model.anim_frame += model.anim_speed;

    bool loops = fent_is_steered(model);
    if (loops) fld_anim_take_last_frame(model);
    int last = model.anim_last * ANIM_FRAME_STEPS;
    if (model.anim_frame > last) model.anim_frame = loops ? 0 : last;
}

void step_turn(FieldModel& model) {
    if (!is_running(model.turn_kind)) return;
    model.facing = fld_interp(model.turn_kind, model.turn_from, model.turn_to, model.turn_frames, model.turn_step);
    fld_curve_advance(model.turn_kind, model.turn_step, model.turn_frames);
}

void step_slide(FieldModel& model) {
    if (!is_running(model.offset_mode)) return;
    auto axis = [&](int16_t Point16::*which) {
        return fld_interp(model.offset_mode, model.offset_from.*which, model.offset_to.*which, model.offset_frames,
                          model.offset_step);
    };
    model.offset = {axis(&Point16::x), axis(&Point16::y), axis(&Point16::z)};
    fld_curve_advance(model.offset_mode, model.offset_step, model.offset_frames);
    moved_by_script(model);
}

std::optional<int> pad_direction(uint32_t held) {
    bool left = held & BUTTON_LEFT, right = held & BUTTON_RIGHT;
    if (held & BUTTON_UP) return right ? 0xE0 : left ? 0x20 : 0;
    if (held & BUTTON_DOWN) return right ? 0xA0 : left ? 0x60 : 0x80;
    if (left || right) return left ? 0x40 : 0xC0;
    return {};
}

bool walk(FieldModel& model) {
    bool moved = fent_walk_step(model);
    if (!model.keep_facing) model.facing = model.move_direction;
    return moved;
}

void steer(FieldModel& player, uint32_t held) {
    bool run = held & BUTTON_RUN;
    player.anim = fld.player_anims[ANIMATION_STAND];
    player.direction_bias = held & BUTTON_PAGE_DOWN ? 224 : held & BUTTON_PAGE_UP ? 32 : 0;
    player.move_speed = fld.scale * (fld.run_speed ? 3 : 2) * (run ? 4 : 1);

    std::optional<int> direction = pad_direction(held);
    if (!direction) return;
    player.move_direction = *direction + fld_file.triggers.control_direction + player.direction_bias;
    if (!walk(player)) return;

    int animation = fld.player_anims[run ? ANIMATION_RUN : ANIMATION_WALK];
    player.anim = animation < fent_model_anim_count(fld.player_model) ? animation : 0;
    player.anim_speed = ANIM_FRAME_STEPS;
    if (app_mode_request != REQ_MAP_JUMP) fld_encounter_check();
}

void step_free(FieldModel& model, uint32_t held) {
    if (fent_is_steered(model)) steer(model, held);
    fent_anim_step(model);
}

void step_walk(FieldModel& model, uint32_t) {
    model.direction_bias = 0;
    model.move_status = fent_move_to_step(model) ? MOVE_RUNNING : MOVE_FINISHED;
    if (model.move_status == MOVE_RUNNING) walk(model);
    fent_anim_step(model);
    moved_by_script(model);
}

void land(FieldModel& model) {
    model.triangle = model.target_triangle;
    model.move_status = MOVE_FINISHED;
}

// Starts a jump or a climb.
void set_off(FieldModel& model, int frames) {
    model.direction_bias = 0;
    model.start = model.position;
    model.jump_frames = frames;
    model.jump_step = 0;
    model.move_status = MOVE_RUNNING;
    if (model.jump_frames > 0) return;
    model.position = model.start = model.target;
    model.jump_frames = 0;
    land(model);
}

Point32 point_on_the_way(const FieldModel& model) {
    auto axis = [&](int32_t Point32::*which) {
        return fld_interp_linear(model.start.*which, model.target.*which, model.jump_frames, model.jump_step);
    };
    return {axis(&Point32::x), axis(&Point32::y), axis(&Point32::z)};
}

void start_jump(FieldModel& model) {
    int x = model.target.x / 4096, y = model.target.y / 4096;
    std::optional<uint16_t> ground = fwalk_triangle(model.target_triangle, x, y);
    model.target.z = ground ? fld_plane_z_at(fld_file.walkmesh[*ground], x, y) << FIELD_UNIT_SHIFT : model.position.z;
    set_off(model, model.jump_frames);
    if (int frames = model.jump_frames) {
        model.jump_velocity = wrap32((int64_t{model.target.z} - model.start.z) / frames - frames * GRAVITY / 2);
    }
}

void step_jump(FieldModel& model, uint32_t) {
    if (model.move_status == MOVE_STARTING) {
        start_jump(model);
    } else if (model.jump_step == model.jump_frames) {
        land(model);
    } else {
        int64_t step = ++model.jump_step;
        model.position = point_on_the_way(model);
        model.position.z = wrap32(model.start.z + model.jump_velocity * step + GRAVITY * step * step / 2);
    }
    fent_anim_step(model);
    moved_by_script(model);
}

void start_climb(FieldModel& model) {
    constexpr int UNITS_PER_STEP = 4;
    Wide3 way = wide(model.target) - wide(model.position);
    way = {way.x / 4096, way.y / 4096, way.z / 4096};
    set_off(model, float_to_int(std::sqrt(dot(way, way))) / UNITS_PER_STEP);
    fld_anim_start(model, model.anim, model.anim_speed);
    moved_by_script(model);
}

void climb_back(FieldModel& model) {
    if (model.jump_step == 0) {
        model.move_status = MOVE_FINISHED;
        return;
    }
    model.jump_step--;
    model.anim_frame -= model.anim_speed;
    if (model.anim_frame < 0) model.anim_frame = model.anim_last * ANIM_FRAME_STEPS;
}

void climb_on(FieldModel& model) {
    if (model.jump_step == model.jump_frames) return land(model);
    model.jump_step++;
    model.anim_frame += model.anim_speed;
    if (model.anim_frame > model.anim_last * ANIM_FRAME_STEPS) model.anim_frame = 0;
}

void step_climb(FieldModel& model, uint32_t held) {
    if (model.move_status == MOVE_STARTING) return start_climb(model);
    bool sideways = model.move_state == MOVE_CLIMB_SIDEWAYS;
    uint32_t back = sideways ? BUTTON_LEFT : BUTTON_UP, on = sideways ? BUTTON_RIGHT : BUTTON_DOWN;
    if (model.stop_distance != 0) std::swap(back, on);

    if (!fent_is_steered(model)) held = on;
    if (held & back) climb_back(model);
    if (held & on) climb_on(model);
    model.position = point_on_the_way(model);
}

// In this order, and each for all models before the next: who moves first decides who stands in whose way.
constexpr struct {
    MoveState state;
    void (*step)(FieldModel&, uint32_t held);
} PASSES[] = {
    {MOVE_FREE, step_free},
    {MOVE_WALK, step_walk},
    {MOVE_JUMP, step_jump},
    {MOVE_CLIMB_UP_DOWN, step_climb},
    {MOVE_CLIMB_SIDEWAYS, step_climb},
};

Point32 centre_of(const WalkTriangle& triangle) {
    auto& [a, b, c] = triangle.corners;
    return {(a.x + b.x + c.x) / 3, (a.y + b.y + c.y) / 3, (a.z + b.z + c.z) / 3};
}

}  // namespace

void fent_update_all(uint32_t held) {
    for (FieldModel& model : fld_models()) {
        fent_model_show(fld_model_index(model), model.visible == 1);
        step_turn(model);
        step_slide(model);
    }
    for (auto [state, step] : PASSES) {
        for (FieldModel& model : fld_models()) {
            if (model.move_state == state) step(model, held);
        }
    }
}

void fent_player_place() {
    for (FieldModel& model : fld.models) model.direction_bias = 0;
    if (fld.control_lock || fld_file.walkmesh.empty()) return;

    FieldModel& player = fld_player();
    const FieldPlace& saved = played_game.place;
    std::optional<uint16_t> triangle = fwalk_triangle(saved.triangle, saved.x, saved.y);
    player.triangle = triangle.value_or(0);
    const WalkTriangle& ground = fld_file.walkmesh[player.triangle];
    auto [x, y, z] = triangle && saved.x != FIELD_NO_POSITION
                         ? Point32{saved.x, saved.y, fld_plane_z_at(ground, saved.x, saved.y)}
                         : centre_of(ground);
    player.position = {x << FIELD_UNIT_SHIFT, y << FIELD_UNIT_SHIFT, z << FIELD_UNIT_SHIFT};
    player.solid_range = fld.scale * 34 >> 9;
    player.move_speed = fld.scale * 2;
    player.anim_speed = ANIM_FRAME_STEPS;
}
