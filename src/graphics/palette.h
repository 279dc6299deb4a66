// The colours of a paletted texture, in the forms that the drivers and the colour effects need.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "graphics/colour.h"
#include "platform/video/ref.h"
#include "platform/video/types.h"

class IDirectDrawPalette;

enum PaletteFlags : uint32_t {
    PALETTE_FLOAT_COPY = 0x1,  // the colour effects start from it
    PALETTE_SAVED_COPY = 0x2,
};

struct Palette {
    uint32_t flags = 0;
    int entry_count = 0;
    int index_bits = 0;
    int palette_count = 0;  // rows; the last one may be short
    int entries_per_palette = 0;

    std::span<uint32_t> colours;  // the texture set's, or else `own_colours`
    std::vector<uint32_t> own_colours;
    std::span<const uint8_t> key_flags;   // the texture set's: one for each row, or none
    std::vector<FloatColour> float_copy;  // 0-255
    std::vector<uint32_t> saved_copy;

    // These three have room for every index, even where the palette has fewer entries.
    std::vector<PaletteEntry> entries;
    std::vector<uint32_t> screen_pixels;
    std::vector<uint32_t> remapped_pixels;  // the software driver's

    Ref<IDirectDrawPalette> ddraw_palette;  // the Direct3D driver's
    std::shared_ptr<void> driver_data;      // any other driver's
};

// `colours` are `entry_count` colours that outlive the palette; without them it has black ones of its own.
std::unique_ptr<Palette> palette_create(uint32_t flags, int index_bits, int entries_per_palette, int entry_count,
                                        std::span<uint32_t> colours);

// Each converts `count` entries from `first` on into `out` from `destination` on, as far as both sides reach.
void palette_entries_from_colours(int count, int first, std::span<const uint32_t> colours, int destination,
                                  std::span<PaletteEntry> out);
void palette_floats_from_colours(int count, int first, std::span<const uint32_t> colours, int destination,
                                 std::span<FloatColour> out);
void palette_pixels_from_colours(int count, int first, std::span<const uint32_t> colours, int destination,
                                 std::span<uint32_t> out);
void palette_remap(int count, int first, int destination, std::span<const uint32_t> indices,
                   std::span<const uint32_t> table, std::span<uint32_t> out);

// How many of `count` entries from `first` on lie inside an array of `size`.
int palette_entries_within(int count, int first, size_t size);

// Colour effects: each works out a row's colours anew from the float copy; `colour` is 0-255.
// Nothing happens without that copy or that row.
void d3d_palette_row_scale(float factor, int row, Palette& palette);
void d3d_palette_row_blend(float own_weight, float colour_weight, const FloatColour& colour, int row, Palette& palette);
void d3d_palette_row_modulate(const FloatColour& colour, int row, Palette& palette);

// Works a row's screen pixels and entries out anew from its colours.
void d3d_pal_row_convert(int row, Palette& palette);

// Takes a row's colours back from the saved copy, if there is one.
void d3d_palette_row_restore(int row, Palette& palette);
