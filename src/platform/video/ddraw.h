// The display: its modes, and the maker of surfaces and palettes. There is one display, and it is the window.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "platform/video/surface.h"

class IDirect3D;

// One class serves both generations.
class IDirectDraw;
using IDirectDraw2 = IDirectDraw;

struct DDDeviceEntry {
    std::optional<DDGuid> guid;  // the primary display has none
    std::string name;
    std::string description;
};

std::vector<DDDeviceEntry> DirectDrawEnumerate();
DDResult DirectDrawCreate(const DDGuid* guid, Ref<IDirectDraw>& out);  // null: the primary display

enum : uint32_t { DDSCL_NORMAL = 1, DDSCL_FULLSCREEN = 2, DDSCL_EXCLUSIVE = 4 };

class IDirectDraw : public RefCounted {
public:
    // Each interface is counted by itself, and none of them keeps another alive.
    Ref<IDirectDraw2> QueryDirectDraw2();
    Ref<IDirect3D> QueryDirect3D();

    void GetCaps(DDCaps& hardware, DDCaps& emulation) const;
    void GetAvailableVidMem(uint32_t& total, uint32_t& free) const;

    // DDSCL_NORMAL, or the other two together. The window looks the same either way.
    DDResult SetCooperativeLevel(uint32_t flags);

    // The mode is the size of the next primary surface: 640x480x16 (at first) or 320x240x16.
    std::vector<DDSurfaceDesc> EnumDisplayModes() const;
    DDResult SetDisplayMode(int width, int height, int depth);
    void RestoreDisplayMode();

    // Sides are 1 to 4096. A surface that is not asked to be in system memory says it is in video memory. A flipping
    // primary surface gets one back buffer, however many are asked for.
    DDResult CreateSurface(const DDSurfaceDesc& desc, Ref<IDirectDrawSurface>& out);

    // `caps` (DDPCAPS_*) gives the size; entries beyond it are ignored and missing ones are black.
    DDResult CreatePalette(uint32_t caps, std::span<const PaletteEntry> entries, Ref<IDirectDrawPalette>& out);
    Ref<IDirectDrawClipper> CreateClipper();
};
