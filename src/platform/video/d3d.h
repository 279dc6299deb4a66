// The 3-D device: its states and its drawing calls. README.md has the rules by which pixels are made.
#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "platform/video/execute_buffer.h"
#include "platform/video/surface.h"
#include "platform/video/viewport.h"

enum : uint32_t { D3DFILL_WIREFRAME = 2, D3DFILL_SOLID = 3 };
enum : uint32_t { D3DFILTER_NEAREST = 1, D3DFILTER_LINEAR = 2 };
enum : uint32_t { D3DCULL_NONE = 1, D3DCULL_CW = 2, D3DCULL_CCW = 3 };  // the winding on the screen that is dropped
enum : uint32_t { D3DCMP_LESSEQUAL = 4, D3DCMP_GREATER = 5, D3DCMP_ALWAYS = 8 };
enum : uint32_t { D3DTADDRESS_WRAP = 1, D3DTADDRESS_CLAMP = 3 };
enum : uint32_t { D3DTBLEND_MODULATE = 2 };

// With the value of a new device. Those without a comment are switches that start off.
enum D3DRenderState : uint32_t {
    D3DRENDERSTATE_FILLMODE,        // D3DFILL_SOLID
    D3DRENDERSTATE_SHADEMODE,       // D3DSHADE_GOURAUD
    D3DRENDERSTATE_CULLMODE,        // D3DCULL_CCW
    D3DRENDERSTATE_TEXTUREHANDLE,   // 0
    D3DRENDERSTATE_TEXTUREMAG,      // D3DFILTER_NEAREST; the filter at every scale
    D3DRENDERSTATE_TEXTUREADDRESS,  // D3DTADDRESS_WRAP
    D3DRENDERSTATE_TEXTUREPERSPECTIVE,
    D3DRENDERSTATE_COLORKEYENABLE,
    D3DRENDERSTATE_DITHERENABLE,
    D3DRENDERSTATE_SPECULARENABLE,
    D3DRENDERSTATE_ZENABLE,       // off: depths are neither tested nor written
    D3DRENDERSTATE_ZWRITEENABLE,  // on
    D3DRENDERSTATE_BLENDENABLE,
    D3DRENDERSTATE_SRCBLEND,   // D3DBLEND_ONE
    D3DRENDERSTATE_DESTBLEND,  // D3DBLEND_ZERO
    D3DRENDERSTATE_ALPHATESTENABLE,
    D3DRENDERSTATE_ALPHAFUNC,  // D3DCMP_ALWAYS; or D3DCMP_GREATER
    D3DRENDERSTATE_ALPHAREF,   // 0; up to 255

    // Kept, but without effect: depths always pass when less or equal, and textures always modulate.
    D3DRENDERSTATE_ZFUNC,
    D3DRENDERSTATE_TEXTUREMAPBLEND,
    D3DRENDERSTATE_TEXTUREMIN,
    D3DRENDERSTATE_WRAPU,
    D3DRENDERSTATE_WRAPV,
    D3DRENDERSTATE_ANTIALIAS,
    D3DRENDERSTATE_FOGENABLE,
    D3DRENDERSTATE_FLUSHBATCH,

    D3DRENDERSTATE_COUNT
};

enum D3DLightState : uint32_t {
    D3DLIGHTSTATE_MATERIAL,  // a material's handle; without one the ambient colour is used as it is
    D3DLIGHTSTATE_AMBIENT,   // 0xAARRGGBB
    D3DLIGHTSTATE_COUNT
};

enum D3DTransformState : uint32_t {
    D3DTRANSFORMSTATE_WORLD = 1,
    D3DTRANSFORMSTATE_VIEW = 2,
    D3DTRANSFORMSTATE_PROJECTION = 3,
};

// Row after row; a point is a row (x, y, z, 1) multiplied from the left, so elements 12 to 14 translate.
using D3DMatrixView = std::span<const float, 16>;

// One class serves both generations; each device has states, matrices and viewports of its own.
class IDirect3DDevice : public RefCounted {
public:
    void GetCaps(D3DDeviceDesc& hardware, D3DDeviceDesc& emulation) const;
    std::vector<DDSurfaceDesc> EnumTextureFormats() const;

    DDResult SetRenderTarget(IDirectDrawSurface& target);  // a 5-6-5 surface with DDSCAPS_3DDEVICE
    IDirectDrawSurface& GetRenderTarget() const;

    DDResult AddViewport(IDirect3DViewport& viewport);  // holds it until it is deleted or the device goes
    DDResult DeleteViewport(IDirect3DViewport& viewport);
    DDResult SetCurrentViewport(IDirect3DViewport& viewport);  // an added one

    // Each fails when the scene is already as it would leave it. Drawing outside a scene works all the same.
    DDResult BeginScene();
    DDResult EndScene();

    void SetRenderState(D3DRenderState state, uint32_t value);
    uint32_t GetRenderState(D3DRenderState state) const;
    void SetLightState(D3DLightState state, uint32_t value);
    void SetTransform(D3DTransformState state, D3DMatrixView matrix);  // all three start as the identity

    // Need a current viewport. `flags` are D3DDP_*. The caller may reuse its vertices at once. A primitive is dropped
    // when an index is out of range, a number isn't finite or a screen vertex has a w that isn't positive.
    DDResult DrawPrimitive(D3DPrimitiveType primitive, D3DVertexType type, std::span<const Vertex> vertices,
                           uint32_t flags);
    DDResult DrawIndexedPrimitive(D3DPrimitiveType primitive, D3DVertexType type, std::span<const Vertex> vertices,
                                  std::span<const uint16_t> indices, uint32_t flags);

    // Matrices for execute buffers. A transform state that was given a handle follows that matrix's changes.
    D3DHandle CreateMatrix();
    DDResult SetMatrix(D3DHandle handle, D3DMatrixView matrix);
    DDResult DeleteMatrix(D3DHandle handle);

    Ref<IDirect3DExecuteBuffer> CreateExecuteBuffer(size_t size);
    // `flags` are D3DEXECUTE_*. Stops with DDERR_INVALIDPARAMS at an instruction that it can't run.
    DDResult Execute(IDirect3DExecuteBuffer& buffer, IDirect3DViewport& viewport, uint32_t flags);

private:
    friend class IDirect3D;
    IDirect3DDevice();
    ~IDirect3DDevice() override;

    struct State;
    std::unique_ptr<State> state_;
};
using IDirect3DDevice2 = IDirect3DDevice;

struct D3DDeviceEntry {
    std::optional<DDGuid> guid;
    std::string name;
    std::string description;
    D3DDeviceDesc hardware;
    D3DDeviceDesc emulation;
};

// One class serves both generations.
class IDirect3D : public RefCounted {
public:
    Ref<IDirect3D> QueryDirect3D2();

    std::vector<D3DDeviceEntry> EnumDevices() const;  // one, a hardware device

    // Makes devices of either generation. Those that share a target draw into it in the order of their calls.
    DDResult CreateDevice(const DDGuid& guid, IDirectDrawSurface& target, Ref<IDirect3DDevice>& out);
    Ref<IDirect3DViewport> CreateViewport();
    Ref<IDirect3DMaterial> CreateMaterial();
};
using IDirect3D2 = IDirect3D;
