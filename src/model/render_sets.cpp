#include "model/render_sets.h"

#include <algorithm>

#include "engine/context.h"
#include "graphics/draw.h"

namespace {

constexpr BatchKind OWNED_KINDS[] = {BatchKind::FlatLine,   BatchKind::GouraudLine,       BatchKind::FlatTriangle2d,
                                     BatchKind::FlatQuad2d, BatchKind::GouraudTriangle2d, BatchKind::GouraudQuad2d};

constexpr std::pair<GpuSetIndex, BlendMode> SET_BLEND_MODES[] = {
    {GPU_SET_ALPHA, BlendMode::Half},     {GPU_SET_ADD, BlendMode::Add},      {GPU_SET_OPAQUE, BlendMode::None},
    {GPU_SET_ALTERNATE, BlendMode::Half}, {GPU_SET_OVERLAY, BlendMode::None},
};

std::array<std::unique_ptr<GpuRenderSet>, GPU_SET_COUNT> gpu_render_sets;

void flush_overlay() {
    EngineContext& ctx = *eng_context_get();
    gfx_set_render_state(STATE_DEPTH_TEST, false, ctx);
    gfx_set_render_state(STATE_DEPTH_WRITE, false, ctx);
    gpu_flush_render_set(gpu_render_set(GPU_SET_OVERLAY));
    gfx_set_render_state(STATE_DEPTH_TEST, true, ctx);
    gfx_set_render_state(STATE_DEPTH_WRITE, true, ctx);
}

}  // namespace

std::unique_ptr<GpuRenderSet> gpu_create_render_set(BlendMode blend_mode, InstancePool* instances, SfxPool& pool) {
    RsdLoadOptions options = rsd_options_init_sprite(blend_mode);
    options.matrix_mode = InstanceMatrixMode::Own;
    options.instance_pool = instances;
    options.batch_flags = BATCH_FORWARD_WINDING;

    auto set = std::make_unique<GpuRenderSet>();
    for (size_t i = 0; i < set->owned.size(); i++) {
        set->owned[i] = d3d_sfx_batch_create(true, OWNED_KINDS[i], options, "", pool);
        set->batches[i] = set->owned[i].get();
    }
    return set;
}

void gpu_flush_render_set(const GpuRenderSet* set) {
    if (!set) return;
    EngineContext& ctx = *eng_context_get();
    gfx_set_render_state(STATE_NO_CULLING, true, ctx);
    for (const auto& batch : set->owned) d3d_sfx_batch_draw(batch.get(), ctx);
    gfx_set_render_state(STATE_NO_CULLING, false, ctx);
}

void gpu_create_render_sets(InstancePool* instances, SfxPool& pool) {
    gpu_free_render_sets();
    for (auto [index, blend_mode] : SET_BLEND_MODES)
        gpu_render_sets[index] = gpu_create_render_set(blend_mode, instances, pool);
}

void gpu_free_render_sets() { gpu_render_sets = {}; }

GpuRenderSet* gpu_render_set(int index) {
    return index >= 0 && index < GPU_SET_COUNT ? gpu_render_sets[index].get() : nullptr;
}

void gpu_flush_render_sets(GpuFlushPhase phase) {
    if (!gpu_render_set(GPU_SET_OPAQUE)) return;
    switch (phase) {
    case GpuFlushPhase::Opaque: return gpu_flush_render_set(gpu_render_set(GPU_SET_OPAQUE));
    case GpuFlushPhase::Translucent:
        gpu_flush_render_set(gpu_render_set(GPU_SET_ALPHA));
        return gpu_flush_render_set(gpu_render_set(GPU_SET_ADD));
    case GpuFlushPhase::Alternate: return gpu_flush_render_set(gpu_render_set(GPU_SET_ALTERNATE));
    case GpuFlushPhase::Overlay: return flush_overlay();
    }
}

void gpu_unbind_texture(const SfxBatch* batch) {
    for (const auto& set : gpu_render_sets)
        if (set) std::ranges::replace(set->batches, batch, nullptr);
}
