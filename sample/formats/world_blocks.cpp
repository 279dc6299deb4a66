/*
 * Encodes terrain meshes and gathers them into a block of fixed size, which starts with a table of
 * their offsets. `encode_world_block` expects meshes from `encode_world_mesh` and compresses them
 * itself.
 */
#include "sample/formats/world_blocks.h"

#include <stdexcept>

#include "sample/formats/lzss.h"

namespace sample {

Bytes encode_world_mesh(const WorldMesh& mesh) {
    Writer out;
    out.u16(mesh.triangles.size()).u16(mesh.vertices.size());
    for (const WorldTriangle& triangle : mesh.triangles) {
        const WorldGround& ground = triangle.ground;
        for (int vertex : triangle.vertices) out.u8(vertex);
        // The type must stay below 32 and the trigger below 8 to share the byte.
        out.u8(ground.type | ground.trigger << 5);
        for (auto [u, v] : triangle.texels) out.u8(u).u8(v);
        out.u16(triangle.texture | ground.region << 9 | ground.lure << 15);
    }
    for (const WorldVertex& vertex : mesh.vertices) out.u16(vertex.x).u16(vertex.y).u16(vertex.z).u16(0);
    for (const WorldVertex& vertex : mesh.vertices)
        out.u16(vertex.normal[0]).u16(vertex.normal[1]).u16(vertex.normal[2]).u16(0);
    return out.bytes;
}

Bytes encode_world_block(const std::vector<Bytes>& meshes) {
    Writer out;
    out.fill(4 * meshes.size());
    std::map<Bytes, size_t> offsets;
    for (size_t i = 0; i < meshes.size(); i++) {
        // An equal mesh seen before yields its old offset, and nothing new is appended.
        auto [packed, is_new] = offsets.try_emplace(meshes[i], out.size());
        if (is_new) out.append(encode_lzss(meshes[i]));
        // Unsigned negation gives the distance to the next multiple of 4: at 70 bytes it is 2.
        out.fill(-out.size() % 4);
        put_u32(out.bytes, 4 * i, packed->second);
    }
    if (out.size() > WORLD_BLOCK_SIZE) throw std::invalid_argument("the meshes don't fit into their block");
    return out.fill(WORLD_BLOCK_SIZE - out.size()).bytes;
}

}  // namespace sample
