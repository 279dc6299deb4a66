// The plain records of the video layer: results, rectangles, pixel formats and surface descriptions.
#pragma once

#include <array>
#include <cstdint>

#include "platform/video/vertex.h"

// 0 is success. Only calls that can fail have a result.
using DDResult = uint32_t;
constexpr DDResult DD_OK = 0;
constexpr DDResult DDERR_INVALIDPARAMS = 0x80070057;
constexpr DDResult DDERR_INVALIDMODE = 0x88760078;
constexpr DDResult DDERR_INVALIDPIXELFORMAT = 0x88760091;
constexpr DDResult DDERR_INVALIDRECT = 0x88760096;
constexpr DDResult DDERR_NOTFOUND = 0x887600FF;
constexpr DDResult DDERR_SURFACELOST = 0x887601C2;      // only after video_lose_surfaces
constexpr DDResult DDERR_WASSTILLDRAWING = 0x8876021C;  // never answered by this layer
constexpr DDResult D3DERR_SCENE_IN_SCENE = 0x887602F8;
constexpr DDResult D3DERR_SCENE_NOT_IN_SCENE = 0x887602F9;

using DDGuid = std::array<uint8_t, 16>;

// Right and bottom are exclusive.
struct DDRect {
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;

    int width() const { return right - left; }
    int height() const { return bottom - top; }
    bool empty() const { return right <= left || bottom <= top; }
    bool operator==(const DDRect&) const = default;
};

enum : uint32_t {
    DDPF_RGB = 1 << 0,  // bit count and masks are given; also set for paletted formats, whose masks are empty
    DDPF_PALETTEINDEXED1 = 1 << 1,
    DDPF_PALETTEINDEXED2 = 1 << 2,
    DDPF_PALETTEINDEXED4 = 1 << 3,
    DDPF_PALETTEINDEXED8 = 1 << 4,
    DDPF_PALETTEINDEXEDTO8 = 1 << 5,
};

struct DDPixelFormat {
    uint32_t flags = 0;  // DDPF_*
    int bits = 0;
    uint32_t red_mask = 0;
    uint32_t green_mask = 0;
    uint32_t blue_mask = 0;
    uint32_t alpha_mask = 0;

    bool operator==(const DDPixelFormat&) const = default;
};

// The formats that surfaces can have. The display is always 5-6-5.
constexpr DDPixelFormat DDFORMAT_PALETTE8{DDPF_RGB | DDPF_PALETTEINDEXED8, 8};
constexpr DDPixelFormat DDFORMAT_R5G6B5{DDPF_RGB, 16, 0xF800, 0x07E0, 0x001F};
constexpr DDPixelFormat DDFORMAT_A8R8G8B8{DDPF_RGB, 32, 0xFF0000, 0xFF00, 0xFF, 0xFF000000};

// What a surface is to be, or is; also describes a display mode.
struct DDSurfaceDesc {
    uint32_t caps = 0;  // DDSCAPS_*
    int width = 0;      // a primary surface takes its size from the display mode
    int height = 0;
    DDPixelFormat format = DDFORMAT_R5G6B5;
    int back_buffer_count = 0;  // with DDSCAPS_FLIP
    int zbuffer_depth = 0;      // with DDSCAPS_ZBUFFER: 32
    int pitch = 0;              // bytes from row to row, which may be more than a row needs; set by the layer
    uint8_t* pixels = nullptr;  // set by Lock: the first pixel of the locked rectangle
};

struct PaletteEntry {
    uint8_t red = 0;
    uint8_t green = 0;
    uint8_t blue = 0;
    uint8_t flags = 0;

    bool operator==(const PaletteEntry&) const = default;
};

enum D3DVertexType : uint32_t {
    D3DVT_VERTEX = 1,    // model space; w, colour and specular hold a normal; drawn in the ambient colour
    D3DVT_LVERTEX = 2,   // model space; w is unused
    D3DVT_TLVERTEX = 3,  // screen space; w is the reciprocal of the homogeneous w
};

enum D3DPrimitiveType : uint32_t { D3DPT_LINELIST = 2, D3DPT_TRIANGLELIST = 4, D3DPT_TRIANGLEFAN = 6 };

enum : uint32_t {
    D3DDP_DONOTCLIP = 4,  // cut at the edges of the surface instead of those of the viewport
    D3DDP_DONOTUPDATEEXTENTS = 8,
};

enum D3DBlend : uint32_t {
    D3DBLEND_ZERO = 1,
    D3DBLEND_ONE = 2,
    D3DBLEND_INVSRCCOLOR = 4,
    D3DBLEND_SRCALPHA = 5,
    D3DBLEND_INVSRCALPHA = 6,
};

enum D3DShadeMode : uint32_t { D3DSHADE_FLAT = 1, D3DSHADE_GOURAUD = 2 };  // flat: the first vertex's colours

// Names a texture, a material or a matrix; 0 is none. A handle is never given out twice.
using D3DHandle = uint32_t;
