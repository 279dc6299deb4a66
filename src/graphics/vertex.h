// The one vertex record that every driver draws.
#pragma once

#include <cstdint>

#include "graphics/colour.h"
#include "graphics/matrix.h"

enum class VertexType : uint32_t {
    Normal,  // in model space; `w`, `colour` and `specular` hold the three floats of its normal
    Lit,     // in model space, with a colour; `w` is not read
    Screen,  // x and y in pixels, z the depth from 0 (near) to 1 (far), `w` the reciprocal w
};

struct Vertex {
    float x = 0, y = 0, z = 0, w = 1;
    uint32_t colour = COLOUR_WHITE;
    uint32_t specular = COLOUR_BLACK;
    float u = 0, v = 0;

    Vec3 position() const { return {x, y, z}; }
    void place(const Vec4& at) {
        x = at.x;
        y = at.y;
        z = at.z;
        w = at.w;
    }
};
static_assert(sizeof(Vertex) == 32);

struct TexCoord {
    float u = 0, v = 0;
    bool operator==(const TexCoord&) const = default;
};
