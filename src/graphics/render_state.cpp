/*
 * Gives render states their blend mode and switches the palette row of a texture.
 * plyp_set_blend_mode changes only the RenderState it is given, while d3d_palette_select acts at
 * once on the texture and the current context.
 */
#include "graphics/render_state.h"

#include "engine/context.h"
#include "engine/log.h"
#include "graphics/blend.h"
#include "graphics/draw.h"
#include "graphics/texture.h"

namespace {

struct BlendValues {
    int alpha;
    BlendFactor source, destination;
};

// Indexed by the number of the BlendMode, so the rows must keep the order of the enum. The last
// row also serves modes that do not blend.
constexpr BlendValues BLEND_VALUES[BLEND_MODE_COUNT] = {
    {128, BlendFactor::SourceAlpha, BlendFactor::InverseSourceAlpha},
    {128, BlendFactor::SourceAlpha, BlendFactor::One},
    {255, BlendFactor::InverseSourceColour, BlendFactor::One},
    {64, BlendFactor::SourceAlpha, BlendFactor::One},
    {255, BlendFactor::One, BlendFactor::Zero},
};

}  // namespace

void plyp_set_blend_mode(bool apply_presets, BlendMode mode, RenderState& state) {
    // Keep is resolved first, so that it is not itself stored as the state's mode.
    if (mode == BlendMode::Keep) mode = state.blend_mode;
    state.blend_mode = mode;

    bool blends = mode >= BlendMode::Half && mode < BlendMode::None;
    state.set(STATE_BLEND, blends);
    // set() has just raised this bit, so it can be cleared only afterwards.
    if (!blends) state.change_mask &= ~state_bits(STATE_BLEND);
    const BlendValues& values = BLEND_VALUES[int(blends ? mode : BlendMode::None)];
    state.blend_alpha = values.alpha;
    state.source_factor = values.source;
    state.destination_factor = values.destination;

    if (!apply_presets || mode == BlendMode::None) return;
    // The table values are already in place, so a preset can override them, and without one they
    // stay.
    if (const BlendRecord* record = gfx_get_blend_record(mode, *eng_context_get()))
        gfx_blend_record_apply(*record, state);
    else
        d3d_log_line("BLEND MODE NOT FOUND \n");
}

void d3d_palette_select(int row, const RenderState* state) {
    if (!state || !state->texture) return;
    EngineContext& ctx = *eng_context_get();
    TextureObject& texture = *state->texture;
    TextureSet& set = *texture.texture_set;

    if (row != texture.palette_index) {
        int row_count = texture.palette ? texture.palette->palette_count : set.palette_count;
        // A row outside the palette falls back to 0: with 16 rows, both 16 and -1 select row 0.
        if (row < 0 || row >= row_count) row = 0;
        texture.palette_index = row;
        if (texture.palette) {
            if (ctx.texture_cache_enabled) set.palette_index = row;
            gfx_select_palette_row(row, &texture);
        } else {
            gfx_driver_ops(ctx).set_palette(0, 0, 0, nullptr, &texture);
        }
    }
    // Runs even when the row was already current, because the switch belongs to the context and
    // another texture may have changed it.
    if (texture.palette && texture.palette_index >= 0)
        gfx_set_render_state(STATE_COLOUR_KEY, d3d_texture_keyed(texture), ctx);
}
