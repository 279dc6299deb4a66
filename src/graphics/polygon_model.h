// Meshes in memory, and the .P files that hold them.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "graphics/matrix.h"
#include "graphics/render_state.h"
#include "graphics/vertex.h"

struct EngineContext;
struct FileOpenOptions;
struct RsdLoadOptions;
struct TextureSet;

struct Polygon {
    uint16_t word = 0;
    std::array<uint16_t, 3> vertices = {};  // counted from the first vertex of its group
    std::array<uint16_t, 3> normals = {};
    std::array<uint16_t, 5> spare = {};
};

enum PolygonKind : uint32_t {
    POLY_KIND_FLAT,
    POLY_KIND_GOURAUD,
    POLY_KIND_TEXTURED,
    POLY_KIND_TEXTURED_FLAT,
    POLY_KIND_TEXTURED_GOURAUD,
};

// A run of polygons that is drawn with one render state.
struct PolygonGroup {
    PolygonKind kind = POLY_KIND_FLAT;
    uint32_t first_polygon = 0, polygon_count = 0;
    uint32_t first_vertex = 0, vertex_count = 0;
    std::array<uint32_t, 6> spare = {};
    uint32_t first_tex_coord = 0;
    bool textured = false;  // each of its vertices has a texture coordinate
    uint32_t texture_number = 0;
};

// What the plyp_add_* calls collect until plyp_build_finish.
struct PolygonBuildLists {
    std::vector<Vec3> positions, normals, aux_vectors;
    std::vector<TexCoord> tex_coords;
    std::vector<uint32_t> vertex_colours;
    std::vector<Polygon> polygons;
    std::vector<RenderState> render_states;
    std::vector<PolygonGroup> groups;
    std::vector<int32_t> normal_indices;
};

// Group i is drawn with render state i; a model without groups is one group. The groups cover polygons, vertices and
// texture coordinates in order and without gaps. Vertex colours and normal indices are absent, or one for each vertex.
struct PolygonModel {
    uint32_t second_word = 1;
    VertexType vertex_type = VertexType::Lit;
    bool has_normal_indices = true;
    uint32_t spare_word = 0;

    std::vector<Vec3> positions, normals;
    std::vector<TexCoord> tex_coords;
    std::vector<uint32_t> vertex_colours, polygon_colours;
    std::vector<Polygon> polygons;
    std::vector<RenderState> render_states;
    std::vector<PolygonGroup> groups;
    std::vector<int32_t> normal_indices;

    // Only carried from file to file.
    std::vector<Vec3> aux_vectors;
    std::vector<uint32_t> aux_words;
    std::vector<std::array<uint8_t, 24>> aux_records24;
    std::vector<std::array<uint8_t, 3>> aux_records3;
    std::vector<std::array<uint8_t, 28>> aux_records28;

    std::optional<PolygonBuildLists> build_lists;
};

// `group`, or for null the whole model as one group.
PolygonGroup plyp_group_or_whole(const PolygonGroup* group, const PolygonModel& model);
// Leaves out what points outside the model: the ends of groups, the texture coordinates of a group that lacks some, and
// polygons with such a corner. Answers whether there was any. Only normals may still lie outside: who uses one looks.
bool plyp_drop_strays(PolygonModel& model);

// Building. Without build lists the plyp_add_* calls do nothing.
std::unique_ptr<PolygonModel> plyp_create(bool with_build_lists, VertexType vertex_type);
void plyp_add_vertex(int32_t normal_index, std::optional<uint32_t> colour, std::optional<TexCoord> tex_coord,
                     std::optional<Vec3> normal, std::optional<Vec3> position, PolygonModel& model);
void plyp_add_normal(const Vec3& normal, PolygonModel& model);
void plyp_add_polygon(const Polygon& polygon, PolygonModel& model);
void plyp_add_render_state(const RenderState& state, PolygonModel& model);
void plyp_add_group(const PolygonGroup& group, PolygonModel& model);
void plyp_build_finish(PolygonModel& model);  // the lists replace the arrays, and stay
void plyp_build_lists_free(PolygonModel& model);

void plyp_polygon_colours(PolygonModel& model);  // the mean of each polygon's vertex colours
void plyp_merge_vertices(PolygonModel& model);   // equal vertices of a group become one
void plyp_scale(float factor, PolygonModel& model);

// Files. An array that a cut file lacks stays empty, and strays are dropped, with a line in the log. A wrong version is
// logged and gives null.
std::unique_ptr<PolygonModel> plyp_load(const FileOpenOptions& options, bool with_build_lists, std::string_view path);
bool plyp_save(bool skip_merge, std::string_view path, PolygonModel& model);
bool plyp_save_merged(std::string_view path, PolygonModel& model);

// Making a loaded model's render states ready to draw, in this order.
void plyp_reapply_blend_modes(PolygonModel& model);
void plyp_apply_blend_mode(const RsdLoadOptions& options, PolygonModel& model);
void plyp_bind_textures(const RsdLoadOptions& options, std::span<const std::shared_ptr<TextureSet>> sets,
                        PolygonModel& model, EngineContext& ctx);
void plyp_release_textures(PolygonModel& model);
void plyp_texset_take_blend(TextureSet& set, const RenderState& state);
