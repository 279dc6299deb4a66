// The birds, their riders and the moving scenery. A model is drawn in the frames in which it has been placed.
#pragma once

#include "minigames/zandrel/state.h"
#include "model/pose.h"

struct ZanModel {
    std::unique_ptr<Skeleton> skeleton;  // null: it is missing
    std::vector<std::unique_ptr<Animation>> animations;
    bool late = false;     // added to the picture, after all that is opaque
    bool flipped = false;  // half a turn more
    int animation = 0, frame = 0;
    AnimTransform placement;
};

struct ZanModels {
    std::array<ZanModel, ZAN_RUNNERS> birds, riders;
    std::vector<ZanModel> scenery;
    std::array<int, ZAN_OBJECTS> object_frames = {};
    std::vector<ZanModel*> placed;
};

// Nothing, and a report, without a bird or a rider. Missing scenery is only logged.
std::optional<ZanModels> zan_models_load(const ZanState& race, EngineContext& ctx);

void zan_betting_bird_view(const ZanState& race, ZanModels& models);
void zan_runners_place(const ZanState& race, ZanModels& models);   // those in sight; the geometry unit holds the view
void zan_objects_window(const ZanState& race, ZanModels& models);  // also steps them

void zan_models_draw(bool late, ZanModels& models, EngineContext& ctx);
