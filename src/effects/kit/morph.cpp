#include "effects/kit/morph.h"

#include "model/render_list.h"

namespace {

Drawable* drawable_of(const ModelLook& look) {
    const RsdModel* model = eff_model_of(look);
    return model ? model->drawable.get() : nullptr;
}

void put(const Vec3& place, Vertex& vertex) {
    vertex.x = place.x;
    vertex.y = place.y;
    vertex.z = place.z;
}

void move_vertices(Drawable* drawable, const auto& place) {
    d3d_mesh_groups_visit(drawable, [&](GroupVertices& group) {
        for (size_t n = 0; n < group.positions.size(); n++) put(place(group.positions[n]), group.vertices[n]);
    });
}

}  // namespace

void eff_morph(EffectMesh& mesh, const MeshPose& from, const MeshPose& to, int share) {
    const size_t count = std::min({mesh.vertices.size(), from.size(), to.size()});
    for (size_t n = 0; n < count; n++) mesh.vertices[n] = eff_mix(from[n], to[n], share);
}

void eff_morph(EffectMesh& mesh, std::span<const MeshPose> poses, int progress) {
    if (poses.empty()) return;
    const int last = int(poses.size()) - 1;
    progress = std::clamp(progress, 0, last * PSX_ONE);
    const int key = progress / PSX_ONE;
    eff_morph(mesh, poses[key], poses[std::min(key + 1, last)], progress % PSX_ONE);
}

void eff_morph(const ModelLook& model, const std::function<Xyz(Xyz)>& place) {
    move_vertices(drawable_of(model), [&](const Vec3& own) { return place(eff_xyz(own)).floats(); });
}

void eff_morph(const ModelLook& model, const ModelLook& towards, int share) {
    const auto blend = [&](int n, Vertex& other, std::span<const Vec3> own, std::span<Vertex> vertices) {
        if (size_t(n) < own.size())
            put(own[n] + (Vec3{other.x, other.y, other.z} - own[n]) * (float(share) / PSX_ONE), vertices[n]);
    };
    if (drawable_of(model)) d3d_mesh_pair_vertices_apply(blend, drawable_of(towards), drawable_of(model));
}

void eff_morphs_undo(EffectFiles* files) {
    for (int entry = 0; files && entry < std::ssize(files->entries); entry++)
        move_vertices(drawable_of(files->model(entry)), [](const Vec3& own) { return own; });
}
