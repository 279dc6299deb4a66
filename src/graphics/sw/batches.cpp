// The set-up and draw operations of batches.

#include "graphics/draw.h"
#include "graphics/sw/pipeline.h"

namespace {

// Values for the TRANSFORM parameter, which goes on to sw_draw_triangles: false for vertices
// already on the screen, true for those that still need the matrices.
constexpr bool SCREEN = false, TRANSFORMED = true;

// May be null; draw_palette_runs and draw_palette_2d check for it.
RenderState* state_of(Drawable& drawable) { return drawable.own_state(0); }

void setup_2d(Drawable& drawable, SfxChunk&, EngineContext& ctx) {
    gfx_apply_state_block(state_of(drawable), ctx);
    sw_prim_setup(drawable, ctx);
}

// The world matrix is set for each chunk, because the driver holds just one and the next batch may
// have another.
void setup_3d(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    sw_world_matrix_set(chunk.batch->world(), ctx);
    setup_2d(drawable, chunk, ctx);
}

template <bool TRANSFORM>
void draw_chunk(Drawable&, SfxChunk& chunk, EngineContext& ctx) {
    sw_draw_triangles(TRANSFORM, chunk.vertices, chunk.indices, ctx);
}

// The span tables are shared by whatever is drawn next, so the quarter tables are put in for this
// chunk alone and the usual ones restored. Only pointers change hands.
void draw_textured_2d(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    SwDriver& sw = sw_driver(ctx);
    const BlendTables usual = sw.span.tables;
    if (drawable.render_flags & RENDER_QUARTER_BLEND)
        sw.span.tables = {sw.quarter_table.data(), sw.three_quarter_table.data()};
    draw_chunk<SCREEN>(drawable, chunk, ctx);
    sw.span.tables = usual;
}

// The set-up has to run again after the selection, or the spans would go on with the row chosen
// earlier.
void select_row(int row, Drawable& drawable, EngineContext& ctx) {
    d3d_palette_select(row, state_of(drawable));
    sw_prim_setup(drawable, ctx);
}

template <bool TRANSFORM>
void draw_palette_runs(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    if (!state_of(drawable)) return;
    // sw_rasterize reads its vertices in fours, as upright quads on the screen, so other shapes
    // and 3D batches go straight to triangles.
    const bool may_blit = !TRANSFORM && chunk.batch->shape.vertices == 4;
    // Each pass draws one run that shares a palette row. The loop ends only because a run holds at
    // least one primitive.
    for (int first = 0; first < chunk.primitive_count;) {
        PaletteRun run = d3d_sfx_chunk_run(first, chunk);
        select_row(run.row, drawable, ctx);
        // A refused blit has drawn nothing yet, so the triangles don't paint over half of it.
        if (!may_blit || !sw_rasterize(drawable.render_flags, run.vertices, ctx))
            sw_draw_triangles(TRANSFORM, run.vertices, run.indices, ctx);
        first += run.count;
    }
}

// Spans don't multiply texels by a colour, so the palette row is multiplied for each primitive instead.
void draw_tinted(TextureObject& texture, Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    Palette& palette = *texture.palette;
    const BatchShape& shape = chunk.batch->shape;
    for (int i = 0; i < chunk.primitive_count; i++) {
        // With 4 vertices to a primitive, number 3 takes vertices 12 to 15. The first primitive's
        // indices serve them all, as they count from the start of this span.
        std::span<const Vertex> vertices = chunk.vertices.subspan(i * shape.vertices, shape.vertices);
        // A row beyond the palette falls back to row 0.
        const int row = chunk.palette_rows[i] < palette.palette_count ? chunk.palette_rows[i] : 0;
        const int first = row * palette.entries_per_palette;
        // The first vertex's colour tints the whole primitive. Colouring, copying to the texture,
        // selecting and drawing must keep this order and finish before the next primitive, which
        // may tint the same row again.
        d3d_palette_row_modulate(gfx_colour_from_bytes(vertices[0].colour), row, palette);
        d3d_texture_palette_write(first, palette.entries_per_palette, palette.colours, first, &texture);
        select_row(row, drawable, ctx);
        sw_draw_triangles(SCREEN, vertices, chunk.indices.first(shape.indices), ctx);
    }
}

void draw_palette_2d(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    const RenderState* state = state_of(drawable);
    // Without a texture and its palette there is nothing to tint, and the runs take over.
    if (drawable.render_flags & RENDER_TINT_PALETTE && state && state->texture && state->texture->palette)
        draw_tinted(*state->texture, drawable, chunk, ctx);
    else
        draw_palette_runs<SCREEN>(drawable, chunk, ctx);
}

void draw_lines(Drawable&, SfxChunk& chunk, EngineContext& ctx) { sw_draw_lines(chunk.vertices, chunk.indices, ctx); }

}  // namespace

// Quarter blending, blits and palette tints are wired to 2D batches only.
void sw_batch_ops_fill(DriverOps& ops) {
    ops.prim_setup_flat_2d = ops.prim_setup_gouraud_2d = ops.prim_setup_textured_2d = setup_2d;
    ops.prim_setup_palette_2d = ops.prim_setup_multipalette_2d = setup_2d;
    ops.prim_draw_flat_2d = ops.prim_draw_gouraud_2d = draw_chunk<SCREEN>;
    ops.prim_draw_textured_2d = draw_textured_2d;
    ops.prim_draw_palette_2d = draw_palette_2d;

    ops.prim_setup_flat_3d = ops.prim_setup_gouraud_3d = ops.prim_setup_textured_3d = setup_3d;
    ops.prim_setup_palette_3d = ops.prim_setup_multipalette_3d = setup_3d;
    ops.prim_draw_flat_3d = ops.prim_draw_gouraud_3d = ops.prim_draw_textured_3d = draw_chunk<TRANSFORMED>;
    ops.prim_draw_palette_3d = draw_palette_runs<TRANSFORMED>;

    ops.prim_setup_line_flat = ops.prim_setup_line_gouraud = setup_2d;
    ops.prim_draw_line_flat = ops.prim_draw_line_gouraud = draw_lines;
}
