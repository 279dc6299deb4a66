// The calls through which the modules draw, whichever driver is at work. A frame goes like this:
//
//     gfx_frame_pools_reset(ctx);
//     if (gfx_begin_scene(RenderPass::Scene3d, ctx)) {
//         ... 3-D drawing; translucent groups are deferred ...
//         gfx_set_render_pass(RenderPass::Overlay2d, ctx);
//         gfx_deferred_draw(ctx);
//         gfx_depth_sort_end_frame(ctx);
//         ... 2-D drawing ...
//         gfx_end_scene(ctx);
//     }
//
// The main loop presents it. A null drawable, batch or state makes a call do nothing.
//
// Entering a pass, even the current one, renews all states: the 3-D pass starts opaque, the 2-D pass additive and
// without depth writes. A batch or model of BlendMode::None leaves blending as it finds it, which is how a whole model
// is made translucent. So draw what is opaque in the 3-D pass, before any blended batch, or call
// gfx_set_blend_mode(BlendMode::None) first.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "graphics/driver.h"
#include "graphics/render_state.h"
#include "graphics/scene_matrices.h"
#include "graphics/vertex.h"

DriverOps& gfx_driver_ops(EngineContext& ctx);

// The start of a frame: the four resets, singly or all at once.
void gfx_instances_begin_frame(EngineContext& ctx);
void gfx_sfx_pool_begin_frame(EngineContext& ctx);
void gfx_depth_sort_begin_frame(EngineContext& ctx);
void gfx_deferred_reset(EngineContext& ctx);
void gfx_frame_pools_reset(EngineContext& ctx);

// The scene
bool gfx_begin_scene(RenderPass pass, EngineContext& ctx);  // false: draw nothing this frame
void gfx_set_render_pass(RenderPass pass, EngineContext& ctx);
void gfx_end_scene(EngineContext& ctx);
void gfx_present(EngineContext& ctx);  // while ctx.present_enabled

// The screen
void gfx_clear(bool colour, bool depth, bool viewport_only, EngineContext& ctx);
void gfx_clear_all(EngineContext& ctx);
void gfx_set_background_color(const FloatColour& unit, EngineContext& ctx);
void gfx_set_viewport(int x, int y, int width, int height, EngineContext& ctx);  // and rebuilds the projection
float gfx_aspect_ratio(const EngineContext& ctx);                                // height / width
const SurfaceLock* gfx_lock_surface(SurfaceIndex surface);  // null: not with this driver, or not now
bool gfx_unlock_surface(SurfaceIndex surface);
// While a surface is locked: its picture, or the frame of a driver that draws into a buffer of its own.
TextureFormat gfx_locked_picture(const EngineContext& ctx);

// States
void gfx_set_render_state(StateId id, bool on, EngineContext& ctx);
void gfx_set_blend_mode(BlendMode preset, EngineContext& ctx);
void gfx_apply_state_block(RenderState* state, EngineContext& ctx);
void gfx_apply_state_block_dp(RenderState* state, EngineContext& ctx);       // of an untextured batch
void gfx_apply_state_block_checked(RenderState* state, EngineContext& ctx);  // of a textured one
void gfx_apply_prim_state_flat(EngineContext& ctx);
void gfx_apply_prim_state_gouraud(EngineContext& ctx);
// Until its end, whatever blends does so in `mode`.
void gfx_override_blend_mode(BlendMode mode, EngineContext& ctx);
void gfx_end_blend_override(EngineContext& ctx);

// Drawing
void gfx_set_transform(MatrixType type, const MATRIX& matrix, MatrixSet* set, EngineContext& ctx);
void gfx_light_drawable(Drawable* drawable, LightSet* lights);
void gfx_draw(Drawable* drawable, EngineContext& ctx);
void gfx_draw_batch_drawable(SfxBatch* batch, EngineContext& ctx);  // the batch's screen quads (graphics/quads.h)
void gfx_deferred_draw(EngineContext& ctx);
void gfx_draw_deferred_list(const std::vector<DeferredItem>& list, EngineContext& ctx);
void gfx_depth_sort_end_frame(EngineContext& ctx);
void gfx_flush_deferred(EngineContext& ctx);  // all registered drawables, in a scene of their own

// Palettes: colours are stored first, and show once their row is selected.
bool gfx_store_palette_entries(int first, int count, std::span<const uint32_t> colours, int destination,
                               Palette* palette, TextureObject* texture);
bool gfx_select_palette_row(int row, TextureObject* texture);

// The software driver can present just two rectangles.
void gfx_set_partial_present(bool on, EngineContext& ctx);
void gfx_set_present_rect(int index, int x, int y, int width, int height, EngineContext& ctx);

void gfx_offset_vertex_uv(float du, float dv, std::span<Vertex> vertices);

// Settings for the next primitive packet, which switches them off again; the depths stay.
struct GpuDrawSettings {
    bool screen_mode = false;  // its vertices are in pixels already
    bool per_vertex = false;   // else z[0] and rhw[0] serve all vertices
    std::array<float, 4> z = {0, 0, 0, 0};
    std::array<float, 4> rhw = {1, 1, 1, 1};
};
extern GpuDrawSettings gpu_draw_settings;

void gpu_set_screen_depth(float z, float rhw);
void gpu_set_screen_depth4(float z0, float w0, float z1, float w1, float z2, float w2, float z3, float w3);
void gpu_set_screen_mode(bool on);
void gpu_set_screen_z(float z);
void gpu_set_screen_rhw(float rhw);
