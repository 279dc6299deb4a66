// What the one vertex record that every driver draws can stand for.
#pragma once

#include <cstdint>

#include "graphics/colour.h"
#include "graphics/matrix.h"
#include "platform/video/vertex.h"

enum class VertexType : uint32_t {
    Normal,  // in model space; `w`, `colour` and `specular` hold the three floats of its normal
    Lit,     // in model space, with a colour; `w` is not read
    Screen,  // x and y in pixels, z the depth from 0 (near) to 1 (far), `w` the reciprocal w
};

inline Vec3 vertex_position(const Vertex& vertex) { return {vertex.x, vertex.y, vertex.z}; }

inline void vertex_place(const Vec4& at, Vertex& vertex) {
    vertex.x = at.x;
    vertex.y = at.y;
    vertex.z = at.z;
    vertex.w = at.w;
}

struct TexCoord {
    float u = 0, v = 0;
    bool operator==(const TexCoord&) const = default;
};
