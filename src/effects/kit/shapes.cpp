#include "effects/kit/shapes.h"

namespace {

// Until `textured` is called, a corner's u and v run from 0 to this.
constexpr int WHOLE_TEXTURE = PSX_ONE;
constexpr Vec3 TO_SUN = {-0.45f, -0.75f, -0.48f};

// Corners that are one vertex count once.
void add_face(EffectMesh& mesh, const std::array<MeshCorner, 4>& c) {
    if (c[0].vertex == c[1].vertex)
        mesh.faces.push_back({{c[0], c[3], c[2]}, 3});
    else
        mesh.faces.push_back({c, c[2].vertex == c[3].vertex ? 3 : 4});
}

void for_each_corner(EffectMesh& mesh, auto visit) {
    for (MeshFace& face : mesh.faces)
        for (MeshCorner& corner : face.used()) visit(corner);
}

// An arc of an ellipse, from its top.
std::vector<OutlinePoint> arc(int radius, int height, int rings, int angle) {
    std::vector<OutlinePoint> outline;
    for (int ring = 0; ring <= rings; ring++) {
        const int at = angle * ring / rings;
        outline.push_back({at == HALF_TURN ? 0 : eff_sin(at, radius), -eff_cos(at, height)});
    }
    return outline;
}

}  // namespace

EffectMesh mesh_lathe(const std::vector<OutlinePoint>& outline, int sides, int sweep) {
    const int spokes = sweep < PSX_TURN ? sides + 1 : sides, last = int(outline.size()) - 1;
    EffectMesh mesh;
    std::vector<int> first_vertex;
    for (const OutlinePoint& point : outline) {
        first_vertex.push_back(int(mesh.vertices.size()));
        for (int spoke = 0; spoke < (point.radius ? spokes : 1); spoke++)
            mesh.vertices.push_back(eff_on_ring(-sweep * spoke / sides, point.radius, point.y));
    }
    const auto corner = [&](int ring, int spoke) {
        return MeshCorner{first_vertex[ring] + (outline[ring].radius ? spoke % spokes : 0), outline[ring].colour,
                          WHOLE_TEXTURE * spoke / sides, WHOLE_TEXTURE * ring / last};
    };
    for (int ring = 0; ring < last; ring++)
        for (int spoke = 0; spoke < sides; spoke++)
            add_face(mesh, {corner(ring, spoke), corner(ring, spoke + 1), corner(ring + 1, spoke),
                            corner(ring + 1, spoke + 1)});
    return mesh;
}

EffectMesh mesh_ball(Xyz radii, int sides, int rings) {
    return reshaped(mesh_lathe(arc(radii.x, radii.y, rings, HALF_TURN), sides),
                    [&](Xyz at) { return Xyz(at.x, at.y, at.scaled(radii.z, radii.x).z); });
}

EffectMesh mesh_dome(int radius, int height, int sides, int rings) {
    return mesh_lathe(arc(radius, height, rings, QUARTER_TURN), sides);
}

EffectMesh mesh_disc(int radius, int sides, int rings) {
    std::vector<OutlinePoint> outline;
    for (int ring = 0; ring <= rings; ring++) outline.push_back({radius * ring / rings, 0});
    return mesh_lathe(outline, sides);
}

EffectMesh mesh_band(OutlinePoint upper, OutlinePoint lower, int sides, int sweep) {
    return mesh_lathe({upper, lower}, sides, sweep);
}

EffectMesh mesh_grid(int width, int depth, int columns, int rows) {
    EffectMesh mesh;
    for (int row = 0; row <= rows; row++)
        for (int column = 0; column <= columns; column++)
            mesh.vertices.push_back({width * column / columns - width / 2, 0, depth * row / rows - depth / 2});
    const auto corner = [&](int row, int column) {
        return MeshCorner{row * (columns + 1) + column, 255, WHOLE_TEXTURE * column / columns,
                          WHOLE_TEXTURE * (rows - row) / rows};
    };
    for (int row = 0; row < rows; row++)
        for (int column = 0; column < columns; column++)
            add_face(mesh, {corner(row + 1, column), corner(row + 1, column + 1), corner(row, column),
                            corner(row, column + 1)});
    return mesh;
}

// By a chance of its own, so that a rock is the same in every fight.
EffectMesh mesh_rough_rock(Xyz radii, int seed, int sides, int rings) {
    uint32_t state = uint32_t(seed);
    return reshaped(triangulated(mesh_ball(radii, sides, rings)), [&](Xyz at) {
        state = state * 1664525 + 1013904223;
        return at.scaled(2700 + int(state >> 16) % 1397);
    });
}

EffectMesh triangulated(EffectMesh mesh) {
    for (MeshFace face : std::exchange(mesh.faces, {})) {
        const bool is_quad = std::exchange(face.count, 3) == 4;
        mesh.faces.push_back(face);
        if (!is_quad) continue;
        face.corners = {face.corners[3], face.corners[2], face.corners[1]};
        mesh.faces.push_back(face);
    }
    return mesh;
}

EffectMesh reshaped(EffectMesh mesh, const std::function<Xyz(Xyz)>& place) {
    for (Xyz& vertex : mesh.vertices) vertex = place(vertex);
    return mesh;
}

EffectMesh turned(EffectMesh mesh, Xyz angles) {
    return reshaped(std::move(mesh), [&](Xyz at) { return eff_turned(at, angles); });
}

EffectMesh joined(EffectMesh first, const EffectMesh& second) {
    for (MeshFace face : second.faces) {
        for (MeshCorner& corner : face.used()) corner.vertex += int(first.vertices.size());
        first.faces.push_back(face);
    }
    first.vertices.insert(first.vertices.end(), second.vertices.begin(), second.vertices.end());
    return first;
}

EffectMesh coloured(EffectMesh mesh, const std::function<Rgb(Xyz)>& colour) {
    for_each_corner(mesh, [&](MeshCorner& corner) { corner.colour = colour(mesh.vertices[corner.vertex]); });
    return mesh;
}

EffectMesh sunlit(EffectMesh mesh, Rgb shade, Rgb lit) {
    for (MeshFace& face : mesh.faces) {
        const int sun = int(eff_dot(mesh.normal_of(face).floats(), TO_SUN) + PSX_ONE) / 2;
        for (MeshCorner& corner : face.used()) corner.colour = eff_mix(shade, lit, sun);
    }
    return mesh;
}

EffectMesh textured(EffectMesh mesh, Pen::Texels texels, int palette) {
    for_each_corner(mesh, [&](MeshCorner& corner) {
        corner.colour = corner.colour.scaled(FULL_TINT, 255);
        corner.u = texels.u + corner.u * texels.width / WHOLE_TEXTURE;
        corner.v = texels.v + corner.v * texels.height / WHOLE_TEXTURE;
    });
    for (MeshFace& face : mesh.faces) {
        face.textured = true;
        face.palette = palette;
    }
    return mesh;
}
