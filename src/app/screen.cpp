#include "app/screen.h"

#include "engine/config.h"
#include "graphics/draw.h"

namespace {

struct Viewport {
    int x, y, width, height;
};

// By graphics mode.
constexpr Viewport VIEWPORTS[] = {{0, 0, 320, 240}, {160, 120, 320, 240}, {0, 0, 640, 480}};

}  // namespace

void app_clear_screen(EngineContext& ctx) {
    ctx.present_enabled = true;
    if (auto mode = static_cast<size_t>(app_graphics_mode()); mode < std::size(VIEWPORTS)) {
        auto [x, y, width, height] = VIEWPORTS[mode];
        gfx_set_viewport(x, y, width, height, ctx);
    }
    gfx_set_background_color({.alpha = 1}, ctx);
    for (int buffer = 0; buffer < 2; buffer++) {
        gfx_clear_all(ctx);
        gfx_present(ctx);
    }
    ctx.present_enabled = false;
}

void app_set_default_view(EngineContext& ctx) { mat_model_set(mat_translation({0, 1250, 2500}), ctx); }
