// A square of ground as the block files hold it: sixteen to a block, each packed by itself.
#pragma once

#include <array>
#include <vector>

#include "platform/bytes.h"
#include "world/geometry.h"
#include "world/kinds.h"

constexpr int BLOCK_MESHES = 4;  // along each side
constexpr int BLOCK_SIDE = BLOCK_MESHES * MESH_SIZE;
constexpr size_t BLOCK_SIZE = 47104;

struct MeshTriangle {
    std::array<uint8_t, 3> vertices{};
    TerrainWord ground;
    uint16_t texture = 0;
    std::array<uint8_t, 3> u{}, v{};
};

struct MeshVertex {
    WmVector position;  // within the mesh
    WmVector normal;    // points into the ground; 4096 long
    WmVector shown;  // in this update: lowered towards the horizon, swung with a bridge. The ground is found on these.
};

struct WmMesh {
    MeshPlace place;
    std::vector<MeshTriangle> triangles;
    std::vector<MeshVertex> vertices;
};

// Meshes come and go, so nothing points into one.
struct TriangleRef {
    MeshPlace mesh;
    int number = 0;
    bool operator==(const TriangleRef&) const = default;
};

// A damaged mesh is logged, and has what is sound of it.
WmMesh wm_mesh_unpack(ByteView block, MeshPlace place);
