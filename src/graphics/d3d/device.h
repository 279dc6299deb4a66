// The display, its buffers and the 3-D device. The software driver has the display too, and movies draw into it.
#pragma once

#include <array>
#include <vector>

#include "graphics/state.h"
#include "platform/video/d3d.h"
#include "platform/video/ddraw.h"

constexpr int MAX_DISPLAY_BUFFERS = 3;

// Whatever the driver at work doesn't need stays null.
struct D3dState {
    Ref<IDirectDraw> ddraw;
    Ref<IDirectDraw2> ddraw2;
    Ref<IDirectDraw> primary_ddraw;  // only while a secondary display shows the game
    DDCaps ddraw_hal_caps, ddraw_hel_caps;
    int matching_mode_count = 0;
    bool display_mode_saved = false;

    std::array<Ref<IDirectDrawSurface>, MAX_DISPLAY_BUFFERS> surfaces;  // the front buffer first
    SurfaceLock last_lock;
    Ref<IDirectDrawClipper> clipper;
    Ref<IDirectDrawSurface> zbuffer;

    Ref<IDirect3D> d3d;
    std::vector<D3DDeviceEntry> d3d_devices;  // the last one enumerated first
    D3DDeviceDesc hal_device_desc, hel_device_desc;
    uint32_t hal_alpha_caps = 0;  // AlphaCaps
    Ref<IDirect3DMaterial> viewport_background;

    // The first generation runs execute buffers; the second exists with `use_draw_primitive` and then does all drawing.
    Ref<IDirect3DDevice> d3d_device;
    Ref<IDirect3DViewport> viewport;
    Ref<IDirect3D2> d3d2;
    Ref<IDirect3DDevice2> d3d_device2;
    Ref<IDirect3DViewport2> viewport2;
    int draw_retry_count = 0;
};

inline D3dState& d3d_state(const EngineContext& ctx) { return *ctx.gfx->d3d; }

// The start, in this order, and the end, which copes with any part of the start.
bool d3d_display_open(EngineContext& ctx);
bool d3d_display_set_mode(EngineContext& ctx);
bool d3d_display_create_surfaces(EngineContext& ctx);
const char* d3d_device_create(EngineContext& ctx);  // answers what went wrong, or null
void d3d_device_release(EngineContext& ctx);
void d3d_display_close(EngineContext& ctx);

bool d3d_device_is_wanted(const D3DDeviceEntry& device, const EngineContext& ctx);
IDirectDrawSurface* d3d_render_target_surface(const EngineContext& ctx);

// Makes `viewport2` current and, if asked, the back buffer the target. False without a second-generation device.
bool d3d_dp_bind(bool set_target, EngineContext& ctx);

// Viewports. `d3d_viewports_create` makes one for each device, over the whole display.
void d3d_viewports_create(EngineContext& ctx);
void d3d_viewports_release(EngineContext& ctx);
D3DViewport d3d_viewport_desc_fill(int x, int y, int width, int height, const EngineContext& ctx);
D3DViewport2 d3d_viewport2_desc_fill(int x, int y, int width, int height, const EngineContext& ctx);

enum class SurfaceColour { Ambient, Diffuse, Specular, Emissive };
void mat_surface_colour_set(SurfaceColour which, const FloatColour& unit, D3DMaterial& material);

// Sets the palette fields and the channels; the size stays.
void d3d_pixel_format_from_ddpf(const DDPixelFormat& source, TextureFormat& out);
DDPixelFormat d3d_pixel_format_to_ddpf(const TextureFormat& format);
