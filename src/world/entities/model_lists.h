// The models that a map has, by the story's progress, and the party's walking model.
#pragma once

#include <memory>
#include <vector>

#include "model/animation.h"
#include "model/pose.h"
#include "model/skeleton.h"

// Lists 0 to 8 are the main world's, by the story's variant.
enum ModelList { LIST_EARLY_VOYAGE = 9, LIST_LATE_VOYAGE, LIST_DEEP, LIST_SMALL };
inline bool wm_list_is_early(int list) { return list == 0 || list == LIST_EARLY_VOYAGE; }

// A model has one pose an update, so two entities with one id show as one.
struct WmModelSlot {
    std::unique_ptr<Skeleton> skeleton;
    std::vector<std::unique_ptr<Animation>> animations;  // null where one is missing
    bool translucent = false;

    bool busy = false;  // posed in this update
    int animation = 0, frame = 0;
    AnimTransform transform;

    int frame_count(int number) const;  // at least 1
};

void wm_models_load(int list);
void wm_models_free();
bool wm_airship_second_form();

// Null for an id without a model on this map. Asking for a walker loads it in place of the last one.
WmModelSlot* wm_model_slot(int model);

void wm_model_tint(int model, int tint);

void wm_models_begin_frame();
void wm_models_draw(EngineContext& ctx);  // those that are posed
