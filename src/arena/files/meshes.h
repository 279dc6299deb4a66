// The scene's own meshes, each a loose LMD file of the battle folder. Null for one that is missing or damaged.
#pragma once

#include "model/rsd.h"

// An instanced model is drawn once for each instance that is added to it in a frame.
std::unique_ptr<RsdModel> b3d_mesh_file_load(bool flat_shading, bool instanced, BlendMode blend_mode,
                                             std::string_view name);

// The shadow is a black fan whose centre is this vertex of each group.
constexpr int SHADOW_CENTRE_VERTEX = 2;
std::unique_ptr<RsdModel> b3d_shadow_load(bool instanced);
int b3d_shadow_alpha(int vertex);  // at full strength
