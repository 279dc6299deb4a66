// Opcodes that give an entity its model, animate it and put effects on it. Without a model they only move on.
#include "field/map_settings.h"
#include "field/people/scene.h"
#include "field/script/animation.h"
#include "field/script/ops/op.h"

namespace {

void start_whole(FieldModel& model) {
    int divisor = divisor_arg(1);
    int factor = fent_model_speed_factor(fld_model_index(model), arg(0));
    fld_anim_start(model, arg(0), model.base_speed / divisor * (factor > 1 && divisor > 1 ? factor : 1));
}

void start_range(FieldModel& model) {
    int divisor = divisor_arg(3);
    fld_anim_start(model, arg(0), model.base_speed / divisor);
    model.anim_frame = arg(1) / divisor * ANIM_FRAME_STEPS;
    model.anim_last = std::min<int>(model.anim_last, arg(2) / divisor);
}

// `playing` says whether the script waits; if it does, the model is left in the state `afterwards`.
Turn play(void (*start)(FieldModel&), AnimState playing, AnimState afterwards) {
    FieldModel* model = this_model();
    if (!model) return next();
    if (model->anim_state == ANIM_AWAITED_DONE) {
        model->anim_state = afterwards;
        return next();
    }
    if (model->anim_state == ANIM_AWAITED || model->anim_state >= ANIM_THEN_IDLE) return again();
    start(*model);
    model->anim_state = playing;
    return next_when(playing != ANIM_AWAITED);
}

// Whoever stops blinking may have shut eyes just then, and opens them. Eyes that a script has set stay as they are.
void set_blink_mode(FieldModel& model, int mode) {
    if (mode == 1 && model.blink_mode != 1) fld_eye_textures_set(fld_model_index(model), EYE_OPEN, EYE_OPEN);
    model.blink_mode = mode;
}

void set_eyes(FieldModel& model) {
    auto operand = [&](int index) { return fld_script_byte(model.fx_data + index); };
    auto is_eye_state = [](int state) { return state == EYE_OPEN || state == EYE_CLOSED; };
    if (operand(0) == EYE_OPEN && operand(1) == EYE_OPEN && operand(2) == 0) {
        model.blink_mode = model.blink_timer = 0;
        return;
    }
    set_blink_mode(model, 1);
    if (is_eye_state(operand(0)) && is_eye_state(operand(1))) {
        fld_eye_textures_set(fld_model_index(model), operand(0), operand(1));
    }
}

}  // namespace

Turn fop_model_assign() {
    // The scripts' header may count fewer than the map's list has.
    if (fld.next_model >= std::max<int>(fld.model_count, fent_model_count())) return next();
    this_entity().model = fld.next_model++;
    fld.model_count = std::max(fld.model_count, fld.next_model);
    FieldModel& model = *this_model();
    model.model_no = arg(0);
    model.visible = 1;
    model.entity = fld.current_entity;
    return next();
}

Turn fop_model_switch(uint8_t FieldModel::*setting) {
    if (FieldModel* model = this_model()) model->*setting = arg(0);
    return next();
}

Turn fop_blink() {
    if (FieldModel* model = this_model()) set_blink_mode(*model, arg(0));
    return next();
}

Turn fop_anim_speed() {
    if (FieldModel* model = this_model()) model->anim_speed = model->base_speed = arg(0);
    return next();
}

Turn fop_anim_default() {
    if (FieldModel* model = this_model()) {
        model->idle_anim = arg(0);
        model->idle_speed = model->base_speed / divisor_arg(1);
        if (model->anim_state == ANIM_HOLD) model->anim_state = ANIM_IDLE;
    }
    return rest();
}

Turn fop_anim_play(AnimState playing) {
    return play(start_whole, playing, fld_map_settings.animation_hold ? ANIM_HOLD : ANIM_IDLE);
}
Turn fop_anim_play_hold(AnimState playing) { return play(start_whole, playing, ANIM_HOLD); }
Turn fop_anim_range(AnimState playing) { return play(start_range, playing, ANIM_IDLE); }
Turn fop_anim_range_hold(AnimState playing) { return play(start_range, playing, ANIM_HOLD); }

Turn fop_anim_wait() {
    FieldModel* model = this_model();
    if (!model) return next();
    if (model->anim_state == ANIM_AWAITED_DONE) model->anim_state = ANIM_IDLE;
    return next_when(model->anim_state != ANIM_AWAITED && model->anim_state < ANIM_THEN_IDLE);
}

Turn fop_anim_stop() {
    if (FieldModel* model = this_model()) {
        model->anim_last = model->anim_frame / ANIM_FRAME_STEPS;
        model->anim_state = ANIM_HOLD;
    }
    return next();
}

Turn fop_player_anims() {
    if (uint8_t* animation = element(fld.player_anims, arg(2))) *animation = arg(0);
    return next();
}

// The instruction says how long it is; the effect's own operands follow its mode.
Turn fop_model_fx() {
    constexpr int MODE_EYES = 0, LEAST_LENGTH = 3;
    if (FieldModel* model = this_model()) {
        model->fx_state = FX_RUNNING;
        model->fx_step = 0;
        model->fx_data = arg_place(1) + 1;
        if (fent_model_effect_set(fld_model_index(*model), arg(1)) && arg(1) == MODE_EYES) set_eyes(*model);
    }
    this_entity().pc += std::max(arg(0), LEAST_LENGTH);
    return Turn::GoesOn;
}

Turn fop_model_fx_wait() {
    FieldModel* model = this_model();
    if (model && model->fx_state == FX_RUNNING) return again();
    if (model) model->fx_state = FX_NONE;
    return next();
}
