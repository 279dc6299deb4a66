// Battle models: a skeleton with parts, its animations, a weapon and a data block.
// A file that is missing or damaged is logged. Without its description a model is null; without any other it lacks
// that.
#pragma once

#include <memory>
#include <vector>

#include "arena/files/model_header.h"
#include "arena/files/names.h"
#include "model/pose.h"

using Animations = std::vector<std::unique_ptr<Animation>>;  // null where one is missing

// A weapon is no bone. Its animation lies this many places behind the body's, and holds its place in each frame.
constexpr int PARTY_BODY_ANIMATIONS = 52, ENEMY_BODY_ANIMATIONS = 16, LIMIT_BODY_ANIMATIONS = 8;

struct B3dModel {
    ModelData data;
    std::unique_ptr<Skeleton> skeleton;
    Animations animations;
    Animations limit_animations;                     // 16 once a limit has loaded them
    std::vector<std::unique_ptr<Skeleton>> weapons;  // only the one that is carried is there
    AnimTransform placement;                         // where the next pose puts it
};

// `force_convert` reads the model's source container and writes its split files beside it (containers.h).
std::unique_ptr<B3dModel> b3d_enemy_model_load(bool force_convert, int number);
std::unique_ptr<B3dModel> b3d_player_model_load(bool force_convert, int row, std::string_view name);
// A creature from the effect folder, of B3D_KIND_EFFECT or B3D_KIND_EXTRA.
std::unique_ptr<B3dModel> b3d_effect_model_load(bool force_convert, B3dModelKind kind, BlendMode blend_mode,
                                                std::string_view name);
// "LIMIT/<name>" of the effect folder, in place of the model's last limit animations. Nothing for a null model.
void b3d_limit_model_load(bool force_convert, B3dModel* model, std::string_view name);
void b3d_limit_anims_free(B3dModel& model);

DataBlockKind b3d_block_kind(B3dModelKind kind);

// The model number of the row's weapon; 0 for an empty row.
int b3d_weapon_index(int row);

// Null where the model has none.
const Animation* b3d_animation(bool limit, int index, const B3dModel* model);
Skeleton* b3d_weapon(int index, const B3dModel* model);

// These pose and draw at the model's placement, under the graphics' model matrix. False, and nothing happens, when
// there is no such model, animation, frame or weapon.
bool b3d_anim_apply(bool limit, int index, int frame, B3dModel* model);
bool b3d_weapon_anim_apply(bool limit, int index, int frame, int weapon, B3dModel* model);
