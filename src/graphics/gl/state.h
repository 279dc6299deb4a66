// What the files of the OpenGL driver share.
#pragma once

#include "graphics/state.h"
#include "platform/opengl.h"

// Exists for as long as the rendering context does.
struct GlState {
    FloatColour background;
    MATRIX batch_to_screen;  // of the 3-D batch that was set up last
};
inline GlState& gl_state(const EngineContext& ctx) { return *static_cast<GlState*>(ctx.gfx->driver_data.get()); }
inline CurrentSwitches& gl_switches(const EngineContext& ctx) { return ctx.gfx->state_blocks->switches; }

// context.cpp
bool gl_setup_pixel_format(EngineContext& ctx);
void gl_shutdown(EngineContext& ctx);
void gl_clear(bool colour, bool depth, bool viewport_only, EngineContext& ctx);
void gl_set_viewport(int x, int y, int width, int height, EngineContext& ctx);

// render_states.cpp
const BlendRecord* gl_get_blend_mode(BlendMode mode, EngineContext& ctx);
void gl_apply_render_state(RenderState& state, EngineContext& ctx);
void gl_apply_preset_state(BlendMode mode, EngineContext& ctx);

// textures.cpp
std::shared_ptr<TextureObject> gl_texture_load(std::shared_ptr<TextureObject> texture, std::shared_ptr<TextureSet> set,
                                               const TextureFormat& format);
void gl_texture_unload(TextureObject& texture);
bool gl_set_palette(int first, int count, int destination, Palette* palette, TextureObject* texture);
bool gl_write_palette(int first, int count, std::span<const uint32_t> colours, int destination, Palette* palette,
                      TextureObject* texture);
void gl_texture_use(TextureObject* texture);  // in the palette row chosen last; null switches texturing off

// These three change the bound texture, or a hint.
void gl_bilinear_filter(bool on);
void gl_wrap_or_clamp(GLenum axis, bool wrap);
void gl_perspective_correction(bool on);

// drawing.cpp
void gl_drawing_ops_fill(DriverOps& ops);  // drawables, deferred groups and batches
