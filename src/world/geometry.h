// Places and directions in a world that wraps round in x and z. y is up. 4096 is a full turn: 0 is +z and 1024 is +x.
#pragma once

#include <cstdint>

#include "engine/numbers.h"
#include "model/fixed.h"

constexpr int MESH_SIZE = 0x2000;
constexpr int MESH_COLUMNS = 36, MESH_ROWS = 28;
constexpr int WORLD_WIDTH = MESH_COLUMNS * MESH_SIZE, WORLD_DEPTH = MESH_ROWS * MESH_SIZE;

// A place, or the way from one to another.
using WmVector = PsxVector;

struct MeshPlace {
    int column = 0, row = 0;
    bool operator==(const MeshPlace&) const = default;
};

WmVector wm_wrap_position(const WmVector& position);
WmVector wm_way(const WmVector& from, const WmVector& to);  // the shorter way round

MeshPlace wm_mesh_of(const WmVector& position);
MeshPlace wm_mesh_beside(MeshPlace mesh, int columns, int rows);
WmVector wm_mesh_origin(MeshPlace mesh);
WmVector wm_local_position(const WmVector& position);  // within its mesh

// Distances are sums along the axes.
int wm_flat_length(const WmVector& way);
int wm_distance(const WmVector& a, const WmVector& b);

int wm_atan2(int dx, int dz);                                   // -2048 .. 2048
int wm_direction_to(const WmVector& from, const WmVector& to);  // never across the world's edge

// About the vertical axis: +z turns to the direction `angle`.
WmVector wm_turn_vector(const WmVector& vector, int angle);
inline WmVector wm_ahead(int length, int direction) { return wm_turn_vector({0, 0, length}, direction); }
