// Surfaces (pictures in memory: display buffers, depth buffers, textures) and their palettes.
#pragma once

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "platform/video/caps.h"
#include "platform/video/ref.h"
#include "platform/video/types.h"

class Rasteriser;
struct RasterTexture;
struct Texels;
struct TexelPalette;
struct VideoPicture;

// A change shows in whatever is drawn after it, and never in what was drawn before.
class IDirectDrawPalette : public RefCounted {
public:
    DDResult SetEntries(int first, std::span<const PaletteEntry> entries);

private:
    friend class IDirectDraw;
    friend class IDirectDrawSurface;
    explicit IDirectDrawPalette(int size);

    int size_;
    std::shared_ptr<const TexelPalette> colours_;
};

// Ties a primary surface to the window; see Blt.
class IDirectDrawClipper : public RefCounted {};

// A surface is its own texture interface: asking for that is copying the Ref.
class IDirectDrawSurface;
using IDirect3DTexture2 = IDirectDrawSurface;

// A null rectangle is the whole surface; one that is empty or reaches outside is DDERR_INVALIDRECT.
class IDirectDrawSurface : public RefCounted {
public:
    static constexpr int MAX_SIDE = 4096;

    const DDSurfaceDesc& GetSurfaceDesc() const { return desc_; }
    uint32_t GetCaps() const { return desc_.caps; }

    // Finishes what is being drawn into the surface. `desc` keeps the size of the whole surface. New surfaces are
    // all 0, and the pixels of a back buffer never move. Depth buffers can't be locked.
    DDResult Lock(const DDRect* rect, DDSurfaceDesc& desc);
    void Unlock();

    // Copy between surfaces of one format; Blt stretches. A copy to the primary surface is shown. A primary surface
    // with a clipper is just the inside of the window: only the size of `to` counts, wherever the window stands.
    DDResult Blt(const DDRect* to, IDirectDrawSurface& source, const DDRect* from);
    DDResult BltFast(int x, int y, IDirectDrawSurface& source, const DDRect* from);

    // Copies the back buffer, which keeps its picture, to this primary surface and shows it.
    DDResult Flip();

    DDResult AddAttachedSurface(IDirectDrawSurface& zbuffer);
    DDResult GetAttachedSurface(uint32_t caps, Ref<IDirectDrawSurface>& out);  // DDSCAPS_BACKBUFFER or _ZBUFFER

    // Texels with this pixel value (or palette index) are left out while D3DRENDERSTATE_COLORKEYENABLE is on.
    void SetColorKey(uint32_t key) { colour_key_ = key; }
    DDResult SetPalette(IDirectDrawPalette* palette);
    void SetClipper(IDirectDrawClipper* clipper) { clipper_ = clipper; }

    DDResult IsLost() const;
    DDResult Restore();  // also the attached surfaces

    // As a texture. The handle serves every device; once the surface is gone it stands for no texture.
    D3DHandle GetHandle();
    // Takes the pixels of a texture of the same size and format, and its palette and colour key where it has them.
    DDResult Load(IDirect3DTexture2& source);

    // For the layer itself.
    static IDirectDrawSurface* from_handle(D3DHandle handle);
    Rasteriser& rasteriser();
    void finish_drawing();
    RasterTexture texture();
    VideoPicture picture();  // of a 5-6-5 surface

private:
    friend class IDirectDraw;
    explicit IDirectDrawSurface(const DDSurfaceDesc& desc);
    ~IDirectDrawSurface() override;

    void allocate(int width, int height);
    DDRect bounds() const { return {0, 0, desc_.width, desc_.height}; }
    bool contains(const DDRect& rect) const;
    uint8_t* pixel_address(int x, int y);
    void copy_from(const DDRect& to, IDirectDrawSurface& source, const DDRect& from);

    DDSurfaceDesc desc_;
    std::vector<uint8_t> memory_;
    std::optional<uint32_t> colour_key_;
    Ref<IDirectDrawPalette> palette_;
    Ref<IDirectDrawClipper> clipper_;
    Ref<IDirectDrawSurface> back_buffer_;
    Ref<IDirectDrawSurface> zbuffer_;
    std::unique_ptr<Rasteriser> rasteriser_;  // once something is drawn into the surface
    std::shared_ptr<const Texels> texels_;    // the pixels as queued triangles see them; dropped at each change
    D3DHandle handle_ = 0;
    uint32_t losses_seen_;
};
