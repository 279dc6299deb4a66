#define GL_GLEXT_PROTOTYPES  // for the frame buffer objects

#include "platform/opengl.h"

#include <dlfcn.h>
#include <link.h>

#include <algorithm>
#include <cstring>
#include <vector>

#include "platform/host.h"
#include "platform/rgb565.h"

namespace {

constexpr GLuint WINDOW_BUFFER = 0;

struct OpenGl {
    SDL_GLContext context = nullptr;
    int width = 0, height = 0;
    GLuint front = 0, back = 0;
    bool seen = false;
    std::vector<uint32_t> read_back;
    std::vector<uint16_t> picture;
};
OpenGl gl;

bool fail(const char* reason) {
    SDL_SetError("%s", reason);
    return false;
}

// Mesa keeps a few blocks in its globals, which the leak check would report once Mesa is unloaded. So it stays loaded,
// and no report has to be suppressed.
[[maybe_unused]] void keep_mesa_loaded() {
    std::vector<std::string> paths;
    auto collect = [](dl_phdr_info* library, size_t, void* found) {
        for (const char* part : {"_dri.so", "_mesa.so", "libglapi.so"}) {
            if (std::strstr(library->dlpi_name, part))
                static_cast<std::vector<std::string>*>(found)->push_back(library->dlpi_name);
        }
        return 0;
    };
    dl_iterate_phdr(collect, &paths);
    for (const std::string& path : paths) dlopen(path.c_str(), RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
}

void attach_storage(GLenum attachment, GLenum format) {
    GLuint storage = 0;
    glGenRenderbuffers(1, &storage);
    glBindRenderbuffer(GL_RENDERBUFFER, storage);
    glRenderbufferStorage(GL_RENDERBUFFER, format, gl.width, gl.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, storage);
}

// Leaves the new buffer bound.
bool create_buffer(bool with_depth, GLuint& buffer) {
    glGenFramebuffers(1, &buffer);
    glBindFramebuffer(GL_FRAMEBUFFER, buffer);
    attach_storage(GL_COLOR_ATTACHMENT0, GL_RGB8);
    if (with_depth) attach_storage(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) return fail("the buffers can't be made");
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    return true;
}

void copy_back_buffer(const SDL_Rect& to) {
    // Whole multiples stay crisp; at other sizes that would make some pixels wider than others.
    glBlitFramebuffer(0, 0, gl.width, gl.height, to.x, to.y, to.x + to.w, to.y + to.h, GL_COLOR_BUFFER_BIT,
                      to.w % gl.width == 0 ? GL_NEAREST : GL_LINEAR);
}

void draw_into_window() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(host_window(), &width, &height);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, WINDOW_BUFFER);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    copy_back_buffer(host_picture_area(width, height));
    SDL_GL_SwapWindow(host_window());
}

}  // namespace

bool opengl_window_ready() {
    SDL_Window* window = host_window();
    return (window && SDL_GetWindowFlags(window) & SDL_WINDOW_OPENGL) || fail("there is no window for OpenGL");
}

bool opengl_context_create() {
    opengl_context_destroy();
    gl.context = SDL_GL_CreateContext(host_window());
    if (gl.context) SDL_GL_SetSwapInterval(host_waits_for_display());
#ifdef __SANITIZE_ADDRESS__
    keep_mesa_loaded();
#endif
    gl.seen = !host_runs_unseen();
    return gl.context != nullptr;
}

bool opengl_make_current() { return gl.context && SDL_GL_MakeCurrent(host_window(), gl.context) == 0; }

bool opengl_buffers_create() {
    if (!SDL_GL_ExtensionSupported("GL_ARB_framebuffer_object")) return fail("there are no frame buffer objects");
    gl.width = host_picture_size() & 0xFFFF;
    gl.height = host_picture_size() >> 16;
    return create_buffer(false, gl.front) && create_buffer(true, gl.back);
}

std::string opengl_last_error() {
    std::string text = SDL_GetError();
    SDL_ClearError();
    return text;
}

void opengl_context_destroy() {
    if (gl.context) SDL_GL_DeleteContext(gl.context);
    gl = {};
}

void opengl_present() {
    if (!gl.back) return;
    opengl_read_from(OpenGlBuffer::Back);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, gl.front);
    copy_back_buffer({0, 0, gl.width, gl.height});
    glFlush();

    host_pace_frame();
    if (gl.seen) draw_into_window();
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, gl.back);
    if (const auto& watcher = host_frame_watcher()) watcher(opengl_front_picture());
}

void opengl_read_from(OpenGlBuffer buffer) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, buffer == OpenGlBuffer::Front ? gl.front : gl.back);
}

Frame565 opengl_front_picture() {
    if (!gl.back) return {};
    gl.read_back.resize(gl.width * gl.height);
    gl.picture.resize(gl.read_back.size());
    opengl_read_from(OpenGlBuffer::Front);
    glReadPixels(0, 0, gl.width, gl.height, GL_BGRA, GL_UNSIGNED_BYTE, gl.read_back.data());
    for (int y = 0; y < gl.height; y++) {
        const uint32_t* row = &gl.read_back[(gl.height - 1 - y) * gl.width];
        std::transform(row, row + gl.width, &gl.picture[y * gl.width], rgb_to_565);
    }
    return {gl.picture.data(), gl.width, gl.height, gl.width};
}
