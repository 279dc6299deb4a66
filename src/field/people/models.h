// The map's people as they are drawn: the model list of the field file, and what is loaded for each of its entries.
// Entry n, record n here and `fld.models[n]` are the same person.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "field/globals.h"
#include "model/anim_player.h"

// Models are built with y down, and the field has z up: for column vectors this takes (x, y, z) to (x, z, -y).
constexpr MATRIX FIELD_AXIS_SWAP = {{{1, 0, 0, 0}, {0, 0, 1, 0}, {0, -1, 0, 0}, {0, 0, 0, 1}}};

// A model is drawn, and asked where it is, this far below its place.
constexpr int FIELD_MODEL_SINK = 10;

struct FieldModelLight {
    uint32_t colour = 0;
    Point16 direction;  // in which its light travels: x right, y towards the camera, z down; 4096 = 1.0
};

struct FieldModelAnimation {
    std::string file;
    uint8_t speed_factor = 0;
};

struct FieldModelListEntry {
    std::string hierarchy;  // the skeleton's file
    int scale = 0;          // 4096 = 1.0
    std::array<FieldModelLight, 3> lights;
    uint32_t ambient = 0;
    std::vector<FieldModelAnimation> animations;
};

// FIELD_MAX_MODELS entries at most. Nothing for a section that is cut short.
std::optional<std::vector<FieldModelListEntry>> fent_model_list_read(ByteView section);

// One bone model.
struct FieldModelPart {
    Drawable* drawable = nullptr;
    bool shown = true;
};

struct FieldModelRender {
    int scale = 0;
    int party_index = 0;
    bool visible = false;    // as the scripts want it
    bool drawn = false;      // ... and in view in this frame
    bool late_draw = false;  // translucent, and drawn after the others

    LightSet lights;  // with LIGHT_LIGHTING it recolours the model at each drawing; without, an effect's colours stay
    std::vector<FieldModelPart> parts;
    std::vector<std::vector<uint32_t>> glow_cache;  // for each step of the light, each vertex's colour
    std::array<std::optional<RenderState>, 4> face_textures;

    struct Motion {
        std::unique_ptr<Animation> animation;
        int speed_factor = 0;
    };
    std::vector<Motion> animations;
    int current_animation = 0;

    // Null for a model without animations. It points into the members above.
    std::unique_ptr<AnimPlayer> player;
};

// Empty while no models are loaded. It never grows, since drawables point into it.
inline std::vector<FieldModelRender> fent_models;
inline bool fent_models_loaded = false;  // also for a map without people

// Loads the models that the loaded file lists, for the map `fld_current_map_id`, from the character archive. On failure
// none stays loaded, and `failed_file` names what is missing or damaged.
bool fent_models_load(EngineContext& ctx, std::string& failed_file);
void fent_models_free();

// Null for a slot that holds no model, or one without a player.
FieldModelRender* fent_posable_model(int model);

// Switches on the parts that are shown, if the whole model is, and the others off.
void fent_parts_apply(FieldModelRender& model);

// Brings the bones' world matrices and the lighting up to date, without drawing.
void fent_model_pose(FieldModelRender& model, EngineContext& ctx);

int fent_model_party_index(std::string_view base_name);
