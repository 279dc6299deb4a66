#include "graphics/pixel_format.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <tuple>

#include "engine/context.h"
#include "engine/log.h"
#include "engine/registry.h"
#include "graphics/state.h"

namespace {

PixelChannel channel_from_mask(uint32_t mask) {
    if (mask == 0) return {};
    int bits = std::popcount(mask);
    return {bits, mask, std::countr_zero(mask), 8 - bits, UINT32_MAX >> (32 - bits)};
}

uint32_t channel_from_byte(uint32_t byte, uint32_t rounding, const PixelChannel& channel) {
    return static_cast<uint32_t>(((byte & 0xFF) * uint64_t{channel.max} + rounding) / 255) << channel.shift;
}

uint32_t channel_to_byte(uint32_t pixel, const PixelChannel& channel) {
    if (channel.max == 0) return 0;
    return static_cast<uint32_t>(uint64_t{(pixel & channel.mask) >> channel.shift} * 255 / channel.max) & 0xFF;
}

ChannelTable channel_table(int colour_shift, const TextureFormat& format) {
    ChannelTable table;
    for (int i = 0; i < std::ssize(table.entries); i++) {
        uint32_t value = std::clamp(i - ChannelTable::MARGIN, 0, 255);
        table.entries[i] = d3d_pixel_from_argb(0xFF000000 | value << colour_shift, format);
    }
    return table;
}

template <class Byte>
Byte* row_start(const PixelBlockPlace<Byte>& place, int row) {
    return place.base + ptrdiff_t{place.y + row} * place.pitch + place.x * 2;
}

}  // namespace

void d3d_pixel_format_from_masks(int bits_per_pixel, uint32_t red, uint32_t green, uint32_t blue, uint32_t alpha,
                                 TextureFormat& out) {
    out.bits_per_pixel = bits_per_pixel;
    out.bytes_per_pixel = bits_per_pixel / 8 + (bits_per_pixel & 1);
    out.red = channel_from_mask(red);
    out.green = channel_from_mask(green);
    out.blue = channel_from_mask(blue);
    out.alpha = channel_from_mask(alpha);
}

TextureFormat d3d_pixel_format_from_desc(const PixelFormatDesc& desc) {
    TextureFormat format{.paletted = desc.paletted, .palette_bits = desc.paletted ? desc.bits_per_pixel : 0};
    d3d_pixel_format_from_masks(desc.bits_per_pixel, desc.red_mask, desc.green_mask, desc.blue_mask, desc.alpha_mask,
                                format);
    return format;
}

uint32_t d3d_pixel_from_argb(uint32_t colour, const TextureFormat& format) {
    constexpr uint32_t NEAREST = 127, DOWN = 0;
    if (format.paletted) return 0;
    return channel_from_byte(colour >> 16, NEAREST, format.red) |
           channel_from_byte(colour >> 8, NEAREST, format.green) | channel_from_byte(colour, NEAREST, format.blue) |
           channel_from_byte(colour >> 24, DOWN, format.alpha);
}

uint32_t d3d_pixel_to_argb(uint32_t pixel, const TextureFormat& format) {
    return d3d_palette_pixel_to_argb(pixel, 0, format);
}

uint32_t d3d_palette_pixel_to_argb(uint32_t column, int row, const TextureFormat& format) {
    if (format.paletted) {
        int64_t entry = column + int64_t{row} * format.palette_row_length;
        return entry >= 0 && entry < std::ssize(format.palette) ? format.palette[entry] : COLOUR_OUTSIDE_PALETTE;
    }
    uint32_t alpha = format.alpha.bits > 0 ? channel_to_byte(column, format.alpha) : 0xFF;
    return alpha << 24 | channel_to_byte(column, format.red) << 16 | channel_to_byte(column, format.green) << 8 |
           channel_to_byte(column, format.blue);
}

ChannelTables d3d_channel_tables_build(const TextureFormat& format) {
    return {channel_table(16, format), channel_table(8, format), channel_table(0, format)};
}

uint32_t d3d_pixel_from_tables(uint32_t colour, const ChannelTables& tables) {
    return tables.red[colour >> 16 & 0xFF] | tables.green[colour >> 8 & 0xFF] | tables.blue[colour & 0xFF];
}

uint32_t d3d_pixel_from_rgb_table(uint32_t colour, const EngineContext& ctx) {
    return d3d_pixel_from_tables(colour, ctx.gfx->channel_tables);
}

int texture_format_compare(const TextureFormat& a, const TextureFormat& b) {
    auto order = std::tie(a.bits_per_pixel, a.alpha.bits) <=> std::tie(b.bits_per_pixel, b.alpha.bits);
    return (order > 0) - (order < 0);
}

void eng_texture_format_add(const TextureFormat& format, EngineContext& ctx) {
    auto lower = [](const TextureFormat& a, const TextureFormat& b) { return texture_format_compare(a, b) < 0; };
    list_insert_sorted(lower, format, ctx.gfx->texture_formats);
}

void texture_format_log(const TextureFormat& format) {
    eng_log("  PALETTE %d BITS %d RGBA %d:%d:%d:%d \n", format.paletted, format.bits_per_pixel, format.red.bits,
            format.green.bits, format.blue.bits, format.alpha.bits);
}

void pixel_block_copy16(int width, int rows, PixelBlockSource from, PixelBlockTarget to) {
    for (int row = 0; row < rows; row++) std::copy_n(row_start(from, row), width / 2 * 4, row_start(to, row));
}

void pixel_block_copy16_double(int width, int rows, PixelBlockSource from, PixelBlockTarget to) {
    for (int row = 0; row < rows; row++) {
        const uint8_t* source = row_start(from, row);
        uint8_t* upper = row_start(to, 2 * row);
        for (int column = 0; column < width; column++) {
            std::memcpy(upper + 4 * column, source + 2 * column, 2);
            std::memcpy(upper + 4 * column + 2, source + 2 * column, 2);
        }
        std::copy_n(upper, 4 * width, row_start(to, 2 * row + 1));
    }
}
