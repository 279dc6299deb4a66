#include "graphics/d3d/draw_calls.h"

#include "engine/log.h"
#include "graphics/d3d/device.h"

namespace {

D3DVertexType device_vertex_type(VertexType type) {
    if (type == VertexType::Screen) return D3DVT_TLVERTEX;
    return type == VertexType::Lit ? D3DVT_LVERTEX : D3DVT_VERTEX;
}

}  // namespace

void d3d_load_transform(D3DTransformState which, const MATRIX& matrix, EngineContext& ctx) {
    if (IDirect3DDevice2* device = d3d_state(ctx).d3d_device2) device->SetTransform(which, d3d_matrix_view(matrix));
}

void d3d_draw_indexed(D3DPrimitiveType primitive, VertexType type, std::span<const Vertex> vertices,
                      std::span<const uint16_t> indices, bool clip, EngineContext& ctx, std::source_location where) {
    D3dState& d3d = d3d_state(ctx);
    if (!d3d.d3d_device2) return;
    uint32_t flags = clip ? D3DDP_DONOTUPDATEEXTENTS : D3DDP_DONOTUPDATEEXTENTS | D3DDP_DONOTCLIP;
    auto draw = [&] {
        return d3d.d3d_device2->DrawIndexedPrimitive(primitive, device_vertex_type(type), vertices, indices, flags);
    };
    DDResult result = draw();
    for (; result == DDERR_WASSTILLDRAWING; result = draw()) d3d.draw_retry_count++;
    d3d_report_error(result, where);
}
