/*
 * Starts and stops the graphics by way of one table row for each kind of driver. eng_graphics_init
 * picks the row, lets it fill the driver's operations, opens the display and the 3D device if the
 * row asks for them, and hands over to start_driver, which runs the driver's `init` and then
 * builds the scene's resources. All of it lives in `ctx.gfx`, which is set before the first step
 * that can fail, so eng_graphics_uninit can clear up after a partial start. The main loop's hooks
 * go in last and come out first, because they rely on a complete state.
 */
#include "graphics/startup.h"

#include <algorithm>
#include <string>

#include "engine/log.h"
#include "graphics/d3d/device.h"
#include "graphics/d3d/driver.h"
#include "graphics/draw.h"
#include "graphics/driver_library.h"
#include "graphics/gl/driver.h"
#include "graphics/state.h"
#include "graphics/sw/driver.h"
#include "graphics/texture_cache.h"

namespace {

// What the engine makes for a driver before the driver's own `init`.
enum class DriverNeeds { Nothing, Display, DisplayAndDevice };

// With `uses_3d_device` false, eng_graphics_init clears the context's wish for a 3D device.
struct DriverChoice {
    const char* name;
    bool (*ops_fill)(EngineContext&);
    DriverNeeds needs;
    bool uses_3d_device;
};

// By DriverType.
constexpr DriverChoice DRIVERS[] = {
    {"Direct3D", d3d_driver_ops_fill, DriverNeeds::DisplayAndDevice, true},
    {"software", sw_driver_ops_fill, DriverNeeds::Display, false},
    {"outside", gfx_library_ops_fill, DriverNeeds::Nothing, true},
    {"OpenGL", gl_driver_ops_fill, DriverNeeds::Nothing, false},
};

// The pool hook dereferences `sfx_pool` without a check, so these may be installed only once the
// scene's resources exist.
constexpr GraphicsHooks HOOKS = {
    .surfaces_check = d3d_surfaces_check,
    .present = gfx_present,
    .trim_frame_pools = [](EngineContext& ctx) { d3d_sfx_pool_trim(*ctx.gfx->sfx_pool); },
    .release_texture_cache = [](EngineContext&) { texc_release_all(); },
    .note_frame_time = [](Ticks time, EngineContext& ctx) { ctx.gfx->frame_stats.frame_time = time; },
};

// Answers false so that a caller can report and leave in one statement.
bool fail(const std::string& reason) {
    eng_report_failure("The graphics could not be started: " + reason + ".");
    return false;
}

// Clears twice with a present between: where a present swaps two buffers, a single clear would
// leave an old picture in the other.
void blacken_both_buffers(EngineContext& ctx) {
    gfx_set_background_color({.alpha = 1}, ctx);
    gfx_clear_all(ctx);
    gfx_present(ctx);
    gfx_clear_all(ctx);
}

// Also tells the screen's pixel format.
bool lock_test() {
    d3d_log_line("LOCK UNLOCK TEST \n");
    if (!gfx_lock_surface(SurfaceIndex::BackWithFormat)) return false;
    gfx_unlock_surface(SurfaceIndex::Back);
    return true;
}

bool eng_graphics_resources_init(EngineContext& ctx) {
    d3d_log_line("MATRIX INITIALIZE \n");
    // A negative depth counts as 0: -3 gives a stack made with 0.
    ctx.gfx->matrix_stack = stack_new<MATRIX>(std::max(ctx.matrix_stack_depth, 0));
    return gfx_scene_resources_create(ctx);
}

// Answers what went wrong, or null.
const char* start_driver(const DriverChoice& driver, EngineContext& ctx) {
    GraphicsState& gfx = *ctx.gfx;
    // The test stands first in the condition so that it runs for every driver, as it also finds
    // the format. Its failure counts only where the engine opened the display itself.
    if (!lock_test() && driver.needs != DriverNeeds::Nothing) return "the back buffer can't be locked";
    gfx.channel_tables = d3d_channel_tables_build(gfx.screen_format);
    if (!gfx.driver_ops.init(ctx)) return "the driver did not start";
    // From here on eng_graphics_uninit blackens the buffers, which takes a working driver.
    gfx.driver_started = true;
    // A driver without lockable surfaces has told the screen's format only now.
    gfx.channel_tables = d3d_channel_tables_build(gfx.screen_format);

    gfx_set_viewport(0, 0, ctx.display_width, ctx.display_height, ctx);
    blacken_both_buffers(ctx);
    return eng_graphics_resources_init(ctx) ? nullptr : "the scene could not be set up";
}

}  // namespace

bool eng_graphics_init(EngineContext& ctx) {
    d3d_log_line("INITIALIZE DD/D3D START \n");
    // eng_graphics_uninit deletes this, so a second start needs that call before it.
    ctx.gfx = new GraphicsState;
    ctx.gfx->d3d = std::make_shared<D3dState>();

    // Unsigned, so one comparison catches both ends: -1 becomes the largest size_t and fails like
    // 4 does.
    auto type = static_cast<size_t>(ctx.driver_type);
    if (type >= std::size(DRIVERS)) return fail("there is no such driver");
    const DriverChoice& driver = DRIVERS[type];
    if (!driver.ops_fill(ctx)) return fail(eng_format("the %s driver offers no operations", driver.name));
    if (!driver.uses_3d_device) ctx.want_3d_device = false;
    if (!ctx.use_primary_display) ctx.fullscreen = true;

    const char* fault = nullptr;
    if (driver.needs != DriverNeeds::Nothing) {
        if (!d3d_display_open(ctx)) {
            fault = "the display can't be opened";
        } else if (!d3d_display_set_mode(ctx)) {
            return fail(eng_format("the display has no mode of %d x %d in %d bits", ctx.display_width,
                                   ctx.display_height, ctx.display_depth));
        } else if (!d3d_display_create_surfaces(ctx)) {
            fault = "the display's buffers can't be made";
        }
    }
    if (!fault && driver.needs == DriverNeeds::DisplayAndDevice && ctx.want_3d_device) {
        // Answers null on success, otherwise the reason as text.
        if (const char* device_fault = d3d_device_create(ctx)) return fail(device_fault);
    }
    if (!fault) fault = start_driver(driver, ctx);
    d3d_log_line("INITIALIZE DD/D3D END \n");
    if (fault) return fail(fault);

    ctx.gfx->graphics_ready = true;
    ctx.graphics_hooks = HOOKS;
    return true;
}

// Takes things down against the order of their making: the scene's resources while the driver
// still runs, then the driver, the device and the display.
void eng_graphics_uninit(EngineContext& ctx) {
    d3d_log_line("UNINITIALIZE DD \n");
    ctx.graphics_hooks = {};
    if (GraphicsState* gfx = ctx.gfx) {
        if (gfx->driver_started) blacken_both_buffers(ctx);
        gfx_scene_resources_free(ctx);
        // Null if the start failed before the operations were filled in.
        if (gfx->driver_ops.shutdown) gfx->driver_ops.shutdown(ctx);
        d3d_device_release(ctx);
        d3d_display_close(ctx);
        // Cleared before the delete, so that nothing reached through the context sees a state that
        // is half destroyed.
        ctx.gfx = nullptr;
        delete gfx;
    }
    // Runs even without a graphics state, and after it is gone, since `driver_ops` may have been
    // filled by the library.
    gfx_library_release(ctx);
    d3d_log_line("END UNINITIALIZE DD \n");
}

IDirectDrawSurface* eng_surface(int index) {
    EngineContext* ctx = eng_context_get();
    if (!ctx || !ctx->gfx || index < 0 || index >= MAX_DISPLAY_BUFFERS) return nullptr;
    return d3d_state(*ctx).surfaces[index];
}
