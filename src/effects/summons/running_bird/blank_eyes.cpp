/*
 * Swaps the textures of two groups of a model with two empty pointers in the first frame, and
 * swaps them back in the last. The task itself holds the originals in between.
 */
#include "effects/summons/running_bird/blank_eyes.h"

#include "arena/files/model.h"
#include "arena/placement.h"
#include "effects/kit/timeline.h"
#include "graphics/drawable.h"

namespace {

constexpr int FIRST_EYE_GROUP = 2, EYES = 2;

using EyeTextures = std::array<std::shared_ptr<TextureObject>, EYES>;

// The groups are looked for anew each time, so nothing points into a model that may have gone.
void swap_eye_textures(EyeTextures& textures) {
    const B3dModel* model = btl_actor_slot_model(SPECIAL_ROW);
    // Counts textured groups from -2, so the third and fourth get 0 and 1. Both passes must meet
    // the groups in the same order.
    int eye = -FIRST_EYE_GROUP;
    anm_model_for_each_drawable(
        [&](Drawable& part) {
            for (size_t group = 0; part.model && group < part.model->groups.size(); group++) {
                RenderState* state = part.own_state(int(group));
                if (!state || !part.model->groups[group].textured) continue;
                if (eye >= 0 && eye < EYES) state->texture.swap(textures[eye]);
                eye++;
            }
        },
        model ? model->skeleton.get() : nullptr);
}

}  // namespace

void eff_blank_eyes(int runs) {
    eff_timeline(runs, [runs, textures = EyeTextures{}](Frame frame) mutable {
        if (frame.at(0, runs - 1)) swap_eye_textures(textures);
    });
}
