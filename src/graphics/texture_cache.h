// With `texture_cache_enabled` the Direct3D driver does without hardware palettes: each palette row of a texture set
// becomes a surface of its own, which is kept here.
#pragma once

#include <cstddef>

class IDirectDrawSurface;
struct TextureSet;

IDirectDrawSurface* texc_lookup(const TextureSet& set, int palette_index);  // null when there is none

// The cache takes a reference of its own. An entry that is already there stays.
void texc_insert(const TextureSet& set, int palette_index, IDirectDrawSurface& surface);

void texc_release_row(const TextureSet& set, int palette_index);
void texc_release_texture_set(const TextureSet& set);
void texc_release_all();

// Releases surfaces of rows that their sets don't show at present; false when that doesn't make enough room.
bool texc_free_space(size_t bytes);
