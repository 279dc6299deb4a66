// The picture: what it is drawn with, and its parts. Nothing here changes the game's state.
#pragma once

#include <set>

#include "engine/config.h"
#include "graphics/batch.h"
#include "minigames/condor/state.h"
#include "minigames/condor/view/sprites.h"
#include "model/rsd.h"

struct CondorDisplay {
    bool software = false;
    PictureArea port;
    int scale = 1;

    // From map units, counted from the view's corner, to pixels.
    FloatRect area(CondorPoint at, CondorPoint size) const {
        return {port.x + at.x * scale, port.y + at.y * scale, size.x * scale, size.y * scale};
    }
};
CondorDisplay condor_display_for(bool software, int mode);

constexpr int CONDOR_PAGE_SIDE = 256;
constexpr CondorPoint CONDOR_MAP_TILES = {2, 4};

using CondorBatch = std::unique_ptr<SfxBatch>;

// One picture, or at 640x480 up to four pages of twice the detail.
struct CondorSheetPages {
    std::array<CondorBatch, 4> pages;
    bool doubled = false, translucent = false;
};

struct CondorTextures {
    std::array<CondorBatch, CONDOR_MAP_TILES.x * CONDOR_MAP_TILES.y> map;
    std::array<CondorSheetPages, CONDOR_SHEETS> sheets;
    CondorBatch shade, glow;  // plain rectangles that darken and that add
    CondorBatch help;
    CondorPoint help_size;
};

struct CondorModels {
    std::vector<RsdList> by_type;          // a model for each frame
    std::set<std::pair<int, int>> missed;  // type and frame: said in the log once
};

struct CondorView {
    CondorDisplay display;
    PsxMatrix camera;
    CondorTextures textures;
    CondorModels models;
};

// Also sets viewport and projection. A failure has been reported.
std::optional<CondorView> condor_view_create(const CondorData& data, const CondorDisplay& display, EngineContext& ctx);
void condor_render_frame(const CondorState& state, CondorView& view, EngineContext& ctx);  // within a scene

// textures.cpp, help.cpp
std::optional<CondorTextures> condor_textures_load(const CondorDisplay& display, EngineContext& ctx);
bool condor_help_load(const std::string& name, CondorTextures& textures, EngineContext& ctx);
void condor_help_draw(const CondorView& view, EngineContext& ctx);

// map.cpp
void condor_map_draw(const CondorState& state, const CondorView& view, EngineContext& ctx);
void condor_deploy_line_draw(const CondorState& state, const CondorView& view, EngineContext& ctx);

// models.cpp
CondorModels condor_models_load(EngineContext& ctx);
void condor_model_draw(CondorModels& models, int type, int frame, const MATRIX& world, std::optional<uint32_t> tint,
                       EngineContext& ctx);

// scene.cpp
void condor_units_draw(const CondorState& state, CondorView& view, EngineContext& ctx);
void condor_ring_draw(const CondorState& state, CondorView& view, EngineContext& ctx);

// sprites.cpp, hud.cpp
void condor_sprites_draw(const CondorSpriteList& sprites, const CondorView& view, EngineContext& ctx);
CondorSpriteList condor_hud_sprites(const CondorState& state);
