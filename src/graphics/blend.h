// How a driver realises one of the blend modes.
#pragma once

#include "graphics/render_state.h"

struct EngineContext;

struct BlendRecord {
    uint32_t blend_word = 1;
    bool depth_sorted = false;  // the result depends on the order of drawing
    int32_t alpha = 0;
    BlendFactor source{};
    BlendFactor destination{};
};

// Null when the driver can't do that mode.
const BlendRecord* gfx_get_blend_record(BlendMode mode, EngineContext& ctx);
void gfx_blend_record_apply(const BlendRecord& record, RenderState& state);
