// Places and directions in a world that wraps round in x and z. y is up. 4096 is a full turn: 0 is +z and 1024 is +x.
#pragma once

#include <cstdint>

constexpr int MESH_SIZE = 0x2000;
constexpr int MESH_COLUMNS = 36, MESH_ROWS = 28;
constexpr int WORLD_WIDTH = MESH_COLUMNS * MESH_SIZE, WORLD_DEPTH = MESH_ROWS * MESH_SIZE;
constexpr int FULL_TURN = 4096, HALF_TURN = 2048, QUARTER_TURN = 1024;

// A place, or the way from one to another.
struct WmVector {
    int32_t x = 0, y = 0, z = 0;

    bool operator==(const WmVector&) const = default;
    WmVector operator+(const WmVector& other) const { return {x + other.x, y + other.y, z + other.z}; }
    WmVector operator-(const WmVector& other) const { return {x - other.x, y - other.y, z - other.z}; }
};

struct MeshPlace {
    int column = 0, row = 0;
    bool operator==(const MeshPlace&) const = default;
};

// Into 0 .. size - 1, and into -size / 2 .. size / 2 - 1.
constexpr int wm_wrap(int value, int size) { return (value % size + size) % size; }
constexpr int wm_wrap_signed(int value, int size) { return wm_wrap(value + size / 2, size) - size / 2; }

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
