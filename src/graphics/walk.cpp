/*
 * Takes a drawable apart into groups and hands each one to the driver's callbacks, the depth sort
 * or the deferred queue. For each group walk_groups finds the state, lets route_of choose the way,
 * applies the state, and sends the group once or once for each instance. The render pass in the
 * context steers the ordinary walk, so gfx_enter_pass stores it before it draws. Deferred groups
 * are kept as references to their drawable and state, and gfx_deferred_group turns them back into
 * something that can be drawn.
 */
#include "graphics/walk.h"

#include "graphics/draw.h"
#include "graphics/state.h"

namespace {

// What becomes of a group.
enum class Route { Skip, Draw, DrawUnblended, Defer, Sort };

struct Walk {
    const WalkOps& ops;
    EngineContext& ctx;
    // Only gfx_walk_drawable_pass fills this; when it is empty, the context's render pass decides.
    std::optional<RenderPass> flush_pass;
};

GroupDraw group_of(Drawable& drawable, int index, RenderState* state) {
    GroupDraw group = {.drawable = drawable, .index = index, .state = state};
    // The cast turns a negative index into a huge one, so a single comparison covers both ends. A
    // pointer that finds no match stays null.
    if (drawable.model && size_t(index) < drawable.model->groups.size()) group.range = &drawable.model->groups[index];
    if (size_t(index) < drawable.dp_groups.size()) group.geometry = &drawable.dp_groups[index];
    return group;
}

// Execute buffers come first and ignore both flags, and group slots win over own states. A null
// result means that the group is drawn without a state of its own.
RenderState* state_of(const Drawable& drawable, int index, const WalkOps& ops) {
    if (ops.execute_buffers) return drawable.own_state(index);
    if (drawable.use_group_slots) return drawable.group_slots[index];
    return drawable.use_states ? drawable.own_state(index) : nullptr;
}

bool draws_quads(const Drawable& drawable) {
    const InstanceBlock* newest = gfx_instance_list_current(drawable.instances);
    return newest && newest->kind == InstanceKind::Quad;
}

Route route_of(const GroupDraw& group, const Walk& walk) {
    const RenderState* state = group.state;
    // A group without a state is drawn in every pass, the flush included, since there is nothing
    // to tell whether it is translucent.
    if (!state) return Route::Draw;
    if (walk.flush_pass)
        return state->translucent() == (walk.flush_pass == RenderPass::Overlay2d) ? Route::Draw : Route::Skip;

    RenderPass pass = walk.ctx.gfx->render_pass;
    if (pass != RenderPass::Scene3d && pass != RenderPass::Overlay2d && pass != RenderPass::Immediate)
        return Route::Skip;
    // Sorting is asked before translucency, so a translucent group that takes part in the depth
    // sort is never deferred.
    if (walk.ctx.depth_sort_enabled && state->depth_sort && !walk.ops.execute_buffers) return Route::Sort;
    // Outside the 3-D pass translucent groups are drawn at once, with their blending.
    if (pass != RenderPass::Scene3d || !state->translucent()) return Route::Draw;
    // Screen quads share one group's vertices, so they can't wait in the deferred queue.
    return draws_quads(group.drawable) ? Route::DrawUnblended : Route::Defer;
}

void apply_state(RenderState* state, Route route, const Walk& walk) {
    // A deferred group's state would be wasted now, because other groups are drawn before it.
    if (route == Route::Defer || walk.ops.execute_buffers) return;
    if (route != Route::DrawUnblended) return gfx_apply_state_block(state, walk.ctx);
    // Blending that was switched on here would stay on for all the opaque drawing that follows.
    RenderState unblended = *state;
    // The change is made on a copy, so the group's stored state keeps its blending for later
    // passes.
    plyp_set_blend_mode(false, BlendMode::None, unblended);
    gfx_apply_state_block(&unblended, walk.ctx);
}

bool has_geometry(const GroupDraw& group, const Walk& walk) {
    // Execute buffers work from the model and may have no geometry, which is all that the other
    // drivers look at.
    return walk.ops.execute_buffers ? group.drawable.model != nullptr : group.geometry != nullptr;
}

// The item points to the drawable and the state, so both must live until the queue has been drawn.
// Changes made to them in the meantime show up in the drawing.
void defer(const GroupDraw& group, const InstanceBlock* instance, const Walk& walk) {
    DeferredItem& item = d3d_deferred_add(walk.ctx.gfx->deferred_list);
    // Only the index is stored; range and geometry are looked up again by gfx_deferred_group.
    item.group = group.index;
    item.drawable = &group.drawable;
    item.state = group.state;
    if (!walk.ops.execute_buffers) item.effect = group.drawable.effect;
    // An instance's own matrix lasts for the frame; any other may change before the item is drawn.
    if (instance && group.world == &instance->matrix)
        item.matrix_pointer = group.world;
    else if (group.world)
        item.matrix = *group.world;
}

void send_group(const GroupDraw& group, Route route, const InstanceBlock* instance, const Walk& walk) {
    // Deferring comes before the geometry check, because the geometry is fetched anew when the
    // item is drawn.
    if (route == Route::Defer) return defer(group, instance, walk);
    if (!has_geometry(group, walk)) return;
    if (route == Route::Sort)
        gfx_depth_sort_add_group(group.world, nullptr, *group.geometry, group.drawable, *group.state, group.range,
                                 walk.ctx);
    else
        walk.ops.draw(group, walk.ctx);
}

// The group is taken by value, so a state borrowed from one instance's effect does not leak into
// the next.
void send_with_effect(GroupDraw group, Route route, const InstanceBlock& instance, const Walk& walk) {
    if (walk.ops.execute_buffers || walk.flush_pass) return;
    if (route == Route::Defer) return defer(group, &instance, walk);
    if (!has_geometry(group, walk)) return;

    const MeshEffect& effect = instance.effect;
    // A sorted group gets the effect written into it only when it must be projected.
    if (route == Route::Draw || effect.needs_projection()) d3d_mesh_effect_group(group.index, group.drawable, effect);
    if (route == Route::Draw && effect.apply_state && effect.state) group.state = effect.state;
    // An effect that needs projection bypasses the depth sort and goes straight to draw_projected.
    // Without that callback or a world matrix the instance is not drawn.
    if (!effect.needs_projection())
        send_group(group, route, &instance, walk);
    else if (walk.ops.draw_projected && group.world)
        walk.ops.draw_projected(group, effect, walk.ctx);
}

void send_quad(GroupDraw group, Route route, const SfxQuad* quad, const Walk& walk) {
    if (!quad || !has_geometry(group, walk)) return;
    // All quads of the list are written into the same group, so each must be drawn or handed to
    // the sort before the next one overwrites it.
    d3d_sfx_quad_write(route == Route::Sort, group.state, *quad);
    group.is_quad = true;
    if (route == Route::Sort)
        gfx_depth_sort_add_primitive(group.world, *group.geometry, *group.state, *quad, walk.ctx);
    else
        walk.ops.draw(group, walk.ctx);
}

void send_instances(GroupDraw group, Route route, const Walk& walk) {
    const InstanceList& list = group.drawable.instances;
    const InstanceBlock* newest = gfx_instance_list_current(list);
    // Overwritten for each block and gone at the end of the walk, which is why defer copies a
    // matrix that isn't the instance's own.
    MATRIX product;
    for (const InstanceBlock* block = newest; block; block = block->next) {
        // Any other matrix mode leaves the world matrix null.
        if (list.matrix_mode == InstanceMatrixMode::Own) group.world = &block->matrix;
        if (list.matrix_mode == InstanceMatrixMode::TimesModel) {
            mat_mul_affine(block->matrix, walk.ctx.gfx->model_matrix, product);
            group.world = &product;
        }
        // The newest block's kind holds for the whole list, in line with draws_quads. With an
        // empty list the loop never gets here, so the null pointer is not followed.
        switch (newest->kind) {
        case InstanceKind::Matrix: send_group(group, route, block, walk); break;
        case InstanceKind::MatrixAndEffect: send_with_effect(group, route, *block, walk); break;
        case InstanceKind::Quad: send_quad(group, route, block->quad, walk); break;
        }
    }
}

void walk_groups(Drawable* drawable, const Walk& walk) {
    if (!drawable || !drawable->enabled) return;
    for (int index = 0; index < drawable->group_count; index++) {
        GroupDraw group = group_of(*drawable, index, state_of(*drawable, index, walk.ops));
        Route route = route_of(group, walk);
        if (route == Route::Skip) continue;
        // A texture that can't be restored ends the whole drawable, not just this group. It is
        // asked before the state that uses the texture is applied.
        if (group.state && walk.ops.restore_texture && !walk.ops.restore_texture(*group.state, walk.ctx)) return;
        apply_state(group.state, route, walk);
        if (drawable->matrices && walk.ops.load_view) walk.ops.load_view(*drawable->matrices, walk.ctx);

        if (drawable->instances.active) {
            send_instances(group, route, walk);
        } else {
            group.world = mat_set_get(MatrixType::World, drawable->matrices);
            send_group(group, route, nullptr, walk);
        }
    }
}

// With a projected depth of 0.5 and an effect depth of 0.01, Fixed gives 0.01, Biased 0.51, and
// any other mode 0.5. The result is not clamped.
float effect_depth(float projected, const MeshEffect& effect) {
    if (effect.depth_mode == DepthMode::Fixed) return effect.depth;
    return effect.depth_mode == DepthMode::Biased ? projected + effect.depth : projected;
}

}  // namespace

DeferredItem& d3d_deferred_add(DeferredQueue& queue) { return queue.emplace_back(); }

void gfx_walk_drawable(Drawable* drawable, const WalkOps& ops, EngineContext& ctx) {
    walk_groups(drawable, {ops, ctx, std::nullopt});
}

void gfx_walk_drawable_pass(RenderPass pass, Drawable* drawable, const WalkOps& ops, EngineContext& ctx) {
    walk_groups(drawable, {ops, ctx, pass});
}

GroupDraw gfx_deferred_group(const DeferredItem& item) {
    GroupDraw group = group_of(*item.drawable, item.group, item.state);
    // The pointer wins over the copy. A copied matrix lives inside the item, so the result must
    // not outlast the item, nor an addition to its queue.
    group.world = item.matrix && !item.matrix_pointer ? &*item.matrix : item.matrix_pointer;
    return group;
}

// Needs a model, a geometry and a world matrix, all of which are followed unchecked.
std::vector<Vertex> d3d_mesh_project(const GroupDraw& group, const MeshEffect& effect) {
    const PolygonModel& model = *group.drawable.model;
    // Positions and vertices advance together, so the group's vertices must stand in the model's
    // order from first_vertex on.
    const Vec3* position = model.positions.data() + plyp_group_or_whole(group.range, model).first_vertex;
    const MATRIX to_screen = mat_model_to_screen(*group.world);
    const Vec3 offset = effect.use_offset ? effect.offset : Vec3{};

    // Working on a copy keeps colours and texture coordinates and leaves the group's own vertices
    // alone.
    std::vector<Vertex> vertices = group.geometry->vertices;
    for (Vertex& vertex : vertices) {
        Vec4 screen = {-1, -1, -1, -1};
        if (mat_project_divide_rhw(mat_transform_row4(to_screen, *position++ + offset), screen))
            screen.z = effect_depth(screen.z, effect);
        vertex_place(screen, vertex);
    }
    return vertices;
}

// Any other pass disables both drawables.
void gfx_enable_scene_drawable(RenderPass pass, EngineContext& ctx) {
    ctx.gfx->scene_drawable_3d.drawable->enabled = pass == RenderPass::Scene3d;
    ctx.gfx->scene_drawable_2d.drawable->enabled = pass == RenderPass::Overlay2d;
}

void gfx_enter_pass(RenderPass pass, EngineContext& ctx) {
    GraphicsState& gfx = *ctx.gfx;
    // Stored first, because route_of reads it during the drawing below.
    gfx.render_pass = pass;
    if (pass != RenderPass::Scene3d && pass != RenderPass::Overlay2d) return;
    // The walk ignores a disabled drawable, so this must come before gfx_draw.
    gfx_enable_scene_drawable(pass, ctx);
    gfx_draw((pass == RenderPass::Scene3d ? gfx.scene_drawable_3d : gfx.scene_drawable_2d).drawable.get(), ctx);
}
