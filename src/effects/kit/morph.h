// Shapes that blend into each other. A share runs from 0 to 4096.
#pragma once

#include "effects/mesh.h"

// Sets the mesh's vertices between two poses, or along several: `progress` is then 4096 for each step from one to the
// next.
using MeshPose = std::vector<Xyz>;
void eff_morph(EffectMesh& mesh, const MeshPose& from, const MeshPose& to, int share);
void eff_morph(EffectMesh& mesh, std::span<const MeshPose> poses, int progress);

// A loaded model's vertices go where `place` says for the places that they have in its file, so it fits any file.
// That holds for all of the model's instances in this frame, and until the next morph or the next cast.
void eff_morph(const ModelLook& model, const std::function<Xyz(Xyz own)>& place);
// ... or towards those of another entry that has the same groups and vertices.
void eff_morph(const ModelLook& model, const ModelLook& towards, int share);

void eff_morphs_undo(EffectFiles* files);  // for the dispatch
