#include "field/script/animation.h"

#include "field/people/scene.h"

namespace {

bool at_last_frame(const FieldModel& model) { return model.anim_frame / ANIM_FRAME_STEPS >= model.anim_last; }

void pin_to_last_frame(FieldModel& model) { model.anim_frame = model.anim_last * ANIM_FRAME_STEPS; }

void step(FieldModel& model) {
    switch (model.anim_state) {
    case ANIM_IDLE:
        if (model.anim != model.idle_anim) fld_anim_start(model, model.idle_anim, model.idle_speed);
        fld_anim_take_last_frame(model);
        [[fallthrough]];
    case ANIM_LOOP:
        if (at_last_frame(model)) model.anim_frame = 0;
        break;
    case ANIM_AWAITED:
        if (!at_last_frame(model)) break;
        model.anim_state = ANIM_AWAITED_DONE;
        [[fallthrough]];
    case ANIM_HOLD:
    case ANIM_AWAITED_DONE: pin_to_last_frame(model); break;
    case ANIM_THEN_IDLE:
        if (at_last_frame(model)) model.anim_state = ANIM_IDLE;
        break;
    case ANIM_THEN_HOLD:
        if (at_last_frame(model)) model.anim_state = ANIM_HOLD;
        break;
    }
}

}  // namespace

void fld_anim_take_last_frame(FieldModel& model) {
    if (int frames = fent_model_frame_count(fld_model_index(model))) model.anim_last = frames - 1;
}

void fld_anim_start(FieldModel& model, int animation, int speed) {
    model.anim = animation;
    model.anim_speed = speed;
    model.anim_frame = 0;
    fent_model_anim_set(fld_model_index(model), animation);
    fld_anim_take_last_frame(model);
}

void fld_anim_walk(FieldModel& model, bool run) {
    int wanted = run ? ANIMATION_RUN : ANIMATION_WALK;
    if (model.anim != wanted) fld_anim_start(model, wanted, ANIM_FRAME_STEPS);
    model.anim_state = ANIM_LOOP;
}

void fld_model_anim_step() {
    for (int entity = 0; entity < fld.entity_count; entity++) {
        FieldModel* model = fld_entity_model(entity);
        // While the buttons move the player, they also choose the animation.
        if (model && (model != &fld_player() || fld.control_lock)) step(*model);
    }
}
