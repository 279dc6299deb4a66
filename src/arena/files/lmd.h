// LMD, the battle's source form of a mesh: vertices, then textured and shaded triangles and quads.
// Its textured polygons name a page of the console's video memory and a palette there; lmd_textures.h turns those into
// textures of their own.
#pragma once

#include <optional>

#include "model/builder.h"
#include "platform/bytes.h"

struct LmdContext;

struct LmdTexel {
    uint8_t u = 0, v = 0;
};

struct LmdPrimitive {
    SourcePolygon polygon;
    std::array<uint32_t, 4> colours = {};
    bool semi_transparent = false;
    bool textured = false;
    uint16_t palette = 0;
    std::array<LmdTexel, 4> texels = {};

    int corners() const { return polygon.quad ? 4 : 3; }
};

struct LmdMesh {
    std::vector<Vec3> vertices;
    uint16_t page = 0;  // with the way in which its semi-transparent polygons blend
    std::vector<LmdPrimitive> primitives;
};

// Nothing for a block that is cut short or has no polygons. One that names a vertex that isn't there is left out.
std::optional<LmdMesh> b3d_lmd_parse(ByteView block);

// Without a context, or where that lacks their texture, texture coordinates stay in texels.
std::unique_ptr<PolygonModel> b3d_lmd_build(const LmdMesh& mesh, const LmdContext* context, bool flat_shading = false);
