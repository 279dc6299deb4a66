// OpenGL for a window that was opened with `opengl`. Drawing goes into a back buffer of the picture's own size, never
// into the window: so it outlasts a present, and can be read whatever the window's size and whatever covers it.
// For the main thread only.
#pragma once

#include <GL/gl.h>

#include <string>

#include "platform/window.h"

// The steps of the start, in their order. After a failure opengl_last_error() tells why.
bool opengl_window_ready();
bool opengl_context_create();
bool opengl_make_current();
bool opengl_buffers_create();  // both black, and without alpha: it always reads as opaque

std::string opengl_last_error();  // and forgets it
void opengl_context_destroy();    // with all that was made in it; also done when the window closes

// The back buffer is copied to the front buffer, and that is shown as window_present would show it.
void opengl_present();

// Chooses where glReadPixels reads.
enum class OpenGlBuffer { Front, Back };
void opengl_read_from(OpenGlBuffer buffer);

// What was presented last, until the next call. Empty without a context.
Frame565 opengl_front_picture();
