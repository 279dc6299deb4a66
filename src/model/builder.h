// Turns a mesh in source form (shared vertices, triangles and quads, a surface for each) into groups that can be drawn.
#pragma once

#include <array>
#include <span>

#include "graphics/polygon_model.h"

// A quad becomes the triangles (0, 1, 2) and (1, 3, 2).
struct SourcePolygon {
    bool built = true;  // sources also hold entries that are no polygons
    bool quad = false;
    std::array<int32_t, 4> vertices = {};
    std::array<int32_t, 4> normals = {};
};

// PolygonSurface::flags
constexpr uint32_t SURFACE_TWO_SIDED = 0x2;
constexpr uint32_t SURFACE_BLENDED = 0x4;
constexpr int SURFACE_BLEND_SHIFT = 3;  // three bits

struct PolygonSurface {
    PolygonKind kind = POLY_KIND_FLAT;
    BlendMode blend_mode = BlendMode::Half;  // chooses the group; its render state goes by `flags`
    uint32_t flags = 0;
    std::array<uint32_t, 4> colours = {};
    bool textured = false;
    int32_t texture_number = 0;
    std::array<TexCoord, 4> tex_coords = {};
    std::array<uint32_t, 3> texture_words = {};
};

BlendMode plyp_surface_blend_mode(uint32_t flags);  // None also where the flags name no mode
RenderState plyp_render_state_from_surface(const PolygonSurface& surface);

// Adds to the model's build lists a group for each kind, blend mode and texture, in that order, and three vertices for
// each triangle. Normals are only referred to; the caller adds them. A polygon is left out if it has no surface, or a
// vertex, kind, blend mode or texture number that can't be.
void plyp_build_from_sources(std::span<const Vec3> positions, std::span<const SourcePolygon> polygons,
                             std::span<const PolygonSurface> surfaces, PolygonModel& model);
