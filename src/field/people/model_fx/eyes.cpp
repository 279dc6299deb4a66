// A person's eyes are the first two textured groups of the head. Closing one draws its group with another texture.
#include "field/people/model_fx/player.h"
#include "field/people/scene.h"

namespace {

constexpr int FIRST_CLOSED_EYE = 1, SECOND_CLOSED_EYE = 3;  // of the face textures

Drawable* head_of(const FieldModelRender& model) {
    for (const Bone& bone : model.player->skeleton->bones) {
        if (!names_equal(bone.name, "head")) continue;
        return bone.models.empty() || !bone.models[0] ? nullptr : bone.models[0]->drawable.get();
    }
    return nullptr;
}

// The group is in its own state. False when it can't be as asked.
bool set_eye(int group, int state, std::optional<RenderState>& closed, Drawable& head) {
    if (group >= head.group_count) return false;
    if (state == EYE_OPEN) return true;
    head.use_group_slots = state == EYE_CLOSED;
    if (state != EYE_CLOSED || !closed) return false;
    gfx_drawable_set_group_slot(group, &*closed, head);
    return true;
}

}  // namespace

bool fld_eye_textures_set(int slot, int first_eye, int second_eye) {
    FieldModelRender* model = fent_posable_model(slot);
    Drawable* head = model ? head_of(*model) : nullptr;
    if (!head) return false;
    fent_effects[slot].eyes = {first_eye, second_eye};

    gfx_drawable_group_slots_reset(*head);
    auto textured =
        std::ranges::find_if(head->states, [](const RenderState& state) { return state.texture != nullptr; });
    if (textured == head->states.end()) return false;
    int group = int(textured - head->states.begin());
    return set_eye(group, first_eye, model->face_textures[FIRST_CLOSED_EYE], *head) &&
           set_eye(group + 1, second_eye, model->face_textures[SECOND_CLOSED_EYE], *head);
}
