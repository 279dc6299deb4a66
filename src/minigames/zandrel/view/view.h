// All that the race is drawn with, and the order of a frame.
#pragma once

#include "minigames/zandrel/view/models.h"
#include "minigames/zandrel/view/scene.h"
#include "minigames/zandrel/view/screen_layer.h"

struct ZanView {
    ZanScreen screen;
    ZanScene scene;
    ZanModels models;
};

// Also sets the projection. Nothing without the birds and their riders, which has then been reported.
std::optional<ZanView> zan_view_load(const ZanState& race, EngineContext& ctx);

void zan_draw_frame(const ZanState& race, ZanView& view, EngineContext& ctx);
