#include "model/offscreen.h"

#include <utility>

#include "graphics/draw.h"
#include "graphics/state.h"
#include "model/projection.h"
#include "model/render_sets.h"

namespace {

void clear_and_set_view(const OffscreenScene& scene, EngineContext& ctx) {
    gfx_set_viewport(0, 0, ctx.display_width, ctx.display_height, ctx);
    gfx_set_background_color({.alpha = 1}, ctx);
    gfx_clear(true, true, true, ctx);
    psx_set_projection_offset(scene.projection_offset_x, scene.projection_offset_y);
    ctx.aspect_height = scene.aspect_height;
    const PictureArea& view = scene.viewport == PictureArea{} ? scene.area : scene.viewport;
    gfx_set_viewport(view.x, view.y, view.width, view.height, ctx);
}

void draw_skeleton(const OffscreenScene& scene, Skeleton& skeleton, EngineContext& ctx) {
    anm_model_set_colour_effect({.kind = MeshEffectKind::Restore}, &skeleton);
    mat_model_set(scene.world, ctx);
    bool was_drawn = std::exchange(skeleton.draw, true);
    anm_draw_pose(scene.frame, scene.animation, &scene.placement, &skeleton, ctx);
    skeleton.draw = was_drawn;
}

void draw_scene(const OffscreenScene& scene, EngineContext& ctx) {
    clear_and_set_view(scene, ctx);
    gfx_depth_sort_begin_frame(ctx);
    gfx_deferred_reset(ctx);
    if (!gfx_begin_scene(RenderPass::Scene3d, ctx)) return;
    if (scene.kind == OffscreenKind::Model) {
        rsd_set_world_matrix(scene.world, scene.model, ctx);
        d3d_draw_mesh_ref(scene.model, ctx);
    } else if (scene.skeleton) {
        draw_skeleton(scene, *scene.skeleton, ctx);
    }
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    gfx_deferred_draw(ctx);
    gfx_end_scene(ctx);
}

int texture_side(int pixels) { return pixels < 1 ? 0 : int(std::bit_ceil(unsigned(pixels))); }

}  // namespace

std::unique_ptr<SfxBatch> gfx_offscreen_build(const OffscreenScene& scene, EngineContext& ctx) {
    if (scene.kind != OffscreenKind::Nothing) draw_scene(scene, ctx);
    const CaptureSpec spec = {.source = scene.source,
                              .x = scene.area.x,
                              .y = scene.area.y,
                              .width = texture_side(scene.area.width),
                              .height = texture_side(scene.area.height),
                              .step_x = scene.step_x,
                              .step_y = scene.step_y,
                              .keep_black = scene.keep_black};
    constexpr bool FORWARD_WINDING = true;  // the effect programs fill these batches with packets
    return d3d_capture_batch_create(scene.batch_kind, scene.blend_mode, FORWARD_WINDING, spec, scene.instance_pool,
                                    scene.batch_pool ? *scene.batch_pool : *ctx.gfx->sfx_pool);
}

OffscreenSlot* gfx_offscreen_slot_take(std::span<OffscreenSlot> slots) {
    auto slot = std::ranges::find(slots, OffscreenState::Free, &OffscreenSlot::state);
    if (slot == slots.end()) return nullptr;
    *slot = {.state = OffscreenState::ToBuild, .index = int(slot - slots.begin())};
    return &*slot;
}

void gfx_offscreen_slots_update(std::span<OffscreenSlot> slots, EngineContext& ctx) {
    for (OffscreenSlot& slot : slots) {
        if (slot.state == OffscreenState::ToBuild) {
            slot.batch = gfx_offscreen_build(slot.scene, ctx);
            slot.state = slot.batch ? OffscreenState::Built : OffscreenState::ToRelease;
        }
        if (slot.state == OffscreenState::ToRelease) gfx_offscreen_slot_release(slot);
    }
}

void gfx_offscreen_slots_draw(RenderPass pass, std::span<OffscreenSlot> slots, EngineContext& ctx) {
    for (OffscreenSlot& slot : slots) {
        bool opaque = slot.scene.blend_mode == BlendMode::None;
        if (opaque == (pass == RenderPass::Scene3d)) d3d_sfx_batch_draw(slot.batch.get(), ctx);
    }
}

void gfx_offscreen_slot_release(OffscreenSlot& slot) {
    slot.state = OffscreenState::Free;
    gpu_unbind_texture(slot.batch.get());
    slot.batch.reset();
}

void gfx_offscreen_slots_release(std::span<OffscreenSlot> slots) {
    for (OffscreenSlot& slot : slots) gfx_offscreen_slot_release(slot);
}
