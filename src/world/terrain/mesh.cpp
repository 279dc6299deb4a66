#include "world/terrain/mesh.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/unpack.h"
#include "world/errors.h"

namespace {

constexpr size_t MESH_MOST_BYTES = 4608, TRIANGLE_SIZE = 12, VECTOR_SIZE = 8;

// Towards the triangle's middle, so that filtering takes nothing from the texels beside it.
void wm_mesh_texture_inset(std::array<uint8_t, 3>& coordinates) {
    const int mean = (coordinates[0] + coordinates[1] + coordinates[2]) / 3;
    for (uint8_t& coordinate : coordinates) coordinate += mean < coordinate ? -1 : 1;
}

MeshTriangle read_triangle(ByteReader& in) {
    MeshTriangle triangle = {.vertices = {in.u8(), in.u8(), in.u8()}};
    const uint8_t kind = in.u8();
    for (int corner = 0; corner < 3; corner++) {
        triangle.u[corner] = in.u8();
        triangle.v[corner] = in.u8();
    }
    const uint16_t word = in.u16();
    triangle.texture = word & 0x1FF;
    triangle.ground = {uint8_t(kind & 31), uint8_t(kind >> 5), uint8_t(word >> 9 & 31), word >> 15 != 0};
    wm_mesh_texture_inset(triangle.u);
    wm_mesh_texture_inset(triangle.v);
    return triangle;
}

WmVector read_vector(ByteReader& in) {
    const WmVector vector = {in.s16(), in.s16(), in.s16()};
    in.skip(2);
    return vector;
}

// Answers whether all of it is sound. A triangle without all its corners is left out.
bool parse(ByteView bytes, WmMesh& mesh) {
    ByteReader in(bytes);
    const size_t triangle_count = in.u16(), vertex_count = in.u16();
    if (!in.has(triangle_count * TRIANGLE_SIZE + vertex_count * VECTOR_SIZE)) return false;
    mesh.triangles.resize(triangle_count);
    mesh.vertices.resize(vertex_count);
    for (MeshTriangle& triangle : mesh.triangles) triangle = read_triangle(in);
    for (MeshVertex& vertex : mesh.vertices) vertex.shown = vertex.position = read_vector(in);
    for (MeshVertex& vertex : mesh.vertices) vertex.normal = read_vector(in);  // without them it is only darker
    auto is_stray = [&](const MeshTriangle& triangle) { return std::ranges::max(triangle.vertices) >= vertex_count; };
    return std::erase_if(mesh.triangles, is_stray) == 0;
}

}  // namespace

WmMesh wm_mesh_unpack(ByteView block, MeshPlace place) {
    ByteReader in(block, 4 * (place.row % BLOCK_MESHES * BLOCK_MESHES + place.column % BLOCK_MESHES));
    in.seek(in.u32() & ~3u);
    const std::optional<Bytes> bytes = lzss_decode(in.bytes(in.remaining()), MESH_MOST_BYTES);
    WmMesh mesh = {place};
    if (!bytes || !parse(*bytes, mesh))
        wm_log_once(eng_format("the mesh in column %d, row %d is damaged", place.column, place.row));
    return mesh;
}
