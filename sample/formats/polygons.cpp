#include "sample/formats/polygons.h"

#include <cmath>

namespace sample {
namespace {

constexpr uint32_t TEXTURED = 0x2, BILINEAR = 0x4, PERSPECTIVE = 0x8, BLENDED = 0x400, NO_CULLING = 0x4000,
                   CULL_CLOCKWISE = 0x2000, SHADED = 0x20000;

// The arrays of the file, filled group by group.
struct Arrays {
    Writer positions, normals, tex_coords, vertex_colours, polygon_colours, polygons, states, groups, normal_indices;
    int vertex_count = 0, tex_coord_count = 0, polygon_count = 0;
};

void put_point(Writer& out, const Point3& point) { out.f32(point.x).f32(point.y).f32(point.z); }

void put_state(Writer& out, const MeshGroup& group) {
    bool textured = group.texture >= 0;
    uint32_t texture_bits = textured ? TEXTURED | BILINEAR | PERSPECTIVE : 0;
    uint32_t blend_bit = group.blend_mode < 4 ? BLENDED : 0;
    out.u32(1).u32(1).u32(SHADED | texture_bits | blend_bit | (group.two_sided ? NO_CULLING : 0));
    out.u32(SHADED | TEXTURED | NO_CULLING | CULL_CLOCKWISE | texture_bits | blend_bit);
    out.u32(textured ? group.texture : 0).fill(16);
    out.u32(group.gouraud ? 2 : 1).u32(0xFFFFFFFF).fill(8);
    out.u32(2).u32(1).u32(2).u32(0);  // the loader works the blend factors out from the mode
    out.u32(group.blend_mode).fill(20).u32(255).u32(0);
}

void put_group(Arrays& file, const MeshGroup& group, bool normals) {
    bool textured = group.texture >= 0;
    put_state(file.states, group);
    file.groups.u32((textured ? 3 : 0) + group.gouraud).u32(file.polygon_count).u32(group.triangles.size());
    file.groups.u32(file.vertex_count).u32(group.vertices.size()).fill(24);
    file.groups.u32(file.tex_coord_count).u32(textured).u32(textured ? group.texture : 0);

    for (const auto& triangle : group.triangles) {
        file.polygons.u16(0);
        for (uint16_t corner : triangle) file.polygons.u16(corner);
        for (uint16_t corner : triangle) file.polygons.u16(normals ? file.vertex_count + corner : 0);
        file.polygons.fill(10);
        file.polygon_colours.u32(group.vertices.at(triangle[0]).colour);
        file.polygon_count++;
    }
    for (const MeshVertex& vertex : group.vertices) {
        put_point(file.positions, vertex.position);
        if (normals) put_point(file.normals, vertex.normal);
        if (textured) file.tex_coords.f32(vertex.u).f32(vertex.v);
        file.tex_coord_count += textured;
        file.vertex_colours.u32(vertex.colour);
        file.normal_indices.u32(file.vertex_count++);
    }
}

Point3 front_normal(const Point3& top_left, const Point3& bottom_left, const Point3& top_right) {
    Point3 down = {bottom_left.x - top_left.x, bottom_left.y - top_left.y, bottom_left.z - top_left.z};
    Point3 right = {top_right.x - top_left.x, top_right.y - top_left.y, top_right.z - top_left.z};
    Point3 cross = {down.y * right.z - down.z * right.y, down.z * right.x - down.x * right.z,
                    down.x * right.y - down.y * right.x};
    float length = std::hypot(cross.x, cross.y, cross.z);
    return length > 0 ? Point3{cross.x / length, cross.y / length, cross.z / length} : cross;
}

}  // namespace

void add_face(MeshGroup& group, const std::array<Point3, 4>& corners, uint32_t colour) {
    auto index = [first = group.vertices.size()](int corner) { return uint16_t(first + corner); };
    Point3 normal = front_normal(corners[0], corners[1], corners[2]);
    for (int i = 0; i < 4; i++) group.vertices.push_back({corners[i], colour, float(i / 2), float(i % 2), normal});
    group.triangles.push_back({index(0), index(2), index(1)});
    group.triangles.push_back({index(1), index(2), index(3)});
}

void add_box(MeshGroup& group, Point3 low, Point3 high, uint32_t colour) {
    // Bits 0, 1 and 2 of a corner's number choose the high x, y and z.
    constexpr int FACES[6][4] = {{0, 2, 1, 3}, {5, 7, 4, 6}, {4, 6, 0, 2}, {1, 3, 5, 7}, {4, 0, 5, 1}, {2, 6, 3, 7}};
    auto corner = [&](int n) { return Point3{n & 1 ? high.x : low.x, n & 2 ? high.y : low.y, n & 4 ? high.z : low.z}; };
    for (const auto& face : FACES)
        add_face(group, {corner(face[0]), corner(face[1]), corner(face[2]), corner(face[3])}, colour);
}

Bytes encode_polygons(const Mesh& mesh) {
    Arrays file;
    for (const MeshGroup& group : mesh.groups) put_group(file, group, mesh.normals);

    Writer out;
    out.u32(1).u32(1).u32(mesh.vertex_type);
    out.u32(file.vertex_count).u32(mesh.normals ? file.vertex_count : 0).u32(0).u32(file.tex_coord_count);
    out.u32(file.vertex_count).u32(0).u32(file.polygon_count).u32(0).u32(0);
    out.u32(mesh.groups.size()).u32(mesh.groups.size()).u32(0).u32(1).fill(64);
    for (const Writer* array :
         {&file.positions, &file.normals, &file.tex_coords, &file.vertex_colours, &file.polygon_colours, &file.polygons,
          &file.states, &file.groups, &file.normal_indices})
        out.append(array->bytes);
    return out.bytes;
}

}  // namespace sample
