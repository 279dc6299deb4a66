// What lies in the water. Each of these fills its batches; view.cpp draws them.
#pragma once

#include "minigames/submarine/state.h"
#include "minigames/submarine/view/batches.h"

struct SubScene {
    const SubState& state;
    const SubBatches& batches;
    MATRIX to_screen;
};

void submarine_draw_seabed(const SubScene& scene, DriverType driver);  // seabed.cpp
void submarine_draw_all_craft(const SubScene& scene);                  // craft.cpp
void submarine_draw_depth_line(const SubScene& scene);                 // lines.cpp
void submarine_draw_depth_poles(const SubScene& scene);
void submarine_draw_target_markers(const SubScene& scene);
void submarine_draw_mines(const SubScene& scene);           // mines.cpp
void submarine_draw_torpedo_trails(const SubScene& scene);  // trails.cpp

// A point in units, to pixels, depth and 1 / w. Nothing when it lies behind the eye.
using SubProjected = std::optional<Vec4>;
inline SubProjected submarine_project(const MATRIX& to_screen, const PsxVector& point) {
    Vec4 projected;
    return mat_project_divide_rhw(mat_transform_row4(to_screen, psx_floats(point)), projected) ? projected
                                                                                               : SubProjected();
}

struct SubCorner {
    SubProjected at;
    uint32_t colour;
};

// One line, triangle or quad. It is left out whole if a corner is missing, or if it has been projected to beyond the
// far plane, which not every driver would notice.
inline void submarine_queue(const SubBatch& batch, std::initializer_list<SubCorner> corners) {
    bool in_sight = batch && batch->shape.is_3d;
    for (const SubCorner& corner : corners) {
        if (!corner.at) return;
        in_sight |= corner.at->z <= 1;
    }
    if (!in_sight) return;
    const SubCorner* corner = corners.begin();
    for (Vertex& vertex : d3d_sfx_batch_reserve(1, batch.get()).vertices) {
        vertex_place(*corner->at, vertex);
        vertex.colour = corner++->colour;
    }
}
