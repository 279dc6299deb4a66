#include "tests/support/screen.h"

#include <algorithm>
#include <cstdlib>

#include "engine/main_loop.h"
#include "graphics/draw.h"
#include "graphics/load_options.h"
#include "graphics/startup.h"
#include "platform/opengl.h"
#include "platform/settings.h"
#include "tests/support/png.h"

namespace {

constexpr uint32_t OPTION_TEXTURE_CACHE = 2;

void write_settings(const ScreenSetup& setup) {
    constexpr DriverType BY_NUMBER[] = {DriverType::Software, DriverType::Direct3D, DriverType::OpenGL};
    settings_set_bytes(KEY_GRAPHICS, "DD_GUID", DeviceId{});
    settings_set_number(KEY_GRAPHICS, "Driver", std::ranges::find(BY_NUMBER, setup.driver) - BY_NUMBER);
    settings_set_text(KEY_GRAPHICS, "DriverPath", "");
    settings_set_number(KEY_GRAPHICS, "Mode", setup.mode);
    settings_set_number(KEY_GRAPHICS, "Options", setup.texture_cache ? OPTION_TEXTURE_CACHE : 0);
}

void open_window(const ScreenSetup& setup, const EngineContext& ctx) {
    settings_set_text(KEY_WINDOW, "Display", setup.present_to_window ? "window" : "none");
    window_open(
        {.width = ctx.display_width, .height = ctx.display_height, .opengl = setup.driver == DriverType::OpenGL});
}

}  // namespace

TestScreen::TestScreen(const ScreenSetup& setup) : ctx(*eng_context_create()) {
    setenv("SDL_VIDEODRIVER", "offscreen", true);  // no message box may wait for a person
    if (!clock_is_virtual()) clock_use_virtual();
    if (setup.own_settings) settings_use_file(folder / "settings.ini");
    write_settings(setup);

    app_apply_graphics_settings(ctx);
    ctx.client_width = ctx.display_width;
    ctx.client_height = ctx.display_height;
    ctx.near_plane = 125;
    ctx.far_plane = 50000;
    if (setup.driver == DriverType::OpenGL || setup.present_to_window) open_window(setup, ctx);
    if (setup.adjust) setup.adjust(ctx);
    started = eng_graphics_init(ctx);
    if (started && setup.mode == GRAPHICS_MODE_CENTRED) gfx_set_viewport(160, 120, 320, 240, ctx);
    rsd_build_mode_set(false);
    rsd_default_flags_set(LOAD_DRAW_WHEN_POSED);
}

TestScreen::~TestScreen() {
    eng_graphics_uninit(ctx);
    window_close();
    eng_context_destroy();
}

void TestScreen::frame(const std::function<void()>& draw_3d, const std::function<void()>& draw_2d) {
    gfx_frame_pools_reset(ctx);
    gfx_clear_all(ctx);
    if (gfx_begin_scene(RenderPass::Scene3d, ctx)) {
        if (draw_3d) draw_3d();
        gfx_set_render_pass(RenderPass::Overlay2d, ctx);
        gfx_deferred_draw(ctx);
        gfx_depth_sort_end_frame(ctx);
        if (draw_2d) draw_2d();
        gfx_end_scene(ctx);
    }
    gfx_driver_ops(ctx).flip(ctx);
}

void TestScreen::module_frame(ContextCallback frame) {
    if (eng_surfaces_check(ctx)) frame(ctx);
    gfx_present(ctx);
}

VideoPicture TestScreen::picture() const {
    if (ctx.driver_type != DriverType::OpenGL) return video_front_buffer();
    Frame565 front = opengl_front_picture();
    return {front.width, front.height, {front.pixels, front.pixels + front.width * front.height}};
}

VideoPicture TestScreen::save(std::string_view name) const {
    VideoPicture shown = picture();
    save_picture(name, shown.width, shown.height, shown.pixels);
    return shown;
}
