#include "graphics/palette.h"

#include <algorithm>

#include "engine/context.h"
#include "graphics/d3d/driver.h"
#include "graphics/pixel_format.h"

namespace {

constexpr int MAX_INDEX_BITS = 8;

template <class Entry>
void convert_entries(int count, int first, std::span<const uint32_t> source, int destination, std::span<Entry> out,
                     auto convert) {
    count = palette_entries_within(palette_entries_within(count, first, source.size()), destination, out.size());
    for (int i = 0; i < count; i++) out[destination + i] = convert(source[first + i]);
}

struct RowRange {
    int first = 0, count = 0;
};

RowRange row_range(int row, const Palette& palette) {
    if (row < 0 || row >= palette.palette_count) return {};
    int first = row * palette.entries_per_palette;
    return {first, palette_entries_within(palette.entries_per_palette, first, palette.colours.size())};
}

void recolour_row(int row, Palette& palette, auto recolour) {
    if (palette.float_copy.empty()) return;
    auto [first, count] = row_range(row, palette);
    for (int i = first; i < first + count; i++) recolour(palette.float_copy[i], palette.colours[i]);
}

}  // namespace

std::unique_ptr<Palette> palette_create(uint32_t flags, int index_bits, int entries_per_palette, int entry_count,
                                        std::span<uint32_t> colours) {
    if (entries_per_palette < 1 || entry_count < 1) return nullptr;
    auto palette = std::make_unique<Palette>();
    palette->flags = flags;
    palette->entry_count = entry_count;
    palette->index_bits = std::clamp(index_bits, 1, MAX_INDEX_BITS);
    palette->entries_per_palette = entries_per_palette;
    palette->palette_count = (entry_count - 1) / entries_per_palette + 1;

    if (colours.empty()) {
        palette->own_colours.resize(entry_count);
        colours = palette->own_colours;
    }
    palette->colours = colours;
    if (flags & PALETTE_FLOAT_COPY) palette->float_copy.resize(entry_count);
    if (flags & PALETTE_SAVED_COPY) palette->saved_copy.assign(colours.begin(), colours.end());

    size_t room = std::max(1 << palette->index_bits, entry_count);
    palette->entries.resize(room);
    palette->screen_pixels.resize(room);
    palette->remapped_pixels.resize(room);
    palette_entries_from_colours(entry_count, 0, colours, 0, palette->entries);
    palette_pixels_from_colours(entry_count, 0, colours, 0, palette->screen_pixels);
    palette_floats_from_colours(entry_count, 0, colours, 0, palette->float_copy);

    EngineContext& ctx = *eng_context_get();
    if (ctx.driver_type == DriverType::Direct3D && !d3d_palette_create_ddraw(*palette, ctx)) return nullptr;
    return palette;
}

int palette_entries_within(int count, int first, size_t size) {
    if (first < 0 || count < 0) return 0;
    return static_cast<int>(std::clamp<int64_t>(static_cast<int64_t>(size) - first, 0, count));
}

void palette_entries_from_colours(int count, int first, std::span<const uint32_t> colours, int destination,
                                  std::span<PaletteEntry> out) {
    convert_entries(count, first, colours, destination, out, [](uint32_t colour) {
        return PaletteEntry{colour_red(colour), colour_green(colour), colour_blue(colour)};
    });
}

void palette_floats_from_colours(int count, int first, std::span<const uint32_t> colours, int destination,
                                 std::span<FloatColour> out) {
    convert_entries(count, first, colours, destination, out, gfx_colour_from_bytes);
}

void palette_pixels_from_colours(int count, int first, std::span<const uint32_t> colours, int destination,
                                 std::span<uint32_t> out) {
    const EngineContext& ctx = *eng_context_get();
    convert_entries(count, first, colours, destination, out,
                    [&](uint32_t colour) { return d3d_pixel_from_rgb_table(colour, ctx); });
}

void palette_remap(int count, int first, int destination, std::span<const uint32_t> indices,
                   std::span<const uint32_t> table, std::span<uint32_t> out) {
    convert_entries(count, first, indices, destination, out,
                    [&](uint32_t index) { return index < table.size() ? table[index] : 0; });
}

void d3d_palette_row_scale(float factor, int row, Palette& palette) {
    recolour_row(row, palette, [&](const FloatColour& base, uint32_t& out) { d3d_colour_scale(factor, base, out); });
}

void d3d_palette_row_blend(float own_weight, float colour_weight, const FloatColour& colour, int row,
                           Palette& palette) {
    recolour_row(row, palette, [&](const FloatColour& base, uint32_t& out) {
        d3d_colour_blend(own_weight, colour_weight, colour, base, out);
    });
}

void d3d_palette_row_modulate(const FloatColour& colour, int row, Palette& palette) {
    recolour_row(row, palette,
                 [&](const FloatColour& base, uint32_t& out) { d3d_colour_modulate_255(colour, base, out); });
}

void d3d_pal_row_convert(int row, Palette& palette) {
    auto [first, count] = row_range(row, palette);
    palette_entries_from_colours(count, first, palette.colours, first, palette.entries);
    palette_pixels_from_colours(count, first, palette.colours, first, palette.screen_pixels);
}

void d3d_palette_row_restore(int row, Palette& palette) {
    auto [first, count] = row_range(row, palette);
    convert_entries(count, first, palette.saved_copy, first, palette.colours, [](uint32_t colour) { return colour; });
}
