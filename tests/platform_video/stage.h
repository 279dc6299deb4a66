// A display with a depth buffer, a device and a viewport, and short ways to draw on it.
#pragma once

#include <cstring>
#include <vector>

#include "platform/video/control.h"
#include "platform/video/d3d.h"
#include "platform/video/ddraw.h"

constexpr uint32_t WHITE = 0xFFFFFFFF, RED = 0xFFFF0000, GREEN = 0xFF00FF00, BLUE = 0xFF0000FF;
constexpr uint16_t WHITE_565 = 0xFFFF, RED_565 = 0xF800, GREEN_565 = 0x07E0, BLUE_565 = 0x001F;

inline uint16_t pack_565(int red, int green, int blue) {
    return uint16_t(red >> 3 << 11 | green >> 2 << 5 | blue >> 3);
}

inline Vertex at(float x, float y, uint32_t colour = WHITE, float u = 0, float v = 0) {
    return {x, y, 0.5f, 1, colour, 0, u, v};
}

// Looks along z with a right angle of view; depths run from z = 1 to z = 100.
constexpr std::array<float, 16> PROJECTION{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 100.0f / 99, 1, 0, 0, -100.0f / 99, 0};

struct Stage {
    Ref<IDirectDraw> ddraw;
    Ref<IDirect3D> d3d;
    Ref<IDirectDrawSurface> front, back, zbuffer;
    Ref<IDirect3DDevice> device;
    Ref<IDirect3DViewport> viewport;
    Ref<IDirect3DMaterial> background;

    explicit Stage(int width = 320, int height = 240) {
        DirectDrawCreate(nullptr, ddraw);
        ddraw->SetDisplayMode(width, height, 16);
        ddraw->CreateSurface({.caps = DDSCAPS_PRIMARYSURFACE | DDSCAPS_FLIP | DDSCAPS_3DDEVICE, .back_buffer_count = 1},
                             front);
        front->GetAttachedSurface(DDSCAPS_BACKBUFFER, back);
        ddraw->CreateSurface({.caps = DDSCAPS_ZBUFFER, .width = width, .height = height, .zbuffer_depth = 32}, zbuffer);
        back->AddAttachedSurface(*zbuffer);
        d3d = ddraw->QueryDirect3D();
        d3d->CreateDevice(*d3d->EnumDevices()[0].guid, *back, device);
        viewport = d3d->CreateViewport();
        viewport->SetViewport2({.width = width, .height = height});
        device->AddViewport(*viewport);
        device->SetCurrentViewport(*viewport);
        background = d3d->CreateMaterial();
        viewport->SetBackground(background->GetHandle());
        set(D3DRENDERSTATE_CULLMODE, D3DCULL_NONE);
        clear();
    }

    void set(D3DRenderState state, uint32_t value = 1) { device->SetRenderState(state, value); }

    void blend(D3DBlend source, D3DBlend dest) {
        set(D3DRENDERSTATE_BLENDENABLE);
        set(D3DRENDERSTATE_SRCBLEND, source);
        set(D3DRENDERSTATE_DESTBLEND, dest);
    }

    void clear(uint32_t flags = D3DCLEAR_TARGET | D3DCLEAR_ZBUFFER) { viewport->Clear({0, 0, 640, 480}, flags); }

    // Makes a texture with colour key 0 and selects it. The size of Pixel gives the format.
    template <class Pixel>
    Ref<IDirectDrawSurface> texture(int width, const std::vector<Pixel>& pixels) {
        DDSurfaceDesc desc{.caps = DDSCAPS_TEXTURE, .width = width, .height = int(pixels.size()) / width};
        desc.format = sizeof(Pixel) == 1 ? DDFORMAT_PALETTE8 : sizeof(Pixel) == 2 ? DDFORMAT_R5G6B5 : DDFORMAT_A8R8G8B8;
        Ref<IDirectDrawSurface> surface;
        ddraw->CreateSurface(desc, surface);
        surface->Lock(nullptr, desc);
        for (int y = 0; y < desc.height; y++) {
            std::memcpy(desc.pixels + y * desc.pitch, &pixels[y * width], width * sizeof(Pixel));
        }
        surface->Unlock();
        surface->SetColorKey(0);
        set(D3DRENDERSTATE_TEXTUREHANDLE, surface->GetHandle());
        return surface;
    }

    Ref<IDirectDrawPalette> palette(IDirectDrawSurface& surface, const std::vector<PaletteEntry>& entries) {
        Ref<IDirectDrawPalette> made;
        ddraw->CreatePalette(DDPCAPS_8BIT, entries, made);
        surface.SetPalette(made);
        return made;
    }

    void triangles(const std::vector<Vertex>& vertices, D3DVertexType type = D3DVT_TLVERTEX, uint32_t flags = 0) {
        device->DrawPrimitive(D3DPT_TRIANGLELIST, type, vertices, flags);
    }

    // From the top left corner to the bottom right one; all but the place and u and v come from the first.
    void quad(const Vertex& from, const Vertex& to, uint32_t flags = 0) {
        auto corner = [&](const Vertex& across, const Vertex& down) {
            return Vertex{across.x, down.y, from.z, from.w, from.colour, from.specular, across.u, down.v};
        };
        Vertex fan[] = {from, corner(to, from), corner(to, to), corner(from, to)};
        device->DrawPrimitive(D3DPT_TRIANGLEFAN, D3DVT_TLVERTEX, fan, flags);
    }

    VideoPicture show() {
        front->Flip();
        return video_front_buffer();
    }
};

// The smallest rectangle around all that isn't black.
inline DDRect drawn_area(const VideoPicture& picture) {
    DDRect area{picture.width, picture.height, 0, 0};
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            if (!picture.at(x, y)) continue;
            area = {std::min(area.left, x), std::min(area.top, y), std::max(area.right, x + 1), y + 1};
        }
    }
    return area.empty() ? DDRect{} : area;
}

inline std::vector<uint16_t> row_of(const VideoPicture& picture, int y, int count) {
    auto first = picture.pixels.begin() + y * picture.width;
    return {first, first + count};
}
