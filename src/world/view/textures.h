// The batches that an update fills: one for each of the map's textures. One whose file is missing is null.
#pragma once

#include <memory>
#include <optional>

#include "graphics/batch.h"
#include "world/kinds.h"

using Batch = std::unique_ptr<SfxBatch>;

struct WmTextures {
    std::optional<MapKind> kind;  // that they are for
    bool late_story = false;      // which has another large map

    Batch large_map, radar, markers, view_cone;
    Batch fade, shadow;
    std::array<Batch, 4> particles;  // by blend mode
    Batch chaser, sky, sky_band, sky_sprite;
    std::array<Batch, 2> snow;

    std::vector<Batch> terrain, frames;  // the frames of the animated ones
    std::vector<SfxBatch*> terrain_shown;
};
inline WmTextures wm_textures;

// Those of the same kind of map stay.
void wm_textures_load(MapKind kind, bool late_story);
void wm_textures_free();

void wm_texture_animate();

struct TerrainTexture {
    SfxBatch* batch = nullptr;
    int origin_u = 0, origin_v = 0;  // triangles count their texels from a page that it was once part of
};
TerrainTexture wm_terrain_texture(int number);  // logs one that is missing
