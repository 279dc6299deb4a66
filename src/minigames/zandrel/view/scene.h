// The course as the camera's window shows it: its polygons, the dome over it, and the sprites beside it.
#pragma once

#include "graphics/batch.h"
#include "minigames/zandrel/state.h"

struct ZanScene {
    using Batch = std::unique_ptr<SfxBatch>;
    Batch dome;
    std::array<Batch, 2> triangles, quads;  // opaque, and blended
    std::vector<Batch> sprite_pictures;

    // For each of the course's sprites
    std::vector<int> picture_of_sprite;
    std::vector<bool> stands_on_base;
};
ZanScene zan_scene_load(bool short_course, EngineContext& ctx);

// Into the batches. The geometry unit holds the view.
void zan_course_draw_window(const ZanState& race, const MATRIX& to_screen, ZanScene& scene);

void zan_scene_draw(bool blended, ZanScene& scene, EngineContext& ctx);
