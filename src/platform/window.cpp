#include "platform/window.h"

#include <pthread.h>
#include <sys/prctl.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <vector>

#include "platform/clock.h"
#include "platform/host.h"
#include "platform/opengl.h"
#include "platform/pointer.h"
#include "platform/settings.h"

namespace {

constexpr int MAX_FRAME_RATE = 60;
constexpr int PICTURE_DEPTH = 16;

struct Window {
    bool open = false;
    WindowDesc desc;
    uint32_t subsystems = 0;
    SDL_Window* handle = nullptr;
    SDL_Renderer* renderer = nullptr;
    SDL_Texture* texture = nullptr;
    int texture_width = 0, texture_height = 0;
    std::vector<uint16_t> shown;  // empty when the window has to be drawn whatever comes
    Ticks frame_period = TICKS_PER_SECOND / MAX_FRAME_RATE;
    Ticks next_frame = 0;
};

Window window;
int cursor_count = 0;
std::function<void(const Frame565&)> frame_watcher;

std::string display_setting() { return settings_text(KEY_WINDOW, "Display").value_or("window"); }

bool start_subsystem(uint32_t subsystem) {
    if (SDL_InitSubSystem(subsystem) != 0) return false;
    window.subsystems |= subsystem;
    return true;
}

// Where there is no display SDL falls back on drivers that draw into memory.
bool has_real_display() {
    const char* name = SDL_GetCurrentVideoDriver();
    std::string_view driver = name ? name : "dummy";
    return driver != "dummy" && driver != "offscreen";
}

// The largest whole multiple of the picture that leaves some of the desktop free.
int first_scale(const WindowDesc& desc) {
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(0, &desktop) != 0) return 1;
    return std::max(1, std::min(desktop.w / desc.width, desktop.h * 19 / 20 / desc.height));
}

bool create_host_window(const WindowDesc& desc) {
    uint32_t flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (desc.opengl) flags |= SDL_WINDOW_OPENGL;
    if (display_setting() == "fullscreen") flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    int scale = has_real_display() ? first_scale(desc) : 1;
    window.handle = SDL_CreateWindow(desc.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                     desc.width * scale, desc.height * scale, flags);
    if (!window.handle) return false;
    SDL_StopTextInput();  // an input method would swallow the game's keys

    // 59 is how displays of 59.94 Hz call themselves.
    SDL_DisplayMode mode;
    if (SDL_GetDesktopDisplayMode(0, &mode) == 0 && mode.refresh_rate > 0 && mode.refresh_rate < MAX_FRAME_RATE - 1)
        window.frame_period = TICKS_PER_SECOND / mode.refresh_rate;
    return true;
}

bool open_on_host(const WindowDesc& desc) {
    if (!start_subsystem(SDL_INIT_EVENTS)) return false;  // also unseen: a signal to end arrives as an event
    if (host_runs_unseen()) {
        if (!desc.opengl) return true;
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    }
    if (!start_subsystem(SDL_INIT_VIDEO)) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");  // newer SDLs don't fall back on it by themselves
        if (!start_subsystem(SDL_INIT_VIDEO)) return false;
    }
    if (!has_real_display()) {
        if (!host_runs_unseen()) std::fputs("There is no display: the game runs unseen.\n", stderr);
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "software");
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    }
    return create_host_window(desc);
}

// Made with the first picture, since a window that OpenGL draws into needs none of it.
bool prepare_texture(int width, int height) {
    const uint32_t flags = host_waits_for_display() ? SDL_RENDERER_PRESENTVSYNC : 0;
    if (!window.renderer) window.renderer = SDL_CreateRenderer(window.handle, -1, flags);
    if (!window.renderer) return false;
    if (window.texture && window.texture_width == width && window.texture_height == height) return true;
    if (window.texture) SDL_DestroyTexture(window.texture);
    window.texture =
        SDL_CreateTexture(window.renderer, SDL_PIXELFORMAT_RGB565, SDL_TEXTUREACCESS_STREAMING, width, height);
    window.texture_width = width;
    window.texture_height = height;
    return window.texture;
}

// Scaling is the dearest part of a standing screen, above all without a graphics card, so a repeated picture is
// skipped.
bool note_new_picture(const Frame565& frame) {
    size_t size = static_cast<size_t>(frame.width) * frame.height;
    bool changed = window.shown.size() != size;
    window.shown.resize(size);
    for (int y = 0; y < frame.height; y++) {
        const uint16_t* row = frame.pixels + y * frame.pitch;
        uint16_t* shown_row = window.shown.data() + y * frame.width;
        changed = changed || !std::equal(row, row + frame.width, shown_row);
        if (changed) std::copy_n(row, frame.width, shown_row);
    }
    return changed;
}

void draw_frame(const Frame565& frame) {
    int width = 0, height = 0;
    if (!prepare_texture(frame.width, frame.height)) return;
    SDL_RenderClear(window.renderer);  // before the size is asked for: newer SDLs learn here that it has changed
    SDL_GetRendererOutputSize(window.renderer, &width, &height);
    SDL_Rect area = host_picture_area(width, height);

    // Whole multiples stay crisp; at other sizes that would make some pixels wider than others.
    SDL_SetTextureScaleMode(window.texture, area.w % frame.width == 0 ? SDL_ScaleModeNearest : SDL_ScaleModeLinear);
    SDL_UpdateTexture(window.texture, nullptr, frame.pixels, frame.pitch * static_cast<int>(sizeof *frame.pixels));
    SDL_RenderCopy(window.renderer, window.texture, nullptr, &area);
    SDL_RenderPresent(window.renderer);
}

// SDL turns the signals to end into events, which nobody takes while a box is open: there they end the game outright.
// The box belongs to a process that SDL forks, and has to go with the game.
void show_box(const std::string& text, const std::string& caption) {
    [[maybe_unused]] static const int once = pthread_atfork(nullptr, nullptr, [] { prctl(PR_SET_PDEATHSIG, SIGTERM); });
    auto on_interrupt = std::signal(SIGINT, SIG_DFL);
    auto on_terminate = std::signal(SIGTERM, SIG_DFL);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_WARNING, caption.c_str(), text.c_str(), window.handle);
    std::signal(SIGINT, on_interrupt);
    std::signal(SIGTERM, on_terminate);
}

void apply_cursor() {
    if (window.handle) SDL_ShowCursor(cursor_count >= 0);
}

}  // namespace

bool host_runs_unseen() { return display_setting() == "none"; }

SDL_Window* host_window() { return window.handle; }

SDL_Rect host_picture_area(int width, int height) {
    const WindowDesc& picture = window.desc;
    int fitted_width = std::clamp(height * picture.width / picture.height, 1, std::max(width, 1));
    int fitted_height = std::clamp(width * picture.height / picture.width, 1, std::max(height, 1));
    return {(width - fitted_width) / 2, (height - fitted_height) / 2, fitted_width, fitted_height};
}

SDL_Point host_picture_point(int window_x, int window_y) {
    if (!window.handle) return {window_x, window_y};
    int width, height;
    SDL_GetWindowSize(window.handle, &width, &height);
    SDL_Rect area = host_picture_area(width, height);
    const WindowDesc& picture = window.desc;
    return {std::clamp((window_x - area.x) * picture.width / area.w, 0, picture.width - 1),
            std::clamp((window_y - area.y) * picture.height / area.h, 0, picture.height - 1)};
}

uint32_t host_picture_size() { return message_pair(window.desc.width, window.desc.height); }

void host_forget_picture() { window.shown.clear(); }

void host_pace_frame() {
    Ticks due = std::max(window.next_frame, clock_ticks());
    clock_wait_until(due);
    window.next_frame = due + window.frame_period;
}

bool host_waits_for_display() { return SDL_GetWindowFlags(window.handle) & SDL_WINDOW_FULLSCREEN; }

const std::function<void(const Frame565&)>& host_frame_watcher() { return frame_watcher; }

bool window_open(const WindowDesc& desc) {
    window_close();
    if (desc.width <= 0 || desc.height <= 0) return false;
    window.desc = desc;
    if (!open_on_host(desc)) {
        std::fprintf(stderr, "%s\n", SDL_GetError());
        window_close();
        return false;
    }
    window.open = true;
    apply_cursor();

    int x = 0, y = 0;
    if (window.handle) SDL_GetWindowPosition(window.handle, &x, &y);
    window_send({WM_MOVE, 0, message_pair(x, y)});
    window_send({WM_SIZE, SIZE_RESTORED, host_picture_size()});
    return true;
}

void window_close() {
    opengl_context_destroy();
    if (window.renderer) SDL_DestroyRenderer(window.renderer);  // and its texture
    if (window.handle) SDL_DestroyWindow(window.handle);
    for (uint32_t subsystem : {SDL_INIT_VIDEO, SDL_INIT_EVENTS})
        if (window.subsystems & subsystem) SDL_QuitSubSystem(subsystem);
    window = {};
    host_drop_messages();
}

void window_send(const WindowMessage& message) {
    if (window.desc.procedure) window.desc.procedure(message);
}

int window_cursor_show(bool on) {
    cursor_count += on ? 1 : -1;
    apply_cursor();
    return cursor_count;
}

void window_capture_pointer(bool on) {
    if (window.handle) SDL_SetRelativeMouseMode(on ? SDL_TRUE : SDL_FALSE);
}

int window_message_box(const std::string& text, const std::string& caption) {
    // Nobody could answer a box in a test, even on a machine that has a display.
    if (host_runs_unseen() || clock_is_virtual() || SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return MESSAGE_BOX_OK;
    if (has_real_display()) show_box(text, caption);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return MESSAGE_BOX_OK;
}

// The depth is that of the pictures which the window takes, whatever the desktop's is.
DisplayMode window_desktop_mode() {
    SDL_DisplayMode mode;
    if (!window.handle || SDL_GetDesktopDisplayMode(0, &mode) != 0) return {640, 480, PICTURE_DEPTH};
    return {mode.w, mode.h, PICTURE_DEPTH};
}

void window_present(const Frame565& frame) {
    if (!window.open) return;
    host_pace_frame();
    if (window.handle && note_new_picture(frame)) draw_frame(frame);
    if (frame_watcher) frame_watcher(frame);
}

void window_watch_frames(std::function<void(const Frame565&)> watcher) { frame_watcher = std::move(watcher); }
