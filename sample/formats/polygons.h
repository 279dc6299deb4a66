// The .P file: a mesh of triangles in groups, each group with its render state.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "sample/formats/bytes.h"

namespace sample {

// x runs to the right, y down, z away from the eye.
struct Point3 {
    float x = 0, y = 0, z = 0;
};

inline Writer& put_short_point(Writer& out, Point3 point) {
    return out.u16(int(point.x)).u16(int(point.y)).u16(int(point.z));
}

struct MeshVertex {
    Point3 position;
    uint32_t colour = 0xFFFFFFFF;
    float u = 0, v = 0;
    Point3 normal = {0, 0, -1};
};

struct MeshGroup {
    std::vector<MeshVertex> vertices = {};
    std::vector<std::array<uint16_t, 3>> triangles = {};  // clockwise, seen from the front
    int texture = -1;                                     // its number in the model's description; -1: none
    int blend_mode = 4;                                   // 0 to 3, or 4 for none
    bool gouraud = true;
    bool two_sided = false;
};

struct Mesh {
    std::vector<MeshGroup> groups = {};
    bool normals = true;
    uint32_t vertex_type = 1;  // 0 lit by the renderer, 1 coloured, 2 coloured and in pixels
};

// Corners top-left, bottom-left, top-right, bottom-right as seen from the front; the face shows the whole texture.
void add_face(MeshGroup& group, const std::array<Point3, 4>& corners, uint32_t colour);
void add_box(MeshGroup& group, Point3 low, Point3 high, uint32_t colour);

Bytes encode_polygons(const Mesh& mesh);

}  // namespace sample
