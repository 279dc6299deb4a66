// The rendering context and its frame buffer: start and end, viewport, clearing and reading.

#include <algorithm>
#include <cstring>

#include "engine/log.h"
#include "graphics/gl/driver.h"
#include "graphics/gl/state.h"

namespace {

void log_steps(std::initializer_list<int> steps) {
    for (int step : steps) eng_log("GL INIT: %d \n", step);
}

// Returns false so that a failing step can log and give up in one statement.
bool gl_report_system_error(const char* label) {
    eng_log("ERROR: %s\n  %s\n", label, opengl_last_error().c_str());
    return false;
}

bool make_context() {
    if (!opengl_window_ready()) return gl_report_system_error("GetDC");
    log_steps({30, 35, 40, 50, 60, 70});  // the pixel format came with the window
    if (!opengl_context_create()) return gl_report_system_error("wglCreateContext");
    log_steps({80});
    // The order matters: buffers are created only once the context is current, since GL calls act
    // on the current context.
    if (!opengl_make_current() || !opengl_buffers_create()) return gl_report_system_error("wglMakeCurrent");
    log_steps({90});
    return true;
}

// All else stays as a new context has it: no lighting, fog, smoothing, stipple, stencil, arrays or texturing.
void set_fixed_state() {
    glFrontFace(GL_CW);
    glEnable(GL_CULL_FACE);
    glCullFace(GL_BACK);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glTexEnvi(GL_TEXTURE_ENV, GL_TEXTURE_ENV_MODE, GL_MODULATE);
}

bool gl_init_context() {
    log_steps({10, 20});
    bool made = make_context();
    // Logged on failure as well; step 110 is the first that shows the context was made.
    log_steps({100, 105});
    if (!made) return false;

    log_steps({110});
    for (GLenum name : {GL_VENDOR, GL_RENDERER, GL_VERSION, GL_EXTENSIONS}) {
        // glGetString gives null on an error, which std::string can't be built from.
        const char* text = reinterpret_cast<const char*>(glGetString(name));
        d3d_log_line(std::string(text ? text : "") + "\n");
    }
    log_steps({120});
    set_fixed_state();
    d3d_log_line("GL DOUBLE BUFFER \n");  // the platform's two buffers, whatever the window has
    log_steps({130});
    return true;
}

}  // namespace

bool gl_setup_pixel_format(EngineContext& ctx) {
    GraphicsState& gfx = *ctx.gfx;
    // A later call keeps the context and only renews the formats. The driver data is set after a
    // successful start, so a failed one can be tried again.
    if (!gfx.driver_data) {
        if (!gl_init_context()) return false;
        gfx.driver_data = std::make_shared<GlState>();
    }
    // Not the frame buffer's own format: modules make their 16-bit pictures by these masks.
    gfx.screen_format = d3d_pixel_format_from_desc(PIXELS_RGB_565);
    gfx.texture_formats = {d3d_pixel_format_from_desc(PIXELS_RGBA_BYTES)};
    return true;
}

void gl_shutdown(EngineContext& ctx) {
    // Goes before the context, so that whatever its destruction frees in GL still has one.
    ctx.gfx->driver_data.reset();
    opengl_context_destroy();
}

void gl_clear(bool colour, bool depth, bool, EngineContext& ctx) {
    if (!(colour || depth) || !opengl_make_current()) return;
    const FloatColour& background = gl_state(ctx).background;
    if (colour) glClearColor(background.red, background.green, background.blue, background.alpha);
    // glClear obeys the depth mask, so with depth writes off the depth buffer would stay as it
    // was. Writes remain on afterwards.
    if (depth) glDepthMask(GL_TRUE);
    glClear((colour ? GL_COLOR_BUFFER_BIT : 0) | (depth ? GL_DEPTH_BUFFER_BIT : 0));
}

void gl_set_viewport(int x, int y, int width, int height, EngineContext& ctx) {
    // GL counts rows from the bottom: on a display 480 high, y 10 and height 100 give 370.
    // Negative sizes are a GL error and become 0.
    glViewport(x, ctx.display_height - y - height, std::max(width, 0), std::max(height, 0));
    glMatrixMode(GL_PROJECTION);
    glLoadIdentity();
    // Maps screen pixels, with y growing downwards, onto the viewport. An empty one keeps the
    // identity, as glOrtho rejects equal edges.
    if (width > 0 && height > 0) glOrtho(x, x + width, y + height, y, 1, -1);  // depths pass unchanged
}

// Samples every step_x-th column and step_y-th row and writes the picture bottom row first. Pixels
// outside the display are skipped, so `out` keeps what it held there.
void gl_read_pixels(int x, int y, int width, int height, int step_x, int step_y, OpenGlBuffer buffer, uint8_t* out,
                    const EngineContext& ctx) {
    // 64-bit, so that a large size times a large step doesn't overflow before it is clipped to the
    // display.
    const int64_t across = std::max(step_x, 1), down = std::max(step_y, 1);
    const int64_t left = std::max(x, 0), right = std::min<int64_t>(x + width * across, ctx.display_width);
    const int64_t top = std::max(y, 0), bottom = std::min<int64_t>(y + height * down, ctx.display_height);
    if (left >= right || top >= bottom) return;

    std::vector<uint32_t> area((right - left) * (bottom - top));
    opengl_read_from(buffer);
    glReadPixels(GLint(left), GLint(ctx.display_height - bottom), GLsizei(right - left), GLsizei(bottom - top), GL_RGBA,
                 GL_UNSIGNED_BYTE, area.data());

    for (int64_t row = 0; row < height; row++) {
        int64_t screen_y = y + row * down;
        if (screen_y < top || screen_y >= bottom) continue;
        // The area's first row is the lowest on the screen. With top 10 and bottom 13, screen row
        // 12 is area row 0 and screen row 10 is area row 2.
        const uint32_t* from = &area[(bottom - 1 - screen_y) * (right - left)];
        uint8_t* to = out + (height - 1 - row) * width * sizeof *from;
        for (int64_t column = 0; column < width; column++, to += sizeof *from) {
            int64_t screen_x = x + column * across;
            if (screen_x >= left && screen_x < right) std::memcpy(to, &from[screen_x - left], sizeof *from);
        }
    }
}
