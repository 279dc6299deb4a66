#include "sample/formats/lmd.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

namespace sample {
namespace {

constexpr int VERTEX_SIZE = 8;
constexpr int CODE_SEMI_TRANSPARENT = 0x02;
constexpr int NO_BLENDING = 4, PAGE_BLEND_SHIFT = 5;

void put_textured(Writer& out, const LmdPolygon& polygon) {
    const bool quad = polygon.corners.size() == 4;
    if (!quad) out.u8(polygon.brightness).u8(polygon.semi_transparent);
    out.u8(polygon.texels[0].x).u8(polygon.texels[0].y).u16(polygon.palette);
    for (Point texel : std::span(polygon.texels).subspan(1)) out.u8(texel.x).u8(texel.y);
    if (quad) out.u8(polygon.brightness).u8(polygon.semi_transparent);
}

void put_shaded(Writer& out, const LmdPolygon& polygon) {
    if (polygon.corners.size() == 3) out.u16(0);
    for (Colour colour : polygon.colours)
        out.u8(colour.r).u8(colour.g).u8(colour.b).u8(polygon.semi_transparent ? CODE_SEMI_TRANSPARENT : 0);
}

void put_section(Writer& out, const LmdMesh& mesh, bool textured, size_t corner_count, int flags) {
    auto belongs = [&](const LmdPolygon& polygon) {
        return polygon.texels.empty() != textured && polygon.corners.size() == corner_count;
    };
    out.u16(std::ranges::count_if(mesh.polygons, belongs)).u16(flags);
    for (const LmdPolygon& polygon : mesh.polygons) {
        if (!belongs(polygon)) continue;
        for (int corner : polygon.corners) out.u16(corner * VERTEX_SIZE);
        (textured ? put_textured : put_shaded)(out, polygon);
    }
}

Point texel_of(const MeshVertex& vertex, Rect texels) {
    auto along = [](float share, int size) { return std::clamp(int(share * float(size)), 0, size - 1); };
    return {texels.x + along(vertex.u, texels.width), texels.y + along(vertex.v, texels.height)};
}

void add_group(LmdMesh& lmd, const MeshGroup& group, const TexturePlace* texture) {
    const int first = int(lmd.vertices.size());
    for (const MeshVertex& vertex : group.vertices) lmd.vertices.push_back(vertex.position);
    for (const auto& triangle : group.triangles) {
        LmdPolygon polygon = {.semi_transparent = group.blend_mode != NO_BLENDING};
        for (uint16_t corner : triangle) {
            polygon.corners.push_back(first + corner);
            polygon.colours.push_back(rgb(group.vertices[corner].colour));
            if (texture) polygon.texels.push_back(texel_of(group.vertices[corner], texture->texels));
        }
        polygon.brightness = (polygon.colours[0].g + 1) / 2;
        if (texture) polygon.palette = texture->palette;
        lmd.polygons.push_back(polygon);
        if (!group.two_sided) continue;
        std::ranges::reverse(polygon.corners);
        std::ranges::reverse(polygon.colours);
        std::ranges::reverse(polygon.texels);
        lmd.polygons.push_back(polygon);
    }
}

}  // namespace

Bytes encode_lmd(const LmdMesh& mesh) {
    Writer out;
    out.u32(mesh.vertices.size() * VERTEX_SIZE);
    for (Point3 vertex : mesh.vertices)
        out.u16(std::lround(vertex.x)).u16(std::lround(vertex.y)).u16(std::lround(vertex.z)).u16(0);
    put_section(out, mesh, true, 3, mesh.page);
    put_section(out, mesh, true, 4, 0);
    put_section(out, mesh, false, 3, 0);
    put_section(out, mesh, false, 4, 0);
    return out.bytes;
}

LmdMesh lmd_of(const Mesh& mesh, const std::vector<TexturePlace>& textures) {
    LmdMesh lmd;
    std::optional<int> page;
    int blend_mode = 0;
    for (const MeshGroup& group : mesh.groups) {
        const TexturePlace* texture = group.texture >= 0 ? &textures.at(group.texture) : nullptr;
        if (texture && page && *page != texture->page) throw std::invalid_argument("an LMD mesh has one texture page");
        if (texture) page = texture->page;
        if (group.blend_mode != NO_BLENDING) blend_mode = group.blend_mode;
        add_group(lmd, group, texture);
    }
    lmd.page = page.value_or(0) | blend_mode << PAGE_BLEND_SHIFT;
    return lmd;
}

}  // namespace sample
