// The render flags of whatever has been loaded already (RENDER_* in graphics/load_options.h). Null is ignored.
// `clear` takes away all flags but the `kept` ones: pass ~RENDER_BLIT to clear that flag alone.
#pragma once

#include "graphics/batch.h"
#include "model/skeleton.h"

void gfx_drawable_set_flags(uint32_t bits, Drawable* drawable);
void gfx_drawable_clear_flags(uint32_t kept, Drawable* drawable);
void gfx_batch_set_flags(uint32_t bits, SfxBatch* batch);
void gfx_batch_clear_flags(uint32_t kept, SfxBatch* batch);
void gfx_rsd_set_flags(uint32_t bits, RsdModel* model);
void gfx_rsd_clear_flags(uint32_t kept, RsdModel* model);
void gfx_rsd_list_set_flags(uint32_t bits, RsdList& list);
void gfx_rsd_list_clear_flags(uint32_t kept, RsdList& list);
void gfx_skeleton_set_flags(uint32_t bits, Skeleton* skeleton);
void gfx_skeleton_clear_flags(uint32_t kept, Skeleton* skeleton);
