// Batches: many small primitives of one kind, one state and one texture, filled anew each frame and drawn in few calls.
//
//     auto options = rsd_options_init_sprite(BlendMode::None);
//     auto batch = d3d_sfx_batch_create(BatchKind::TexturedQuad2d, options, "a.tim", ctx);
//     auto uv = d3d_sfx_batch_texels({u, v, 16, 16}, batch.get());
//     d3d_sfx_batch_add_rect({.area = {x, y, 16, 16}, .uv = uv}, batch.get());
//     d3d_sfx_batch_draw(batch.get(), ctx);
//
// A picture that failed to load leaves a null batch, which every call here accepts.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "engine/heap.h"
#include "graphics/drawable.h"
#include "graphics/driver.h"
#include "graphics/load_options.h"
#include "graphics/polygon_model.h"
#include "graphics/quads.h"
#include "graphics/scene_matrices.h"

// 2-D kinds and lines take screen vertices; 3-D kinds lit ones, which go through the batch's matrix.
enum class BatchKind : int32_t {
    FlatTriangle2d = 0,
    FlatTriangle3d = 1,
    GouraudTriangle2d = 2,
    GouraudTriangle3d = 3,
    TexturedTriangle2d = 4,
    TexturedTriangle3d = 5,
    GouraudTexturedTriangle2d = 6,
    GouraudTexturedTriangle3d = 7,
    FlatQuad2d = 8,
    FlatQuad3d = 9,
    GouraudQuad2d = 10,
    GouraudQuad3d = 11,
    TexturedQuad2d = 12,
    TexturedQuad3d = 13,
    GouraudTexturedQuad2d = 14,
    GouraudTexturedQuad3d = 15,
    SpriteCell = 17,  // built as TexturedQuad2d
    FlatLine = 18,
    GouraudLine = 19,
};
constexpr int BATCH_TEMPLATE_COUNT = 16;

struct BatchShape {
    int vertices = 0, indices = 0;  // of one primitive; 0 for a number that is no kind
    bool is_3d = false, gouraud = false, textured = false;

    bool is_line() const { return vertices == 2; }
};
BatchShape d3d_sfx_kind_shape(BatchKind kind);

enum class PaletteMode { None, One, PerPrimitive };

// A run of reserved primitives. The spans cover what has been reserved so far.
struct SfxChunk {
    SfxChunk* next = nullptr;  // the older one
    SfxBatch* batch = nullptr;
    int primitive_count = 0;
    std::span<Vertex> vertices;
    std::span<const uint16_t> indices;
    std::span<uint8_t> palette_rows;  // one a primitive
    int shifted_count = 0;            // the primitives that have had their half texel
};

// The memory of one frame's primitives. The context has one; it must outlive the use of its batches.
struct SfxPool {
    EngineContext& ctx;
    HeapPool<SfxQuad> quads;
    HeapPool<SfxChunk> chunks;
    HeapPool<Vertex> vertices;
    HeapPool<uint16_t> indices;
    HeapPool<uint8_t> palette_rows;
    std::array<PolygonModel, BATCH_TEMPLATE_COUNT> templates = {};
    uint32_t resets = 0;
};

struct SfxBatch {
    BatchKind kind = BatchKind::FlatTriangle2d;
    BatchShape shape;
    uint32_t flags = 0;
    bool has_matrices = false;  // can take screen quads
    RenderState state;
    std::unique_ptr<MatrixSet> matrices;
    std::unique_ptr<Drawable> drawable;
    float reciprocal_width = 0, reciprocal_height = 0;  // of the texture
    PaletteMode palette_mode = PaletteMode::None;
    PrimitiveOp setup = nullptr, draw = nullptr;
    SfxPool* pool = nullptr;
    const InstancePool* frame_source = nullptr;

    // The frame `frame_stamp`
    uint32_t frame_stamp = 0;
    uint32_t pool_stamp = 0;     // the pool's resets until then: one more takes the chunks away
    SfxChunk* chunks = nullptr;  // the newest first, and drawn in that order
    int reserved = 0;
    int room = 0;          // in the newest chunk
    int palette_row = -1;  // selected by the set-up of PaletteMode::One; -1 when a frame starts

    // The 3-D kinds' world matrix
    const MATRIX* matrix_reference = nullptr;
    MATRIX matrix;
    const MATRIX& world() const { return matrix_reference ? *matrix_reference : matrix; }
};

// The capacities are where the pool starts; it grows on demand.
std::unique_ptr<SfxPool> d3d_sfx_pool_create(int quad_capacity, int chunk_capacity, int primitive_capacity,
                                             EngineContext& ctx);
void d3d_sfx_pool_reset(SfxPool& pool);  // once a frame, with the next frame of its batches' instance pool
void d3d_sfx_pool_trim(SfxPool& pool);   // also gives back what it has grown by

// Textured kinds use the options' ready texture or load `texture_name`. Null on failure.
std::unique_ptr<SfxBatch> d3d_sfx_batch_create(bool clip, BatchKind kind, const RsdLoadOptions& options,
                                               std::string_view texture_name, SfxPool& pool);
// The usual case: clipped, from the context's pool.
std::unique_ptr<SfxBatch> d3d_sfx_batch_create(BatchKind kind, const RsdLoadOptions& options,
                                               std::string_view texture_name, EngineContext& ctx);

// Room for primitives or lines, to be filled before the batch is drawn. Vertices start as Vertex{}, rows as 0.
// A quad's corners run top-left, bottom-left, top-right, bottom-right.
struct Reservation {
    std::span<Vertex> vertices;
    std::span<uint8_t> palette_rows;  // one a primitive

    explicit operator bool() const { return !vertices.empty(); }
};
Reservation d3d_sfx_batch_reserve(
    int count, SfxBatch* batch);  // empty for a null batch, or a count below 1 or beyond 16-bit indices

// Reserves and writes one upright rectangle in a batch of quads. The answer is there for last touches.
Reservation d3d_sfx_batch_add_rect(const ScreenRect& rect, SfxBatch* batch);
// A rectangle of texels as texture coordinates of the batch's texture. A negative size mirrors.
TexRect d3d_sfx_batch_texels(const FloatRect& texels, const SfxBatch* batch);
// The colour with full alpha if the batch is opaque, else as it is. The OpenGL driver blends opaque batches too.
uint32_t d3d_sfx_batch_colour(uint32_t colour, const SfxBatch* batch);

void d3d_sfx_batch_draw(SfxBatch* batch, EngineContext& ctx);  // what was reserved in this frame
void d3d_sfx_batch_clear(SfxBatch* batch);                     // forgets it
void d3d_sfx_batch_reset(SfxBatch* batch);                     // forgets the screen quads too
void d3d_sfx_batch_set_matrix(bool by_reference, const MATRIX& matrix, SfxBatch* batch);
// Into the palette of the batch's texture; see gfx_store_palette_entries.
bool d3d_sfx_batch_palette_write(int first, int count, std::span<const uint32_t> colours, int destination,
                                 SfxBatch* batch);

RenderState d3d_render_create_untextured(bool gouraud, BlendMode blend_mode);
// Nothing when the texture can't be had.
std::optional<RenderState> d3d_render_create_textured(int texture_number, bool gouraud, std::string_view texture_name,
                                                      const RsdLoadOptions& options, EngineContext& ctx);

// For the drivers' draw operations.
// With ctx.sprite_half_texel, moves a textured chunk's coordinates by half a texel; never a primitive twice.
void d3d_sfx_chunk_half_texel(SfxChunk& chunk, const EngineContext& ctx);
// The primitives from `first` on that share its palette row.
struct PaletteRun {
    int row = 0;
    int count = 0;
    std::span<Vertex> vertices;
    std::span<const uint16_t> indices;  // counted from the run's first vertex
};
PaletteRun d3d_sfx_chunk_run(int first, const SfxChunk& chunk);
