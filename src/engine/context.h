// The engine's one context: all state that no single module owns. It lives from start-up to shut-down.
#pragma once

#include <atomic>
#include <cstdint>
#include <string>

#include "platform/clock.h"
#include "platform/window.h"

struct EngineContext;
struct EngineServices;  // graphics/driver_library.h
struct GraphicsState;   // graphics/state.h

using ContextCallback = void (*)(EngineContext&);
using MessageCallback = void (*)(const WindowMessage&, EngineContext&);

// A module is a top-level activity of the game: the field, a battle, the menu. Null callbacks are skipped.
struct ModuleCallbacks {
    ContextCallback begin = nullptr;
    ContextCallback end = nullptr;
    ContextCallback frame = nullptr;
    MessageCallback mouse = nullptr;
    MessageCallback keys = nullptr;
};

// How the main loop reaches the graphics, which lie above it. Empty hooks are skipped.
struct GraphicsHooks {
    bool (*surfaces_check)(EngineContext&) = nullptr;
    ContextCallback present = nullptr;
    ContextCallback trim_frame_pools = nullptr;
    ContextCallback release_texture_cache = nullptr;
    void (*note_frame_time)(Ticks, EngineContext&) = nullptr;
};

enum class DriverType { Direct3D, Software, Library, OpenGL };

struct EngineContext {
    // Main loop
    bool quit = false;
    std::atomic<bool> quit_requested = false;  // Ctrl+Q waits for the quit dialog; the game clock's thread reads it
    bool minimised = false;
    bool present_enabled = true;
    int exit_code = 0;
    uint32_t random_seed = 0;  // 0: from the calendar
    double loop_count = 0;
    double frames_counted = 0;
    double frames_per_second = 0;
    Ticks rate_sample_start = 0;

    // Modules and the application
    ModuleCallbacks module;
    ModuleCallbacks pending_module;
    bool module_switch_pending = false;
    bool (*on_init)(EngineContext&) = nullptr;
    ContextCallback on_exit = nullptr;
    ContextCallback on_quit_dialog = nullptr;
    bool (*on_may_quit)(EngineContext&) = nullptr;
    void (*on_activate_app)(bool active, EngineContext&) = nullptr;
    MessageCallback on_device_change = nullptr;

    // Log
    bool log_to_file = true;
    bool log_to_debugger = true;

    // Window
    std::string window_title = "DEFAULT";
    bool show_cursor = false;
    int desktop_width = 0, desktop_height = 0, desktop_depth = 0;
    int window_x = 0, window_y = 0;
    int client_width = 0, client_height = 0;
    int mouse_x = 0, mouse_y = 0;

    // What the application asks of the graphics before they start
    DriverType driver_type = DriverType::Direct3D;
    std::string driver_path;
    int display_width = 640, display_height = 480;
    int display_depth = 16;  // 0: the desktop's
    int buffer_count = 2;
    bool fullscreen = true;
    bool use_primary_display = true;
    bool system_memory_surfaces = false;
    bool windowed_back_in_system_memory = false;
    bool back_color_key = false;
    bool want_3d_device = true;
    bool use_draw_primitive = false;  // else execute buffers
    bool use_emulated_device = true;  // also: nearest texture filtering
    bool want_zbuffer = true;
    int zbuffer_depth = 0;
    bool rgb_color_model = true;
    int matrix_stack_depth = 32;
    bool verbose_caps = false;
    bool software_lock = false;
    bool texture_cache_enabled = false;
    bool sprite_half_texel = false;
    bool depth_sort_enabled = false;

    // View
    int viewport_x = 0, viewport_y = 0, viewport_width = 640, viewport_height = 480;
    int viewport_right = 639, viewport_bottom = 479;
    float aspect_height = 0;
    float field_of_view = 90;  // vertical, in degrees
    float near_plane = 5, far_plane = 2000;
    float projection_offset_x = 0, projection_offset_y = 0;

    // Set by the graphics for as long as they are up
    GraphicsState* gfx = nullptr;
    GraphicsHooks graphics_hooks;
    const EngineServices* services = nullptr;  // for an outside driver library
};

// Makes the context and registers it; null when memory has run out.
EngineContext* eng_context_create();
EngineContext* eng_context_get();  // null before its creation and after its end
void eng_context_destroy();

void eng_request_quit(EngineContext& ctx);
