// The operations of the Direct3D driver. Others reach them through the table; the software driver shares a few.
#pragma once

#include "graphics/driver.h"

// Fills the context's table, for DrawPrimitive or for execute buffers as `use_draw_primitive` says.
bool d3d_driver_ops_fill(EngineContext& ctx);

// surfaces.cpp
const SurfaceLock* d3d_lock_surface(SurfaceIndex index);
bool d3d_unlock_surface(SurfaceIndex index);
void d3d_flip(EngineContext& ctx);
bool d3d_surfaces_check(EngineContext& ctx);  // restores lost display surfaces; false when that fails

// viewport.cpp
void d3d_clear(bool colour, bool depth, bool viewport_only, EngineContext& ctx);
void d3d_set_viewport(int x, int y, int width, int height, EngineContext& ctx);
void d3d_set_background(const FloatColour& unit, EngineContext& ctx);

// textures.cpp
std::shared_ptr<TextureObject> d3d_texture_load(std::shared_ptr<TextureObject> texture, std::shared_ptr<TextureSet> set,
                                                const TextureFormat& format);
void d3d_texture_unload(TextureObject& texture);
bool d3d_texture_reload(TextureObject& texture);
// Reloads the state's texture if its surface was lost. When that fails the state is left without a texture.
bool d3d_restore_state_texture(RenderState& state, EngineContext& ctx);
bool d3d_palette_create_ddraw(Palette& palette, EngineContext& ctx);
bool d3d_set_palette(int first, int count, int destination, Palette* palette, TextureObject* texture);
bool d3d_write_palette(int first, int count, std::span<const uint32_t> colours, int destination, Palette* palette,
                       TextureObject* texture);

// states.cpp
const BlendRecord* d3d_get_blend_mode(BlendMode mode, EngineContext& ctx);
void d3d_set_render_state(StateId id, bool on, EngineContext& ctx);
void d3d_dp_apply_render_state(RenderState& state, EngineContext& ctx);
void d3d_apply_prim_state_textured(RenderState& state, EngineContext& ctx);
void d3d_apply_preset_state(BlendMode preset, EngineContext& ctx);

// scene.cpp
void d3d_draw_drawable(Drawable* drawable, EngineContext& ctx);
void d3d_draw_drawable_any(Drawable* drawable, EngineContext& ctx);  // also outside a scene
void d3d_draw_group_dp(const DeferredItem& item, EngineContext& ctx);
void d3d_set_pass(RenderPass pass, EngineContext& ctx);
bool d3d_begin_scene(RenderPass pass, EngineContext& ctx);
void d3d_end_scene(EngineContext& ctx);
void d3d_flush_deferred(EngineContext& ctx);

// sprites.cpp
void d3d_sprite_ops_fill(DriverOps& ops);  // the batches' set-up and draw operations, and the depth-sorted items
