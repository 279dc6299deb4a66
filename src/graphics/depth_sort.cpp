/*
 * Queues drawing by depth and replays it through the driver. The producers turn a group, its
 * triangles, or the primitives of a batch into items with one depth each; gfx_depth_sort_insert
 * copies an item into the pool and files a pointer to the copy in the bucket table;
 * gfx_depth_sort_draw visits the table and hands each item to draw_deferred. Drawing does not
 * empty the list, so it must be cleared before the next frame is queued.
 */
#include "graphics/depth_sort.h"

#include <cmath>

#include "graphics/draw.h"
#include "graphics/state.h"

namespace {

constexpr float THIRD = 0.33333334f;

// Above 0 for a triangle that runs clockwise on the screen.
double winding(std::span<const Vertex> v) {
    // The cross product of two edges, twice the area of the triangle. With y pointing down, (0,0),
    // (1,0), (1,1) gives 0 * 0 - 1 * -1 = 1. Corners on one line give 0. Of four corners only the
    // first three count.
    return (double{v[2].x} - v[1].x) * (double{v[0].y} - v[1].y) -
           (double{v[2].y} - v[1].y) * (double{v[0].x} - v[1].x);
}

float mean_depth(std::span<const Vertex> vertices) {
    float sum = 0;
    for (const Vertex& vertex : vertices) sum += vertex.z;
    // Any count other than three is taken as four, so the span must hold three or four vertices.
    return sum * (vertices.size() == 3 ? THIRD : 0.25f);
}

DepthSortItem item_of(DepthSortKind kind, RenderState& state, DpGroup* geometry) {
    DepthSortItem item;
    item.kind = kind;
    item.state = &state;
    item.geometry = geometry;
    return item;
}

void add_triangles(const MATRIX& world, DpGroup& geometry, Drawable& drawable, RenderState& state,
                   const PolygonGroup& range, DepthSortList& list) {
    const MATRIX to_screen = mat_model_to_screen(world);
    // The records are cut to the range, so the group's indices count from its first vertex, not
    // from that of the model. Projecting them all first means a corner shared by several triangles
    // is transformed once.
    std::span<ProjectedVertex> records =
        std::span(drawable.sort_records).subspan(range.first_vertex, range.vertex_count);
    for (size_t i = 0; i < records.size(); i++)
        mat_homogeneous_divide(mat_transform_row4(to_screen, drawable.model->positions[range.first_vertex + i]),
                               records[i]);

    DepthSortItem item = item_of(DepthSortKind::GroupTriangle, state, &geometry);
    // A view into the item itself: filling the corners fills the item. One item can serve all
    // triangles because inserting copies it.
    std::span<Vertex> corners = std::span(item.vertices).first(3);
    for (size_t first = 0; first + 3 <= geometry.indices.size(); first += 3) {
        bool in_front = true;
        for (size_t i = 0; i < 3; i++) {
            uint16_t index = geometry.indices[first + i];
            corners[i] = geometry.vertices[index];
            vertex_place(records[index].screen, corners[i]);
            in_front = in_front && records[index].w > 0;
        }
        // Nothing is clipped here: one corner at or behind the eye drops the whole triangle.
        // Triangles facing away are dropped too, while those seen edge-on pass.
        if (in_front && winding(corners) >= 0) gfx_depth_sort_insert(mean_depth(corners), item, list);
    }
}

// False when a corner lies behind the eye.
bool project_corners(const MATRIX& world, std::span<Vertex> corners) {
    const MATRIX to_screen = mat_model_to_screen(world);
    for (Vertex& corner : corners) {
        Vec4 screen;
        // Corners before the failing one have been changed already, so the caller must discard the
        // item on false.
        if (!mat_project_divide_rhw(mat_transform_row4(to_screen, vertex_position(corner)), screen)) return false;
        vertex_place(screen, corner);
    }
    return true;
}

}  // namespace

std::unique_ptr<DepthSortList> gfx_depth_sort_create(int max_items, int depth_range, int bucket_count) {
    // The pool and the table have the same capacity, as each queued item takes one place in both.
    return std::unique_ptr<DepthSortList>(
        new DepthSortList{.depth_range = depth_range,
                          .bucket_count = bucket_count,
                          .items = heap_new_count<DepthSortItem>(max_items),
                          .table = sort_create<DepthSortItem*>(bucket_count, max_items)});
}

void gfx_depth_sort_clear(DepthSortList& list) {
    // Both are emptied together, because the table points into the pool.
    heap_reset(list.items);
    sort_clear(list.table);
}

bool gfx_depth_sort_insert(float z, const DepthSortItem& item, DepthSortList& list) {
    double nearness = 1.0 - z;
    // Near items get high buckets. With 100 buckets, z = 0.25 gives 75 - 1 = 74 and z = 0 gives
    // 99, while z = 1 gives -1 and is refused.
    double bucket = std::nearbyint(nearness * list.bucket_count) - 1;
    // Written as a negation so that a NaN depth is refused as well.
    if (!(bucket >= 0 && bucket < list.bucket_count)) return false;
    DepthSortItem& queued = *heap_alloc(list.items);
    queued = item;
    queued.key = float(nearness * list.depth_range);
    sort_add(list.table, int32_t(std::lrint(queued.key)), int(bucket), &queued);
    return true;
}

void gfx_depth_sort_draw(DepthSortList& list, EngineContext& ctx) {
    if (list.depth_test) gfx_set_render_state(STATE_DEPTH_TEST, true, ctx);
    // Forgets the state of the previous drawing, as the driver's states may have changed since.
    list.last_state = nullptr;
    sort_visit(list.table, [&](DepthSortItem* item) { gfx_driver_ops(ctx).draw_deferred(*item); });
}

void gfx_depth_sort_add_group(const MATRIX* world, const MATRIX* second, DpGroup& geometry, Drawable& drawable,
                              RenderState& state, const PolygonGroup* range, EngineContext& ctx) {
    if (!ctx.depth_sort_enabled) return;
    DepthSortList& list = *ctx.gfx->depth_sort;
    DepthSortItem item = item_of(DepthSortKind::Group, state, &geometry);
    if (world) item.world = *world;
    // The matrix that places the group also decides its depth, so the second one wins here as it
    // does in the item.
    const MATRIX& placement = second ? *second : item.world;
    // Without sort records the group can only be sorted whole.
    if (state.polygon_sort && !drawable.sort_records.empty())
        return add_triangles(placement, geometry, drawable, state, plyp_group_or_whole(range, *drawable.model), list);

    item.drawable = &drawable;
    item.matrices = drawable.matrices;
    // Kept as a pointer, whereas the world matrix is copied, so the second matrix must live until
    // the list is drawn.
    item.second_matrix = second;
    Vec4 clip, projected;
    bool in_front = mat_project_origin(placement, clip, projected);
    // The whole group is sorted by the depth of its origin. If that has no valid projection, the
    // undivided z is used, and the range check on inserting decides whether the group is queued.
    gfx_depth_sort_insert(in_front ? projected.z : clip.z, item, list);
}

void gfx_depth_sort_add_primitive(const MATRIX* world, DpGroup& geometry, RenderState& state, const SfxQuad& quad,
                                  EngineContext& ctx) {
    const BatchShape& shape = quad.batch->shape;
    // Lines and shapes both textured and gouraud shaded are never queued by this producer.
    if (shape.is_line() || (shape.textured && shape.gouraud)) return;
    DepthSortItem item =
        item_of(shape.vertices == 4 ? DepthSortKind::Quad : DepthSortKind::QuadTriangle, state, &geometry);
    item.palette_row = quad.palette_row;
    item.vertices = quad.corners;
    for (Vertex& vertex : item.vertices) vertex.specular = COLOUR_BLACK;

    // Flat shapes are on the screen already, so the first corner's depth serves as it is.
    float depth = item.vertices[0].z;
    if (shape.is_3d) {
        // The templates take their corners backwards, so here the front is the counter-clockwise side.
        std::span<Vertex> corners = std::span(item.vertices).first(shape.vertices);
        if (!project_corners(world ? *world : mat_identity(), corners) || winding(corners) > 0) return;
        depth = mean_depth(corners);
    }
    gfx_depth_sort_insert(depth, item, *ctx.gfx->depth_sort);
}

void gfx_depth_sort_add_sprites(SfxBatch& batch, EngineContext& ctx) {
    if (!batch.setup) return;
    const BatchShape& shape = batch.shape;
    DepthSortItem item =
        item_of(shape.vertices == 3 ? DepthSortKind::BatchTriangle : DepthSortKind::BatchQuad, batch.state, nullptr);
    item.batch = &batch;
    for (const SfxChunk* chunk = batch.chunks; chunk; chunk = chunk->next) {
        // The same indices serve each primitive of the chunk, as they count from the primitive's
        // own first vertex.
        item.indices = chunk->indices.first(shape.indices);
        for (int i = 0; i < chunk->primitive_count; i++) {
            item.palette_row = batch.palette_mode == PaletteMode::PerPrimitive ? chunk->palette_rows[i] : 0;
            // For quads, primitive 2 takes vertices 8 to 11. The span points into the chunk, which
            // must stay unchanged until the list is drawn.
            item.primitive = chunk->vertices.subspan(i * shape.vertices, shape.vertices);
            gfx_depth_sort_insert(item.primitive[0].z, item, *ctx.gfx->depth_sort);
        }
    }
}
