/*
 * Reads texture data, chooses a driver format for it and has the driver make the texture.
 * d3d_texset_load enters each set it reads in the graphics state's registry, and d3d_texture_make
 * goes through texture_format_find to d3d_texture_make_shared, which looks there for a texture to
 * reuse. The registry holds weak pointers, so the callers keep sets and textures alive. Work on
 * the registry belongs to the graphics thread. The palette functions at the end build and change a
 * texture's own palette from the colours of its set.
 */
#include "graphics/texture.h"

#include <algorithm>
#include <cassert>
#include <string>

#include "engine/log.h"
#include "graphics/draw.h"
#include "graphics/load_options.h"
#include "graphics/state.h"
#include "graphics/texture_cache.h"

namespace {

using FormatTest = bool (*)(const TextureFormat&, const TextureSet&, const EngineContext&);

// The format's indices must be at least as wide as the source's: a source depth of 8 rules out a
// 4-bit format.
bool holds_indices(const TextureFormat& format, const TextureSet& set, const EngineContext&) {
    return format.paletted && set.format.paletted && format.bits_per_pixel >= set.source_depth;
}

bool colour_bits_fit(const TextureFormat& format, const TextureSet& set) {
    return format.green.bits >= set.min_color_bits && format.green.bits <= set.max_color_bits;
}

bool within_limits(const TextureFormat& format, const TextureSet& set, const EngineContext&) {
    return format.bits_per_pixel >= set.min_bits_per_pixel && format.bits_per_pixel <= set.max_bits_per_pixel &&
           format.alpha.bits >= set.min_alpha_bits && format.alpha.bits <= set.max_alpha_bits &&
           colour_bits_fit(format, set);
}

// skip_range_search switches off this pass only; the last pass of texture_format_find calls
// within_limits directly and ignores the flag.
bool in_range(const TextureFormat& format, const TextureSet& set, const EngineContext& ctx) {
    return !set.skip_range_search && within_limits(format, set, ctx);
}

// Alpha bits and the upper limit on bits per pixel are not compared here; the depth must equal the
// display's instead.
bool like_screen(const TextureFormat& format, const TextureSet& set, const EngineContext& ctx) {
    if (set.skip_range_search && !ctx.texture_cache_enabled) return false;
    const TextureFormat& screen = ctx.gfx->screen_format;
    return format.bits_per_pixel >= set.min_bits_per_pixel && format.bits_per_pixel == ctx.display_depth &&
           colour_bits_fit(format, set) && format.red.bits == screen.red.bits &&
           format.green.bits == screen.green.bits && format.blue.bits == screen.blue.bits;
}

// The first match in the driver's order wins. The result points into ctx.gfx->texture_formats, so
// it lasts only as long as that list stays unchanged.
const TextureFormat* first_format(FormatTest test, const TextureSet& set, const EngineContext& ctx) {
    // The cache stands in for hardware palettes; only the Direct3D driver has it.
    bool cached = ctx.texture_cache_enabled && ctx.driver_type == DriverType::Direct3D;
    for (const TextureFormat& format : ctx.gfx->texture_formats) {
        if (format.paletted && (cached || !set.format.paletted)) continue;
        if (test(format, set, ctx)) return &format;
    }
    return nullptr;
}

// Null when the engine context or its graphics state does not exist, which lets d3d_texset_load
// and ~TextureObject run without them.
GraphicsState* running_graphics() {
    EngineContext* ctx = eng_context_get();
    return ctx ? ctx->gfx : nullptr;
}

}  // namespace

// The cache is keyed by the set's address. Entries left behind would dangle, and a new set at the
// same address would find them.
TextureSet::~TextureSet() { texc_release_texture_set(*this); }

TextureObject::~TextureObject() {
    // This drops the cached surfaces of all the set's rows, even if the set itself lives on.
    if (texture_set) texc_release_texture_set(*texture_set);
    GraphicsState* gfx = running_graphics();
    if (gfx && gfx->driver_ops.texture_unload) gfx->driver_ops.texture_unload(*this);
}

std::shared_ptr<TextureSet> d3d_texset_alloc() { return std::make_shared<TextureSet>(); }
std::shared_ptr<TextureObject> d3d_texture_alloc() { return std::make_shared<TextureObject>(); }

std::shared_ptr<TextureSet> d3d_texset_load(const FileOpenOptions& options, std::string_view path) {
    GraphicsState* gfx = running_graphics();
    FileKey key = file_key_new(0, path);
    if (gfx) {
        assert(std::this_thread::get_id() == gfx->thread);
        // Expired entries go first, so that a matching key below leads to a set that still exists.
        std::erase_if(gfx->texture_registry, [](const SharedTexture& shared) { return shared.set.expired(); });
        for (const SharedTexture& shared : gfx->texture_registry) {
            if (file_key_equal(shared.key, key)) return shared.set.lock();
        }
    }
    auto set = d3d_texset_read(options, path);
    if (!set) eng_log("ERROR: COULD NOT LOAD TEXTURE DATA FILE %s\n", std::string(path).c_str());
    // A failed read is not entered, so the next call tries the file again. Without a graphics
    // state nothing is shared, and each call reads anew.
    if (set && gfx) gfx->texture_registry.push_back({key, set});
    return set;
}

const TextureFormat* texture_format_find(const RsdLoadOptions* options, const TextureSet& set,
                                         const EngineContext& ctx) {
    if (!ctx.gfx) return nullptr;
    uint32_t preferred = options ? options->flags : 0;
    // Preferred kinds are tried first, then all kinds in a fixed order. With only
    // PREFER_SCREEN_FORMAT set, like_screen runs first and again after holds_indices and in_range,
    // before within_limits.
    const struct {
        bool run;
        FormatTest test;
    } passes[] = {
        {(preferred & PREFER_PALETTED) != 0, holds_indices},
        {(preferred & PREFER_IN_RANGE) != 0, in_range},
        {(preferred & PREFER_SCREEN_FORMAT) != 0, like_screen},
        {true, holds_indices},
        {true, in_range},
        {true, like_screen},
        {true, within_limits},
    };
    for (auto [run, test] : passes) {
        if (const TextureFormat* format = run ? first_format(test, set, ctx) : nullptr) return format;
    }

    if (set.skip_range_search) return nullptr;
    const auto& formats = ctx.gfx->texture_formats;
    // The last resort ignores the set's limits and takes the last format in the list that is not
    // paletted.
    auto largest = std::find_if(formats.rbegin(), formats.rend(), [](const auto& format) { return !format.paletted; });
    return largest == formats.rend() ? nullptr : &*largest;
}

std::shared_ptr<TextureObject> d3d_texture_make(const RsdLoadOptions& options, const std::shared_ptr<TextureSet>& set,
                                                EngineContext& ctx) {
    if (!set) return nullptr;
    // Stored in the set because d3d_texture_palette_create reads the flags from there. The set may
    // be shared, so the latest call's flags replace earlier ones.
    set->palette_flags = options.texture_load_flags;
    const TextureFormat* format = texture_format_find(&options, *set, ctx);
    return format ? d3d_texture_make_shared(set, *format, ctx) : nullptr;
}

std::shared_ptr<TextureObject> d3d_texture_make_shared(const std::shared_ptr<TextureSet>& set,
                                                       const TextureFormat& format, EngineContext& ctx) {
    assert(std::this_thread::get_id() == ctx.gfx->thread);
    if (!set || !d3d_texset_has_pixels(*set)) return nullptr;
    TextureRegistry& registry = ctx.gfx->texture_registry;
    auto shared = std::ranges::find_if(registry, [&](const SharedTexture& entry) { return entry.set.lock() == set; });
    // A living texture is returned whatever `format` asks for. A set that is not in the registry
    // gets a new texture on each call.
    if (shared != registry.end() && !shared->texture.expired()) return shared->texture.lock();

    auto texture = gfx_driver_ops(ctx).texture_load(nullptr, set, format);
    // If the driver returned null, the entry stays expired and the next call tries again.
    if (shared != registry.end()) shared->texture = texture;
    return texture;
}

bool d3d_texture_keyed(const TextureObject& texture) {
    if (!texture.palette) return texture.texture_set->color_key;
    // A palette_index of -1, a row still to be chosen, counts as row 0.
    return d3d_texset_row_keyed(std::max(texture.palette_index, 0), *texture.texture_set);
}

Palette* d3d_texture_palette_create(int index_bits, TextureObject& texture) {
    TextureSet& set = *texture.texture_set;
    int entry_count = static_cast<int>(set.format.palette.size());
    texture.palette =
        palette_create(set.palette_flags, index_bits, set.entries_per_palette, entry_count, set.format.palette);
    if (texture.palette) texture.palette->key_flags = set.palette_key_flags;
    return texture.palette.get();
}

void d3d_texture_palette_free(TextureObject& texture) { texture.palette.reset(); }

bool d3d_texture_palette_write(int first, int count, std::span<const uint32_t> colours, int destination,
                               TextureObject* texture) {
    if (!texture || !(texture->palette || texture->texture_set->format.paletted)) return false;
    bool stored = gfx_store_palette_entries(first, count, colours, destination, texture->palette.get(), texture);
    // Reset even when nothing was stored, so that the row is chosen again.
    texture->palette_index = -1;
    return stored;
}
