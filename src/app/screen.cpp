#include "app/screen.h"

#include "engine/config.h"
#include "graphics/draw.h"

void app_clear_screen(EngineContext& ctx) {
    ctx.present_enabled = true;
    auto [x, y, width, height] = app_picture_area();
    gfx_set_viewport(x, y, width, height, ctx);
    gfx_set_background_color({.alpha = 1}, ctx);
    for (int buffer = 0; buffer < 2; buffer++) {
        gfx_clear_all(ctx);
        gfx_present(ctx);
    }
    ctx.present_enabled = false;
}

void app_set_default_view(EngineContext& ctx) { mat_model_set(mat_translation({0, 1250, 2500}), ctx); }
