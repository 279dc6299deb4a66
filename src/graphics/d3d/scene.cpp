// Scenes, passes and drawables.

#include "engine/log.h"
#include "graphics/d3d/device.h"
#include "graphics/d3d/draw_calls.h"
#include "graphics/d3d/driver.h"
#include "graphics/d3d/execute_buffers.h"
#include "graphics/draw.h"

namespace {

void draw_geometry(const GroupDraw& group, EngineContext& ctx) {
    const DpGroup& geometry = *group.geometry;
    d3d_draw_indexed(D3DPT_TRIANGLELIST, geometry.vertex_type, geometry.vertices, geometry.indices, group.drawable.clip,
                     ctx);
}

// The world matrix is loaded only if the group has one and the drawable's set yields one too.
// Otherwise the geometry is drawn with whatever world transform the device already holds.
void draw_group(const GroupDraw& group, EngineContext& ctx) {
    if (group.world && mat_set_get(MatrixType::World, group.drawable.matrices)) {
        d3d_load_transform(D3DTRANSFORMSTATE_WORLD, *group.world, ctx);
    }
    draw_geometry(group, ctx);
}

// The vertices come out of `d3d_mesh_project` in screen space, so no world matrix is loaded.
// Clipping is forced on here, whatever the drawable's own flag says.
void d3d_mesh_draw_projected(const GroupDraw& group, const MeshEffect& effect, EngineContext& ctx) {
    std::vector<Vertex> projected = d3d_mesh_project(group, effect);
    d3d_draw_indexed(D3DPT_TRIANGLELIST, VertexType::Screen, projected, group.geometry->indices, true, ctx);
}

// A null matrix leaves the device's transform of that kind as it was.
void load_view(const MatrixSet& matrices, EngineContext& ctx) {
    if (matrices.view) d3d_load_transform(D3DTRANSFORMSTATE_VIEW, *matrices.view, ctx);
    if (matrices.projection) d3d_load_transform(D3DTRANSFORMSTATE_PROJECTION, *matrices.projection, ctx);
}

constexpr WalkOps DRAW_PRIMITIVE_WALK = {.draw = draw_group,
                                         .draw_projected = d3d_mesh_draw_projected,
                                         .restore_texture = d3d_restore_state_texture,
                                         .load_view = load_view};
constexpr WalkOps EXECUTE_BUFFER_WALK = {
    .draw = d3d_eb_draw_group, .restore_texture = d3d_restore_state_texture, .execute_buffers = true};

const WalkOps& walk_ops(const EngineContext& ctx) {
    return ctx.use_draw_primitive ? DRAW_PRIMITIVE_WALK : EXECUTE_BUFFER_WALK;
}

// Chosen by the same flag as `walk_ops`, so that the device and the way of drawing belong
// together. Null if that device was not created.
IDirect3DDevice* device_in_use(const EngineContext& ctx) {
    return ctx.use_draw_primitive ? d3d_state(ctx).d3d_device2 : d3d_state(ctx).d3d_device;
}

// On false no device scene was begun, so callers must not end one.
bool begin_device_scene(EngineContext& ctx) {
    IDirect3DDevice* device = device_in_use(ctx);
    if (!device || (ctx.use_draw_primitive && !d3d_dp_bind(false, ctx))) return false;
    return d3d_report_error(device->BeginScene());
}

}  // namespace

// Doesn't look at `scene_open`. `d3d_set_render_state` relies on this to run a state block's
// drawable at any time.
void d3d_draw_drawable_any(Drawable* drawable, EngineContext& ctx) {
    if (device_in_use(ctx)) gfx_walk_drawable(drawable, walk_ops(ctx), ctx);
}

void d3d_draw_drawable(Drawable* drawable, EngineContext& ctx) {
    if (ctx.gfx->scene_open) d3d_draw_drawable_any(drawable, ctx);
}

// Deferred items are drawn outside the walk, so the state block and the world matrix are loaded
// here, before the geometry that needs them.
void d3d_draw_group_dp(const DeferredItem& item, EngineContext& ctx) {
    GroupDraw group = gfx_deferred_group(item);
    if (!group.geometry) return;
    gfx_apply_state_block(group.state, ctx);
    if (group.world) d3d_load_transform(D3DTRANSFORMSTATE_WORLD, *group.world, ctx);
    draw_geometry(group, ctx);
}

void d3d_set_pass(RenderPass pass, EngineContext& ctx) {
    if (ctx.gfx->scene_open) gfx_enter_pass(pass, ctx);
}

// A second call while a scene is open returns false and leaves the open one alone.
bool d3d_begin_scene(RenderPass pass, EngineContext& ctx) {
    if (ctx.gfx->scene_open || !begin_device_scene(ctx)) return false;
    ctx.gfx->scene_open = true;
    gfx_set_render_pass(pass, ctx);
    return true;
}

void d3d_end_scene(EngineContext& ctx) {
    // If the device fails to end the scene, `scene_open` stays set: a later call tries again, and
    // until one succeeds `d3d_begin_scene` refuses.
    if (ctx.gfx->scene_open && d3d_report_error(device_in_use(ctx)->EndScene())) ctx.gfx->scene_open = false;
}

void d3d_flush_deferred(EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    if (ctx.minimised || !d3d.d3d_device) return;
    if (d3d.surfaces[0]->IsLost() == DDERR_SURFACELOST && d3d_report_error(d3d.surfaces[0]->Restore())) return;
    if (!begin_device_scene(ctx)) return;

    // The whole list is walked once for each pass, so all 3D content is drawn before the first
    // overlay.
    for (RenderPass pass : {RenderPass::Scene3d, RenderPass::Overlay2d}) {
        gfx_enable_scene_drawable(pass, ctx);
        for (Drawable* drawable : ctx.gfx->drawable_list) {
            if (!drawable->enabled) continue;
            // Set for each drawable in turn, as the value of the one before would otherwise carry
            // over. A drawable without a light set switches it off.
            gfx_set_render_state(STATE_SPECULAR, drawable->light_set && (drawable->light_set->flags & LIGHT_FOG), ctx);
            gfx_walk_drawable_pass(pass, drawable, walk_ops(ctx), ctx);
        }
    }
    d3d_report_error(device_in_use(ctx)->EndScene());
}
