// The map's picture as its file holds it: four layers of tiles, and the pages of texels that they are cut from.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "platform/bytes.h"

enum BgLayerId { BG_LAYER_BACK, BG_LAYER_COVER, BG_LAYER_LOWER, BG_LAYER_UPPER, BG_LAYER_COUNT };
enum BgColourMode : uint16_t { BG_COLOURS_PALETTED = 1, BG_COLOURS_DIRECT = 2 };

constexpr int BG_MAX_PALETTES = 20;
constexpr int BG_SPARE_PALETTES = 2;  // behind the file's own
constexpr int BG_PALETTE_COLOURS = 256;
constexpr int BG_PAGE_COUNT = 42;
constexpr int BG_PAGE_SIDE = 256;
constexpr int BG_FIRST_BLENDED_PAGE = 15;
constexpr int BG_FIRST_DIRECT_PAGE = 26;  // from here on a texel is a 16-bit colour, before it an index
constexpr int BG_FIRST_DIRECT_BLENDED_PAGE = 33;

struct BgTile {
    int16_t x = 0, y = 0;
    float z = 0;         // only the cover layer's tiles have a depth of their own
    float u = 0, v = 0;  // fractions of the page
    uint16_t palette = 0;
    uint16_t depth = 0;
    uint8_t parameter = 0;  // 0: always drawn; else while that group's state has a bit of `mask`
    uint8_t mask = 0;
    uint16_t page = 0;  // the one that it is drawn from
    uint16_t blend_page = 0;
};

struct BgPageRange {
    int first = 0, end = 0;
    bool has(int page) const { return page >= first && page < end; }
};

struct BgLayer {
    std::vector<BgTile> tiles;  // in the order of drawing
    BgPageRange pages;          // those that the scripts' palette writes reach
};

struct BgTexturePage {
    bool large_tiles = false;  // of 32 texels, else of 16
    Bytes pixels;              // empty: not in use
};

struct FieldBackground {
    uint16_t colour_mode = BG_COLOURS_DIRECT;
    std::array<uint8_t, BG_MAX_PALETTES> colour_keys{};  // 1: index 0 of that palette is clear
    std::array<BgLayer, BG_LAYER_COUNT> layers;
    std::array<BgTexturePage, BG_PAGE_COUNT> pages;
};

// Nothing when the section is cut short. Tiles and pages that can't be drawn are left out. Both are logged.
std::optional<FieldBackground> fbg_section_load(ByteView section, int map, int palette_count);
