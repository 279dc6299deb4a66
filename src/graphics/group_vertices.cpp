// Access to the vertices of a drawable's groups, wherever the driver keeps them.
#include "graphics/drawable.h"
#include "graphics/state.h"

namespace {

// The cast turns a negative group into a huge number, so one comparison rejects both ends.
bool has_view(int group, const Drawable* drawable) {
    return drawable && size_t(group) < drawable->group_vertices.size();
}

}  // namespace

// Groups in `dp_groups` are reached directly, and for others the lock hook is asked. The view
// returned belongs to the drawable, and its span is set afresh by each lock.
GroupVertices* d3d_mesh_group_lock(int group, Drawable* drawable, EngineContext& ctx) {
    if (!has_view(group, drawable)) return nullptr;
    GroupVertices& view = drawable->group_vertices[group];
    std::span<Vertex> vertices;
    if (size_t(group) < drawable->dp_groups.size())
        vertices = drawable->dp_groups[group].vertices;
    else if (ctx.gfx->group_lock_hooks.lock)
        vertices = ctx.gfx->group_lock_hooks.lock(group, *drawable, ctx);
    // Null means that there is nothing to unlock, and d3d_mesh_group_visit relies on that.
    if (vertices.empty()) return nullptr;
    // A drawable with a ready state counts the whole model's vertices, but has only those of its first group.
    view.vertices = vertices.first(std::min<size_t>(vertices.size(), view.vertex_count));
    return &view;
}

void d3d_mesh_group_unlock(int group, Drawable* drawable, EngineContext& ctx) {
    // Vertices held in `dp_groups` never went through the lock hook, so they need no unlocking.
    if (has_view(group, drawable) && drawable->dp_groups.empty() && ctx.gfx->group_lock_hooks.unlock)
        ctx.gfx->group_lock_hooks.unlock(group, *drawable, ctx);
}

// The view is meant for use inside `visit` only, since the group is unlocked right after. A group
// that cannot be locked is passed over in silence.
void d3d_mesh_group_visit(int group, Drawable* drawable, const std::function<void(GroupVertices&)>& visit) {
    EngineContext& ctx = *eng_context_get();
    GroupVertices* view = d3d_mesh_group_lock(group, drawable, ctx);
    if (!view) return;
    visit(*view);
    d3d_mesh_group_unlock(group, drawable, ctx);
}

void d3d_mesh_groups_visit(Drawable* drawable, const std::function<void(GroupVertices&)>& visit) {
    for (int group = 0; drawable && group < drawable->group_count; group++)
        d3d_mesh_group_visit(group, drawable, visit);
}

// The index counts within a group and starts again at 0 for the next one.
void d3d_mesh_group_vertices_apply(const std::function<void(int index, Vertex&)>& visit, Drawable* drawable) {
    if (!visit) return;
    d3d_mesh_groups_visit(drawable, [&](GroupVertices& view) {
        for (size_t i = 0; i < view.vertices.size(); i++) visit(int(i), view.vertices[i]);
    });
}

// `visit` gets the entry of `normal_indices` as its model index, and groups without such entries
// are skipped. The result is the drawable's number of groups, including those skipped.
int d3d_mesh_vertices_apply(const std::function<void(int model_index, const Vec3& position, Vertex&)>& visit,
                            Drawable* drawable) {
    if (!visit || !drawable) return 0;
    d3d_mesh_groups_visit(drawable, [&](GroupVertices& view) {
        if (view.normal_indices.empty()) return;
        for (size_t i = 0; i < view.vertices.size(); i++)
            visit(view.normal_indices[i], view.positions[i], view.vertices[i]);
    });
    return drawable->group_count;
}

// The visits are nested so that both groups are locked while their vertices are paired. The walk
// stops at the first group whose vertex counts differ, but earlier groups have been visited by
// then: with 8 and 8 against 8 and 9, group 0 is done and group 1 is not.
void d3d_mesh_pair_vertices_apply(const VertexPairVisit& visit, Drawable* a, Drawable* b) {
    if (!visit || !a || !b || a->group_count != b->group_count) return;
    bool same_shape = true;
    for (int group = 0; same_shape && group < a->group_count; group++) {
        d3d_mesh_group_visit(group, a, [&](GroupVertices& first) {
            d3d_mesh_group_visit(group, b, [&](GroupVertices& second) {
                same_shape = first.vertices.size() == second.vertices.size();
                for (size_t i = 0; same_shape && i < first.vertices.size(); i++)
                    visit(int(i), first.vertices[i], second.positions, second.vertices);
            });
        });
    }
}
