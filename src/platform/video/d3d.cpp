// What the 3-D device says about itself, and the making of devices, viewports and materials.
#include "platform/video/d3d.h"

namespace {

constexpr DDGuid DEVICE_GUID{0x6B, 0x1D, 0x42, 0xE7, 0x35, 0x90, 0x4C, 0x58,
                             0xA1, 0x0F, 0xD2, 0x7E, 0x83, 0x64, 0xB9, 0x2C};

constexpr uint32_t BLEND_FACTORS = D3DPBLENDCAPS_ZERO | D3DPBLENDCAPS_ONE | D3DPBLENDCAPS_INVSRCCOLOR |
                                   D3DPBLENDCAPS_SRCALPHA | D3DPBLENDCAPS_INVSRCALPHA;

constexpr D3DPrimCaps PRIMITIVE_CAPS{
    .misc = D3DPMISCCAPS_MASKZ | D3DPMISCCAPS_CULLNONE | D3DPMISCCAPS_CULLCW | D3DPMISCCAPS_CULLCCW,
    .raster = D3DPRASTERCAPS_DITHER | D3DPRASTERCAPS_SUBPIXEL,
    .z_compare = D3DPCMPCAPS_LESSEQUAL,
    .source_blend = BLEND_FACTORS,
    .dest_blend = BLEND_FACTORS,
    .alpha_compare = D3DPCMPCAPS_GREATER | D3DPCMPCAPS_ALWAYS,
    .shade = D3DPSHADECAPS_COLORFLATRGB | D3DPSHADECAPS_COLORGOURAUDRGB | D3DPSHADECAPS_SPECULARFLATRGB |
             D3DPSHADECAPS_SPECULARGOURAUDRGB | D3DPSHADECAPS_ALPHAFLATBLEND | D3DPSHADECAPS_ALPHAGOURAUDBLEND,
    .texture = D3DPTEXTURECAPS_PERSPECTIVE | D3DPTEXTURECAPS_ALPHA | D3DPTEXTURECAPS_TRANSPARENCY,
    .texture_filter = D3DPTFILTERCAPS_NEAREST | D3DPTFILTERCAPS_LINEAR,
    .texture_blend = D3DPTBLENDCAPS_MODULATE,
    .texture_address = D3DPTADDRESSCAPS_CLAMP | D3DPTADDRESSCAPS_WRAP,
};

constexpr D3DDeviceDesc HARDWARE_DESC{
    .flags = D3DDD_COLORMODEL | D3DDD_DEVCAPS | D3DDD_TRANSFORMCAPS | D3DDD_BCLIPPING | D3DDD_LIGHTINGCAPS |
             D3DDD_LINECAPS | D3DDD_TRICAPS,
    .colour_model = D3DCOLOR_RGB,
    .device_caps = D3DDEVCAPS_FLOATTLVERTEX | D3DDEVCAPS_EXECUTESYSTEMMEMORY | D3DDEVCAPS_TLVERTEXSYSTEMMEMORY |
                   D3DDEVCAPS_TEXTURESYSTEMMEMORY | D3DDEVCAPS_TEXTUREVIDEOMEMORY | D3DDEVCAPS_DRAWPRIMTLVERTEX |
                   D3DDEVCAPS_CANRENDERAFTERFLIP,
    .transform_caps = D3DTRANSFORMCAPS_CLIP,
    .clipping = true,
    .lighting_model = D3DLIGHTINGMODEL_RGB,
    .line_caps = PRIMITIVE_CAPS,
    .triangle_caps = PRIMITIVE_CAPS,
    .render_depths = DDBD_16,
    .zbuffer_depths = DDBD_32,
    .max_vertex_count = 65536,
};

}  // namespace

Ref<IDirect3D> IDirect3D::QueryDirect3D2() { return new IDirect3D2; }

std::vector<D3DDeviceEntry> IDirect3D::EnumDevices() const {
    return {{DEVICE_GUID, "Velmora rasteriser", "Draws into memory on all processors", HARDWARE_DESC, {}}};
}

DDResult IDirect3D::CreateDevice(const DDGuid& guid, IDirectDrawSurface& target, Ref<IDirect3DDevice>& out) {
    if (guid != DEVICE_GUID) return DDERR_NOTFOUND;
    Ref<IDirect3DDevice> device = new IDirect3DDevice;
    if (DDResult result = device->SetRenderTarget(target)) return result;
    out = device;
    return DD_OK;
}

Ref<IDirect3DViewport> IDirect3D::CreateViewport() { return new IDirect3DViewport; }

Ref<IDirect3DMaterial> IDirect3D::CreateMaterial() { return new IDirect3DMaterial; }

void IDirect3DDevice::GetCaps(D3DDeviceDesc& hardware, D3DDeviceDesc& emulation) const {
    hardware = HARDWARE_DESC;
    emulation = {};
}

std::vector<DDSurfaceDesc> IDirect3DDevice::EnumTextureFormats() const {
    return {{.caps = DDSCAPS_TEXTURE, .format = DDFORMAT_PALETTE8},
            {.caps = DDSCAPS_TEXTURE, .format = DDFORMAT_R5G6B5},
            {.caps = DDSCAPS_TEXTURE, .format = DDFORMAT_A8R8G8B8}};
}
