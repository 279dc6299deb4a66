// Viewports, which map projected points to a rectangle of the render target and clear it, and materials.
#pragma once

#include "platform/video/ref.h"
#include "platform/video/types.h"

class IDirect3DDevice;

struct D3DColourValue {  // each 0 to 1
    float red = 0;
    float green = 0;
    float blue = 0;
    float alpha = 0;

    uint32_t packed() const;  // 0xAARRGGBB
};

// There are no lights: a D3DVT_VERTEX has the colour ambient light x ambient + emissive, with the diffuse alpha.
struct D3DMaterial {
    D3DColourValue diffuse;  // also the colour of a viewport's background
    D3DColourValue ambient;
    D3DColourValue specular;
    D3DColourValue emissive;
    float power = 0;
};

class IDirect3DMaterial : public RefCounted {
public:
    IDirect3DMaterial();

    void SetMaterial(const D3DMaterial& material) { material_ = material; }
    D3DHandle GetHandle() const { return handle_; }  // serves every device

    // For the layer itself. Null when the material is gone.
    static const D3DMaterial* from_handle(D3DHandle handle);

private:
    ~IDirect3DMaterial() override;

    D3DMaterial material_;
    D3DHandle handle_;
};

// The projected point (0, 0) is the middle of the rectangle, and one unit is `scale` pixels; y points up.
struct D3DViewport {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
    float scale_x = 0;
    float scale_y = 0;
    float max_x = 1;  // the four limits have no effect: clipping is to the rectangle and to depths 0 to 1
    float max_y = 1;
    float min_z = 0;
    float max_z = 1;
};

// The clip rectangle, whose top left corner is (clip_x, clip_y), fills the rectangle; y points up.
struct D3DViewport2 {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
    float clip_x = -1;
    float clip_y = 1;
    float clip_width = 2;
    float clip_height = 2;
    float min_z = 0;
    float max_z = 1;
};

// Either kind of viewport as the device uses it: screen = offset + scale x projected, for x, y and z.
struct ViewportMapping {
    DDRect rect;
    std::array<double, 3> offset{};
    std::array<double, 3> scale{};
};

enum : uint32_t { D3DCLEAR_TARGET = 1, D3DCLEAR_ZBUFFER = 2 };

// One class serves both generations.
class IDirect3DViewport : public RefCounted {
public:
    DDResult SetViewport(const D3DViewport& viewport);
    DDResult SetViewport2(const D3DViewport2& viewport);
    void SetBackground(D3DHandle material) { background_ = material; }

    // Clears `rect` of the render target of the device that the viewport was added to, also outside the viewport's
    // own rectangle: to the background (black without one) and to the farthest depth.
    DDResult Clear(const DDRect& rect, uint32_t flags);

private:
    friend class IDirect3DDevice;

    IDirect3DDevice* device_ = nullptr;
    ViewportMapping mapping_;
    D3DHandle background_ = 0;
};
using IDirect3DViewport2 = IDirect3DViewport;
