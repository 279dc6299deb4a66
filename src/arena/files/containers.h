// Source containers: a model, a stage or a limit's animations as one loose file of the battle folder, with meshes in
// LMD, animations in AMP and one TIM picture for all textures. The game itself only reads the meshes of one.
//
// With B3dLoadOptions::convert each loader also writes the split files (names.h) beside the container. The picture is
// always written out, as NAME.TIM. Null, and a line in the log, for a container that is missing or not of its kind.
#pragma once

#include "arena/files/lmd.h"
#include "arena/files/model.h"
#include "arena/files/stage.h"

std::unique_ptr<B3dModel> b3d_char_load(const B3dLoadOptions& options, std::string_view name);   // with all 16 weapons
std::unique_ptr<B3dModel> b3d_enemy_load(const B3dLoadOptions& options, std::string_view name);  // or a creature
std::unique_ptr<B3dStage> b3d_stage_load(int number, const B3dLoadOptions& options, std::string_view name);
// A failure leaves the model as it is.
void b3d_limit_anims_load(const B3dLoadOptions& options, B3dModel& model, std::string_view name);

// Only the meshes of a model, one for each bone; nothing is written. None at all for a container that can't be used.
std::vector<std::optional<LmdMesh>> b3d_container_meshes(std::string_view name);
// The same for one part of a stage, counted from 1. Where the part is marked as semi-transparent, all its polygons are.
std::optional<LmdMesh> b3d_container_stage_part(std::string_view name, int part);
