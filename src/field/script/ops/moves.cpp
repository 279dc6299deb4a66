// Opcodes that place, walk and slide a model, and those that ask where one is. They only set targets: the scene does
// the moving and reports when it is done.
#include "field/script/animation.h"
#include "field/script/ops/op.h"

namespace {

void animate_walk(FieldModel& model) { fld_anim_walk(model, model.move_speed > fld.scale * 3); }

void start_move(FieldModel& model, MoveState state) {
    model.move_state = state;
    model.move_status = MOVE_STARTING;
}

// For a move that is under way or has just ended.
Turn await_move(FieldModel& model) {
    if (model.move_status != MOVE_FINISHED) return again();
    start_move(model, MOVE_FREE);
    return next();
}

void store_position(const FieldModel& model, bool with_height_and_triangle) {
    Point32 place = fld_whole_units(model.position);
    store(1, place.x);
    store(2, place.y);
    if (!with_height_and_triangle) return;
    store(3, place.z);
    store(4, model.triangle);
}

}  // namespace

Turn fop_place(PlaceForm what) {
    if (FieldModel* model = this_model()) {
        model->position.x = position_arg(0);
        model->position.y = position_arg(1);
        if (what != PLACE_XYI) model->position.z = position_arg(2);
        if (what != PLACE_XYZ) model->triangle = arg(what == PLACE_XYI ? 2 : 3);
    }
    return rest();
}

Turn fop_scaled(uint16_t FieldModel::*setting) {
    if (FieldModel* model = this_model()) model->*setting = fld_scaled(number_arg(0));
    return next();
}

Turn fop_move(WalkStyle style) {
    FieldModel* model = this_model();
    if (!model) return next();
    model->stop_distance = 0;
    model->keep_facing = style == WALK_KEEPING_FACING;
    model->target.x = position_arg(0);
    model->target.y = position_arg(1);
    if (style == WALK_ANIMATED) animate_walk(*model);

    if (model->move_state != MOVE_WALK) start_move(*model, MOVE_WALK);
    if (model->move_status == MOVE_FINISHED) {
        model->keep_facing = 0;
        if (style == WALK_ANIMATED) model->anim_state = ANIM_IDLE;
    }
    return await_move(*model);
}

Turn fop_move_to(TargetRule rule) {
    FieldModel* model = this_model();
    const FieldModel* goal = fld_entity_model(rule(0));
    if (!model || !goal) return next();
    model->stop_distance = goal->solid_range;
    model->keep_facing = 0;
    model->target.x = goal->position.x;
    model->target.y = goal->position.y;

    if (model->move_state != MOVE_WALK) start_move(*model, MOVE_WALK);
    if (model->move_status == MOVE_RUNNING) animate_walk(*model);
    if (model->move_status != MOVE_FINISHED) return again();
    model->move_state = MOVE_FREE;
    model->anim_state = ANIM_IDLE;
    return next();
}

Turn fop_jump() {
    FieldModel* model = this_model();
    if (!model) return next();
    if (model->move_state == MOVE_JUMP && model->move_status != MOVE_STARTING) return await_move(*model);
    start_move(*model, MOVE_JUMP);
    model->target.x = position_arg(0);
    model->target.y = position_arg(1);
    model->target_triangle = arg(2);
    model->jump_frames = arg(3);
    return again();
}

Turn fop_ladder() {
    FieldModel* model = this_model();
    if (!model) return next();
    bool climbing = model->move_state == MOVE_CLIMB_UP_DOWN || model->move_state == MOVE_CLIMB_SIDEWAYS;
    if (climbing && model->move_status != MOVE_STARTING) {
        if (model->move_status == MOVE_FINISHED) model->anim_state = ANIM_IDLE;
        return await_move(*model);
    }

    if (int mode = arg(4); mode < 4) {
        model->move_state = mode < 2 ? MOVE_CLIMB_UP_DOWN : MOVE_CLIMB_SIDEWAYS;
        model->stop_distance = mode % 2;
    }
    model->move_status = MOVE_STARTING;
    model->target = {position_arg(0), position_arg(1), position_arg(2)};
    model->target_triangle = arg(3);
    fld_anim_start(*model, arg(5), model->base_speed / divisor_arg(7));
    model->anim_state = ANIM_LOOP;
    model->facing = arg(6);
    return again();
}

Turn fop_offset_move() {
    FieldModel* model = this_model();
    if (!model) return next();
    model->offset_mode = static_cast<FieldCurve>(arg(0));
    model->offset_to = point_arg(1);
    model->offset_frames = arg(4);
    model->offset_step = 0;
    if (model->offset_mode == CURVE_NONE) {
        model->offset = {signed_arg(1), signed_arg(2), signed_arg(3)};
    } else {
        model->offset_from = fld_point16(model->offset);
    }
    return next();
}

Turn fop_offset_wait() {
    FieldModel* model = this_model();
    if (!model) return next();
    if (model->offset_mode != CURVE_NONE && model->offset_mode != CURVE_FINISHED) return again();
    model->offset_mode = CURVE_NONE;
    model->offset_step = model->offset_frames = 0;
    return next();
}

Turn fop_dir_get(TargetRule rule) {
    if (const FieldModel* model = fld_entity_model(rule(0))) store(1, model->facing);
    return next();
}

Turn fop_triangle_get() {
    if (const FieldModel* model = fld_entity_model(arg(0))) store(1, model->triangle);
    return next();
}

Turn fop_pos_get() {
    if (const FieldModel* model = fld_entity_model(arg(0))) store_position(*model, false);
    return next();
}

Turn fop_pos_get_full(TargetRule rule) {
    if (const FieldModel* model = fld_entity_model(rule(0))) store_position(*model, true);
    return next();
}
