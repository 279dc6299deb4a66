/*
 * Keeps the pixels of surfaces in memory, copies between them, and lends them to the rasteriser as
 * a target or a texture. Drawing may still be queued in a surface's rasteriser, so Lock, copies,
 * texture() and picture() flush it before they touch the pixels. texels_ caches the converted
 * pixels for texture(), and Unlock, copy_from and rasteriser() drop it because the pixels change
 * there. A copy that reaches the primary surface ends in the window. Losing surfaces only raises a
 * shared counter, which each surface compares with the count it last saw.
 */
#include "platform/video/surface.h"

#include <cstring>

#include "platform/video/control.h"
#include "platform/video/handles.h"
#include "platform/video/rasteriser.h"
#include "platform/window.h"

namespace {

using TextureHandles = HandleTable<IDirectDrawSurface>;

// A plain pointer that doesn't keep the surface alive, so the destructor must clear it. The
// primary surface created last wins.
IDirectDrawSurface* newest_primary = nullptr;
uint32_t losses = 0;

// What a paletted texture shows until it is given a palette.
std::shared_ptr<const TexelPalette> black_palette() {
    static const auto black = std::make_shared<const TexelPalette>();
    return black;
}

void show(const DDSurfaceDesc& desc, const uint8_t* pixels) {
    window_present({reinterpret_cast<const uint16_t*>(pixels), desc.width, desc.height, desc.pitch / 2});
}

}  // namespace

IDirectDrawPalette::IDirectDrawPalette(int size) : size_(size), colours_(black_palette()) {}

DDResult IDirectDrawPalette::SetEntries(int first, std::span<const PaletteEntry> entries) {
    // A negative start is refused first, as the sum is unsigned. With size 16, seven entries from
    // 10 end at 17 and are refused before anything changes.
    if (first < 0 || first + entries.size() > size_t(size_)) return DDERR_INVALIDPARAMS;
    // Changes a copy and then swaps it in, so a palette that texture() has already handed out
    // keeps its colours, and the shared black one is never written.
    auto changed = std::make_shared<TexelPalette>(*colours_);
    for (PaletteEntry entry : entries) changed->set(first++, entry);
    colours_ = std::move(changed);
    return DD_OK;
}

IDirectDrawSurface::IDirectDrawSurface(const DDSurfaceDesc& desc) : desc_(desc), losses_seen_(losses) {
    desc_.pixels = nullptr;
    allocate(desc.width, desc.height);
    if (desc.caps & DDSCAPS_PRIMARYSURFACE) newest_primary = this;
}

IDirectDrawSurface::~IDirectDrawSurface() {
    if (handle_) TextureHandles::instance().remove(handle_);
    if (newest_primary == this) newest_primary = nullptr;
}

void IDirectDrawSurface::allocate(int width, int height) {
    // Rounds up to whole steps: were the alignment 8, a width of 13 would give rows of 16 pixels,
    // or 32 bytes at 16 bits.
    int row_pixels = (width + RASTER_ROW_ALIGNMENT - 1) / RASTER_ROW_ALIGNMENT * RASTER_ROW_ALIGNMENT;
    desc_.width = width;
    desc_.height = height;
    desc_.pitch = row_pixels * desc_.format.bits / 8;
    memory_.assign(size_t(desc_.pitch) * height, 0);
    // The rasteriser holds the old size and the address of the old pixels; rasteriser() builds a
    // new one when next asked.
    rasteriser_.reset();
}

void IDirectDrawSurface::finish_drawing() {
    if (rasteriser_) rasteriser_->flush();
}

bool IDirectDrawSurface::contains(const DDRect& rect) const {
    return !rect.empty() && rect.left >= 0 && rect.top >= 0 && rect.right <= desc_.width && rect.bottom <= desc_.height;
}

uint8_t* IDirectDrawSurface::pixel_address(int x, int y) {
    return memory_.data() + y * desc_.pitch + x * desc_.format.bits / 8;
}

DDResult IDirectDrawSurface::Lock(const DDRect* rect, DDSurfaceDesc& desc) {
    DDRect area = rect ? *rect : bounds();
    if (desc_.caps & DDSCAPS_ZBUFFER) return DDERR_INVALIDPARAMS;
    if (!contains(area)) return DDERR_INVALIDRECT;
    if (IsLost()) return DDERR_SURFACELOST;
    finish_drawing();
    desc = desc_;
    // Points at the corner of the locked area, but the pitch is still that of whole rows, so
    // callers step down by desc.pitch.
    desc.pixels = pixel_address(area.left, area.top);
    return DD_OK;
}

// The caller writes between Lock and Unlock, so texels converted before or during that time are
// out of date now.
void IDirectDrawSurface::Unlock() { texels_.reset(); }

void IDirectDrawSurface::copy_from(const DDRect& to, IDirectDrawSurface& source, const DDRect& from) {
    source.finish_drawing();
    finish_drawing();
    texels_.reset();

    // Within one surface the rectangles may overlap.
    std::vector<uint8_t> before;
    // Without this copy, moving a picture down one row would read rows that the loop has just
    // overwritten.
    if (&source == this) before = memory_;
    const uint8_t* source_pixels = before.empty() ? source.memory_.data() : before.data();

    int pixel_size = desc_.format.bits / 8;
    for (int y = 0; y < to.height(); y++) {
        // Takes the nearest row above: two rows stretched to four are read as 0, 0, 1, 1. Blt has
        // refused empty rectangles, so the divisor isn't 0.
        int source_y = from.top + y * from.height() / to.height();
        const uint8_t* in = source_pixels + source_y * source.desc_.pitch + from.left * pixel_size;
        uint8_t* out = pixel_address(to.left, to.top + y);
        if (from.width() == to.width()) {
            std::memcpy(out, in, to.width() * pixel_size);
            continue;
        }
        for (int x = 0; x < to.width(); x++) {
            // The division must come before the pixel size. Shrinking three 16-bit pixels to two,
            // x = 1 reads pixel 1 at byte 2; multiplying by the size first would give byte 3,
            // inside a pixel.
            std::memcpy(out + x * pixel_size, in + x * from.width() / to.width() * pixel_size, pixel_size);
        }
    }
}

DDResult IDirectDrawSurface::Blt(const DDRect* to, IDirectDrawSurface& source, const DDRect* from) {
    DDRect to_area = to ? *to : bounds(), from_area = from ? *from : source.bounds();
    if (source.desc_.format != desc_.format) return DDERR_INVALIDPIXELFORMAT;
    if (to_area.empty() || !source.contains(from_area)) return DDERR_INVALIDRECT;
    if (IsLost() || source.IsLost()) return DDERR_SURFACELOST;

    bool is_primary = desc_.caps & DDSCAPS_PRIMARYSURFACE;
    // A copy within the surface itself is left out, because allocate clears the pixels that it
    // would read.
    if (is_primary && clipper_ && &source != this) {
        // Moves the area to the origin, so {100, 50, 740, 530} becomes {0, 0, 640, 480}, and the
        // surface takes that size if it has another.
        to_area = {0, 0, to_area.width(), to_area.height()};
        if (to_area.right > MAX_SIDE || to_area.bottom > MAX_SIDE) return DDERR_INVALIDRECT;
        if (to_area != bounds()) allocate(to_area.right, to_area.bottom);
    }
    if (!contains(to_area)) return DDERR_INVALIDRECT;
    copy_from(to_area, source, from_area);
    if (is_primary) show(desc_, memory_.data());
    return DD_OK;
}

DDResult IDirectDrawSurface::BltFast(int x, int y, IDirectDrawSurface& source, const DDRect* from) {
    DDRect from_area = from ? *from : source.bounds();
    DDRect to_area{x, y, x + from_area.width(), y + from_area.height()};
    return Blt(&to_area, source, &from_area);
}

DDResult IDirectDrawSurface::Flip() { return back_buffer_ ? Blt(nullptr, *back_buffer_, nullptr) : DDERR_NOTFOUND; }

DDResult IDirectDrawSurface::AddAttachedSurface(IDirectDrawSurface& zbuffer) {
    bool fits = (zbuffer.desc_.caps & DDSCAPS_ZBUFFER) && zbuffer.bounds() == bounds();
    if (!fits || (desc_.caps & DDSCAPS_ZBUFFER)) return DDERR_INVALIDPARAMS;
    // What is queued must still be drawn with the old depth buffer; the next rasteriser is then
    // built with the new one.
    finish_drawing();
    rasteriser_.reset();
    zbuffer_ = &zbuffer;
    return DD_OK;
}

DDResult IDirectDrawSurface::GetAttachedSurface(uint32_t caps, Ref<IDirectDrawSurface>& out) {
    out = (caps & DDSCAPS_BACKBUFFER) ? back_buffer_ : (caps & DDSCAPS_ZBUFFER) ? zbuffer_ : nullptr;
    return out ? DD_OK : DDERR_NOTFOUND;
}

DDResult IDirectDrawSurface::SetPalette(IDirectDrawPalette* palette) {
    if (desc_.format != DDFORMAT_PALETTE8) return DDERR_INVALIDPIXELFORMAT;
    // texels_ can stay, since it holds palette indices and texture() looks up the palette at each
    // call.
    palette_ = palette;
    return DD_OK;
}

DDResult IDirectDrawSurface::IsLost() const {
    return losses_seen_ == losses || (desc_.caps & DDSCAPS_SYSTEMMEMORY) ? DD_OK : DDERR_SURFACELOST;
}

DDResult IDirectDrawSurface::Restore() {
    losses_seen_ = losses;
    if (back_buffer_) back_buffer_->Restore();
    if (zbuffer_) zbuffer_->Restore();
    return DD_OK;
}

D3DHandle IDirectDrawSurface::GetHandle() {
    if (!handle_) handle_ = TextureHandles::instance().add(this);
    return handle_;
}

DDResult IDirectDrawSurface::Load(IDirect3DTexture2& source) {
    if (source.bounds() != bounds()) return DDERR_INVALIDPARAMS;
    // Any result but DD_OK is nonzero, so a failed copy leaves the palette and colour key as they
    // were.
    if (DDResult result = Blt(nullptr, source, nullptr)) return result;
    if (source.palette_) palette_ = source.palette_;
    if (source.colour_key_) colour_key_ = source.colour_key_;
    return DD_OK;
}

IDirectDrawSurface* IDirectDrawSurface::from_handle(D3DHandle handle) {
    return TextureHandles::instance().find(handle);
}

Rasteriser& IDirectDrawSurface::rasteriser() {
    texels_.reset();
    if (!rasteriser_) {
        // Checked again here because a copy through the clipper can resize the primary surface
        // after the depth buffer was attached. Sizes that differ mean drawing without depth.
        bool has_depth = zbuffer_ && zbuffer_->bounds() == bounds();
        rasteriser_ = std::make_unique<Rasteriser>(RasterTarget{
            .pixels = reinterpret_cast<uint16_t*>(memory_.data()),
            .depths = has_depth ? reinterpret_cast<float*>(zbuffer_->memory_.data()) : nullptr,
            .width = desc_.width,
            .height = desc_.height,
            .pitch = desc_.pitch / 2,
        });
    }
    return *rasteriser_;
}

RasterTexture IDirectDrawSurface::texture() {
    if (!texels_) {
        finish_drawing();
        texels_ = texels_from_pixels(desc_, memory_.data());
    }
    RasterTexture texture{.texels = texels_,
                          .has_alpha = desc_.format.alpha_mask != 0,
                          .keyed = colour_key_.has_value(),
                          .key = colour_key_.value_or(0)};
    if (desc_.format == DDFORMAT_PALETTE8) {
        texture.palette = palette_ ? palette_->colours_ : black_palette();
        // The key of a paletted surface is an index, so it is turned into the colour that index
        // shows now. The cast keeps it within the 256 entries.
        texture.key = texture.palette->colours[uint8_t(texture.key)];
    } else if (desc_.format == DDFORMAT_R5G6B5) {
        texture.key = texel_from_565(uint16_t(texture.key));
    }
    return texture;
}

VideoPicture IDirectDrawSurface::picture() {
    finish_drawing();
    VideoPicture picture{desc_.width, desc_.height, std::vector<uint16_t>(desc_.width * desc_.height)};
    for (int y = 0; y < desc_.height; y++) {
        // Row by row, because the picture has no padding at the end of its rows and the surface
        // may have.
        std::memcpy(&picture.pixels[y * desc_.width], pixel_address(0, y), desc_.width * sizeof(uint16_t));
    }
    return picture;
}

VideoPicture video_front_buffer() { return newest_primary ? newest_primary->picture() : VideoPicture{}; }

void video_lose_surfaces() { losses++; }
