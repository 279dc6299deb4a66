/*
 * Keeps one surface for each pair of texture set and palette row, so that a converted row can be
 * found again. The cache holds a reference to each surface but only the address of the set, so a
 * set's entries must be released before it goes; ~TextureSet does this. texc_free_space makes room
 * by dropping rows that are not their set's current one.
 */
#include "graphics/texture_cache.h"

#include <algorithm>
#include <functional>
#include <map>
#include <vector>

#include "graphics/texture.h"
#include "platform/video/surface.h"

namespace {

struct CacheKey {
    const TextureSet* set;
    int palette_index;

    bool operator<(const CacheKey& other) const {
        // std::less orders pointers to unrelated objects reliably, which a plain < does not
        // promise.
        return set == other.set ? palette_index < other.palette_index : std::less{}(set, other.set);
    }
};
using Cache = std::map<CacheKey, Ref<IDirectDrawSurface>>;

// Never destroyed: texture sets held in globals still leave it while the program exits.
Cache& cache() {
    static Cache& surfaces = *new Cache;
    return surfaces;
}

size_t surface_bytes(Cache::iterator entry) {
    const DDSurfaceDesc& desc = entry->second->GetSurfaceDesc();
    return static_cast<size_t>(desc.pitch) * desc.height;
}

}  // namespace

IDirectDrawSurface* texc_lookup(const TextureSet& set, int palette_index) {
    auto entry = cache().find({&set, palette_index});
    return entry == cache().end() ? nullptr : entry->second.get();
}

void texc_insert(const TextureSet& set, int palette_index, IDirectDrawSurface& surface) {
    // An entry already there keeps its surface; to replace it, release the row first.
    cache().try_emplace({&set, palette_index}, &surface);
}

void texc_release_row(const TextureSet& set, int palette_index) { cache().erase({&set, palette_index}); }

void texc_release_texture_set(const TextureSet& set) {
    std::erase_if(cache(), [&](const auto& entry) { return entry.first.set == &set; });
}

void texc_release_all() { cache().clear(); }

bool texc_free_space(size_t bytes) {
    std::vector<Cache::iterator> unused;
    for (auto entry = cache().begin(); entry != cache().end(); ++entry) {
        if (entry->first.palette_index != entry->first.set->palette_index) unused.push_back(entry);
    }

    // A single entry that is large enough is preferred, as it spares the others.
    auto large_enough = std::ranges::find_if(unused, [&](auto entry) { return surface_bytes(entry) >= bytes; });
    if (large_enough != unused.end()) {
        cache().erase(*large_enough);
        return true;
    }

    size_t released = 0;
    // Erasing from a map leaves iterators to other entries valid, so `unused` can be walked. For
    // 100 bytes and three entries of 40, all three go. When even that is too little, they are gone
    // all the same and the answer is false.
    for (auto entry : unused) {
        released += surface_bytes(entry);
        cache().erase(entry);
        if (released >= bytes) return true;
    }
    return false;
}
