// The states and the drawing calls of the 3-D device.
#include <algorithm>

#include "platform/video/device_state.h"
#include "platform/video/rasteriser.h"

namespace {

// Holds just the states that don't start at 0; the array in State is zeroed, which leaves the
// other switches off and the texture handle 0.
constexpr D3DState FIRST_RENDER_STATES[] = {
    {D3DRENDERSTATE_FILLMODE, D3DFILL_SOLID},
    {D3DRENDERSTATE_SHADEMODE, D3DSHADE_GOURAUD},
    {D3DRENDERSTATE_CULLMODE, D3DCULL_CCW},
    {D3DRENDERSTATE_TEXTUREMAG, D3DFILTER_NEAREST},
    {D3DRENDERSTATE_TEXTUREMIN, D3DFILTER_NEAREST},
    {D3DRENDERSTATE_TEXTUREADDRESS, D3DTADDRESS_WRAP},
    {D3DRENDERSTATE_ZWRITEENABLE, true},
    {D3DRENDERSTATE_ZFUNC, D3DCMP_LESSEQUAL},
    {D3DRENDERSTATE_SRCBLEND, D3DBLEND_ONE},
    {D3DRENDERSTATE_DESTBLEND, D3DBLEND_ZERO},
    {D3DRENDERSTATE_ALPHAFUNC, D3DCMP_ALWAYS},
    {D3DRENDERSTATE_TEXTUREMAPBLEND, D3DTBLEND_MODULATE},
};

// With a material, each channel is light * ambient + emissive, and alpha comes from the diffuse
// colour, not from the light. Red 0x80 with ambient 0.5 and emissive 0.1 gives 128 / 255 * 0.5 +
// 0.1, about 0.35. Without one, the light's own alpha is kept.
uint32_t ambient_colour(uint32_t light, const D3DMaterial* material) {
    if (!material) return light;
    auto lit = [&](int shift, float ambient, float emissive) {
        return float(light >> shift & 0xFF) / 255 * ambient + emissive;
    };
    const D3DColourValue &ambient = material->ambient, &emissive = material->emissive;
    return D3DColourValue{lit(16, ambient.red, emissive.red), lit(8, ambient.green, emissive.green),
                          lit(0, ambient.blue, emissive.blue), material->diffuse.alpha}
        .packed();
}

// Translates the raw numbers into what the rasteriser reads. A value that isn't known falls back
// without an error: any filter but D3DFILTER_LINEAR counts as nearest, and any addressing but
// D3DTADDRESS_CLAMP wraps. Fields that no branch sets keep the defaults of RasterState.
RasterState raster_state(const std::array<uint32_t, D3DRENDERSTATE_COUNT>& render, const DDRect& scissor) {
    auto on = [&](D3DRenderState state) { return render[state] != 0; };
    RasterState state{
        .scissor = scissor,
        .linear = render[D3DRENDERSTATE_TEXTUREMAG] == D3DFILTER_LINEAR,
        .clamp = render[D3DRENDERSTATE_TEXTUREADDRESS] == D3DTADDRESS_CLAMP,
        .perspective = on(D3DRENDERSTATE_TEXTUREPERSPECTIVE),
        .specular = on(D3DRENDERSTATE_SPECULARENABLE),
        .dither = on(D3DRENDERSTATE_DITHERENABLE),
        .depth_test = on(D3DRENDERSTATE_ZENABLE),
        .depth_write = on(D3DRENDERSTATE_ZENABLE) && on(D3DRENDERSTATE_ZWRITEENABLE),
    };
    if (IDirectDrawSurface* texture = IDirectDrawSurface::from_handle(render[D3DRENDERSTATE_TEXTUREHANDLE])) {
        state.texture = texture->texture();
        // Keying needs both: a texture that is keyed and the render state switched on.
        state.texture.keyed &= on(D3DRENDERSTATE_COLORKEYENABLE);
    }
    if (on(D3DRENDERSTATE_ALPHATESTENABLE) && render[D3DRENDERSTATE_ALPHAFUNC] == D3DCMP_GREATER) {
        // The limit comes before the conversion to int, as a large value would turn negative:
        // 0xFFFFFFFF becomes 255 and not -1.
        state.alpha_above = int(std::min(render[D3DRENDERSTATE_ALPHAREF], 255u));
    }
    if (on(D3DRENDERSTATE_BLENDENABLE)) {
        state.source_blend = D3DBlend(render[D3DRENDERSTATE_SRCBLEND]);
        state.dest_blend = D3DBlend(render[D3DRENDERSTATE_DESTBLEND]);
    }
    return state;
}

// `index(i)` is the vertex at place i of `count`.
template <class Index>
DDResult assemble(const Assembler& assembler, D3DPrimitiveType primitive, size_t count, Index index) {
    // The bounds add to `i` instead of subtracting from `count`, which is unsigned and would wrap
    // round when it is 0. Left-over vertices are ignored: a triangle list of 7 gives two triangles
    // and drops the last vertex.
    switch (primitive) {
    case D3DPT_LINELIST:
        for (size_t i = 0; i + 1 < count; i += 2) assembler.add_line(index(i), index(i + 1));
        return DD_OK;
    case D3DPT_TRIANGLELIST:
        for (size_t i = 0; i + 2 < count; i += 3) assembler.add_triangle(index(i), index(i + 1), index(i + 2));
        return DD_OK;
    case D3DPT_TRIANGLEFAN:
        // Every triangle starts at the first vertex: 5 vertices give 0-1-2, 0-2-3 and 0-3-4. Under
        // flat shading the whole fan thus has the colour of that vertex.
        for (size_t i = 1; i + 1 < count; i++) assembler.add_triangle(index(0), index(i), index(i + 1));
        return DD_OK;
    }
    return DDERR_INVALIDPARAMS;
}

}  // namespace

// Uses the matrices and lights as they are now. Changing them later doesn't move or recolour
// vertices that are already placed, which matters between the instructions of an execute buffer.
void IDirect3DDevice::State::place(D3DVertexType type, std::span<const Vertex> vertices, size_t first,
                                   const ViewportMapping& viewport) {
    // Only grows, so that vertices placed earlier in the same run stay. It has to come before the
    // pointer is taken, because growing may move the list.
    if (placed.size() < first + vertices.size()) placed.resize(first + vertices.size());
    PlacedVertex* out = placed.data() + first;
    if (type == D3DVT_TLVERTEX) {
        for (const Vertex& vertex : vertices) *out++ = place_screen_vertex(vertex);
        return;
    }
    auto transform = screen_transform(transforms[0].matrix, transforms[1].matrix, transforms[2].matrix, viewport);
    uint32_t ambient =
        ambient_colour(light[D3DLIGHTSTATE_AMBIENT], IDirect3DMaterial::from_handle(light[D3DLIGHTSTATE_MATERIAL]));
    for (const Vertex& vertex : vertices) {
        *out = place_model_vertex(vertex, transform);
        // This type brings no colours, so whatever its fields held is overwritten; ambient light
        // is all it gets. D3DVT_LVERTEX keeps the colours it came with.
        if (type == D3DVT_VERTEX) {
            out->screen.colour = ambient;
            out->screen.specular = 0;
        }
        out++;
    }
}

// Call it after the vertices are placed and after the states are set, since both are taken as they
// stand. Without clipping to the viewport the scissor is the whole surface, so pixels are still
// kept within the target.
Assembler IDirect3DDevice::State::start_primitives(const ViewportMapping& viewport, bool clip_to_viewport) {
    const DDSurfaceDesc& surface = target->GetSurfaceDesc();
    RasterState state =
        raster_state(render, clip_to_viewport ? viewport.rect : DDRect{0, 0, surface.width, surface.height});
    Rasteriser& rasteriser = target->rasteriser();
    // The rasteriser belongs to the target, which other devices may share, so the states are
    // handed over anew for each call and not just when they change.
    rasteriser.set_state(std::move(state));
    return {.rasteriser = rasteriser,
            .vertices = placed,
            .cull_mode = render[D3DRENDERSTATE_CULLMODE],
            .flat = render[D3DRENDERSTATE_SHADEMODE] == D3DSHADE_FLAT,
            .wireframe = render[D3DRENDERSTATE_FILLMODE] == D3DFILL_WIREFRAME};
}

std::optional<Assembler> IDirect3DDevice::State::start_call(D3DVertexType type, std::span<const Vertex> vertices,
                                                            uint32_t flags) {
    if (!current_viewport) return std::nullopt;
    // `place` doesn't shrink the list, so it is cut to size here. After a call with 100 vertices,
    // one with 4 leaves 4, and index 50 is then out of range instead of reaching an old vertex.
    placed.resize(vertices.size());
    place(type, vertices, 0, current_viewport->mapping_);
    return start_primitives(current_viewport->mapping_, !(flags & D3DDP_DONOTCLIP));
}

// The target is still null. EndScene, GetRenderTarget and the drawing calls use it without a test,
// so SetRenderTarget has to succeed before the device is used.
IDirect3DDevice::IDirect3DDevice() : state_(std::make_unique<State>()) {
    for (auto [state, value] : FIRST_RENDER_STATES) state_->render[state] = value;
}

// A viewport has a plain pointer back to its device and may outlive it when someone else holds it.
IDirect3DDevice::~IDirect3DDevice() {
    for (auto& viewport : state_->viewports) viewport->device_ = nullptr;
}

// Both tests come before any change, so a refused surface leaves the old target in use. The old
// target's drawing is finished before the switch, so that nothing of it is still to come when the
// new one is drawn into.
DDResult IDirect3DDevice::SetRenderTarget(IDirectDrawSurface& target) {
    if (!(target.GetCaps() & DDSCAPS_3DDEVICE)) return DDERR_INVALIDPARAMS;
    if (target.GetSurfaceDesc().format != DDFORMAT_R5G6B5) return DDERR_INVALIDPIXELFORMAT;
    // The two targets may share a depth buffer.
    if (state_->target) state_->target->finish_drawing();
    state_->target = &target;
    return DD_OK;
}

IDirectDrawSurface& IDirect3DDevice::GetRenderTarget() const { return *state_->target; }

DDResult IDirect3DDevice::AddViewport(IDirect3DViewport& viewport) {
    // A viewport belongs to one device at a time; adding it twice to the same one fails as well.
    if (viewport.device_) return DDERR_INVALIDPARAMS;
    viewport.device_ = this;
    state_->viewports.emplace_back(&viewport);
    return DD_OK;
}

DDResult IDirect3DDevice::DeleteViewport(IDirect3DViewport& viewport) {
    if (viewport.device_ != this) return DDERR_INVALIDPARAMS;
    viewport.device_ = nullptr;
    // The current viewport is a plain pointer, so it is cleared before the list lets go of what
    // may be the last reference. The search below finds its entry because `device_` is set to this
    // device just when the viewport joins the list.
    if (state_->current_viewport == &viewport) state_->current_viewport = nullptr;
    state_->viewports.erase(std::find(state_->viewports.begin(), state_->viewports.end(), &viewport));
    return DD_OK;
}

DDResult IDirect3DDevice::SetCurrentViewport(IDirect3DViewport& viewport) {
    if (viewport.device_ != this) return DDERR_INVALIDPARAMS;
    state_->current_viewport = &viewport;
    return DD_OK;
}

DDResult IDirect3DDevice::BeginScene() { return std::exchange(state_->in_scene, true) ? D3DERR_SCENE_IN_SCENE : DD_OK; }

DDResult IDirect3DDevice::EndScene() {
    // The exchange clears the flag and tells what it was, so a second EndScene fails without
    // finishing the drawing again.
    if (!std::exchange(state_->in_scene, false)) return D3DERR_SCENE_NOT_IN_SCENE;
    state_->target->finish_drawing();
    return DD_OK;
}

void IDirect3DDevice::SetRenderState(D3DRenderState state, uint32_t value) { state_->render[state] = value; }

uint32_t IDirect3DDevice::GetRenderState(D3DRenderState state) const { return state_->render[state]; }

void IDirect3DDevice::SetLightState(D3DLightState state, uint32_t value) { state_->light[state] = value; }

void IDirect3DDevice::SetTransform(D3DTransformState state, D3DMatrixView matrix) {
    // The states count from 1 and the array from 0: world, view and projection are 0, 1 and 2.
    // Nothing checks the range here, so `state` must be one of the three.
    State::Transform& transform = state_->transforms[state - D3DTRANSFORMSTATE_WORLD];
    std::ranges::copy(matrix, transform.matrix.begin());
    // A matrix given directly ends the tie to a handle; otherwise the next SetMatrix on that
    // handle would overwrite it.
    transform.follows = 0;
}

DDResult IDirect3DDevice::DrawPrimitive(D3DPrimitiveType primitive, D3DVertexType type,
                                        std::span<const Vertex> vertices, uint32_t flags) {
    std::optional<Assembler> assembler = state_->start_call(type, vertices, flags);
    if (!assembler) return DDERR_INVALIDPARAMS;
    return assemble(*assembler, primitive, vertices.size(), [](size_t i) { return i; });
}

DDResult IDirect3DDevice::DrawIndexedPrimitive(D3DPrimitiveType primitive, D3DVertexType type,
                                               std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                                               uint32_t flags) {
    // All the vertices are placed, including those that no index names, so the cost follows the
    // size of `vertices`.
    std::optional<Assembler> assembler = state_->start_call(type, vertices, flags);
    if (!assembler) return DDERR_INVALIDPARAMS;
    return assemble(*assembler, primitive, indices.size(), [&](size_t i) { return indices[i]; });
}

D3DHandle IDirect3DDevice::CreateMatrix() {
    // Handles count up from 1 and aren't given out again after a deletion. 0 is left to mean that
    // a transform follows no matrix. The new matrix is the identity.
    state_->matrices[++state_->last_matrix] = State::Transform{}.matrix;
    return state_->last_matrix;
}

DDResult IDirect3DDevice::SetMatrix(D3DHandle handle, D3DMatrixView matrix) {
    auto found = state_->matrices.find(handle);
    if (found == state_->matrices.end()) return DDERR_INVALIDPARAMS;
    std::ranges::copy(matrix, found->second.begin());
    // Transforms hold copies, so a change has to be passed on to each one that follows the handle.
    for (State::Transform& transform : state_->transforms) {
        if (transform.follows == handle) transform.matrix = found->second;
    }
    return DD_OK;
}

DDResult IDirect3DDevice::DeleteMatrix(D3DHandle handle) {
    // A transform that followed the matrix keeps its last copy and goes on drawing with it.
    return state_->matrices.erase(handle) ? DD_OK : DDERR_INVALIDPARAMS;
}
