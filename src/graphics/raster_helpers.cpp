/*
 * Fills and copies pixel memory row by row, and builds lookup tables that map each pixel value to
 * a changed one. The tables share make_table, which decodes a pixel to ARGB, changes its channels
 * and encodes it again; the public functions supply only the channel rules.
 */
#include "graphics/raster_helpers.h"

#include <algorithm>
#include <cstring>

#include "graphics/colour.h"
#include "graphics/pixel_format.h"

namespace {

// Rounds down to a multiple of four, so 10 gives 8; a negative length gives 0.
int whole_words(int length) { return std::max(length, 0) / 4 * 4; }

TranslucencyTable make_table(int bits, const TextureFormat& format, auto change_channel, auto change_alpha) {
    TranslucencyTable table(size_t{1} << bits);
    for (uint32_t pixel = 0; pixel < table.size(); pixel++) {
        uint32_t colour = d3d_pixel_to_argb(pixel, format);
        uint32_t changed = colour_argb(change_alpha(colour_alpha(colour)), change_channel(colour_red(colour)),
                                       change_channel(colour_green(colour)), change_channel(colour_blue(colour)));
        table[pixel] = d3d_pixel_from_argb(changed, format);
    }
    return table;
}

// Doubling overflows from 128 on, since 2 * 127 is 254 and 2 * 128 is 256. Alpha stops at 255
// whatever `overflow` is, and stays unchanged in a format without alpha bits.
TranslucencyTable make_doubled_table(int overflow, int bits, const TextureFormat& format) {
    return make_table(
        bits, format, [=](int channel) { return channel >= 128 ? overflow : 2 * channel; },
        [&](int alpha) { return format.alpha.bits ? std::min(2 * alpha, 255) : alpha; });
}

}  // namespace

uint8_t* mem_fill32(uint32_t value, int length, uint8_t* destination) {
    uint8_t* end = destination + whole_words(length);
    for (; destination < end; destination += sizeof value) std::memcpy(destination, &value, sizeof value);
    return end;
}

// The pointer moves on by the full row length and skip after each row, the last included: 2 rows
// of 8 bytes with a skip of 4 give destination + 24.
uint8_t* mem_fill_rows(uint32_t value, int row_length, int rows, int row_skip, uint8_t* destination) {
    for (int row = 0; row < rows; row++) {
        mem_fill32(value, row_length, destination);
        destination += row_length + row_skip;
    }
    return destination;
}

const uint8_t* mem_copy_rows(int row_length, int rows, int source_skip, int destination_skip, const uint8_t* source,
                             uint8_t* destination) {
    for (int row = 0; row < rows; row++) {
        std::memcpy(destination, source, whole_words(row_length));
        source += row_length + source_skip;
        destination += row_length + destination_skip;
    }
    return source;
}

TranslucencyTable gfx_trans_table_scaled(float factor, int bits, const TextureFormat& format) {
    // Written as a negation so that a NaN factor also gives the empty table.
    if (!(factor >= 0 && factor < 1)) return {};
    // Fractions are cut off: a factor of 0.5 turns 255 into 127.
    auto scale = [=](int channel) { return int(double{factor} * channel); };
    return make_table(bits, format, scale, [&](int alpha) { return format.alpha.bits ? scale(alpha) : 255; });
}

TranslucencyTable gfx_trans_table_doubled(int bits, const TextureFormat& format) {
    return make_doubled_table(255, bits, format);
}

TranslucencyTable gfx_trans_table_doubled_masked(int bits, const TextureFormat& format) {
    return make_doubled_table(0, bits, format);
}
