// Drawing the chunks of batches and the items of the depth-sorted list.

#include "graphics/d3d/device.h"
#include "graphics/d3d/draw_calls.h"
#include "graphics/d3d/driver.h"
#include "graphics/draw.h"

namespace {

// Only the first state of a drawable counts for batches. The result is null if it uses no states
// or has none, and is passed on like that.
RenderState* state_to_apply(Drawable& drawable) {
    return drawable.use_states && !drawable.states.empty() ? &drawable.states.front() : nullptr;
}

void d3d_sfx_setup_plain(Drawable& drawable, SfxChunk&, EngineContext& ctx) {
    gfx_apply_state_block_dp(state_to_apply(drawable), ctx);
}

// The chunk isn't needed, but the parameter stays so that the function fits `PrimitiveOp`.
void d3d_sfx_setup_textured(Drawable& drawable, SfxChunk&, EngineContext& ctx) {
    gfx_apply_state_block_checked(state_to_apply(drawable), ctx);
}

void d3d_sfx_setup_textured_palette(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    d3d_sfx_setup_textured(drawable, chunk, ctx);
    // A row of -1 selects nothing and leaves the palette as the state setup left it.
    if (chunk.batch->palette_row != -1) d3d_palette_select(chunk.batch->palette_row, state_to_apply(drawable));
}

// The setup is a template argument, so each combination is a plain function whose address can go
// into `DriverOps`. The matrix belongs to the batch, and is loaded only if the drawable uses
// states.
template <PrimitiveOp setup>
void with_world_matrix(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    setup(drawable, chunk, ctx);
    if (drawable.use_states) d3d_load_transform(D3DTRANSFORMSTATE_WORLD, chunk.batch->world(), ctx);
}

// A palette row holds for a whole draw call, so the chunk is cut into runs that share one. With 5
// primitives in runs of 2 and 3, `first` goes 0, 2, 5. A run must hold at least one primitive, or
// the loop would not end.
void draw_palette_runs(VertexType type, Drawable& drawable, const SfxChunk& chunk, EngineContext& ctx) {
    for (int first = 0; first < chunk.primitive_count;) {
        PaletteRun run = d3d_sfx_chunk_run(first, chunk);
        d3d_palette_select(run.row, state_to_apply(drawable));
        d3d_draw_indexed(D3DPT_TRIANGLELIST, type, run.vertices, run.indices, drawable.clip, ctx);
        first += run.count;
    }
}

// The half-texel step works on the chunk itself, so it has to come before its vertices are handed
// to the device.
void d3d_sfx_draw_2d(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    d3d_sfx_chunk_half_texel(chunk, ctx);
    d3d_draw_indexed(D3DPT_TRIANGLELIST, VertexType::Screen, chunk.vertices, chunk.indices, drawable.clip, ctx);
}

void d3d_sfx_draw_2d_palettes(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    // Without states there is no texture to select rows on, so nothing is drawn. `d3d_sfx_draw_2d`
    // has no such condition and draws with the device's current states.
    if (!drawable.use_states) return;
    d3d_sfx_chunk_half_texel(chunk, ctx);
    draw_palette_runs(VertexType::Screen, drawable, chunk, ctx);
}

void d3d_sfx_draw_3d(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    d3d_draw_indexed(D3DPT_TRIANGLELIST, VertexType::Lit, chunk.vertices, chunk.indices, drawable.clip, ctx);
}

void d3d_sfx_draw_3d_palettes(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    if (drawable.use_states) draw_palette_runs(VertexType::Lit, drawable, chunk, ctx);
}

void d3d_sfx_draw_lines(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    d3d_draw_indexed(D3DPT_LINELIST, VertexType::Screen, chunk.vertices, chunk.indices, drawable.clip, ctx);
}

// A null state changes nothing, not even `last_state`, so the next item is still compared with the
// last state that was really applied.
void prepare_item_state(RenderState* state, int palette_row, EngineContext& ctx) {
    if (!state) return;
    if (state->texture && state->texture->surface) {
        // Restoring comes first, since a lost surface is loaded anew and the row has to be
        // selected on the one that results.
        d3d_restore_state_texture(*state, ctx);
        d3d_palette_select(palette_row, state);
    }
    // Neighbours in the sorted list often share a state, and it is applied only when it differs
    // from the one before. Items with states A, A, B, A apply A, B and A. The comparison is by
    // address, not by content.
    if (std::exchange(ctx.gfx->depth_sort->last_state, state) != state) gfx_apply_state_block(state, ctx);
}

void d3d_item_draw_group(DepthSortItem& item, EngineContext& ctx) {
    if (mat_set_get(MatrixType::World, item.matrices)) {
        // A second matrix takes the place of the item's own world matrix.
        d3d_load_transform(D3DTRANSFORMSTATE_WORLD, item.second_matrix ? *item.second_matrix : item.world, ctx);
    }
    const DpGroup& geometry = *item.geometry;
    d3d_draw_indexed(D3DPT_TRIANGLELIST, geometry.vertex_type, geometry.vertices, geometry.indices, item.drawable->clip,
                     ctx);
}

// Except for whole groups, the items hold vertices already in screen space, which are drawn with
// clipping forced on. A group is still in its own space, so it needs the world matrix and follows
// its drawable's clip flag.
void gfx_depth_sort_draw_item(DepthSortItem& item) {
    constexpr uint16_t ONE_TRIANGLE[] = {0, 1, 2};
    EngineContext& ctx = *eng_context_get();
    auto draw_on_screen = [&](std::span<const Vertex> vertices, std::span<const uint16_t> indices, bool clip) {
        d3d_draw_indexed(D3DPT_TRIANGLELIST, VertexType::Screen, vertices, indices, clip, ctx);
    };

    // The state of a batch goes before the item's own, which is used only if there is no batch.
    prepare_item_state(item.batch ? &item.batch->state : item.state, item.palette_row, ctx);
    switch (item.kind) {
    case DepthSortKind::QuadTriangle:
    case DepthSortKind::Quad: return draw_on_screen(item.vertices, item.geometry->indices, true);
    case DepthSortKind::BatchTriangle:
    case DepthSortKind::BatchQuad: return draw_on_screen(item.primitive, item.indices, true);
    case DepthSortKind::Group: return d3d_item_draw_group(item, ctx);
    case DepthSortKind::GroupTriangle: return draw_on_screen(item.vertices, ONE_TRIANGLE, true);
    }
}

}  // namespace

void d3d_sprite_ops_fill(DriverOps& ops) {
    ops.draw_deferred = gfx_depth_sort_draw_item;

    ops.prim_setup_flat_2d = ops.prim_setup_gouraud_2d = d3d_sfx_setup_plain;
    // Multipalette batches share the textured setup, so no palette row is selected for them at
    // this point.
    ops.prim_setup_textured_2d = ops.prim_setup_multipalette_2d = d3d_sfx_setup_textured;
    ops.prim_setup_palette_2d = d3d_sfx_setup_textured_palette;
    ops.prim_draw_flat_2d = ops.prim_draw_gouraud_2d = ops.prim_draw_textured_2d = d3d_sfx_draw_2d;
    ops.prim_draw_palette_2d = d3d_sfx_draw_2d_palettes;

    // The 3D setups are the 2D ones plus the batch's world matrix. The lines below are in screen
    // space and need none.
    ops.prim_setup_flat_3d = ops.prim_setup_gouraud_3d = with_world_matrix<d3d_sfx_setup_plain>;
    ops.prim_setup_textured_3d = ops.prim_setup_multipalette_3d = with_world_matrix<d3d_sfx_setup_textured>;
    ops.prim_setup_palette_3d = with_world_matrix<d3d_sfx_setup_textured_palette>;
    ops.prim_draw_flat_3d = ops.prim_draw_gouraud_3d = ops.prim_draw_textured_3d = d3d_sfx_draw_3d;
    ops.prim_draw_palette_3d = d3d_sfx_draw_3d_palettes;

    ops.prim_setup_line_flat = ops.prim_setup_line_gouraud = d3d_sfx_setup_plain;
    ops.prim_draw_line_flat = ops.prim_draw_line_gouraud = d3d_sfx_draw_lines;
}
