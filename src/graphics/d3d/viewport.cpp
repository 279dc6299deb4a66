// The viewports: their rectangle, their background, and clearing.

#include "engine/log.h"
#include "graphics/d3d/device.h"
#include "graphics/d3d/driver.h"

namespace {

// The height-to-width ratio of a 4:3 screen, at which vertical_extent comes out as exactly 1.
constexpr float SCREEN_ASPECT = 0.75f;

// While a module corrects the vertical scale, a flat viewport shows less of the scene instead of squashing it.
float vertical_extent(int width, int height, const EngineContext& ctx) {
    // An extent of 1 is the full height, used when no correction is on; the width test also keeps
    // the division below from dividing by zero. With a correction, 640 x 480 gives 0.75 / 0.75 =
    // 1, and 640 x 240 gives 0.375 / 0.75 = 0.5.
    if (ctx.aspect_height == 0 || width == 0) return 1;
    return static_cast<float>(height) / static_cast<float>(width) / SCREEN_ASPECT;
}

// Clears the caller's reference even if the deletion fails or there is no device to delete from,
// so a released viewport cannot be used again through it.
void viewport_release(IDirect3DDevice* device, Ref<IDirect3DViewport>& viewport) {
    if (device && viewport) d3d_report_error(device->DeleteViewport(*viewport));
    viewport = nullptr;
}

void viewport_create(IDirect3D* d3d, IDirect3DDevice* device, Ref<IDirect3DViewport>& viewport) {
    if (!d3d || !device) return;
    viewport_release(device, viewport);
    Ref<IDirect3DViewport> made = d3d->CreateViewport();
    // Stored only once the device has accepted it. A failure leaves the reference null, and the
    // next describe call tries to create the viewport again.
    if (d3d_report_error(device->AddViewport(*made))) viewport = made;
}

void describe_viewport(int x, int y, int width, int height, EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    if (!d3d.viewport) viewport_create(d3d.d3d, d3d.d3d_device, d3d.viewport);
    if (d3d.viewport) d3d_report_error(d3d.viewport->SetViewport(d3d_viewport_desc_fill(x, y, width, height, ctx)));
}

void describe_viewport2(int x, int y, int width, int height, EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    if (!d3d.viewport2) viewport_create(d3d.d3d2, d3d.d3d_device2, d3d.viewport2);
    if (d3d.viewport2) d3d_report_error(d3d.viewport2->SetViewport2(d3d_viewport2_desc_fill(x, y, width, height, ctx)));
}

// May be null, so callers test the result before using it.
IDirect3DViewport* viewport_in_use(const EngineContext& ctx) {
    return ctx.use_draw_primitive ? d3d_state(ctx).viewport2 : d3d_state(ctx).viewport;
}

}  // namespace

D3DViewport d3d_viewport_desc_fill(int x, int y, int width, int height, const EngineContext& ctx) {
    // The corrected height sets the scale, and max_y makes up for it. For 640 x 240 with an
    // aspect_height of 480, scale_y is 240 and max_y 0.5, so the visible half is 120 pixels, which
    // is half the real height.
    float scaled_height = ctx.aspect_height != 0 ? ctx.aspect_height : static_cast<float>(height);
    return {.x = x,
            .y = y,
            .width = width,
            .height = height,
            .scale_x = static_cast<float>(width) / 2,
            .scale_y = scaled_height / 2,
            .max_y = vertical_extent(width, height, ctx)};
}

D3DViewport2 d3d_viewport2_desc_fill(int x, int y, int width, int height, const EngineContext& ctx) {
    // The clip volume starts at the top, at +extent, and is twice as high, so it stays centred on
    // zero: an extent of 0.5 runs from 0.5 down to -0.5.
    float extent = vertical_extent(width, height, ctx);
    return {.x = x, .y = y, .width = width, .height = height, .clip_y = extent, .clip_height = 2 * extent};
}

void d3d_viewports_create(EngineContext& ctx) {
    d3d_log_line("VIEWPORT INITIALIZE \n");
    describe_viewport(0, 0, ctx.display_width, ctx.display_height, ctx);
    // One material serves both viewports, since d3d_set_background always fills this one,
    // whichever viewport is in use.
    d3d_state(ctx).viewport_background = d3d_state(ctx).d3d->CreateMaterial();
    d3d_log_line("VIEWPORT 2 INITIALIZE \n");
    describe_viewport2(0, 0, ctx.display_width, ctx.display_height, ctx);
}

void d3d_viewports_release(EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    // Each viewport has to be deleted from the device it was added to, so the pairs must not be
    // mixed.
    viewport_release(d3d.d3d_device2, d3d.viewport2);
    d3d.viewport_background = nullptr;
    viewport_release(d3d.d3d_device, d3d.viewport);
}

void d3d_set_viewport(int x, int y, int width, int height, EngineContext& ctx) {
    // Only the viewport in use gets the new rectangle. After use_draw_primitive changes, the other
    // one still has its old rectangle until this is called again.
    if (ctx.use_draw_primitive) {
        describe_viewport2(x, y, width, height, ctx);
        d3d_dp_bind(false, ctx);
    } else {
        describe_viewport(x, y, width, height, ctx);
    }
}

void d3d_clear(bool colour, bool depth, bool /*viewport_only*/, EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    uint32_t flags = 0;
    if (colour) flags |= D3DCLEAR_TARGET;
    // Direct3D refuses to clear a depth buffer that is not attached, so the flag needs a real one.
    // A request for depth alone may thus end with no flags and return below.
    if (depth && ctx.want_zbuffer && d3d.zbuffer) flags |= D3DCLEAR_ZBUFFER;
    IDirect3DViewport* viewport = viewport_in_use(ctx);
    if (flags == 0 || !viewport || !d3d.viewport_background) return;
    d3d_report_error(viewport->Clear({0, 0, ctx.display_width, ctx.display_height}, flags));
}

void mat_surface_colour_set(SurfaceColour which, const FloatColour& unit, D3DMaterial& material) {
    // Indexed by the value of SurfaceColour, so the order here must match the enumeration.
    constexpr D3DColourValue D3DMaterial::*COLOURS[] = {&D3DMaterial::ambient, &D3DMaterial::diffuse,
                                                        &D3DMaterial::specular, &D3DMaterial::emissive};
    material.*COLOURS[static_cast<int>(which)] = {unit.red, unit.green, unit.blue, unit.alpha};
}

void d3d_set_background(const FloatColour& unit, EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    IDirect3DViewport* viewport = viewport_in_use(ctx);
    if (!viewport || !d3d.viewport_background) return;
    D3DMaterial material;
    // Direct3D takes the diffuse colour of the background material for clearing, so the new colour
    // shows at the next clear.
    mat_surface_colour_set(SurfaceColour::Diffuse, unit, material);
    d3d.viewport_background->SetMaterial(material);
    viewport->SetBackground(d3d.viewport_background->GetHandle());
}
