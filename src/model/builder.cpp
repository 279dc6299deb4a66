/*
 * Turns source polygons into the triangle groups of a model that still has its build lists.
 * Polygons are sorted by kind and blend mode, then by texture, so that each group can be drawn
 * with one render state. Each is then checked, split if it is a quad, and written out as triangles
 * with vertices of their own. A group's ranges start where the lists end at that moment, so it
 * must be begun before its first vertex is added.
 */
#include "model/builder.h"

#include <algorithm>
#include <map>

namespace {

// A quad's corners run in a zigzag, not around its edge. The halves share the edge from 1 to 2 and
// turn the same way.
constexpr int HALF_CORNERS[2][3] = {{0, 1, 2}, {1, 3, 2}};
constexpr uint32_t GROUP_VERTICES_MAX = 0x10000;  // polygons number them in 16 bits

using PolygonNumbers = std::vector<size_t>;

struct Sources {
    std::span<const Vec3> positions;
    std::span<const SourcePolygon> polygons;
    std::span<const PolygonSurface> surfaces;
};

bool kind_is_textured(PolygonKind kind) { return kind >= POLY_KIND_TEXTURED; }
bool kind_is_gouraud(PolygonKind kind) { return kind == POLY_KIND_GOURAUD || kind == POLY_KIND_TEXTURED_GOURAUD; }

// The cast to unsigned rejects negative blend modes too. A negative texture number matters only if
// the surface is textured.
bool surface_is_sound(const PolygonSurface& surface) {
    return surface.kind <= POLY_KIND_TEXTURED_GOURAUD && unsigned(surface.blend_mode) < BLEND_MODE_COUNT &&
           (!surface.textured || surface.texture_number >= 0);
}

// Gives 1 for a triangle, 2 for a quad, and 0 for a polygon that is not to be built or has a
// corner outside the positions; a negative corner counts as outside after the cast.
int triangle_count(const SourcePolygon& polygon, size_t position_count) {
    auto corners = std::span(polygon.vertices).first(polygon.quad ? 4 : 3);
    bool inside = std::ranges::all_of(corners, [&](int32_t vertex) { return size_t(vertex) < position_count; });
    return polygon.built && inside ? int(corners.size()) - 2 : 0;
}

void plyp_emit_triangle(int half, std::span<const Vec3> positions, const PolygonSurface& surface,
                        const SourcePolygon& source, PolygonModel& model) {
    PolygonGroup& group = model.build_lists->groups.back();
    Polygon triangle;
    for (int i = 0; i < 3; i++) {
        const int corner = HALF_CORNERS[half][i];
        // Without Gouraud shading all three vertices take the colour of the half's first corner: 0
        // for the first half, 1 for the second.
        uint32_t colour = surface.colours[kind_is_gouraud(surface.kind) ? corner : HALF_CORNERS[half][0]];
        if (surface.kind == POLY_KIND_TEXTURED) colour = COLOUR_WHITE;
        std::optional<TexCoord> tex_coord;
        if (kind_is_textured(surface.kind)) tex_coord = surface.tex_coords[corner];
        plyp_add_vertex(source.vertices[corner], colour, tex_coord, {}, positions[source.vertices[corner]], model);
        // Numbers count from the group's first vertex, not from the start of the model's list.
        triangle.vertices[i] = uint16_t(group.vertex_count++);
        triangle.normals[i] = uint16_t(source.normals[corner]);
    }
    plyp_add_polygon(triangle, model);
    group.polygon_count++;
}

void begin_group(const PolygonSurface& surface, PolygonModel& model) {
    const PolygonBuildLists& lists = *model.build_lists;
    plyp_add_group({.kind = surface.kind,
                    .first_polygon = uint32_t(lists.polygons.size()),
                    .first_vertex = uint32_t(lists.positions.size()),
                    .first_tex_coord = uint32_t(lists.tex_coords.size()),
                    .textured = surface.textured,
                    .texture_number = uint32_t(surface.texture_number)},
                   model);
    plyp_add_render_state(plyp_render_state_from_surface(surface), model);
}

// The first member's surface supplies the render state for the whole group, while colours and
// texture coordinates come from each polygon's own. A group is begun even if no member yields a
// triangle.
void build_group(const PolygonNumbers& members, const Sources& sources, PolygonModel& model) {
    const PolygonSurface& first = sources.surfaces[members.front()];
    begin_group(first, model);
    for (size_t number : members) {
        const SourcePolygon& polygon = sources.polygons[number];
        for (int half = 0; half < triangle_count(polygon, sources.positions.size()); half++) {
            // The full 65536 vertices still fit, as their numbers end at 65535. One triangle more
            // starts another group with the same look, and numbering begins again at 0.
            if (model.build_lists->groups.back().vertex_count + 3 > GROUP_VERTICES_MAX) begin_group(first, model);
            plyp_emit_triangle(half, sources.positions, sources.surfaces[number], polygon, model);
        }
    }
}

}  // namespace

BlendMode plyp_surface_blend_mode(uint32_t flags) {
    // Three bits can hold more than there are modes; whatever lies beyond None is brought down to
    // it.
    auto mode = BlendMode(flags >> SURFACE_BLEND_SHIFT & 7);
    return flags & SURFACE_BLENDED ? std::min(mode, BlendMode::None) : BlendMode::None;
}

RenderState plyp_render_state_from_surface(const PolygonSurface& surface) {
    RenderState state;
    state.change_mask = state_bits(STATE_TEXTURE, STATE_SHADE_MODE);
    state.values = state_bits(STATE_SHADE_MODE, STATE_DITHER, STATE_DEPTH_TEST, STATE_DEPTH_WRITE);
    // Has to follow the two assignments above, which would overwrite what it sets in the masks.
    // The later bits are therefore added with |=.
    plyp_set_blend_mode(false, plyp_surface_blend_mode(surface.flags), state);
    state.shade_mode = kind_is_gouraud(surface.kind) ? ShadeMode::Gouraud : ShadeMode::Flat;
    if (surface.flags & SURFACE_TWO_SIDED) state.values |= state_bits(STATE_NO_CULLING);
    if (kind_is_textured(surface.kind)) {
        state.values |= state_bits(STATE_TEXTURE, STATE_BILINEAR, STATE_PERSPECTIVE);
        state.texture_number = surface.texture_number;
        std::ranges::copy(surface.texture_words, state.texture_words);
    }
    return state;
}

void plyp_build_from_sources(std::span<const Vec3> positions, std::span<const SourcePolygon> polygons,
                             std::span<const PolygonSurface> surfaces, PolygonModel& model) {
    if (!model.build_lists) return;
    std::map<std::pair<PolygonKind, BlendMode>, PolygonNumbers> by_look;
    // Polygons without a matching surface are left out: of ten polygons with eight surfaces, the
    // first eight are considered.
    for (size_t i = 0; i < std::min(polygons.size(), surfaces.size()); i++)
        if (surface_is_sound(surfaces[i])) by_look[{surfaces[i].kind, surfaces[i].blend_mode}].push_back(i);

    for (const auto& [look, members] : by_look) {
        bool textured = surfaces[members.front()].textured;
        std::map<int32_t, PolygonNumbers> by_texture;
        // Untextured polygons all go under key 0 and so form one run. Within a key they keep their
        // source order.
        for (size_t number : members) by_texture[textured ? surfaces[number].texture_number : 0].push_back(number);
        for (const auto& [texture, group] : by_texture) build_group(group, {positions, polygons, surfaces}, model);
    }
}
