/*
 * Does the arithmetic of a world that closes on itself: wrapped places, shortest ways, mesh
 * squares and angles. Distances go through wm_way and so measure across the edge, while
 * wm_direction_to subtracts the plain coordinates and doesn't. Angles come from a table in
 * wm_files, which must be loaded before wm_atan2 is asked about anything but a zero vector.
 */
#include "world/geometry.h"

#include <cstdlib>

#include "model/fixed.h"
#include "world/files.h"

WmVector wm_wrap_position(const WmVector& position) {
    return {modulo(position.x, WORLD_WIDTH), position.y, modulo(position.z, WORLD_DEPTH)};
}

WmVector wm_way(const WmVector& from, const WmVector& to) {
    return {modulo_signed(to.x - from.x, WORLD_WIDTH), to.y - from.y, modulo_signed(to.z - from.z, WORLD_DEPTH)};
}

MeshPlace wm_mesh_of(const WmVector& position) {
    const WmVector wrapped = wm_wrap_position(position);
    return {wrapped.x / MESH_SIZE, wrapped.z / MESH_SIZE};
}

MeshPlace wm_mesh_beside(MeshPlace mesh, int columns, int rows) {
    return {modulo(mesh.column + columns, MESH_COLUMNS), modulo(mesh.row + rows, MESH_ROWS)};
}

WmVector wm_mesh_origin(MeshPlace mesh) { return {mesh.column * MESH_SIZE, 0, mesh.row * MESH_SIZE}; }

WmVector wm_local_position(const WmVector& position) {
    return {modulo(position.x, MESH_SIZE), position.y, modulo(position.z, MESH_SIZE)};
}

int wm_flat_length(const WmVector& way) { return std::abs(way.x) + std::abs(way.z); }

int wm_distance(const WmVector& a, const WmVector& b) { return wm_flat_length(wm_way(a, b)) + std::abs(a.y - b.y); }

// The shorter side is divided by the longer, so the index runs from 0 to TANGENT_ONE and the table
// need cover only an eighth of a turn. The 64-bit sides keep the product from overflowing.
int wm_atan2(int dx, int dz) {
    const int64_t across = std::abs(dx), along = std::abs(dz);
    if (across == 0 && along == 0) return 0;
    int angle = across <= along ? wm_files.arctangents[across * TANGENT_ONE / along]
                                : QUARTER_TURN - wm_files.arctangents[along * TANGENT_ONE / across];
    if (dz < 0) angle = HALF_TURN - angle;
    return dx < 0 ? -angle : angle;
}

int wm_direction_to(const WmVector& from, const WmVector& to) { return wm_atan2(to.x - from.x, to.z - from.z); }

// {0, 0, length} becomes length times the sine in x and times the cosine in z, so an angle of 1024
// turns +z to +x.
WmVector wm_turn_vector(const WmVector& vector, int angle) {
    const int64_t sine = psx_sin(angle), cosine = psx_cos(angle);
    return {static_cast<int32_t>((cosine * vector.x + sine * vector.z) / PSX_ONE), vector.y,
            static_cast<int32_t>((cosine * vector.z - sine * vector.x) / PSX_ONE)};
}
