// Opcodes that turn a model.
#include "field/script/ops/turns.h"

#include "field/script/ops/op.h"
#include "field/walking/geometry.h"

namespace {

Turn face(FieldModel& model, int direction) {
    model.facing = direction;
    model.turn_kind = CURVE_NONE;
    model.turn_step = 0;
    return rest();
}

Turn turn(FieldModel& model, int direction, int way, int frames, int curve, bool same_goal = true) {
    if (fld_turn_done(model)) return next();
    bool under_way = model.turn_step != 0 && model.turn_kind == curve && model.turn_frames == frames && same_goal;
    if (!under_way) fld_turn_start(model, direction, way, frames, curve);
    return again();
}

}  // namespace

void fld_turn_start(FieldModel& model, int direction, int way, int frames, int curve) {
    int change = direction - model.facing;
    if ((way == TURN_RISING && change < 0) || (way == TURN_SHORTEST && change < -128)) direction += 256;
    if ((way == TURN_FALLING && change > 0) || (way == TURN_SHORTEST && change > 128)) direction -= 256;
    model.turn_from = model.facing;
    model.turn_to = direction;
    model.turn_kind = static_cast<FieldCurve>(curve);
    model.turn_frames = frames;
    model.turn_step = 0;
}

bool fld_turn_done(FieldModel& model) {
    if (model.turn_kind != CURVE_FINISHED) return false;
    model.turn_kind = CURVE_NONE;
    model.turn_step = model.turn_frames = 0;
    return true;
}

uint8_t fld_direction_between(const FieldModel& from, const FieldModel& to) {
    Point32 here = fld_whole_units(from.position), there = fld_whole_units(to.position);
    if (here.x == there.x && here.y == there.y) here.x++;
    return fent_direction_to(here, there).direction;
}

Turn fop_dir_set() { return this_model() ? face(*this_model(), arg(0)) : next(); }

Turn fop_face(TargetRule rule) {
    FieldModel *model = this_model(), *goal = fld_entity_model(rule(0));
    return model && goal ? face(*model, fld_direction_between(*model, *goal)) : next();
}

Turn fop_turn() { return this_model() ? turn(*this_model(), arg(0), arg(1), arg(2), arg(3)) : next(); }

Turn fop_turn_gen() {
    FieldModel* model = this_model();
    if (!model) return next();
    return turn(*model, signed_arg(0), TURN_AS_GIVEN, arg(1), arg(2), model->turn_to == signed_arg(0));
}

Turn fop_turn_to(TargetRule rule) {
    FieldModel *model = this_model(), *goal = fld_entity_model(rule(0));
    return model && goal ? turn(*model, fld_direction_between(*model, *goal), arg(2), arg(1), CURVE_SMOOTH) : next();
}

Turn fop_turn_wait() {
    FieldModel* model = this_model();
    return next_when(!model || model->turn_kind == CURVE_NONE || fld_turn_done(*model));
}
