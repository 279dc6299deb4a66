#include "engine/window_proc.h"

#include "engine/log.h"

namespace {

// Ctrl+Q counts when Control is down as Q goes down, and is acted on when Q comes up.
struct QuitKeys {
    bool control_down = false;
    bool q_down = false;
    bool q_with_control = false;
} quit_keys;

void watch_quit_keys(const WindowMessage& message, EngineContext& ctx) {
    bool down = message.kind == WM_KEYDOWN;
    if (message.a == VK_CONTROL) quit_keys.control_down = down;
    if (message.a != VK_Q || down == quit_keys.q_down) return;  // a held key repeats its key-down
    quit_keys.q_down = down;
    if (down)
        quit_keys.q_with_control = quit_keys.control_down;
    else if (quit_keys.q_with_control && (!ctx.on_may_quit || ctx.on_may_quit(ctx)))
        ctx.quit_requested = true;
}

bool adopt_desktop_mode(EngineContext& ctx) {
    DisplayMode desktop = window_desktop_mode();
    ctx.desktop_width = desktop.width;
    ctx.desktop_height = desktop.height;
    ctx.desktop_depth = desktop.depth;
    if (ctx.display_depth == 0) ctx.display_depth = desktop.depth;
    if (ctx.fullscreen || ctx.display_depth < 0 || ctx.display_depth == desktop.depth) return true;
    eng_report_failure(eng_format("Requested bits per pixel (%d) doesn't match desktop bits per pixel (%d)",
                                  ctx.display_depth, desktop.depth),
                       "ERROR");
    return false;
}

}  // namespace

bool eng_window_create(EngineContext& ctx) {
    quit_keys = {};
    if (!window_open({.width = ctx.display_width,
                      .height = ctx.display_height,
                      .title = ctx.window_title,
                      .opengl = ctx.driver_type == DriverType::OpenGL,
                      .procedure = eng_window_proc})) {
        eng_report_failure("The window could not be opened.");
        return false;
    }
    if (!ctx.show_cursor) window_cursor_show(false);
    if (!adopt_desktop_mode(ctx)) return false;

    if (!ctx.on_init) return true;
    if (!ctx.on_init(ctx)) return false;
    if (ctx.module.begin) ctx.module.begin(ctx);
    return true;
}

void eng_window_proc(const WindowMessage& message) {
    if (!eng_context_get()) return;
    EngineContext& ctx = *eng_context_get();
    switch (message.kind) {
    case WM_MOVE:
        ctx.window_x = static_cast<int16_t>(message.b);
        ctx.window_y = static_cast<int16_t>(message.b >> 16);
        break;
    case WM_SIZE:
        ctx.client_width = message.b & 0xFFFF;
        ctx.client_height = message.b >> 16;
        ctx.minimised = message.a == SIZE_MINIMIZED;
        break;
    case WM_CLOSE:
        d3d_log_line("WM_CLOSE \n");
        eng_request_quit(ctx);
        window_post({WM_QUIT, 0});
        break;
    case WM_QUIT:
        d3d_log_line("WM_QUIT \n");
        ctx.exit_code = static_cast<int>(message.a);
        break;
    case WM_ACTIVATEAPP:
        if (!message.a) quit_keys = {};  // the key-ups will go to another window
        if (ctx.on_activate_app) ctx.on_activate_app(message.a != 0, ctx);
        break;
    case WM_KEYDOWN:
    case WM_KEYUP:
    case WM_CHAR:
        if (ctx.module.keys) ctx.module.keys(message, ctx);
        if (message.kind != WM_CHAR) watch_quit_keys(message, ctx);
        break;
    case WM_DEVICECHANGE:
        if (ctx.on_device_change) ctx.on_device_change(message, ctx);
        break;
    default:
        bool from_mouse = message.kind >= WM_MOUSEMOVE && message.kind <= WM_MBUTTONDBLCLK;
        if (from_mouse && ctx.module.mouse) ctx.module.mouse(message, ctx);
    }
}
