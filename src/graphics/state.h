// All that the graphics keep while they are up; `ctx.gfx` points to it.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <thread>
#include <vector>

#include "engine/context.h"
#include "engine/stack.h"
#include "graphics/batch.h"
#include "graphics/depth_sort.h"
#include "graphics/driver.h"
#include "graphics/frame_stats.h"
#include "graphics/scene_matrices.h"
#include "graphics/texture.h"
#include "graphics/walk.h"

struct D3dState;  // graphics/d3d/device.h

// GraphicsState::render_caps
constexpr uint32_t RENDER_CAPS_GOURAUD_ALPHA = 0x1;  // alpha is interpolated across a triangle

// What the software and OpenGL drivers have been told so far.
struct CurrentSwitches {
    std::array<bool, STATE_ID_COUNT> on = {};
    BlendMode blend_mode = BlendMode::Half;
    bool gouraud = false;
    std::shared_ptr<TextureObject> texture;
};

// A drawable without geometry: drawing it applies its state.
struct StateDrawable {
    RenderState state;
    std::unique_ptr<Drawable> drawable;
};

struct D3dStateBlocks {
    CurrentSwitches switches;
    std::array<StateDrawable, STATE_ID_COUNT> on, off;  // without a drawable where the id is no switch
    RenderState flat_primitive, gouraud_primitive;
};

struct PresentRect {
    bool enabled = false;
    int x = 0, y = 0, width = 0, height = 0;
};

// How execute buffers, which keep their vertices in the device, open them for d3d_mesh_group_lock.
struct GroupLockHooks {
    std::span<Vertex> (*lock)(int group, Drawable&, EngineContext&) = nullptr;  // empty on failure
    void (*unlock)(int group, Drawable&, EngineContext&) = nullptr;
};

struct GraphicsState {
    // The driver
    DriverOps driver_ops;
    GroupLockHooks group_lock_hooks;
    std::shared_ptr<D3dState> d3d;      // the display and the 3-D device
    std::shared_ptr<void> driver_data;  // whatever another driver keeps
    bool driver_started = false;
    bool graphics_ready = false;
    uint32_t render_caps = 0;
    std::thread::id thread = std::this_thread::get_id();  // the only one that may use the graphics

    // The screen and textures
    TextureFormat screen_format;
    ChannelTables channel_tables;
    SurfaceLock own_frame;  // set by a driver that draws into a buffer of its own; captures then read that
    std::vector<TextureFormat> texture_formats;
    TextureRegistry texture_registry;

    // The frame
    bool scene_open = false;
    RenderPass render_pass = RenderPass::Scene3d;
    const RenderState* blend_override = nullptr;  // one of `blend_presets`
    bool partial_present = false;
    std::array<PresentRect, 2> present_rects;
    FrameStats frame_stats, frame_stats_prev = {.enabled = false};

    // Matrices
    MATRIX model_matrix;
    MATRIX device_matrix;  // view x projection x screen
    MatrixSet scene_matrices;
    Stack<MATRIX> matrix_stack;  // for walking hierarchies

    // Made by gfx_scene_resources_create
    std::vector<Drawable*> drawable_list;
    DeferredQueue deferred_list;
    std::unique_ptr<D3dStateBlocks> state_blocks;
    std::array<RenderState, BLEND_MODE_COUNT> blend_presets;
    StateDrawable scene_drawable_3d, scene_drawable_2d;
    std::unique_ptr<DepthSortList> depth_sort;
    std::unique_ptr<InstancePool> instance_pool;
    std::unique_ptr<SfxPool> sfx_pool;
};

// The state blocks, presets, scene drawables and pools. They need a driver that has started, and go before it does.
bool gfx_scene_resources_create(EngineContext& ctx);
void gfx_scene_resources_free(EngineContext& ctx);
