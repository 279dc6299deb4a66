#include "graphics/polygon_model.h"

#include <cmath>
#include <map>
#include <tuple>

#include "graphics/load_options.h"
#include "graphics/texture.h"

namespace {

// Stands where a polygon was, so that all others keep their places: a point, from which no vertex takes its normal.
constexpr Polygon NO_POLYGON = {.normals = {UINT16_MAX, UINT16_MAX, UINT16_MAX}};

std::vector<PolygonGroup> groups_of(const PolygonModel& model) {
    return model.groups.empty() ? std::vector{plyp_group_or_whole(nullptr, model)} : model.groups;
}

std::span<Polygon> polygons_of(const PolygonGroup& group, PolygonModel& model) {
    return std::span(model.polygons).subspan(group.first_polygon, group.polygon_count);
}

bool range_inside(uint32_t first, uint32_t count, size_t size) { return uint64_t{first} + count <= size; }

// Answers whether the range reached further.
bool cut_range(uint32_t& first, uint32_t& count, size_t size) {
    if (range_inside(first, count, size)) return false;
    first = uint32_t(std::min<size_t>(first, size));
    count = uint32_t(std::min<size_t>(count, size - first));
    return true;
}

uint32_t mean_colour(const std::array<uint32_t, 3>& colours) {
    auto mean = [&](uint8_t (*channel)(uint32_t)) {
        return int(std::lrint(float(channel(colours[0]) + channel(colours[1]) + channel(colours[2])) * 0.33333334f));
    };
    return colour_argb(mean(colour_alpha), mean(colour_red), mean(colour_green), mean(colour_blue));
}

// The arrays that have an entry for each vertex, as the merge writes them anew.
struct MergedVertices {
    std::vector<Vec3> positions;
    std::vector<uint32_t> colours;
    std::vector<int32_t> normal_indices;
    std::vector<TexCoord> tex_coords;
};

// Appends the group's distinct vertices to `merged`, and makes the group and its polygons refer to those.
void merge_group(PolygonGroup& group, PolygonModel& model, MergedVertices& merged) {
    const PolygonGroup old = group;
    group.first_vertex = uint32_t(merged.positions.size());
    if (group.textured) group.first_tex_coord = uint32_t(merged.tex_coords.size());

    std::map<std::tuple<float, float, float, uint32_t, float, float>, uint16_t> kept;
    std::vector<uint16_t> new_index;
    for (size_t i = 0; i < old.vertex_count; i++) {
        size_t vertex = old.first_vertex + i, coord = old.first_tex_coord + i;
        const Vec3& position = model.positions[vertex];
        bool has_colour = vertex < model.vertex_colours.size();
        bool has_uv = old.textured && coord < model.tex_coords.size();
        uint32_t colour = has_colour ? model.vertex_colours[vertex] : 0;
        TexCoord uv = has_uv ? model.tex_coords[coord] : TexCoord{};

        auto [match, is_new] =
            kept.try_emplace({position.x, position.y, position.z, colour, uv.u, uv.v}, uint16_t(kept.size()));
        new_index.push_back(match->second);
        if (!is_new) continue;
        merged.positions.push_back(position);
        if (has_colour) merged.colours.push_back(colour);
        if (has_uv) merged.tex_coords.push_back(uv);
        if (vertex < model.normal_indices.size()) merged.normal_indices.push_back(model.normal_indices[vertex]);
    }
    group.vertex_count = uint32_t(kept.size());
    for (Polygon& polygon : polygons_of(group, model))
        for (uint16_t& index : polygon.vertices) index = new_index[index];
}

}  // namespace

PolygonGroup plyp_group_or_whole(const PolygonGroup* group, const PolygonModel& model) {
    if (group) return *group;
    return {.polygon_count = uint32_t(model.polygons.size()),
            .vertex_count = uint32_t(model.positions.size()),
            .textured = !model.tex_coords.empty()};
}

bool plyp_drop_strays(PolygonModel& model) {
    bool any = false;
    std::vector<PolygonGroup> groups = groups_of(model);
    for (PolygonGroup& group : groups) {
        any |= cut_range(group.first_vertex, group.vertex_count, model.positions.size());
        any |= cut_range(group.first_polygon, group.polygon_count, model.polygons.size());
        for (Polygon& polygon : polygons_of(group, model)) {
            if (std::ranges::max(polygon.vertices) < group.vertex_count) continue;
            polygon = NO_POLYGON;
            any = true;
        }
        if (group.vertex_count == 0) group.polygon_count = 0;  // even a point needs a vertex
        if (group.textured && !range_inside(group.first_tex_coord, group.vertex_count, model.tex_coords.size())) {
            group.textured = false;
            any = true;
        }
    }
    if (model.groups.empty())
        model.polygons.resize(groups[0].polygon_count);
    else
        model.groups = std::move(groups);
    return any;
}

std::unique_ptr<PolygonModel> plyp_create(bool with_build_lists, VertexType vertex_type) {
    auto model = std::make_unique<PolygonModel>();
    model->vertex_type = vertex_type;
    if (with_build_lists) model->build_lists.emplace();
    return model;
}

void plyp_add_vertex(int32_t normal_index, std::optional<uint32_t> colour, std::optional<TexCoord> tex_coord,
                     std::optional<Vec3> normal, std::optional<Vec3> position, PolygonModel& model) {
    if (!model.build_lists) return;
    PolygonBuildLists& lists = *model.build_lists;
    if (position) lists.positions.push_back(*position);
    if (normal) lists.normals.push_back(*normal);
    if (tex_coord) lists.tex_coords.push_back(*tex_coord);
    if (colour) lists.vertex_colours.push_back(*colour);
    if (model.has_normal_indices) lists.normal_indices.push_back(normal_index);
}

void plyp_add_normal(const Vec3& normal, PolygonModel& model) {
    if (model.build_lists) model.build_lists->normals.push_back(normal);
}

void plyp_add_polygon(const Polygon& polygon, PolygonModel& model) {
    if (model.build_lists) model.build_lists->polygons.push_back(polygon);
}

void plyp_add_render_state(const RenderState& state, PolygonModel& model) {
    if (model.build_lists) model.build_lists->render_states.push_back(state);
}

void plyp_add_group(const PolygonGroup& group, PolygonModel& model) {
    if (model.build_lists) model.build_lists->groups.push_back(group);
}

void plyp_build_finish(PolygonModel& model) {
    if (!model.build_lists) return;
    const PolygonBuildLists& lists = *model.build_lists;
    model.positions = lists.positions;
    model.normals = lists.normals;
    model.aux_vectors = lists.aux_vectors;
    model.tex_coords = lists.tex_coords;
    model.vertex_colours = lists.vertex_colours;
    model.polygons = lists.polygons;
    model.render_states = lists.render_states;
    model.groups = lists.groups;
    model.normal_indices = lists.normal_indices;
    model.polygon_colours.clear();
    std::ranges::fill(model.aux_words, 0);
    model.aux_records24.clear();
    model.aux_records3.clear();
    model.aux_records28.clear();
}

void plyp_build_lists_free(PolygonModel& model) { model.build_lists.reset(); }

void plyp_polygon_colours(PolygonModel& model) {
    plyp_drop_strays(model);
    model.polygon_colours.assign(model.polygons.size(), 0);
    if (model.vertex_colours.size() < model.positions.size()) return;
    for (const PolygonGroup& group : groups_of(model)) {
        const uint32_t* colours = model.vertex_colours.data() + group.first_vertex;
        for (uint32_t i = group.first_polygon; i < group.first_polygon + group.polygon_count; i++) {
            auto [a, b, c] = model.polygons[i].vertices;
            model.polygon_colours[i] = mean_colour({colours[a], colours[b], colours[c]});
        }
    }
}

void plyp_merge_vertices(PolygonModel& model) {
    if (model.groups.empty() || model.positions.empty()) return;
    plyp_drop_strays(model);
    MergedVertices merged;
    for (PolygonGroup& group : model.groups) merge_group(group, model, merged);
    model.positions = std::move(merged.positions);
    model.vertex_colours = std::move(merged.colours);
    model.normal_indices = std::move(merged.normal_indices);
    model.tex_coords = std::move(merged.tex_coords);
}

void plyp_scale(float factor, PolygonModel& model) {
    for (Vec3& position : model.positions) position = position * factor;
}

void plyp_reapply_blend_modes(PolygonModel& model) {
    for (RenderState& state : model.render_states) plyp_set_blend_mode(true, state.blend_mode, state);
}

void plyp_apply_blend_mode(const RsdLoadOptions& options, PolygonModel& model) {
    for (RenderState& state : model.render_states) plyp_set_blend_mode(true, options.blend_mode, state);
}

void plyp_bind_textures(const RsdLoadOptions& options, std::span<const std::shared_ptr<TextureSet>> sets,
                        PolygonModel& model, EngineContext& ctx) {
    for (RenderState& state : model.render_states) {
        if (!state.has(STATE_TEXTURE) || size_t(state.texture_number) >= sets.size()) continue;
        const std::shared_ptr<TextureSet>& set = sets[state.texture_number];
        if (!set) continue;
        plyp_texset_take_blend(*set, state);
        state.texture = d3d_texture_make(options, set, ctx);
    }
}

void plyp_release_textures(PolygonModel& model) {
    for (RenderState& state : model.render_states) state.texture.reset();
}

void plyp_texset_take_blend(TextureSet& set, const RenderState& state) {
    set.blend_alpha = state.blend_alpha;
    set.blend_mode = static_cast<decltype(set.blend_mode)>(state.blend_mode);
}
