#include "effects/kit/mesh_files.h"

#include "arena/files/containers.h"
#include "engine/file.h"
#include "graphics/colour.h"

namespace {

constexpr size_t VECTOR_SIZE = 8;

Bytes loose_file(std::string_view name) { return file_load_whole(b3d_battle_path(name)).value_or(Bytes{}); }

MeshFace face_of(const LmdPrimitive& primitive) {
    MeshFace face = {.count = primitive.corners(), .textured = primitive.textured, .palette = primitive.palette};
    for (int n = 0; n < face.count; n++) {
        const uint32_t word = primitive.colours[n];
        const Rgb colour = {colour_red(word), colour_green(word), colour_blue(word)};
        face.corners[n] = {primitive.polygon.vertices[n], face.textured ? colour.scaled(FULL_TINT, 255) : colour,
                           primitive.texels[n].u, primitive.texels[n].v};
    }
    return face;
}

EffectMesh mesh_of(const std::optional<LmdMesh>& source) {
    EffectMesh mesh;
    if (!source) return mesh;
    for (const Vec3& vertex : source->vertices) mesh.vertices.push_back(eff_xyz(vertex));
    for (const LmdPrimitive& primitive : source->primitives) mesh.faces.push_back(face_of(primitive));
    return mesh;
}

}  // namespace

EffectMesh eff_mesh_load(std::string_view name) {
    const std::optional<LmdMesh> mesh = b3d_lmd_parse(loose_file(name));
    if (!mesh) b3d_log_unusable(name);
    return mesh_of(mesh);
}

std::vector<Xyz> eff_vectors_load(std::string_view name, size_t count) {
    const Bytes file = loose_file(name);
    ByteReader in(file);
    std::vector<Xyz> vectors;
    if (file.empty() || !in.has(count, VECTOR_SIZE)) {
        b3d_log_unusable(name);
        return vectors;
    }
    while (vectors.size() < count) {
        vectors.push_back({in.s16(), in.s16(), in.s16()});
        in.skip(2);
    }
    return vectors;
}

std::vector<EffectMesh> eff_bone_meshes_load(std::string_view name) {
    std::vector<EffectMesh> meshes;
    for (const std::optional<LmdMesh>& mesh : b3d_container_meshes(name)) meshes.push_back(mesh_of(mesh));
    return meshes;
}

StagePartMesh eff_stage_part_load(std::string_view name, int part) {
    std::optional<LmdMesh> mesh = b3d_container_stage_part(name, part);
    if (!mesh) return {};
    std::erase_if(mesh->primitives, [](const LmdPrimitive& face) { return !face.textured || face.polygon.quad; });
    return {mesh_of(mesh), std::ranges::any_of(mesh->primitives, &LmdPrimitive::semi_transparent)};
}
