// The unit that every driver draws: a model's groups of triangles, each with a render state.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "graphics/instances.h"
#include "graphics/lights.h"
#include "graphics/mesh_effect.h"
#include "graphics/render_state.h"
#include "graphics/vertex.h"

struct D3dExecuteBuffers;  // the Direct3D driver's own
struct EngineContext;
struct MatrixSet;

// A group as the drivers draw it: a list of triangles.
struct DpGroup {
    VertexType vertex_type = VertexType::Lit;
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
};

// A group's vertices beside what they were made from.
struct GroupVertices {
    int vertex_count = 0;
    std::span<Vertex> vertices;               // only while the group is locked
    std::span<const int32_t> normal_indices;  // each of these is empty, or has one entry a vertex
    std::span<const Vec3> positions;
    std::span<const TexCoord> tex_coords;
    std::vector<LightVertex> light_vertices;
    std::weak_ptr<TextureObject> texture;
};

// Model, states, matrices and light set belong to whoever made the drawable, and must outlive its drawing.
struct Drawable {
    bool enabled = true;
    bool clip = true;
    int group_count = 1;
    InstanceList instances;
    bool use_states = true;
    PolygonModel* model = nullptr;
    std::span<RenderState> states;  // one for each group, or none
    bool use_group_slots = false;   // draw with `group_slots` in place of `states`
    std::vector<RenderState*> group_slots;
    MatrixSet* matrices = nullptr;
    LightSet* light_set = nullptr;
    std::vector<DpGroup> dp_groups;  // none without a model, or with execute buffers
    std::shared_ptr<D3dExecuteBuffers> exec_buffers;
    std::vector<ProjectedVertex> sort_records;  // for sorting triangle by triangle
    std::vector<GroupVertices> group_vertices;
    std::optional<MeshEffect> effect;  // the last one applied
    uint32_t render_flags = 0;

    // Null where a model has fewer states than groups.
    RenderState* own_state(int group) const { return size_t(group) < states.size() ? &states[group] : nullptr; }

    Drawable() = default;
    Drawable(const Drawable&) = delete;
    ~Drawable();  // leaves the drawable list and the deferred queue
};

// With `state`, one group drawn in that state; else the model's groups in the model's states. Either may be null.
std::unique_ptr<Drawable> gfx_create_drawable(MatrixSet* matrices, RenderState* state, PolygonModel* model,
                                              const RsdLoadOptions& options, EngineContext& ctx);
// For gfx_flush_deferred.
void d3d_drawable_list_add(Drawable& drawable, EngineContext& ctx);
void d3d_drawable_list_remove(Drawable& drawable, EngineContext& ctx);

void gfx_drawable_group_slots_reset(Drawable& drawable);  // every slot to its group's own state
void gfx_drawable_set_group_slot(int group, RenderState* state, Drawable& drawable);  // ignores null and a wrong group

// Makes a group's vertices writable. Null for a group that the drawable lacks, or has no GroupVertices for.
GroupVertices* d3d_mesh_group_lock(int group, Drawable* drawable, EngineContext& ctx);
void d3d_mesh_group_unlock(int group, Drawable* drawable, EngineContext& ctx);

// Walks that lock and unlock by themselves, in the current context. Nothing for a null drawable.
void d3d_mesh_group_visit(int group, Drawable* drawable, const std::function<void(GroupVertices&)>& visit);
void d3d_mesh_groups_visit(Drawable* drawable, const std::function<void(GroupVertices&)>& visit);
void d3d_mesh_group_vertices_apply(const std::function<void(int index, Vertex&)>& visit, Drawable* drawable);
// By the model's own vertex numbers, which are its normal indices. Answers the group count.
int d3d_mesh_vertices_apply(const std::function<void(int model_index, const Vec3& position, Vertex&)>& visit,
                            Drawable* drawable);
// Each vertex of `a` with the same group of `b`; stops where the two differ in shape.
using VertexPairVisit =
    std::function<void(int index, Vertex& vertex, std::span<const Vec3> positions_b, std::span<Vertex> vertices_b)>;
void d3d_mesh_pair_vertices_apply(const VertexPairVisit& visit, Drawable* a, Drawable* b);

// For the drivers: drawable_prepare and drawable_load_group of all that draw DpGroups, and their parts.
bool d3d_dp_drawable_prepare(Drawable& drawable);
bool d3d_dp_drawable_load_group(int index, MatrixSet* matrices, RenderState* state, const PolygonGroup* group,
                                const PolygonModel& model, Drawable& drawable, EngineContext& ctx);
std::optional<DpGroup> d3d_dp_group_create(int index, const PolygonModel& model);
// A state that blends gives the vertices its blend alpha.
std::vector<Vertex> d3d_dp_put_vertices(const PolygonGroup* group, const RenderState* state, const PolygonModel& model);
