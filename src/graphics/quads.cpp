/*
 * Turns rectangles into four corner vertices, hangs them as instances on a batch's drawable, and
 * copies them into that drawable's mesh when they are drawn. The flat, shaded and textured forms
 * differ only in the ScreenRect they build; d3d_sfx_quad_add finishes it, so the null checks and
 * the batch's colour change sit on one path. d3d_sfx_quad_write fills group 0 each time, so a quad
 * has to be drawn before the next one of its batch is written.
 */
#include "graphics/quads.h"

#include <utility>

#include "engine/context.h"
#include "graphics/batch.h"

// The order matches CornerColours: an area at (10, 20) that is 30 wide and 40 high gives (10, 20),
// (10, 60), (40, 20), (40, 60).
std::array<Vertex, 4> gfx_rect_vertices(const ScreenRect& rect) {
    const FloatRect& area = rect.area;
    const float right = area.x + area.width, bottom = area.y + area.height;
    auto corner = [&](int index, float x, float y, float u, float v) {
        return Vertex{x, y, rect.z, rect.rhw, rect.colour.corners[index], COLOUR_BLACK, u, v};
    };
    return {
        corner(0, area.x, area.y, rect.uv.left, rect.uv.top), corner(1, area.x, bottom, rect.uv.left, rect.uv.bottom),
        corner(2, right, area.y, rect.uv.right, rect.uv.top), corner(3, right, bottom, rect.uv.right, rect.uv.bottom)};
}

InstanceBlock* d3d_sfx_quad_alloc(SfxBatch* batch) {
    if (!batch || !batch->has_matrices) return nullptr;
    InstanceBlock& block = gfx_instance_list_add(batch->drawable->instances);
    block.kind = InstanceKind::Quad;
    // Assigning the whole quad also sets palette_row to 0, so a caller that fills only the corners
    // gets the first row.
    block.quad = heap_alloc(batch->pool->quads);
    *block.quad = {.batch = batch, .corners = {}};
    return &block;
}

SfxQuad* d3d_sfx_quad_add(const ScreenRect& rect, SfxBatch* batch) {
    InstanceBlock* block = d3d_sfx_quad_alloc(batch);
    if (!block) return nullptr;
    block->quad->corners = gfx_rect_vertices(rect);
    for (Vertex& corner : block->quad->corners) corner.colour = d3d_sfx_batch_colour(corner.colour, batch);
    block->quad->palette_row = uint8_t(rect.palette_row);
    return block->quad;
}

SfxQuad* d3d_sfx_quad_flat(const FloatRect& area, uint32_t colour, float z, SfxBatch* batch) {
    return d3d_sfx_quad_gouraud(area, colour, z, batch);
}

SfxQuad* d3d_sfx_quad_gouraud(const FloatRect& area, const CornerColours& colours, float z, SfxBatch* batch) {
    return d3d_sfx_quad_add({.area = area, .colour = colours, .z = z}, batch);
}

SfxQuad* d3d_sfx_quad_textured(const FloatRect& area, const FloatRect& texels, uint32_t flags, float z, float rhw,
                               SfxBatch* batch) {
    return d3d_sfx_quad_textured_tinted(area, texels, COLOUR_WHITE, flags, z, rhw, batch);
}

SfxQuad* d3d_sfx_quad_textured_tinted(const FloatRect& area, const FloatRect& texels, uint32_t colour, uint32_t flags,
                                      float z, float rhw, SfxBatch* batch) {
    TexRect uv = d3d_sfx_batch_texels(texels, batch);
    // Swapping the coordinates mirrors the picture and leaves the corners in place. The cast to
    // uint8_t below drops these bits, so flags 0x10003 mean mirrored in u with palette row 3.
    if (flags & QUAD_MIRROR_U) std::swap(uv.left, uv.right);
    if (flags & QUAD_MIRROR_V) std::swap(uv.top, uv.bottom);
    return d3d_sfx_quad_add({area, uv, colour, z, rhw, uint8_t(flags)}, batch);
}

void d3d_sfx_quad_write(bool sorted, const RenderState* state, const SfxQuad& quad) {
    if (!quad.batch) return;
    const SfxBatch& batch = *quad.batch;
    EngineContext& ctx = batch.pool->ctx;
    GroupVertices* view = d3d_mesh_group_lock(0, batch.drawable.get(), ctx);
    if (!view) return;
    if (!sorted) d3d_palette_select(quad.palette_row, state);

    // Only shapes outside 3-D get the half-texel shift: with a reciprocal_width of 1/256, u grows
    // by 1/512.
    const float texel_shift = ctx.sprite_half_texel && !batch.shape.is_3d ? 0.5f : 0.0f;
    for (int i = 0; i < batch.shape.vertices; i++) {
        const Vertex& corner = quad.corners[i];
        Vertex& vertex = view->vertices[i];
        vertex_place({corner.x, corner.y, corner.z, batch.shape.is_3d ? 0 : corner.w}, vertex);
        vertex.colour = corner.colour;
        if (!batch.shape.textured) continue;
        vertex.u = corner.u + texel_shift * batch.reciprocal_width;
        vertex.v = corner.v + texel_shift * batch.reciprocal_height;
    }
    d3d_mesh_group_unlock(0, batch.drawable.get(), ctx);
}
