// The OpenGL driver. It projects on the processor and hands OpenGL 1.1 nothing but screen coordinates.
// README.md lists where its pictures differ from the Direct3D driver's.
#pragma once

#include <cstdint>

struct EngineContext;
enum class OpenGlBuffer;

// Fills the context's table. The window must have been opened for OpenGL.
bool gl_driver_ops_fill(EngineContext& ctx);

// Reads `width` x `height` pixels as red, green, blue and alpha bytes, the bottom row first: from x, y on, counted from
// the top left, every step-th. Where that leaves the screen, `out` stays as it is.
void gl_read_pixels(int x, int y, int width, int height, int step_x, int step_y, OpenGlBuffer buffer, uint8_t* out,
                    const EngineContext& ctx);
