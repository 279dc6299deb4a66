// Offscreen scenes: a model is drawn into the back buffer, and that area becomes the texture of a batch.
// The owner takes a slot and describes the scene; the next update builds it, outside any open scene.
#pragma once

#include <span>

#include "engine/config.h"
#include "graphics/capture.h"
#include "model/pose.h"

enum class OffscreenKind { Nothing, Model, Skeleton };

struct OffscreenScene {
    // What is drawn. With OffscreenKind::Nothing the area is captured as it is.
    OffscreenKind kind = OffscreenKind::Nothing;
    RsdModel* model = nullptr;
    int frame = 0;
    const Animation* animation = nullptr;
    Skeleton* skeleton = nullptr;
    AnimTransform placement = {};
    MATRIX world = {};

    // How it is seen
    PictureArea area = {};
    PictureArea viewport = {};  // all 0: the area
    int projection_offset_x = 0, projection_offset_y = 0;
    float aspect_height = 0;

    // How it is captured: see CaptureSpec
    CaptureSource source = CaptureSource::Back;
    int step_x = 0, step_y = 0;
    bool keep_black = false;

    // The batch
    BatchKind batch_kind = BatchKind::FlatTriangle2d;
    BlendMode blend_mode = BlendMode::Half;
    InstancePool* instance_pool = nullptr;  // null: the context's, as with the next
    SfxPool* batch_pool = nullptr;
};

enum class OffscreenState { Free, ToBuild, Built, ToRelease };

struct OffscreenSlot {
    OffscreenState state = OffscreenState::Free;
    int index = 0;
    std::unique_ptr<SfxBatch> batch;
    OffscreenScene scene;
};

// Leaves viewport, projection offset, aspect and background colour as the scene had them. Null when the capture fails.
std::unique_ptr<SfxBatch> gfx_offscreen_build(const OffscreenScene& scene, EngineContext& ctx);

OffscreenSlot* gfx_offscreen_slot_take(std::span<OffscreenSlot> slots);  // null when none is free
void gfx_offscreen_slots_update(std::span<OffscreenSlot> slots, EngineContext& ctx);
// The opaque batches in the 3-D pass, the others in any other.
void gfx_offscreen_slots_draw(RenderPass pass, std::span<OffscreenSlot> slots, EngineContext& ctx);
void gfx_offscreen_slot_release(OffscreenSlot& slot);
void gfx_offscreen_slots_release(std::span<OffscreenSlot> slots);
