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

struct FieldModelLight {
    uint32_t colour = 0;
    Point16 direction;  // in which its light travels; 4096 = 1.0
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

struct FieldModelRender {
    int scale = 0;
    int party_index = 0;
    bool visible = false;    // as the scripts want it
    bool drawn = false;      // ... and in view in this frame
    bool late_draw = false;  // translucent, and drawn after the others
    int effect_mode = 0;

    LightSet lights;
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

// Empty while no models are loaded. Never grows, since drawables point into it.
inline std::vector<FieldModelRender> fent_models;
inline bool fent_models_loaded = false;  // also for a map without people

// Loads the models that the loaded file lists, for the map `fld_current_map_id`, from the character archive. On failure
// none stays loaded, and `failed_file` names what is missing or damaged.
bool fent_models_load(RsdLoadOptions options, EngineContext& ctx, std::string& failed_file);
void fent_models_free();

int fent_model_party_index(std::string_view base_name);
