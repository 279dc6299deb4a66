// Encoder of the world map's terrain: meshes, and the blocks that hold sixteen of them.
#pragma once

#include <array>

#include "sample/formats/bytes.h"

namespace sample {

constexpr size_t WORLD_BLOCK_SIZE = 47104, WORLD_MESH_VERTICES = 122;

// x and z run from 0 to 8192 within the mesh, and y is up.
struct WorldVertex {
    int x = 0, y = 0, z = 0;
    std::array<int, 3> normal = {0, -4096, 0};  // into the ground
};

struct WorldGround {
    int type = 0, trigger = 0, region = 0;
    bool lure = false;
};

// It is ground, and faces the camera, when its corners run clockwise seen from above with -z up.
struct WorldTriangle {
    std::array<int, 3> vertices{};
    WorldGround ground = {};
    int texture = 0;
    std::array<std::array<int, 2>, 3> texels{};
};

struct WorldMesh {
    std::vector<WorldVertex> vertices;
    std::vector<WorldTriangle> triangles;
};

Bytes encode_world_mesh(const WorldMesh& mesh);  // not yet packed

// Four rows of four encoded meshes. Equal ones are packed once.
Bytes encode_world_block(const std::vector<Bytes>& meshes);

}  // namespace sample
