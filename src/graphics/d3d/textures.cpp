// Texture surfaces and their palettes, without the texture cache and with it.

#include <algorithm>

#include "engine/log.h"
#include "graphics/d3d/device.h"
#include "graphics/d3d/driver.h"
#include "graphics/texture_cache.h"

namespace {

// Pixels are written to a surface in system memory, and `Load` copies them to the device's
// surface. ALLOCONLOAD puts off allocating the latter's memory until then.
constexpr uint32_t SOURCE_CAPS = DDSCAPS_TEXTURE | DDSCAPS_SYSTEMMEMORY;
constexpr uint32_t DEVICE_CAPS = DDSCAPS_TEXTURE | DDSCAPS_ALLOCONLOAD;

// The size comes from the set, but the pixel format from the texture, since the two may differ.
bool create_surface(uint32_t caps, const TextureObject& texture, Ref<IDirectDrawSurface>& out, EngineContext& ctx) {
    const TextureFormat& size = texture.texture_set->format;
    DDSurfaceDesc desc{caps, size.width, size.height, d3d_pixel_format_to_ddpf(texture.format)};
    return d3d_report_error(d3d_state(ctx).ddraw->CreateSurface(desc, out));
}

bool is_lost(const IDirectDrawSurface* surface) { return surface && surface->IsLost() == DDERR_SURFACELOST; }

// Only the first byte of each source pixel is read, as the index. Rows start at multiples of the
// target's pitch, which can be larger than the width. Depths other than 8 and 4 bits write
// nothing.
void copy_indices(const TextureSet& set, const TextureFormat& format, uint8_t* out) {
    int width = set.format.width, step = set.format.bytes_per_pixel;
    for (ptrdiff_t y = 0; y < set.format.height; y++) {
        const uint8_t* source = set.pixels.data() + y * width * step;
        uint8_t* target = out + y * format.pitch;
        for (int x = 0; x < width; x++, source += step) {
            if (format.bits_per_pixel == 8) {
                target[x] = *source;
            } else if (format.bits_per_pixel == 4) {
                // Two pixels share a byte, the left one in the low half: indices 3 and 10 give
                // 0x03, then 0xA3. The even pixel overwrites the whole byte and so clears old
                // content before the odd one is merged in.
                target[x / 2] = static_cast<uint8_t>(x % 2 ? target[x / 2] | *source << 4 : *source & 0xF);
            }
        }
    }
}

// The set's current row as it is after all writes to the palette. Pixel 0 is kept for the colour key.
IndexTable cached_row_pixels(const TextureSet& set, const Palette& palette, const TextureFormat& format) {
    // A set without a row length of its own uses the number of entries per palette.
    int row_length = set.format.palette_row_length != 0 ? set.format.palette_row_length : set.entries_per_palette;
    IndexTable table;
    for (size_t index = 0; index < table.size(); index++) {
        // With rows of 16, index 5 of row 2 is entry 37. The table can be longer than a row or
        // reach past the palette, hence the check below.
        size_t entry = static_cast<size_t>(set.palette_index) * row_length + index;
        uint32_t colour = COLOUR_OUTSIDE_PALETTE;
        if (entry < palette.colours.size()) {
            const PaletteEntry& written = palette.entries[entry];
            // `d3d_write_palette` changes `entries` but not `colours`, so red, green and blue come
            // from the former, and only alpha from the latter.
            colour = colour_argb(colour_alpha(palette.colours[entry]), written.red, written.green, written.blue);
        }
        table[index] = std::max(d3d_pixel_from_argb(d3d_texset_drawn_colour(colour, set), format), 1u);
    }
    // Other entries were raised to at least 1 above, so in a keyed row only index 0 can match
    // pixel 0.
    if (d3d_texset_row_keyed(set.palette_index, set)) table[0] = 0;
    return table;
}

// Fills the source surface in one of three ways: indices as they are for a paletted format,
// colours looked up in the current row if there is only a palette, or else converted pixels. The
// source surface must exist already.
bool d3d_texture_upload(TextureObject& texture) {
    DDSurfaceDesc locked;
    if (!d3d_report_error(texture.source_surface->Lock(nullptr, locked))) return false;
    TextureSet& set = *texture.texture_set;
    TextureFormat format = texture.format;
    // The driver chooses the pitch, so it goes into a copy and the texture's own format stays
    // unchanged.
    format.pitch = locked.pitch;
    if (format.paletted) {
        copy_indices(set, format, locked.pixels);
    } else if (texture.palette) {
        d3d_texset_look_up_pixels(set, cached_row_pixels(set, *texture.palette, format), format, locked.pixels);
    } else {
        d3d_texset_convert_pixels(set, format, locked.pixels);
    }
    texture.source_surface->Unlock();
    return true;
}

// A palette that is there already stays, with all that was written to it.
bool ensure_palette(TextureObject& texture) {
    return texture.palette || d3d_texture_palette_create(texture.format.bits_per_pixel, texture);
}

// The device surface must exist, and the source surface must have been filled. If loading fails
// the handle is left as it was.
bool load_device_surface(bool keyed, TextureObject& texture, const EngineContext& ctx) {
    if (keyed) texture.surface->SetColorKey(ctx.back_color_key);
    if (!d3d_report_error(texture.surface->Load(*texture.source_surface))) return false;
    if (ctx.use_draw_primitive) texture.handle = texture.surface->GetHandle();
    return true;
}

bool load_uncached(TextureObject& texture, EngineContext& ctx) {
    if (!ctx.use_draw_primitive) return false;  // only the second device generation has texture handles
    bool paletted = texture.format.paletted;
    // The steps build on each other and stop at the first failure: the source is filled, the
    // palette made and attached to the device surface, and only then is the surface loaded.
    bool loaded = create_surface(SOURCE_CAPS, texture, texture.source_surface, ctx) && d3d_texture_upload(texture) &&
                  (!paletted || ensure_palette(texture)) &&
                  create_surface(DEVICE_CAPS, texture, texture.surface, ctx) &&
                  (!paletted || d3d_report_error(texture.surface->SetPalette(texture.palette->ddraw_palette))) &&
                  load_device_surface(texture.texture_set->color_key, texture, ctx);
    // Dropped on failure too. The pixels remain in the set, so a reload can make the source again.
    texture.source_surface = nullptr;
    return loaded;
}

bool create_cached_surface(TextureObject& texture, EngineContext& ctx) {
    const TextureFormat& size = texture.texture_set->format;
    auto create = [&](uint32_t caps) { return create_surface(caps, texture, texture.surface, ctx); };
    // Tries video memory, then again after the cache has made room, then wherever the driver finds
    // space. The room asked for is 2 bytes per pixel whatever the format, so 131072 bytes for
    // 256x256.
    return create(DEVICE_CAPS | DDSCAPS_VIDEOMEMORY) ||
           (texc_free_space(static_cast<size_t>(size.width) * size.height * 2) &&
            create(DEVICE_CAPS | DDSCAPS_VIDEOMEMORY)) ||
           create(DEVICE_CAPS);
}

// Gives the texture the surface of its set's current row.
bool load_cached(TextureObject& texture, EngineContext& ctx) {
    TextureSet& set = *texture.texture_set;
    bool has_palettes = set.format.paletted && set.palette_count >= 1;
    if (!texture.surface) {
        // A texture without a surface decides which row the set starts with; a negative index
        // means row 0. After that, the set's own index is what counts.
        if (has_palettes) set.palette_index = std::max(texture.palette_index, 0);
    } else if (IDirectDrawSurface* cached = texc_lookup(set, set.palette_index); is_lost(cached)) {
        // A lost surface is useless in the cache. Its row is released, and the code below loads it
        // again.
        texc_release_row(set, set.palette_index);
    } else if (cached) {
        // A cached row needs no upload: switching to it only exchanges the surface and its handle.
        texture.surface = cached;
        texture.handle = cached->GetHandle();
        return true;
    }

    // A source surface left from another row is reused, but its pixels are written anew because
    // they depend on the row. The palette has to be there before that, as the upload looks colours
    // up in it.
    bool loaded = (texture.source_surface || create_surface(SOURCE_CAPS, texture, texture.source_surface, ctx)) &&
                  (!has_palettes || ensure_palette(texture)) && d3d_texture_upload(texture) &&
                  create_cached_surface(texture, ctx) &&
                  load_device_surface(d3d_texset_row_keyed(set.palette_index, set), texture, ctx);
    if (set.palette_count <= 1) texture.source_surface = nullptr;  // else other rows will pass through it
    if (!loaded) return false;

    // Asked of the surface itself, because the last attempt to create it leaves the choice of
    // memory to the driver.
    bool in_video_memory = texture.surface->GetCaps() & DDSCAPS_VIDEOMEMORY;
    d3d_log_line(in_video_memory ? "TEXTURE LOADED INTO VIDEO MEMORY\n" : "TEXTURE LOADED INTO SYSTEM MEMORY\n");
    // Stored under the same row that the lookup above uses, and only after a successful load.
    texc_insert(set, set.palette_index, *texture.surface);
    return true;
}

// With the cache a failure only leaves the texture without a usable surface.
bool load_surfaces(TextureObject& texture, EngineContext& ctx) {
    if (!ctx.texture_cache_enabled) return load_uncached(texture, ctx);
    load_cached(texture, ctx);
    return true;
}

}  // namespace

std::shared_ptr<TextureObject> d3d_texture_load(std::shared_ptr<TextureObject> texture, std::shared_ptr<TextureSet> set,
                                                const TextureFormat& format) {
    if (!set || !d3d_texset_has_pixels(*set)) return nullptr;
    if (!texture) texture = d3d_texture_alloc();
    // A different set makes the surfaces and the palette useless. With the same set the palette
    // stays, so colours written to it survive. This has to be compared before `set` is moved from.
    if (texture->texture_set != set) {
        d3d_texture_unload(*texture);
        d3d_texture_palette_free(*texture);
    }
    texture->texture_set = std::move(set);
    texture->format = format;
    return load_surfaces(*texture, *eng_context_get()) ? texture : nullptr;
}

// The palette and the set are kept, so that `load_surfaces` can build the surfaces again.
void d3d_texture_unload(TextureObject& texture) {
    texture.surface = nullptr;
    texture.source_surface = nullptr;
    texture.handle = 0;
}

// All cached rows of the set are released, not just the current one. As the surface is now null,
// `load_cached` skips its lookup and loads afresh. The texture must have a set.
bool d3d_texture_reload(TextureObject& texture) {
    d3d_texture_unload(texture);
    texc_release_texture_set(*texture.texture_set);
    return load_surfaces(texture, *eng_context_get());
}

// False only if a lost surface could not be reloaded, which with the cache on is never reported.
// The state then loses its texture, so a second call returns true with nothing left to restore.
bool d3d_restore_state_texture(RenderState& state, EngineContext&) {
    if (!state.texture || !is_lost(state.texture->surface) || d3d_texture_reload(*state.texture)) return true;
    state.texture = nullptr;
    return false;
}

bool d3d_palette_create_ddraw(Palette& palette, EngineContext& ctx) {
    // ALLOW256 lets all 256 entries be defined, where DirectDraw would otherwise keep the first
    // and last for itself.
    uint32_t caps = DDPCAPS_8BIT | DDPCAPS_ALLOW256;
    if (palette.index_bits == 1) caps = DDPCAPS_1BIT;
    if (palette.index_bits == 2) caps = DDPCAPS_2BIT;
    if (palette.index_bits == 4) caps = DDPCAPS_4BIT;
    return d3d_report_error(d3d_state(ctx).ddraw->CreatePalette(caps, palette.entries, palette.ddraw_palette));
}

bool d3d_set_palette(int first, int count, int destination, Palette* palette, TextureObject* texture) {
    if (!palette || !texture || !texture->surface) return false;
    count = palette_entries_within(count, first, palette->entry_count);
    // Limited a second time by what the index bits can address: 4 bits leave room for 16 entries,
    // however many the source has.
    count = palette_entries_within(count, destination, size_t{1} << palette->index_bits);
    if (count == 0) return false;

    EngineContext& ctx = *eng_context_get();
    IDirect3DDevice2* device = d3d_state(ctx).d3d_device2;
    // Primitives still waiting in the device's batch must be drawn with the old palette before it
    // changes.
    if (device) device->SetRenderState(D3DRENDERSTATE_FLUSHBATCH, 0);
    D3DHandle old_handle = texture->handle;
    if (is_lost(texture->surface) && !d3d_texture_reload(*texture)) return false;
    if (ctx.texture_cache_enabled) {
        // The cache keeps a surface for each row, so choosing colours means choosing a row: entry
        // 32 with 16 per palette is row 2.
        texture->texture_set->palette_index = first / palette->entries_per_palette;
        load_cached(*texture, ctx);
    }
    // The device still refers to the old surface. With the cache a row change brings another
    // handle, and without it a reload may have done so.
    if (device && (ctx.texture_cache_enabled || texture->handle != old_handle)) {
        device->SetRenderState(D3DRENDERSTATE_TEXTUREHANDLE, texture->handle);
    }
    if (ctx.texture_cache_enabled) return false;  // no hardware palette was involved
    return d3d_report_error(
        palette->ddraw_palette->SetEntries(destination, std::span(palette->entries).subspan(first, count)));
}

// Writes only to `entries`. A hardware palette shows the new colours after `d3d_set_palette`, a
// cached row once it is loaded again.
bool d3d_write_palette(int first, int count, std::span<const uint32_t> colours, int destination, Palette* palette,
                       TextureObject* texture) {
    if (!palette) return false;
    count = palette_entries_within(count, destination, palette->entry_count);
    palette_entries_from_colours(count, first, colours, destination, palette->entries);
    // Without the check for 0, an empty write at entry 5 would still release row 0.
    if (texture && count > 0) {
        // The last row is included: 4 entries from 30 on, with 16 per row, end at entry 33 and
        // release rows 1 and 2. Their surfaces have the old colours baked into their pixels.
        int last_row = (destination + count - 1) / palette->entries_per_palette;
        for (int row = destination / palette->entries_per_palette; row <= last_row; row++) {
            texc_release_row(*texture->texture_set, row);
        }
    }
    return true;
}
