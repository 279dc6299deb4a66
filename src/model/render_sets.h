// Where packets (model/packet.h) collect until they are flushed: one set of batches for each way of blending.
#pragma once

#include <array>
#include <memory>

#include "graphics/batch.h"
#include "model/packet.h"

enum GpuSetIndex : int {
    GPU_SET_ALPHA = 0,
    GPU_SET_ADD = 1,  // 2 and 3 never exist
    GPU_SET_OPAQUE = 4,
    GPU_SET_ALTERNATE = 5,  // blends like GPU_SET_ALPHA, but is drawn last
    GPU_SET_OVERLAY = 6,    // opaque, and without regard to depth
};
constexpr int GPU_SET_COUNT = 7;

enum class GpuFlushPhase { Opaque, Translucent, Alternate, Overlay };

// A set's batches. It owns the first six, and flushes them in this order.
enum GpuBatchIndex : int {
    GPU_BATCH_LINE_F,
    GPU_BATCH_LINE_G,
    GPU_BATCH_F3,
    GPU_BATCH_F4,
    GPU_BATCH_G3,
    GPU_BATCH_G4,
    GPU_BATCH_FT3,
    GPU_BATCH_FT4,
    GPU_BATCH_GT3,
    GPU_BATCH_GT4,
    GPU_BATCH_COUNT,
};

struct GpuRenderSet {
    std::array<std::unique_ptr<SfxBatch>, GPU_BATCH_FT3> owned;
    std::array<SfxBatch*, GPU_BATCH_COUNT> batches = {};  // any may be null
};

std::unique_ptr<GpuRenderSet> gpu_create_render_set(BlendMode blend_mode, InstancePool* instances, SfxPool& pool);
void gpu_flush_render_set(const GpuRenderSet* set);

// The sets that packets go to. While there are none, packets are dropped.
void gpu_create_render_sets(InstancePool* instances, SfxPool& pool);
void gpu_free_render_sets();
GpuRenderSet* gpu_render_set(int index);  // null when there is no such set
void gpu_flush_render_sets(GpuFlushPhase phase);

// From now on the set's textured packets of that kind go to `batch`; the sprites share POLY_FT4's. Null leaves the
// binding as it is. The batch's owner draws it, and calls gpu_unbind_texture before freeing it while the sets live on;
// render lists and offscreen slots do so for theirs.
void gpu_bind_texture(GpuKind kind, int set_index, SfxBatch* batch);
void gpu_unbind_texture(const SfxBatch* batch);
