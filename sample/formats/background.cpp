#include "sample/formats/background.h"

#include <cmath>

namespace sample {
namespace {

constexpr int PAGE_COUNT = 42;

int64_t fraction(double value) { return std::llround(value * 10'000'000); }

void write_tile(Writer& out, const Tile& tile) {
    out.u16(tile.x).u16(tile.y).fill(4).u16(tile.u).u16(tile.v).fill(8).u16(tile.palette).u16(tile.depth);
    out.u8(tile.parameter).u8(tile.mask).u8(tile.blend_flag).fill(3);
    out.u16(tile.page).u16(tile.blend_page.value_or(tile.page)).fill(2);
    out.u32(fraction(tile.z)).u32(fraction(1.0 * tile.u / PAGE_SIDE)).u32(fraction(1.0 * tile.v / PAGE_SIDE)).fill(4);
}

void write_layer(Writer& out, const TileLayer& layer, std::initializer_list<int> settings) {
    if (layer.tiles.empty()) return;
    out.fill(4).u16(layer.tiles.size());
    for (int word : settings) out.u16(word);
    out.fill(4);
    for (const Tile& tile : layer.tiles) write_tile(out, tile);
}

void write_page(Writer& out, const TilePage& page) {
    out.u16(page.tile_side == 32).u16(page.texel_bytes);
    for (uint16_t texel : page.texels) page.texel_bytes == 1 ? out.u8(texel) : out.u16(texel);
}

}  // namespace

Bytes encode_background(const Background& background) {
    const auto& [paletted, colour_keys, back, cover, lower, upper, pages] = background;
    Writer out;
    out.u16(0).u16(paletted ? 1 : 2).u8(!back.tiles.empty()).text("PALETTE");
    for (bool key : colour_keys) out.u8(key);
    out.fill(4).text("BACK");
    write_layer(out, back, {0});
    write_layer(out.u8(!cover.tiles.empty()), cover, {0, 0, 0, cover.first_page, cover.end_page, 0, 0, 0});
    write_layer(out.u8(!lower.tiles.empty()), lower, {0, 0, 0, 0, 0});
    write_layer(out.u8(!upper.tiles.empty()), upper, {0, upper.first_page, upper.end_page, 0, 0});
    out.text("TEXTURE");
    for (int number = 0; number < PAGE_COUNT; number++) {
        out.u16(pages.contains(number));
        if (pages.contains(number)) write_page(out, pages.at(number));
    }
    return out.text("END").bytes;
}

Bytes encode_palettes(const std::vector<std::vector<uint16_t>>& rows) {
    size_t row_length = rows.empty() ? 0 : rows.front().size();
    Writer out;
    out.u32(12 + 2 * rows.size() * row_length).fill(4).u16(row_length).u16(rows.size());
    for (const auto& row : rows)
        for (uint16_t colour : row) out.u16(colour);
    return out.bytes;
}

}  // namespace sample
