#include "field/picture/background.h"

#include <algorithm>

#include "engine/log.h"

namespace {

constexpr size_t TILE_BYTES = 52;
constexpr size_t PAGE_TEXELS = BG_PAGE_SIDE * BG_PAGE_SIDE;

// A layer's settings words, and which of them begins its range of pages.
struct LayerLayout {
    int words;
    int range_word = -1;
};
constexpr LayerLayout LAYER_LAYOUTS[BG_LAYER_COUNT] = {{1}, {8, 3}, {5}, {5, 1}};

float read_fraction(ByteReader& in) { return static_cast<float>(in.u32()) / 10'000'000.0f; }

BgTile read_tile(ByteReader& in, BgLayerId layer) {
    BgTile tile;
    tile.x = in.s16();
    tile.y = in.s16();
    in.skip(16);  // the source in whole texels, and the size, which the page decides
    tile.palette = in.u16();
    tile.depth = in.u16();
    tile.parameter = in.u8();
    tile.mask = in.u8();
    bool blended = in.u8() == 1 && layer != BG_LAYER_BACK;
    in.skip(3);  // the blend mode, which the page decides too
    tile.page = in.u16();
    tile.blend_page = in.u16();
    if (blended) tile.page = tile.blend_page;
    in.skip(2);
    tile.z = read_fraction(in);
    tile.u = read_fraction(in);
    tile.v = read_fraction(in);
    in.skip(4);
    return tile;
}

BgLayer read_layer(ByteReader& in, BgLayerId id) {
    in.skip(4);  // width and height
    size_t count = in.u16();
    const LayerLayout& layout = LAYER_LAYOUTS[id];
    ByteReader words(in.bytes(2 * layout.words));
    in.skip(4);

    BgLayer layer;
    if (layout.range_word >= 0) {
        words.skip(2 * layout.range_word);
        layer.pages = {words.u16(), words.u16()};
    }
    if (!in.has(count, TILE_BYTES)) in.fail();
    while (in.ok() && layer.tiles.size() < count) layer.tiles.push_back(read_tile(in, id));
    return layer;
}

void read_pages(ByteReader& in, std::span<BgTexturePage> pages) {
    int misfits = 0;
    for (int number = 0; number < BG_PAGE_COUNT; number++) {
        if (in.u16() == 0) continue;
        bool large_tiles = in.u16() != 0;
        int texel_bytes = in.u16();
        ByteView pixels = in.bytes(texel_bytes == 1 ? PAGE_TEXELS : 2 * PAGE_TEXELS);
        if (texel_bytes == (number < BG_FIRST_DIRECT_PAGE ? 1 : 2))
            pages[number] = {large_tiles, Bytes(pixels.begin(), pixels.end())};
        else
            misfits++;
    }
    if (misfits > 0 && in.ok()) eng_log("FIELD BACKGROUND: %d PAGES HAVE THE WRONG PIXEL SIZE\n", misfits);
}

// Three maps need some of their cover tiles at another depth than their files give.
void correct_cover_depths(int map, std::vector<BgTile>& tiles) {
    auto correct = [&](std::initializer_list<size_t> numbers, float z) {
        for (size_t number : numbers)
            if (number < tiles.size()) tiles[number].z = z;
    };
    if (map == 67) {
        for (BgTile& tile : tiles)
            if (tile.depth == 251) tile.z = 0.944f;
    }
    if (map == 204) correct({4, 6, 8, 33, 35, 37, 64, 66, 69}, 0.99529f);
    if (map == 117) correct({78}, 0.97f);
}

void drop_tiles(FieldBackground& background, const char* lacking, auto is_bad) {
    size_t dropped = 0;
    for (BgLayer& layer : background.layers) dropped += std::erase_if(layer.tiles, is_bad);
    if (dropped > 0) eng_log("FIELD BACKGROUND: %zu TILES NAME AN UNKNOWN %s\n", dropped, lacking);
}

// Tiles of one palette follow each other, so that a page seldom has to change its palette.
void fbg_draw_order_build(BgLayer& layer) { std::ranges::stable_sort(layer.tiles, {}, &BgTile::palette); }

BgPageRange fbg_layer_page_range(const BgLayer& layer) {
    BgPageRange range = {BG_PAGE_COUNT, 0};
    for (const BgTile& tile : layer.tiles) {
        if (tile.blend_page < BG_FIRST_BLENDED_PAGE) continue;
        range = {std::min<int>(range.first, tile.blend_page), std::max(range.end, tile.blend_page + 1)};
    }
    return range;
}

}  // namespace

std::optional<FieldBackground> fbg_section_load(ByteView section, int map, int palette_count) {
    ByteReader in(section);
    FieldBackground background;
    in.skip(2);
    background.colour_mode = in.u16();
    bool has_back = in.u8() != 0;
    in.skip(7);  // "PALETTE"
    for (uint8_t& key : background.colour_keys) key = in.u8();
    in.skip(4 + 4);  // "BACK" comes last
    for (BgLayerId id : {BG_LAYER_BACK, BG_LAYER_COVER, BG_LAYER_LOWER, BG_LAYER_UPPER}) {
        if (id == BG_LAYER_BACK ? has_back : in.u8() != 0) background.layers[id] = read_layer(in, id);
    }
    in.skip(7);  // "TEXTURE"
    read_pages(in, background.pages);
    if (!in.ok()) {
        eng_log("ERROR: THE FIELD BACKGROUND IS CUT SHORT\n");
        return {};
    }

    correct_cover_depths(map, background.layers[BG_LAYER_COVER].tiles);
    drop_tiles(background, "PAGE", [](const BgTile& tile) { return tile.page >= BG_PAGE_COUNT; });
    if (background.colour_mode == BG_COLOURS_PALETTED) {
        drop_tiles(background, "PALETTE",
                   [&](const BgTile& tile) { return tile.palette >= palette_count + BG_SPARE_PALETTES; });
        std::ranges::for_each(background.layers, fbg_draw_order_build);
    }
    background.layers[BG_LAYER_LOWER].pages = fbg_layer_page_range(background.layers[BG_LAYER_LOWER]);
    return background;
}
