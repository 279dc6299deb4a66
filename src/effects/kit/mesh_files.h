// Meshes from the loose files of the battle folder. What is missing or damaged is logged, and comes back empty.
#pragma once

#include <string_view>

#include "effects/mesh.h"

EffectMesh eff_mesh_load(std::string_view name);  // an LMD file
// A bare array of vectors, one for each of a mesh's vertices.
std::vector<Xyz> eff_vectors_load(std::string_view name, size_t count);
// Those of a model's container, bone by bone.
std::vector<EffectMesh> eff_bone_meshes_load(std::string_view name);

// A part of a stage's container, counted from 1. Only its textured triangles are given.
struct StagePartMesh {
    EffectMesh mesh;
    bool semi_transparent = false;
};
StagePartMesh eff_stage_part_load(std::string_view name, int part);
