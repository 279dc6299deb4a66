#include "app/window_callbacks.h"

#include "engine/log.h"
#include "movie/movie.h"
#include "state/modes.h"

AppOptions app_options;

void app_on_activate(bool active, EngineContext&) {
    d3d_log_line("WM_ACTIVATEAPP \n");
    if (active) {
        if (!movie_restore_surface()) d3d_log_line("Could not restore movie surface \n");
        movie_resume();
    } else {
        movie_pause();
        app_options.ctrl_down = app_options.shift_down = false;  // their key-ups will go to another window
    }
}

bool app_may_quit(EngineContext&) {
    constexpr int MAIN_MODE_UNUSED_24 = 24;
    switch (static_cast<int>(app_next_mode)) {
    case MAIN_MODE_SUBMARINE:
    case MAIN_MODE_SWIRL:
    case MAIN_MODE_UNUSED_24:
    case MAIN_MODE_ENDING_MOVIE:
    case MAIN_MODE_OPENING_CREDITS:
    case MAIN_MODE_ENDING_CREDITS: return false;
    case MAIN_MODE_FIELD: return movie_is_stopped();
    default: return true;
    }
}

void app_on_mouse(const WindowMessage& message, EngineContext& ctx) {
    ctx.mouse_x = message.b & 0xFFFF;
    ctx.mouse_y = message.b >> 16;
}

void app_on_key(const WindowMessage& message, EngineContext&) {
    if (message.kind == WM_CHAR) {
        if (message.a == 'q' && app_options.ctrl_down) app_next_mode = MAIN_MODE_QUIT;
        return;
    }
    bool down = message.kind == WM_KEYDOWN;
    if (message.a == VK_SHIFT) app_options.shift_down = down;
    if (message.a == VK_CONTROL) app_options.ctrl_down = down;
    if (message.a != VK_F1 || !down) return;
    if (app_options.shift_down)
        app_options.f1_toggle = !app_options.f1_toggle;
    else
        eng_message_box("F1", "KEYPRESS");
}
