// The batches that a ride is drawn with, and the order in which they reach the screen.
#pragma once

#include "graphics/batch.h"
#include "minigames/coaster/state.h"

using CoasterBatch = std::unique_ptr<SfxBatch>;

// What lies before the eye is projected here; what reaches behind it is left to the driver, which clips it.
struct CoasterBatchPair {
    CoasterBatch projected, clipped;
};

struct CoasterRenderer {
    CoasterBatchPair opaque, translucent, track;
    std::array<CoasterBatch, 3> beams;
    CoasterBatch sight, gauge, gauge_frame, label, score, pause, fade;
};

// From the open archive. A picture that can't be had has been reported.
std::optional<CoasterRenderer> coaster_renderer_create(EngineContext& ctx);

// The picture of the last step, inside a scene. A pause shows only its overlay.
void coaster_draw(const CoasterState& state, const CoasterRenderer& renderer, EngineContext& ctx);

// These fill the batches: scene.cpp and hud.cpp.
void coaster_draw_scene(const CoasterState& state, const CoasterRenderer& renderer);
void coaster_draw_hud(const CoasterState& state, const CoasterRenderer& renderer);
void coaster_draw_pause_overlay(const CoasterState& state, const CoasterRenderer& renderer);
