// The table of operations through which everything is drawn. Modules call graphics/draw.h instead.
// An outside driver library hands back such a table, so the order of the members is fixed.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "graphics/colour.h"

struct BlendRecord;
struct DeferredItem;
struct DepthSortItem;
struct Drawable;
struct EngineContext;
struct LightSet;
struct MATRIX;
struct MatrixSet;
struct Palette;
struct PolygonGroup;
struct PolygonModel;
struct RenderState;
struct SfxBatch;
struct SfxChunk;
struct TextureFormat;
struct TextureObject;
struct TextureSet;
enum StateId : int;
enum class BlendMode : int32_t;
enum class MatrixType;

enum class SurfaceIndex {
    Front = 0,
    Back = 1,
    BackWithFormat = 4,  // also renews the channel layout of the screen's format
};

// In the 3-D pass translucent groups are deferred. Passes 2 and 3 have no default state.
enum class RenderPass : int { Scene3d, Overlay2d, StatelessOnly, Immediate };

// A locked display surface.
struct SurfaceLock {
    int width = 0, height = 0;
    int pitch = 0;  // in bytes
    uint8_t* pixels = nullptr;
    int bits_per_pixel = 0;
};

struct Background {
    uint32_t pixel = 0;  // the software driver's, as is `packed`
    FloatColour colour;
    uint32_t packed = 0;
};

// Set-up is called once for a batch, with its newest chunk; draw for each chunk.
using PrimitiveOp = void (*)(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx);

struct DriverOps {
    bool (*init)(EngineContext&) = nullptr;
    void (*shutdown)(EngineContext&) = nullptr;
    const SurfaceLock* (*lock_surface)(SurfaceIndex) = nullptr;
    bool (*unlock_surface)(SurfaceIndex) = nullptr;
    void (*flip)(EngineContext&) = nullptr;
    void (*clear)(bool colour, bool depth, bool viewport_only, EngineContext&) = nullptr;
    void (*clear_all)(EngineContext&) = nullptr;
    void (*set_viewport)(int x, int y, int width, int height, EngineContext&) = nullptr;
    void (*set_background)(const FloatColour& unit, EngineContext&) = nullptr;
    Background background;

    bool (*drawable_prepare)(Drawable&) = nullptr;
    bool (*drawable_load_group)(int index, MatrixSet*, RenderState*, const PolygonGroup*, const PolygonModel&,
                                Drawable&, EngineContext&) = nullptr;
    void (*set_matrix)(MatrixType, const MATRIX&, MatrixSet&, EngineContext&) = nullptr;

    void (*texture_unload)(TextureObject&) = nullptr;
    // Refills `texture`, or makes a new one for null. Null on failure.
    std::shared_ptr<TextureObject> (*texture_load)(std::shared_ptr<TextureObject> texture, std::shared_ptr<TextureSet>,
                                                   const TextureFormat&) = nullptr;
    bool (*set_palette)(int first, int count, int destination, Palette*, TextureObject*) = nullptr;
    bool (*write_palette)(int first, int count, std::span<const uint32_t> colours, int destination, Palette*,
                          TextureObject*) = nullptr;
    const BlendRecord* (*get_blend_mode)(BlendMode, EngineContext&) = nullptr;
    void (*light_drawable)(Drawable*, LightSet*) = nullptr;

    void (*set_render_state)(StateId, bool on, EngineContext&) = nullptr;
    void (*apply_render_state)(RenderState&, EngineContext&) = nullptr;
    void (*apply_prim_state)(RenderState&, EngineContext&) = nullptr;
    void (*apply_prim_state_textured)(RenderState&, EngineContext&) = nullptr;
    void (*apply_preset_state)(BlendMode, EngineContext&) = nullptr;

    void (*draw_drawable)(Drawable*, EngineContext&) = nullptr;
    void (*draw_drawable_group)(const DeferredItem&, EngineContext&) = nullptr;
    void (*draw_object)(SfxBatch*, EngineContext&) = nullptr;
    void (*set_pass)(RenderPass, EngineContext&) = nullptr;
    bool (*begin_scene)(RenderPass, EngineContext&) = nullptr;
    void (*end_scene)(EngineContext&) = nullptr;
    void (*draw_deferred)(DepthSortItem&) = nullptr;

    PrimitiveOp prim_setup_flat_2d = nullptr;
    PrimitiveOp prim_setup_gouraud_2d = nullptr;
    PrimitiveOp prim_setup_textured_2d = nullptr;
    PrimitiveOp prim_setup_palette_2d = nullptr;
    PrimitiveOp prim_setup_multipalette_2d = nullptr;
    PrimitiveOp prim_draw_flat_2d = nullptr;
    PrimitiveOp prim_draw_gouraud_2d = nullptr;
    PrimitiveOp prim_draw_textured_2d = nullptr;
    PrimitiveOp prim_draw_palette_2d = nullptr;

    PrimitiveOp prim_setup_flat_3d = nullptr;
    PrimitiveOp prim_setup_gouraud_3d = nullptr;
    PrimitiveOp prim_setup_textured_3d = nullptr;
    PrimitiveOp prim_setup_palette_3d = nullptr;
    PrimitiveOp prim_setup_multipalette_3d = nullptr;
    PrimitiveOp prim_draw_flat_3d = nullptr;
    PrimitiveOp prim_draw_gouraud_3d = nullptr;
    PrimitiveOp prim_draw_textured_3d = nullptr;
    PrimitiveOp prim_draw_palette_3d = nullptr;

    PrimitiveOp prim_setup_line_flat = nullptr;
    PrimitiveOp prim_setup_line_gouraud = nullptr;
    PrimitiveOp prim_draw_line_flat = nullptr;
    PrimitiveOp prim_draw_line_gouraud = nullptr;

    void (*flush_deferred)(EngineContext&) = nullptr;
};
