// Encoders of a field file's picture: its palettes (section 3) and its tiles and pages (section 8).
#pragma once

#include <array>
#include <map>
#include <optional>

#include "sample/formats/bytes.h"

namespace sample {

constexpr int PAGE_SIDE = 256;

struct Tile {
    int x = 0, y = 0;  // from the middle of the picture
    int page = 0;
    int u = 0, v = 0;  // in texels
    int palette = 0;
    int depth = 0;
    double z = 0;
    int parameter = 0, mask = 0;
    int blend_flag = 0;
    std::optional<int> blend_page;  // else `page`
};

struct TileLayer {
    std::vector<Tile> tiles;           // none: the layer is absent
    int first_page = 0, end_page = 0;  // only the cover and the upper layer tell them
};

struct TilePage {
    int tile_side = 16;  // or 32
    int texel_bytes = 1;
    std::vector<uint16_t> texels = std::vector<uint16_t>(PAGE_SIDE * PAGE_SIDE);
};

struct Background {
    bool paletted = false;
    std::array<bool, 20> colour_keys{};
    TileLayer back, cover, lower, upper;
    std::map<int, TilePage> pages;
};

Bytes encode_background(const Background& background);

// Rows of equal length, of 15-bit colours with red in the low bits.
Bytes encode_palettes(const std::vector<std::vector<uint16_t>>& rows);

}  // namespace sample
