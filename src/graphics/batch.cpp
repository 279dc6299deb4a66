// Filling and drawing batches.
#include "graphics/batch.h"

#include <cassert>

#include "graphics/draw.h"
#include "graphics/state.h"
#include "graphics/texture.h"

namespace {

// Even a request for one primitive opens room for this many. A batch filled quad by quad would
// otherwise get a chunk, and with it a draw call, for each.
constexpr int MIN_CHUNK_PRIMITIVES = 32;
constexpr int SHARED_LIST_PRIMITIVES = 512;
// 16-bit indices reach vertices 0 to 65535, so one call can reserve at most 65536 / 4 = 16384
// quads.
constexpr int INDEXABLE_VERTICES = 0x10000;

// The indices of one primitive, and of as many as the usual chunk needs.
struct IndexPattern {
    int vertices;
    std::vector<uint16_t> corners;
    std::vector<uint16_t> shared_list;

    IndexPattern(int vertex_count, std::initializer_list<uint16_t> order)
        : vertices(vertex_count), corners(order), shared_list(SHARED_LIST_PRIMITIVES * order.size()) {
        fill(shared_list);
    }

    void fill(std::span<uint16_t> out) const {
        // Primitive n uses the corners shifted by n * vertices. For forward quads, element 7 is
        // corner 1 of primitive 1, hence 1 * 4 + 1 = 5.
        for (size_t i = 0; i < out.size(); i++)
            out[i] = uint16_t(i / corners.size() * vertices + corners[i % corners.size()]);
    }
};

// The patterns are built on first use and live until the program ends, so chunks can point into
// their shared lists. Lines ignore the winding flag.
const IndexPattern& index_pattern(const SfxBatch& batch) {
    static const IndexPattern lines(2, {0, 1});
    static const IndexPattern triangles_forward(3, {0, 1, 2}), triangles_reversed(3, {2, 1, 0});
    static const IndexPattern quads_forward(4, {0, 1, 2, 3, 2, 1}), quads_reversed(4, {2, 1, 0, 3, 1, 2});
    bool forward = batch.flags & BATCH_FORWARD_WINDING;
    if (batch.shape.is_line()) return lines;
    if (batch.shape.vertices == 3) return forward ? triangles_forward : triangles_reversed;
    return forward ? quads_forward : quads_reversed;
}

// Drops the chunks without freeing them, as their memory belongs to the pool. Both stamps are
// taken here, so a later frame or pool reset makes whatever is reserved from now on stale.
void start_frame(SfxBatch& batch) {
    batch.reserved = batch.room = 0;
    batch.chunks = nullptr;
    batch.palette_row = -1;
    batch.frame_stamp = batch.frame_source->frame;
    batch.pool_stamp = batch.pool->resets;
}

bool has_current_chunks(const SfxBatch& batch) {
    return batch.frame_stamp == batch.frame_source->frame && batch.pool_stamp == batch.pool->resets;
}

// Its spans start empty, at the head of memory for `capacity` primitives.
void open_chunk(int capacity, SfxBatch& batch) {
    SfxPool& pool = *batch.pool;
    // Chunks may be opened only on the thread recorded in ctx.gfx. The check is gone from builds
    // that define NDEBUG.
    assert(std::this_thread::get_id() == pool.ctx.gfx->thread);
    SfxChunk& chunk = *heap_alloc(pool.chunks);
    chunk = {};
    // The older chunks stay linked and are still drawn, but the room left in them is not used
    // again.
    chunk.next = batch.chunks;
    chunk.batch = &batch;
    chunk.vertices = {heap_alloc_run(capacity * batch.shape.vertices, pool.vertices), 0};
    chunk.palette_rows = {heap_alloc_run(capacity, pool.palette_rows), 0};

    const IndexPattern& pattern = index_pattern(batch);
    chunk.indices = std::span(pattern.shared_list).first(0);
    // Up to 512 primitives the shared list holds enough indices. A chunk of 600 quads gets its own
    // list of 600 * 6 = 3600.
    if (capacity > SHARED_LIST_PRIMITIVES) {
        size_t count = capacity * batch.shape.indices;
        std::span<uint16_t> own(heap_alloc_run(count, pool.indices), count);
        pattern.fill(own);
        chunk.indices = own.first(0);
    }
    batch.chunks = &chunk;
    batch.room = capacity;
}

// Lengthens `used` and answers the new part.
template <class Element>
std::span<Element> extend(std::span<Element>& used, size_t count) {
    // A span doesn't know its capacity, so the caller must have checked `room` first. The data
    // doesn't move, which keeps parts handed out earlier valid.
    used = {used.data(), used.size() + count};
    return used.last(count);
}

// Counts as one reset for the whole pool. The higher count makes has_current_chunks refuse chunks
// that were reserved before it.
void for_each_heap(SfxPool& pool, auto action) {
    action(pool.quads);
    action(pool.chunks);
    action(pool.vertices);
    action(pool.indices);
    action(pool.palette_rows);
    pool.resets++;
}

}  // namespace

void d3d_sfx_pool_reset(SfxPool& pool) {
    for_each_heap(pool, [](auto& heap) { heap_reset(heap); });
}

void d3d_sfx_pool_trim(SfxPool& pool) {
    for_each_heap(pool, [](auto& heap) { heap_reset_trim(heap); });
}

// One reservation always lies in one chunk. With 5 left and 10 asked for, a chunk of 32 opens, 22
// remain and the 5 are given up.
Reservation d3d_sfx_batch_reserve(int count, SfxBatch* batch) {
    if (!batch || count < 1 || count > INDEXABLE_VERTICES / batch->shape.vertices) return {};
    if (!has_current_chunks(*batch)) start_frame(*batch);
    if (count > batch->room) open_chunk(std::max(count, MIN_CHUNK_PRIMITIVES), *batch);

    SfxChunk& chunk = *batch->chunks;
    chunk.primitive_count += count;
    batch->reserved += count;
    batch->room -= count;
    extend(chunk.indices, count * batch->shape.indices);
    Reservation room = {extend(chunk.vertices, count * batch->shape.vertices), extend(chunk.palette_rows, count)};
    std::ranges::fill(room.vertices, Vertex{});
    std::ranges::fill(room.palette_rows, 0);
    return room;
}

Reservation d3d_sfx_batch_add_rect(const ScreenRect& rect, SfxBatch* batch) {
    if (!batch || batch->shape.vertices != 4) return {};
    // One quad always passes the checks of the reserve call, so the answer can be indexed
    // untested.
    Reservation quad = d3d_sfx_batch_reserve(1, batch);
    std::ranges::copy(gfx_rect_vertices(rect), quad.vertices.begin());
    for (Vertex& corner : quad.vertices) corner.colour = d3d_sfx_batch_colour(corner.colour, batch);
    quad.palette_rows[0] = uint8_t(rect.palette_row);
    return quad;
}

// In a 256 by 128 texture, {16, 32, 16, 16} becomes left 0.0625, top 0.25, right 0.125, bottom
// 0.375. An untextured batch has reciprocals of 0, so it gets zeros.
TexRect d3d_sfx_batch_texels(const FloatRect& texels, const SfxBatch* batch) {
    if (!batch) return {};
    float left = texels.x * batch->reciprocal_width, top = texels.y * batch->reciprocal_height;
    return {left, top, left + texels.width * batch->reciprocal_width, top + texels.height * batch->reciprocal_height};
}

uint32_t d3d_sfx_batch_colour(uint32_t colour, const SfxBatch* batch) {
    return batch && batch->state.blend_mode == BlendMode::None ? colour_with_alpha(colour, 255) : colour;
}

void d3d_sfx_batch_draw(SfxBatch* batch, EngineContext& ctx) {
    if (!batch || !has_current_chunks(*batch) || !batch->chunks || !batch->setup) return;
    // A depth-sorted batch is handed over whole, and neither set up nor drawn here.
    if (ctx.depth_sort_enabled && batch->state.depth_sort) return gfx_depth_sort_add_sprites(*batch, ctx);
    // The set-up runs once for all chunks and is given the newest.
    batch->setup(*batch->drawable, *batch->chunks, ctx);
    for (SfxChunk* chunk = batch->chunks; chunk; chunk = chunk->next) batch->draw(*batch->drawable, *chunk, ctx);
}

void d3d_sfx_batch_clear(SfxBatch* batch) {
    if (batch) batch->frame_stamp = 0;
}

void d3d_sfx_batch_reset(SfxBatch* batch) {
    if (!batch) return;
    d3d_sfx_batch_clear(batch);
    batch->drawable->instances.head = nullptr;
    batch->drawable->instances.count = 0;
}

void d3d_sfx_batch_set_matrix(bool by_reference, const MATRIX& matrix, SfxBatch* batch) {
    if (!batch) return;
    // By reference, the matrix must live as long as the batch uses it, and later changes to it
    // show in world(). Otherwise the batch keeps a copy.
    batch->matrix_reference = by_reference ? &matrix : nullptr;
    if (!by_reference) batch->matrix = matrix;
}

bool d3d_sfx_batch_palette_write(int first, int count, std::span<const uint32_t> colours, int destination,
                                 SfxBatch* batch) {
    return batch && d3d_texture_palette_write(first, count, colours, destination, batch->state.texture.get());
}

void d3d_sfx_chunk_half_texel(SfxChunk& chunk, const EngineContext& ctx) {
    const SfxBatch& batch = *chunk.batch;
    if (!ctx.sprite_half_texel || !batch.state.texture) return;
    gfx_offset_vertex_uv(0.5f * batch.reciprocal_width, 0.5f * batch.reciprocal_height,
                         chunk.vertices.subspan(chunk.shifted_count * batch.shape.vertices));
    chunk.shifted_count = chunk.primitive_count;
}

// `first` must be below primitive_count. Rows 2, 2, 5 give row 2 and count 2 from 0, and the next
// run starts at first + count.
PaletteRun d3d_sfx_chunk_run(int first, const SfxChunk& chunk) {
    const BatchShape& shape = chunk.batch->shape;
    int row = chunk.palette_rows[first], count = 1;
    while (first + count < chunk.primitive_count && chunk.palette_rows[first + count] == row) count++;
    // The indices come from the head of the chunk's list, not from `first`, because they count
    // from the run's own first vertex.
    return {row, count, chunk.vertices.subspan(first * shape.vertices, count * shape.vertices),
            chunk.indices.first(count * shape.indices)};
}
