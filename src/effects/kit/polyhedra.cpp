#include "effects/kit/polyhedra.h"

#include <map>

namespace {

void add_triangle(EffectMesh& mesh, int a, int b, int c) {
    constexpr Rgb WHITE = 255;
    mesh.faces.push_back({{{{a, WHITE}, {b, WHITE}, {c, WHITE}}}});
}

// The vertices at the two poles come first. Between them lie one ring, or two that are turned by half a side.
EffectMesh between_poles(int radius, int sides, const std::vector<Xyz>& rings) {
    EffectMesh mesh = {{{0, -radius, 0}, {0, radius, 0}}};
    mesh.vertices.insert(mesh.vertices.end(), rings.begin(), rings.end());
    const int upper = 2, lower = int(mesh.vertices.size()) - sides;
    for (int side = 0; side < sides; side++) {
        const int next = (side + 1) % sides;
        add_triangle(mesh, 0, upper + side, upper + next);
        add_triangle(mesh, 1, lower + next, lower + side);
        if (lower == upper) continue;
        add_triangle(mesh, upper + side, lower + side, upper + next);
        add_triangle(mesh, upper + next, lower + side, lower + next);
    }
    for (MeshFace& face : mesh.faces)
        if (eff_dot(mesh.normal_of(face).floats(), mesh.centre_of(face).floats()) < 0)
            std::swap(face.corners[1], face.corners[2]);
    return mesh;
}

}  // namespace

EffectMesh mesh_octahedron(int radius) {
    return between_poles(radius, 4, {{0, 0, radius}, {radius, 0, 0}, {0, 0, -radius}, {-radius, 0, 0}});
}

EffectMesh mesh_icosahedron(int radius) {
    const int height = radius * 1832 / PSX_ONE;  // one over the root of five
    std::vector<Xyz> rings;
    for (int ring = 0; ring < 2; ring++)
        for (int side = 0; side < 5; side++)
            rings.push_back(eff_on_ring((2 * side + ring) * PSX_TURN / 10, 2 * height, ring ? height : -height));
    return between_poles(radius, 5, rings);
}

EffectMesh divided(const EffectMesh& ball, int times) {
    if (times <= 0 || ball.vertices.empty()) return ball;
    EffectMesh finer = {ball.vertices};
    std::map<std::pair<int, int>, int> middles;
    const auto middle = [&](int a, int b) {
        const auto [found, is_new] = middles.try_emplace(std::minmax(a, b), int(finer.vertices.size()));
        if (is_new)
            finer.vertices.push_back(
                eff_with_length(ball.vertices[a] + ball.vertices[b], eff_length(ball.vertices[0])));
        return found->second;
    };
    for (const MeshFace& face : ball.faces) {
        const int a = face.corners[0].vertex, b = face.corners[1].vertex, c = face.corners[2].vertex;
        const int ab = middle(a, b), bc = middle(b, c), ca = middle(c, a);
        add_triangle(finer, a, ab, ca);
        add_triangle(finer, ab, b, bc);
        add_triangle(finer, ca, bc, c);
        add_triangle(finer, ab, bc, ca);
    }
    return divided(finer, times - 1);
}
