#include "graphics/d3d/execute_buffers.h"

#include <algorithm>

#include "engine/log.h"
#include "graphics/d3d/device.h"
#include "graphics/d3d/draw_calls.h"
#include "graphics/d3d/driver.h"
#include "graphics/d3d/states.h"
#include "graphics/draw.h"

// A matrix set may outlive the graphics; its matrices then went with the device.
struct D3dMatrixHandles {
    std::weak_ptr<D3dState> owner;
    std::array<D3DHandle, 3> by_type{};

    ~D3dMatrixHandles() {
        std::shared_ptr<D3dState> d3d = owner.lock();
        if (!d3d || !d3d->d3d_device) return;
        for (D3DHandle handle : by_type) {
            if (handle) d3d_report_error(d3d->d3d_device->DeleteMatrix(handle));
        }
    }
};

struct D3dExecuteBuffers {
    struct Group {
        Ref<IDirect3DExecuteBuffer> buffer;
        size_t vertex_count = 0;
    };
    std::vector<Group> groups;
};

namespace {

constexpr uint32_t NOT_COMPILED = state_bits(STATE_TEXTURE, STATE_WRAP_U, STATE_WRAP_V, STATE_COLOUR_KEY);
constexpr D3DTransformState TRANSFORMS[] = {D3DTRANSFORMSTATE_WORLD, D3DTRANSFORMSTATE_VIEW,
                                            D3DTRANSFORMSTATE_PROJECTION};  // by MatrixType

// Makes the handle on first use; 0 without a device.
D3DHandle matrix_handle(MatrixType type, MatrixSet& set, EngineContext& ctx) {
    IDirect3DDevice* device = d3d_state(ctx).d3d_device;
    if (!device) return 0;
    if (!set.handles || set.handles->owner.expired()) {
        set.handles = std::make_shared<D3dMatrixHandles>();
        set.handles->owner = ctx.gfx->d3d;
    }
    D3DHandle& handle = set.handles->by_type[static_cast<int>(type)];
    if (!handle) handle = device->CreateMatrix();
    return handle;
}

template <class Record>
void put(std::span<const Record> records, Bytes& out) {
    auto* first = reinterpret_cast<const uint8_t*>(records.data());
    out.insert(out.end(), first, first + records.size_bytes());
}

// An instruction counts its records in 16 bits, so a long list takes several.
template <class Record>
void put_instruction(D3DOpcode opcode, std::span<const Record> records, Bytes& out) {
    do {
        auto count = static_cast<uint16_t>(std::min<size_t>(records.size(), UINT16_MAX));
        put<D3DInstruction>({{{opcode, sizeof(Record), count}}}, out);
        put(records.first(count), out);
        records = records.subspan(count);
    } while (!records.empty());
}

void put_states(const RenderState& state, Bytes& out, const EngineContext& ctx) {
    DeviceStates states = d3d_render_states(state, state.change_mask & ~NOT_COMPILED, state, ctx);
    put_instruction(D3DOP_STATERENDER, states.all(), out);
    if (state.changes(STATE_LIGHTING)) put_instruction(D3DOP_STATELIGHT, d3d_light_states(state).all(), out);
}

void put_transforms(MatrixSet& matrices, Bytes& out, EngineContext& ctx) {
    // Instances bring their world matrices later, through a handle that the buffer must name now.
    if (!matrices.matrices.empty()) matrix_handle(MatrixType::World, matrices, ctx);
    if (!matrices.handles) return;
    for (size_t type = 0; type < std::size(TRANSFORMS); type++) {
        D3DState transform{TRANSFORMS[type], matrices.handles->by_type[type]};
        if (transform.value) put_instruction<D3DState>(D3DOP_STATETRANSFORM, {&transform, 1}, out);
    }
}

void put_process_vertices(VertexType type, uint32_t count, Bytes& out) {
    D3DProcessVertices process{.flags = D3DPROCESSVERTICES_TRANSFORMLIGHT, .count = count};
    if (type == VertexType::Lit) process.flags = D3DPROCESSVERTICES_TRANSFORM;
    if (type == VertexType::Screen) process.flags = D3DPROCESSVERTICES_COPY;
    put_instruction<D3DProcessVertices>(D3DOP_PROCESSVERTICES, {&process, 1}, out);
}

void put_triangles(const PolygonGroup& range, const PolygonModel& model, Bytes& out) {
    std::vector<D3DTriangle> triangles;
    for (const Polygon& polygon : std::span(model.polygons).subspan(range.first_polygon, range.polygon_count)) {
        triangles.push_back({polygon.vertices});
    }
    put_instruction<D3DTriangle>(D3DOP_TRIANGLE, triangles, out);
}

D3dExecuteBuffers::Group* compiled_group(int index, Drawable& drawable) {
    if (!drawable.exec_buffers || index < 0 || index >= std::ssize(drawable.exec_buffers->groups)) return nullptr;
    D3dExecuteBuffers::Group& group = drawable.exec_buffers->groups[index];
    return group.buffer ? &group : nullptr;
}

}  // namespace

void d3d_set_matrix(MatrixType type, const MATRIX& matrix, MatrixSet& set, EngineContext& ctx) {
    mat_set_put(type, matrix, set);
    if (D3DHandle handle = matrix_handle(type, set, ctx)) {
        d3d_report_error(d3d_state(ctx).d3d_device->SetMatrix(handle, d3d_matrix_view(matrix)));
    }
}

CompiledGroup d3d_eb_compile(MatrixSet* matrices, const RenderState* state, const PolygonGroup* group,
                             const PolygonModel* model, EngineContext& ctx) {
    CompiledGroup compiled;
    auto& [out, layout] = compiled;
    if (model) put<Vertex>(d3d_dp_put_vertices(group, state, *model), out);
    layout.instruction_offset = static_cast<uint32_t>(out.size());
    layout.vertex_count = layout.instruction_offset / sizeof(Vertex);

    if (state && state->compile_states) put_states(*state, out, ctx);
    if (matrices) put_transforms(*matrices, out, ctx);
    if (model) put_process_vertices(model->vertex_type, layout.vertex_count, out);
    if (out.size() % 8 != 0) put_instruction<D3DTriangle>(D3DOP_TRIANGLE, {}, out);  // only for alignment
    if (model) put_triangles(plyp_group_or_whole(group, *model), *model, out);
    put<D3DInstruction>({{{D3DOP_EXIT}}}, out);

    layout.instruction_length = static_cast<uint32_t>(out.size()) - layout.instruction_offset;
    return compiled;
}

bool d3d_eb_drawable_prepare(Drawable& drawable) {
    drawable.exec_buffers = std::make_shared<D3dExecuteBuffers>();
    drawable.exec_buffers->groups.resize(drawable.group_count);
    return true;
}

bool d3d_eb_drawable_load_group(int index, MatrixSet* matrices, RenderState* state, const PolygonGroup* group,
                                const PolygonModel& model, Drawable& drawable, EngineContext& ctx) {
    IDirect3DDevice* device = d3d_state(ctx).d3d_device;
    if (!device || !drawable.exec_buffers) return false;
    CompiledGroup compiled = d3d_eb_compile(matrices, state, group, &model, ctx);
    Ref<IDirect3DExecuteBuffer> buffer = device->CreateExecuteBuffer(compiled.bytes.size());
    std::ranges::copy(compiled.bytes, buffer->Lock().begin());
    drawable.exec_buffers->groups[index] = {buffer, compiled.layout.vertex_count};
    return d3d_report_error(buffer->SetExecuteData(compiled.layout));
}

std::span<Vertex> d3d_eb_group_vertices(int index, Drawable& drawable, EngineContext&) {
    D3dExecuteBuffers::Group* group = compiled_group(index, drawable);
    if (!group) return {};
    return {reinterpret_cast<Vertex*>(group->buffer->Lock().data()), group->vertex_count};
}

void d3d_eb_draw_group(const GroupDraw& group, EngineContext& ctx) {
    D3dState& d3d = d3d_state(ctx);
    Drawable& drawable = group.drawable;
    if (group.world) gfx_set_transform(MatrixType::World, *group.world, drawable.matrices, ctx);
    D3dExecuteBuffers::Group* compiled = compiled_group(group.index, drawable);
    if (!compiled || !d3d.viewport) return;
    uint32_t flags = drawable.clip ? D3DEXECUTE_CLIPPED : D3DEXECUTE_UNCLIPPED;
    d3d_report_error(d3d.d3d_device->Execute(*compiled->buffer, *d3d.viewport, flags));
}

void d3d_draw_group_eb(const DeferredItem& item, EngineContext& ctx) {
    GroupDraw group = gfx_deferred_group(item);
    if (!group.state || d3d_restore_state_texture(*group.state, ctx)) d3d_eb_draw_group(group, ctx);
}
