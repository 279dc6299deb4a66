// Making drawables from models.
#include "graphics/drawable.h"

#include <bit>
#include <cassert>

#include "graphics/draw.h"
#include "graphics/state.h"

namespace {

// `count` entries from `first` on, or none when the array lacks any of them.
template <class Entry>
std::span<const Entry> slice(const std::vector<Entry>& array, size_t first, size_t count) {
    // All or nothing: a range that overruns the array gives an empty span, not a shorter one, so a
    // caller has an entry for each vertex or none. With first 4 and count 3, an array of 7 serves
    // and one of 6 gives nothing.
    if (first + count > array.size()) return {};
    return std::span(array).subspan(first, count);
}

// Writes into the state that the drawable points at, which is the caller's or the model's own, so
// the changes outlast the drawable. An absent load flag leaves its member as it was.
void apply_options(const RsdLoadOptions& options, RenderState& state, const EngineContext& ctx) {
    if (options.blend_mode != BlendMode::None) plyp_set_blend_mode(true, options.blend_mode, state);
    if (!ctx.want_zbuffer) state.values &= ~state_bits(STATE_DEPTH_TEST);
    if (options.flags & LOAD_DEPTH_SORT) state.depth_sort = true;
    if (options.flags & LOAD_POLYGON_SORT) state.polygon_sort = true;
    if (options.flags & LOAD_FORCE_GOURAUD) state.shade_mode = ShadeMode::Gouraud;
}

// The spans point into the model's arrays, so those must not be reallocated while the record is in
// use. Texture coordinates start at an offset of their own, apart from first_vertex.
GroupVertices make_group_vertices(const PolygonGroup* group, const RenderState* state, const PolygonModel& model,
                                  const RsdLoadOptions& options) {
    const PolygonGroup range = plyp_group_or_whole(group, model);
    GroupVertices view;
    view.vertex_count = int(range.vertex_count);
    view.positions = slice(model.positions, range.first_vertex, range.vertex_count);
    view.normal_indices = slice(model.normal_indices, range.first_vertex, range.vertex_count);
    if (group && group->textured) {
        view.tex_coords = slice(model.tex_coords, range.first_tex_coord, range.vertex_count);
        if (state) view.texture = state->texture;
    }
    if (options.flags & LOAD_VERTEX_LIGHTING) view.light_vertices = light_vertex_records_create(group, model);
    return view;
}

// A vertex of VertexType::Normal has its normal where the others have w, colour and specular.
void put_normal(const Vec3& normal, Vertex& vertex) {
    vertex.w = normal.x;
    // bit_cast keeps the float's bits, where a conversion would cut it to an integer: a y of 1.0
    // is stored as 0x3F800000, not as 1.
    vertex.colour = std::bit_cast<uint32_t>(normal.y);
    vertex.specular = std::bit_cast<uint32_t>(normal.z);
}

VertexType vertex_type_of(const PolygonModel& model) {
    return model.vertex_type <= VertexType::Screen ? model.vertex_type : VertexType::Normal;
}

}  // namespace

Drawable::~Drawable() {
    EngineContext* ctx = eng_context_get();
    // Both lists hold bare pointers to drawables, so a drawable must leave them before its memory
    // goes. They live in the graphics state; without one there is nothing to leave.
    if (!ctx || !ctx->gfx) return;
    d3d_drawable_list_remove(*this, *ctx);
    std::erase_if(ctx->gfx->deferred_list, [this](const DeferredItem& item) { return item.drawable == this; });
}

std::unique_ptr<Drawable> gfx_create_drawable(MatrixSet* matrices, RenderState* state, PolygonModel* model,
                                              const RsdLoadOptions& options, EngineContext& ctx) {
    if (model) plyp_drop_strays(*model);
    auto drawable = std::make_unique<Drawable>();
    drawable->model = model;
    drawable->render_flags = options.render_flags;
    drawable->matrices = matrices;
    drawable->instances.matrix_mode = options.matrix_mode;
    drawable->instances.pool = options.instance_pool ? options.instance_pool : ctx.gfx->instance_pool.get();

    // A given state means one group, however many the model has, because group_count keeps its
    // default of 1. So does a model without groups. A model with 3 groups and no given state makes
    // 3.
    bool by_groups = !state && model && !model->groups.empty();
    if (by_groups) drawable->group_count = int(model->groups.size());
    if (state)
        drawable->states = {state, 1};
    else if (model)
        drawable->states = model->render_states;
    drawable->group_slots.resize(drawable->group_count);
    if (options.group_record_flags & GROUP_RECORDS_VERTICES || options.flags & LOAD_VERTEX_LIGHTING) {
        drawable->group_vertices.resize(drawable->group_count);
        drawable->light_set = options.light_set;
    }

    const DriverOps& ops = gfx_driver_ops(ctx);
    // Before the loop, since d3d_dp_drawable_prepare sizes the dp_groups that
    // d3d_dp_drawable_load_group checks its index against and stores into.
    if (!ops.drawable_prepare(*drawable)) return nullptr;
    for (int i = 0; i < drawable->group_count; i++) {
        RenderState* group_state = drawable->own_state(i);
        // Before the load: d3d_dp_group_create reads the model's states, which are these same
        // objects when no state was given, so what the options change here is seen there.
        if (group_state) apply_options(options, *group_state, ctx);
        if (!model) continue;
        const PolygonGroup* group = by_groups ? &model->groups[i] : nullptr;
        if (!drawable->group_vertices.empty())
            drawable->group_vertices[i] = make_group_vertices(group, group_state, *model, options);
        if (!ops.drawable_load_group(i, matrices, group_state, group, *model, *drawable, ctx)) return nullptr;
    }
    if (model && !drawable->states.empty() && options.flags & LOAD_POLYGON_SORT)
        drawable->sort_records.resize(model->positions.size());
    return drawable;
}

void d3d_drawable_list_add(Drawable& drawable, EngineContext& ctx) {
    assert(std::this_thread::get_id() == ctx.gfx->thread);
    ctx.gfx->drawable_list.push_back(&drawable);
}

// The list has no lock, so the graphics thread alone may change it. The destructor comes through
// here too, which ties it to that thread while the graphics exist. Removing a drawable that isn't
// listed does nothing.
void d3d_drawable_list_remove(Drawable& drawable, EngineContext& ctx) {
    assert(std::this_thread::get_id() == ctx.gfx->thread);
    std::erase(ctx.gfx->drawable_list, &drawable);
}

void gfx_drawable_group_slots_reset(Drawable& drawable) {
    for (int i = 0; i < drawable.group_count; i++) drawable.group_slots[i] = drawable.own_state(i);
}

void gfx_drawable_set_group_slot(int group, RenderState* state, Drawable& drawable) {
    // The cast turns a negative group into a huge number, so one comparison rejects both ends:
    // with 3 slots, -1 fails just as 3 does.
    if (state && size_t(group) < drawable.group_slots.size()) drawable.group_slots[group] = state;
}

bool d3d_dp_drawable_prepare(Drawable& drawable) {
    if (drawable.model) drawable.dp_groups.resize(drawable.group_count);
    return true;
}

bool d3d_dp_drawable_load_group(int index, MatrixSet*, RenderState*, const PolygonGroup*, const PolygonModel& model,
                                Drawable& drawable, EngineContext&) {
    std::optional<DpGroup> group = d3d_dp_group_create(index, model);
    if (!group || size_t(index) >= drawable.dp_groups.size()) return false;
    drawable.dp_groups[index] = std::move(*group);
    return true;
}

std::optional<DpGroup> d3d_dp_group_create(int index, const PolygonModel& model) {
    if (model.groups.empty())
        index = 0;
    else if (size_t(index) >= model.groups.size())
        return {};
    const PolygonGroup* group = model.groups.empty() ? nullptr : &model.groups[index];
    const RenderState* state = size_t(index) < model.render_states.size() ? &model.render_states[index] : nullptr;

    DpGroup out;
    out.vertex_type = vertex_type_of(model);
    out.vertices = d3d_dp_put_vertices(group, state, model);
    const PolygonGroup range = plyp_group_or_whole(group, model);
    // The vertex numbers are copied unchanged while `out.vertices` begins with the group's first
    // vertex, so a polygon has to number its vertices from the start of its group, not of the
    // model.
    for (const Polygon& polygon : slice(model.polygons, range.first_polygon, range.polygon_count))
        out.indices.insert(out.indices.end(), polygon.vertices.begin(), polygon.vertices.end());
    return out;
}

std::vector<Vertex> d3d_dp_put_vertices(const PolygonGroup* group, const RenderState* state,
                                        const PolygonModel& model) {
    const PolygonGroup range = plyp_group_or_whole(group, model);
    const VertexType type = vertex_type_of(model);
    std::vector<Vertex> vertices;
    for (const Vec3& position : slice(model.positions, range.first_vertex, range.vertex_count)) {
        // `vertices.size()` is the number of vertices done so far. With first_vertex 100 and
        // first_tex_coord 40, the third vertex has index 102 and coord 42.
        size_t index = range.first_vertex + vertices.size(), coord = range.first_tex_coord + vertices.size();
        Vertex vertex = {position.x, position.y, position.z, type == VertexType::Screen ? 1.0f : 0.0f};
        if (type == VertexType::Normal) {
            put_normal(index < model.normals.size() ? model.normals[index] : Vec3{1, 0, 0}, vertex);
        } else {
            if (index < model.vertex_colours.size()) vertex.colour = model.vertex_colours[index];
            if (state && state->has(STATE_BLEND)) vertex.colour = colour_with_alpha(vertex.colour, state->blend_alpha);
        }
        // Checked vertex by vertex, unlike `slice`: an array that is too short still serves the
        // first vertices, and the rest keep the defaults of Vertex.
        if (range.textured && coord < model.tex_coords.size()) {
            vertex.u = model.tex_coords[coord].u;
            vertex.v = model.tex_coords[coord].v;
        }
        vertices.push_back(vertex);
    }
    return vertices;
}
