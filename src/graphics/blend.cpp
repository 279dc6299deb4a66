/*
 * Fetches the current driver's record for a blend mode and copies a record's fields into a render
 * state, leaving its other fields alone.
 */
#include "graphics/blend.h"

#include "graphics/draw.h"

const BlendRecord* gfx_get_blend_record(BlendMode mode, EngineContext& ctx) {
    return gfx_driver_ops(ctx).get_blend_mode(mode, ctx);
}

void gfx_blend_record_apply(const BlendRecord& record, RenderState& state) {
    state.blend_alpha = record.alpha;
    state.source_factor = record.source;
    state.destination_factor = record.destination;
    state.depth_sort = record.depth_sorted;
    state.blend_word = record.blend_word;
}
