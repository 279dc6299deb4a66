#include "platform/video/viewport.h"

#include <algorithm>

#include "platform/video/d3d.h"
#include "platform/video/handles.h"
#include "platform/video/rasteriser.h"

namespace {

using MaterialHandles = HandleTable<const D3DMaterial>;

uint32_t channel_byte(float value) { return value > 0 ? uint32_t(std::min(value, 1.0f) * 255 + 0.5f) : 0; }

}  // namespace

uint32_t D3DColourValue::packed() const {
    return channel_byte(alpha) << 24 | channel_byte(red) << 16 | channel_byte(green) << 8 | channel_byte(blue);
}

IDirect3DMaterial::IDirect3DMaterial() : handle_(MaterialHandles::instance().add(&material_)) {}

IDirect3DMaterial::~IDirect3DMaterial() { MaterialHandles::instance().remove(handle_); }

const D3DMaterial* IDirect3DMaterial::from_handle(D3DHandle handle) { return MaterialHandles::instance().find(handle); }

DDResult IDirect3DViewport::SetViewport(const D3DViewport& viewport) {
    if (viewport.width < 0 || viewport.height < 0) return DDERR_INVALIDPARAMS;
    mapping_ = {.rect = {viewport.x, viewport.y, viewport.x + viewport.width, viewport.y + viewport.height},
                .offset = {viewport.x + viewport.width / 2.0, viewport.y + viewport.height / 2.0, 0},
                .scale = {viewport.scale_x, -viewport.scale_y, 1}};
    return DD_OK;
}

DDResult IDirect3DViewport::SetViewport2(const D3DViewport2& viewport) {
    if (viewport.width < 0 || viewport.height < 0) return DDERR_INVALIDPARAMS;
    if (viewport.clip_width == 0 || viewport.clip_height == 0 || viewport.max_z == viewport.min_z) {
        return DDERR_INVALIDPARAMS;
    }
    double scale_x = viewport.width / double(viewport.clip_width);
    double scale_y = -viewport.height / double(viewport.clip_height);
    double scale_z = 1 / (double(viewport.max_z) - viewport.min_z);
    mapping_ = {.rect = {viewport.x, viewport.y, viewport.x + viewport.width, viewport.y + viewport.height},
                .offset = {viewport.x - viewport.clip_x * scale_x, viewport.y - viewport.clip_y * scale_y,
                           -viewport.min_z * scale_z},
                .scale = {scale_x, scale_y, scale_z}};
    return DD_OK;
}

DDResult IDirect3DViewport::Clear(const DDRect& rect, uint32_t flags) {
    if (!device_) return DDERR_INVALIDPARAMS;
    std::optional<uint32_t> colour;
    if (flags & D3DCLEAR_TARGET) {
        const D3DMaterial* background = IDirect3DMaterial::from_handle(background_);
        colour = background ? background->diffuse.packed() : 0;
    }
    device_->GetRenderTarget().rasteriser().clear(rect, colour, flags & D3DCLEAR_ZBUFFER);
    return DD_OK;
}
