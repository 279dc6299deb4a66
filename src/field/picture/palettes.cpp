#include "field/picture/palettes.h"

#include <algorithm>

#include "engine/log.h"
#include "field/people/scene.h"
#include "field/picture/background.h"
#include "field/picture/layers.h"
#include "graphics/colour.h"

namespace {

constexpr size_t SPARE_COLOURS = BG_SPARE_PALETTES * BG_PALETTE_COLOURS;
constexpr uint16_t COLOUR_MARK = 0x8000;  // alone it is a black that isn't clear

uint32_t fbg_colour_split(uint16_t colour) {
    if (colour == COLOUR_MARK) return colour_rgb(1, 1, 1);
    auto channel = [&](int shift) { return (colour >> shift & 31) * 255 / 31; };
    return colour_rgb(channel(0), channel(5), channel(10));
}

// Two maps have their darkest blues drawn as black.
uint32_t starting_colour(uint16_t colour, int map) {
    uint32_t split = fbg_colour_split(colour);
    bool darkest_blue = colour != 0 && !(colour & COLOUR_MARK) && (split & 0xFFFFFF) <= 20;
    return darkest_blue && (map == 120 || map == 218) ? colour_rgb(0, 0, 1) : split;
}

// The pages' texels count on this exchange.
void move_key_to_front(std::span<uint16_t> row) {
    if (auto key = std::ranges::find(row, 0); key != row.end()) std::swap(row.front(), *key);
}

size_t spare_start(const FieldPaletteBlock& block) { return block.colours.size() - SPARE_COLOURS; }

// Up to `count` colours from one of a row on. They may run on into the next rows, but not from the file's rows into
// the spare ones.
std::span<uint16_t> row_colours(int palette, int first, size_t count) {
    FieldPaletteBlock& block = fld_file.palettes;
    if (block.colours.empty() || palette < 0 || first < 0) return {};
    bool spare = palette >= block.row_count;
    std::span all(block.colours);
    std::span rows = spare ? all.last(SPARE_COLOURS) : all.first(spare_start(block));
    size_t start = (spare ? (palette - block.row_count) * BG_PALETTE_COLOURS : palette * block.row_length) + first;
    return start < rows.size() ? rows.subspan(start, std::min(count, rows.size() - start)) : std::span<uint16_t>();
}

void write_to_pages(int palette, int first, std::span<const uint16_t> colours) {
    std::vector<uint32_t> converted(colours.size());
    std::ranges::transform(colours, converted.begin(), fbg_colour_split);
    fld_bg_palette_write(first, converted, palette);
}

}  // namespace

std::optional<FieldPaletteBlock> fbg_palettes_load(ByteView section) {
    ByteReader in(section);
    in.skip(8);  // its length, and a place that nothing uses
    FieldPaletteBlock block;
    block.row_length = in.u16();
    block.row_count = in.u16();
    if (block.row_count > BG_MAX_PALETTES) {
        eng_log("FIELD PALETTES: ONLY %d OF %d ARE USED\n", BG_MAX_PALETTES, block.row_count);
        block.row_count = BG_MAX_PALETTES;
    }
    size_t count = block.row_count * block.row_length;
    if (!in.ok() || !in.has(count, 2)) {
        eng_log("ERROR: THE FIELD PALETTES ARE CUT SHORT\n");
        return {};
    }

    block.colours.resize(count + SPARE_COLOURS);
    std::generate_n(block.colours.begin(), count, [&] { return in.u16(); });
    for (int row = 0; row < block.row_count; row++)
        move_key_to_front(std::span(block.colours).subspan(row * block.row_length, block.row_length));
    return block;
}

std::vector<uint32_t> fbg_palettes_build(const FieldPaletteBlock& block, int map) {
    std::vector<uint32_t> colours;
    size_t count = block.row_count * block.row_length;
    for (int row = 0; row < block.row_count; row++) {
        // A short palette reads on into the next ones.
        for (size_t at = row * block.row_length, end = at + BG_PALETTE_COLOURS; at < end; at++)
            colours.push_back(at < count ? starting_colour(block.colours[at], map) : 0);
    }
    colours.insert(colours.end(), BG_PALETTE_COLOURS, COLOUR_BLACK);
    colours.insert(colours.end(), BG_PALETTE_COLOURS, colour_with_alpha(COLOUR_WHITE, 128));
    return colours;
}

void fbg_spare_palettes_restore() {
    const FieldPaletteBlock& block = fld_file.palettes;
    for (int colour = 0; colour < int{SPARE_COLOURS}; colour++) {
        if (block.spare_written[colour])
            write_to_pages(block.row_count, colour, row_colours(block.row_count, colour, 1));
    }
}

void fbg_palette_rows_store(int palette, int first, std::span<uint16_t> out) {
    std::ranges::copy(row_colours(palette, first, out.size()), out.begin());
}

void fbg_palette_rows_load(int palette, int first, std::span<const uint16_t> colours) {
    std::span<uint16_t> row = row_colours(palette, first, colours.size());
    if (row.empty()) return;
    std::ranges::copy(colours.first(row.size()), row.begin());

    FieldPaletteBlock& block = fld_file.palettes;
    if (palette >= block.row_count) {
        size_t start = (palette - block.row_count) * BG_PALETTE_COLOURS + first;
        for (size_t i = 0; i < row.size(); i++) block.spare_written.set(start + i);
    }
    write_to_pages(palette, first, row);
}
