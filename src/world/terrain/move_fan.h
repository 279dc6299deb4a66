// Where the player's move ends: it is tried as it is, then turned further and further aside, so that one slides along
// an obstacle. Each try needs walkable ground under five points.
#pragma once

#include "world/entities/pool.h"

struct WmProbeFan {
    int side = 1;          // to which the moves are turned
    int frames = 0;        // since it last changed
    int slide_frames = 0;  // for which the fan stays wide

    std::optional<TriangleRef> ground;  // under the player; nothing before the first move that fitted

    // A submarine that has come up under land is pushed on until it floats.
    int entry_push = 0;
    bool pushing = false;
};
inline WmProbeFan wm_fan;

inline bool wm_ground_known() { return wm_fan.ground.has_value(); }
inline void wm_entry_push_set(int distance) { wm_fan.entry_push = distance; }

// Among the meshes that are shown in this update. Takes the move back when nothing fits.
void wm_move_fan(std::span<WmMesh* const> meshes, WmEntity& player);

// The sum of the three normals of the player's triangle.
WmVector wm_ground_normal();
