// The render flags of whatever has been loaded already (RENDER_* in graphics/load_options.h). Null is ignored.
// `clear` keeps the bits of its mask: pass ~RENDER_BLIT to take that flag away.
#pragma once

#include "graphics/batch.h"
#include "model/skeleton.h"

void gfx_drawable_set_flags(uint32_t bits, Drawable* drawable);
void gfx_drawable_clear_flags(uint32_t mask, Drawable* drawable);
void gfx_batch_set_flags(uint32_t bits, SfxBatch* batch);
void gfx_batch_clear_flags(uint32_t mask, SfxBatch* batch);
void gfx_rsd_set_flags(uint32_t bits, RsdModel* model);
void gfx_rsd_clear_flags(uint32_t mask, RsdModel* model);
void gfx_rsd_list_set_flags(uint32_t bits, RsdList& list);
void gfx_rsd_list_clear_flags(uint32_t mask, RsdList& list);
void gfx_skeleton_set_flags(uint32_t bits, Skeleton* skeleton);
void gfx_skeleton_clear_flags(uint32_t mask, Skeleton* skeleton);
