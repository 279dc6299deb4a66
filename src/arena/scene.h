// The scene owns what a fight has loaded: the stage, the models, the shared meshes and pictures, the effects' lists.
#pragma once

#include <array>
#include <memory>

#include "arena/files/model.h"
#include "arena/files/stage.h"
#include "model/offscreen.h"
#include "model/render_list.h"

constexpr int EFFECT_SHEET_COUNT = 3, WINDOW_BATCH_COUNT = 8, STAGE_COPY_COUNT = 4;

// The party's models lie in the slots of their rows.
constexpr int FIRST_ENEMY_SLOT = 3, FROG_SLOT = 6, MODEL_SLOT_COUNT = 7;

using WindowBatches = std::array<std::unique_ptr<SfxBatch>, WINDOW_BATCH_COUNT>;

// What failed to load is null.
struct BattleSceneObject {
    std::unique_ptr<RenderListSet> render_lists;  // first, since the batches draw on its pools

    std::unique_ptr<B3dStage> stage;
    std::array<std::unique_ptr<B3dModel>, MODEL_SLOT_COUNT> models;
    std::unique_ptr<B3dModel> extra_model;  // the creature's

    std::unique_ptr<RsdModel> shadow;         // the actors'
    std::unique_ptr<RsdModel> effect_shadow;  // drawn once for each instance that an effect adds
    std::unique_ptr<RsdModel> turn_marker;

    std::array<std::unique_ptr<SfxBatch>, EFFECT_SHEET_COUNT> sheets_3d, sheets_2d;
    WindowBatches window_batches;  // the battle menu's loader fills them
    std::unique_ptr<SfxBatch> rain;
    std::array<OffscreenSlot, STAGE_COPY_COUNT> stage_copies;
};

inline BattleSceneObject* eff_battle_scene = nullptr;  // null outside a fight

// Makes eff_battle_scene, as yet without stage and models. The data folders (files/names.h) have been set.
BattleSceneObject* btl_scene_create();
// Ends all tasks, frees the scene and the camera scripts, and leaves actors, action and overlays as before any fight.
void btl_scene_free();

// What the battle menu's loader needs for the window batches.
RsdLoadOptions btl_scene_window_options(const BattleSceneObject& scene);
SfxPool& btl_scene_pool(const BattleSceneObject& scene);

// An additive batch of a picture in the battle folder.
std::unique_ptr<SfxBatch> btl_scene_glow_batch(BatchKind kind, std::string_view name, const BattleSceneObject& scene);

void btl_stage_load(bool force_convert, int number, BattleSceneObject* scene);
int btl_scene_stage_part_count(const BattleSceneObject* scene);
ByteView btl_scene_stage_data(const BattleSceneObject* scene);

// Whoever had the model has none afterwards. The other two do this to the creature's last one.
void btl_model_free(std::unique_ptr<B3dModel>& model);
void btl_model_attachment_set(std::unique_ptr<B3dModel> model, BattleSceneObject* scene);
void btl_scene_extra_model_free(BattleSceneObject* scene);

// Kinds 1-3 are the effect sheets, for sprites in 3-D or (`alt`) for packets; 4-7 the first four window batches.
SfxBatch* btl_seffect_texture(int kind, const BattleSceneObject* scene = eff_battle_scene);
SfxBatch* btl_seffect_texture_alt(int kind, const BattleSceneObject* scene = eff_battle_scene);
void btl_seffect_textures_free(BattleSceneObject* scene);
void btl_seffect_textures_reload(BattleSceneObject* scene);
void btl_scene_batches_free(BattleSceneObject* scene);

// Frees the lists of the last effect: those of key 0.
void btl_effect_instances_clear();

// Pictures of the stage or an actor, for an effect to use as a texture. It describes the slot's scene, and has the
// batch from the next frame on.
OffscreenSlot* btl_stage_copy_alloc();  // null when all four are taken
void btl_stage_copy_free(int slot);
SfxBatch* btl_stage_copy_get(int slot);
void btl_stage_copies_update();

// Once a frame unless paused: forgets what the effects drew in the last one.
void btl_scene_resources_tick();

// The passes in the order of a frame are Overlay, Opaque, Translucent, Last. `advance` ages the effects' lists.
enum class ScenePass { Opaque, Translucent, Last, Overlay };
void btl_scene_draw(bool advance, ScenePass pass);

// A fade level from 0 to 4096 as a brightness from 255 to 0. A level below 0 gives more than 255.
constexpr int btl_depth_intensity(int level) { return level < PSX_ONE ? 255 - (level >> 4) : 0; }
