// Lines of text for debug displays. They go straight into the picture, so they need no font file and no batch.
#pragma once

#include <string_view>

struct EngineContext;

// Yellow on blue, 6 x 16 pixels a character, (x, y) being the top left corner. Call it after the frame has been drawn
// and before it is presented. False when the driver has no surface to draw on, as with OpenGL.
bool app_debug_text_out(int x, int y, std::string_view text, EngineContext& ctx);
