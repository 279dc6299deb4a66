// While ctx.depth_sort_enabled, what asks to be sorted is queued here by its depth and drawn far to near at the end of
// the 3-D pass. Items point into batches and drawables, which must live until then.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>

#include "engine/heap.h"
#include "engine/sort_table.h"
#include "graphics/matrix.h"
#include "graphics/vertex.h"

struct DpGroup;
struct Drawable;
struct EngineContext;
struct MatrixSet;
struct PolygonGroup;
struct RenderState;
struct SfxBatch;
struct SfxQuad;

enum class DepthSortKind { QuadTriangle, Quad, BatchTriangle, BatchQuad, Group, GroupTriangle };

struct DepthSortItem {
    DepthSortKind kind = DepthSortKind::Group;
    float key = 0;
    RenderState* state = nullptr;
    int palette_row = 0;
    DpGroup* geometry = nullptr;  // not for the batch kinds

    // QuadTriangle, Quad (both with the geometry's indices) and GroupTriangle: screen vertices
    std::array<Vertex, 4> vertices;

    // BatchTriangle and BatchQuad: one primitive of a chunk
    SfxBatch* batch = nullptr;
    std::span<const Vertex> primitive;
    std::span<const uint16_t> indices;

    // Group
    Drawable* drawable = nullptr;
    MatrixSet* matrices = nullptr;
    MATRIX world;
    const MATRIX* second_matrix = nullptr;  // wins over `world`
};

struct DepthSortList {
    int depth_range = 0;
    int bucket_count = 0;
    bool depth_test = true;  // switched on before the items are drawn
    HeapPool<DepthSortItem> items;
    SortTable<DepthSortItem*> table;
    const RenderState* last_state = nullptr;  // that the driver applied for an item; null when the drawing starts
};

std::unique_ptr<DepthSortList> gfx_depth_sort_create(int max_items, int depth_range, int bucket_count);
void gfx_depth_sort_clear(DepthSortList& list);
// Queues a copy of the item at depth z, 0 (near) to 1 (far). False when z is out of range; a full list drops it.
bool gfx_depth_sort_insert(float z, const DepthSortItem& item, DepthSortList& list);
void gfx_depth_sort_draw(DepthSortList& list, EngineContext& ctx);

// The producers, called by the drawing of drawables and batches. Either matrix may be null.
void gfx_depth_sort_add_group(const MATRIX* world, const MATRIX* second, DpGroup& geometry, Drawable& drawable,
                              RenderState& state, const PolygonGroup* range, EngineContext& ctx);
void gfx_depth_sort_add_primitive(const MATRIX* world, DpGroup& geometry, RenderState& state, const SfxQuad& quad,
                                  EngineContext& ctx);
void gfx_depth_sort_add_sprites(SfxBatch& batch, EngineContext& ctx);
