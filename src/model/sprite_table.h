// The 2-D sprites of an effect (.S files). Each sprite is a list of rectangles cut from up to four texture pages.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "graphics/load_options.h"

struct SfxBatch;

// SpritePart::flags
constexpr uint32_t SPRITE_MIRROR_U = 0x1;
constexpr uint32_t SPRITE_MIRROR_V = 0x2;

struct SpritePart {
    uint32_t flags = 0;
    int16_t x = 0, y = 0;
    int16_t u = 0, v = 0;
    int16_t page = 0;
    int16_t palette = 0;            // the palette row x 64
    int16_t width = 0, height = 0;  // in texels; only the low bytes count
};

using Sprite = std::vector<SpritePart>;

constexpr size_t SPRITE_PAGES_MAX = 4;

struct SpriteTable {
    std::vector<Sprite> sprites;                                 // at least one
    std::vector<int> pages;                                      // in the order in which the parts first use them
    std::array<SfxBatch*, SPRITE_PAGES_MAX> page_textures = {};  // for the table's user to fill in
};

// Loads `path` with the extension "S"; in build mode that file is first made from `path` itself. Null on failure.
// A cut file gives the sprites that it still has.
std::unique_ptr<SpriteTable> shp_spt_load(std::string_view path, const RsdLoadOptions& options);

// Writes the bytes that a text lists, as in "{ 0x23, 0x10 }", to its name with the extension "S".
bool shp_compile(std::string_view path);
