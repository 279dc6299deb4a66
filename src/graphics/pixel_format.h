// How the pixels of a surface or a texture are laid out, and conversions to and from 0xAARRGGBB colours.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

struct EngineContext;

struct PixelChannel {
    int bits = 0;
    uint32_t mask = 0;
    int shift = 0;
    int reduce_shift = 0;  // from 8 bits down to `bits`
    uint32_t max = 0;

    bool operator==(const PixelChannel&) const = default;
};

struct TextureFormat {
    // Zero in the formats that a driver offers. `pixels` is set for display surfaces only, by locking them.
    int width = 0;
    int height = 0;
    int pitch = 0;  // in bytes
    uint8_t* pixels = nullptr;

    bool paletted = false;
    int palette_bits = 0;
    bool indexed_to_8 = false;
    int palette_row_length = 0;
    std::vector<uint32_t> palette;  // all rows, one after the other

    int bits_per_pixel = 0;
    int bytes_per_pixel = 0;
    PixelChannel red, green, blue, alpha;
};

struct PixelFormatDesc {
    bool paletted = false;
    int bits_per_pixel = 0;
    uint32_t red_mask = 0, green_mask = 0, blue_mask = 0, alpha_mask = 0;
};

constexpr PixelFormatDesc PIXELS_PALETTED_8 = {true, 8};
constexpr PixelFormatDesc PIXELS_RGB_565 = {false, 16, 0xF800, 0x07E0, 0x001F};
constexpr PixelFormatDesc PIXELS_RGBA_BYTES = {false, 32, 0xFF, 0xFF00, 0xFF0000, 0xFF000000};

// Sets the pixel size and the channels; the rest of `out` stays.
void d3d_pixel_format_from_masks(int bits_per_pixel, uint32_t red, uint32_t green, uint32_t blue, uint32_t alpha,
                                 TextureFormat& out);
TextureFormat d3d_pixel_format_from_desc(const PixelFormatDesc& desc);

constexpr uint32_t COLOUR_OUTSIDE_PALETTE = 0xFFFF0000;

// Colour channels are rounded, alpha is truncated. A paletted format gives 0.
uint32_t d3d_pixel_from_argb(uint32_t colour, const TextureFormat& format);
uint32_t d3d_pixel_to_argb(uint32_t pixel, const TextureFormat& format);
uint32_t d3d_palette_pixel_to_argb(uint32_t column, int row, const TextureFormat& format);

// The pixel of each value of one channel. Interpolated values may overshoot 0-255 by the margin at either end.
struct ChannelTable {
    static constexpr int MARGIN = 2;
    std::array<uint32_t, 256 + 2 * MARGIN> entries{};

    uint32_t operator[](int value) const { return entries[value + MARGIN]; }
};
struct ChannelTables {
    ChannelTable red, green, blue;
};

ChannelTables d3d_channel_tables_build(const TextureFormat& format);
uint32_t d3d_pixel_from_tables(uint32_t colour, const ChannelTables& tables);
uint32_t d3d_pixel_from_rgb_table(uint32_t colour, const EngineContext& ctx);  // a screen pixel

// Adds to the formats that the driver offers, which are kept in ascending order of pixel size, then alpha bits.
void eng_texture_format_add(const TextureFormat& format, EngineContext& ctx);
int texture_format_compare(const TextureFormat& a, const TextureFormat& b);
void texture_format_log(const TextureFormat& format);

// A place in a picture of 16-bit pixels; `pitch` counts bytes.
template <class Byte>
struct PixelBlockPlace {
    int x;
    int y;
    int pitch;
    Byte* base;
};
using PixelBlockSource = PixelBlockPlace<const uint8_t>;
using PixelBlockTarget = PixelBlockPlace<uint8_t>;

// Copies pixels in pairs, so `width` is even.
void pixel_block_copy16(int width, int rows, PixelBlockSource from, PixelBlockTarget to);
// Each pixel becomes 2 x 2.
void pixel_block_copy16_double(int width, int rows, PixelBlockSource from, PixelBlockTarget to);
