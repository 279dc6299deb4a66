// Stands in for the graphics until they exist: every picture is black.
#include <vector>

#include "app/screen.h"

namespace {

void present_black(EngineContext& ctx) {
    static std::vector<uint16_t> black;
    black.resize(ctx.display_width * ctx.display_height);
    window_present({black.data(), ctx.display_width, ctx.display_height, ctx.display_width});
}

}  // namespace

void graphics_standin_start(EngineContext& ctx) { ctx.graphics_hooks.present = present_black; }

void app_clear_screen(EngineContext& ctx) {
    present_black(ctx);
    ctx.present_enabled = false;
}

void app_set_default_view(EngineContext&) {}
