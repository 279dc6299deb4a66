// For the benchmarks that draw: the driver that the command line asks for, and the wait for a frame's last pixel.
#pragma once

#include <algorithm>
#include <string_view>

#include "engine/context.h"
#include "graphics/draw.h"
#include "platform/opengl.h"

// The word "software" or "opengl" among the arguments; without one, Direct3D.
inline DriverType bench_driver(int count, char** words) {
    const auto given = [&](std::string_view word) { return std::count(words + 1, words + count, word) > 0; };
    return given("software") ? DriverType::Software : given("opengl") ? DriverType::OpenGL : DriverType::Direct3D;
}

// Drivers queue their work. Without a present nothing else would wait for it.
inline void bench_finish_pixels(const EngineContext& ctx) {
    if (ctx.driver_type == DriverType::OpenGL)
        glFinish();
    else if (gfx_lock_surface(SurfaceIndex::Back))
        gfx_unlock_surface(SurfaceIndex::Back);
}
