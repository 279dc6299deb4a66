/*
 * Changes render flags on single drawables and walks larger objects down to them, from skeleton to
 * bones, model lists, models and drawables. The two drawable functions do the actual change. Null
 * is tested on the way, so empty list entries and models without a drawable are passed over.
 */
#include "model/render_flags.h"

void gfx_drawable_set_flags(uint32_t bits, Drawable* drawable) {
    if (drawable) drawable->render_flags |= bits;
}

// The mask is ANDed in: flags 0x7 with `kept` ~0x2 leave 0x5, while passing 0x2 itself would leave
// 0x2.
void gfx_drawable_clear_flags(uint32_t kept, Drawable* drawable) {
    if (drawable) drawable->render_flags &= kept;
}

void gfx_batch_set_flags(uint32_t bits, SfxBatch* batch) {
    if (batch) gfx_drawable_set_flags(bits, batch->drawable.get());
}

void gfx_batch_clear_flags(uint32_t kept, SfxBatch* batch) {
    if (batch) gfx_drawable_clear_flags(kept, batch->drawable.get());
}

void gfx_rsd_set_flags(uint32_t bits, RsdModel* model) {
    if (model) gfx_drawable_set_flags(bits, model->drawable.get());
}

void gfx_rsd_clear_flags(uint32_t kept, RsdModel* model) {
    if (model) gfx_drawable_clear_flags(kept, model->drawable.get());
}

void gfx_rsd_list_set_flags(uint32_t bits, RsdList& list) {
    for (const auto& model : list) gfx_rsd_set_flags(bits, model.get());
}

void gfx_rsd_list_clear_flags(uint32_t kept, RsdList& list) {
    for (const auto& model : list) gfx_rsd_clear_flags(kept, model.get());
}

void gfx_skeleton_set_flags(uint32_t bits, Skeleton* skeleton) {
    if (!skeleton) return;
    for (Bone& bone : skeleton->bones) gfx_rsd_list_set_flags(bits, bone.models);
}

void gfx_skeleton_clear_flags(uint32_t kept, Skeleton* skeleton) {
    if (!skeleton) return;
    for (Bone& bone : skeleton->bones) gfx_rsd_list_clear_flags(kept, bone.models);
}
