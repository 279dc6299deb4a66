/*
 * Converts the pixels of a surface into Texels, whose rows follow each other without padding.
 * 8-bit pixels stay palette indices, 16-bit ones are widened to 32-bit colours, and the rest are
 * copied as they are, so only one of the two arrays is filled.
 */
#include "platform/video/texels.h"

#include <cstring>

namespace {

constexpr int WIDEN_STEP = 8;  // a surface's rows are whole multiples of this

// In steps of a fixed length, which the compiler turns into vector code.
void widen_565_row(const uint8_t* row, int width, uint32_t* out) {
    for (int x = 0; x < width; x += WIDEN_STEP) {
        uint16_t pixels[WIDEN_STEP];
        uint32_t colours[WIDEN_STEP];
        // Reads a whole step even at the end of a row: a width of 13 reads 16 pixels, the last
        // three from the row's padding.
        std::memcpy(pixels, row + 2 * x, sizeof pixels);
        for (int i = 0; i < WIDEN_STEP; i++) colours[i] = texel_from_565(pixels[i]);
        if (width - x >= WIDEN_STEP) {
            std::memcpy(out + x, colours, sizeof colours);
        } else {
            // The output has no padding, so a width of 13 writes only five colours here; more
            // would run into the next row or past the end.
            std::memcpy(out + x, colours, (width - x) * sizeof colours[0]);
        }
    }
}

}  // namespace

TexelPalette::TexelPalette() {
    for (int index = 0; index < 256; index++) set(index, {});
}

uint32_t texel_from_565(uint16_t pixel) {
    uint32_t red_blue = (pixel & 0xF800) << 8 | (pixel & 0x001F) << 3;
    uint32_t green = (pixel & 0x07E0) << 5;
    // Repeats the top bits of each channel in its empty low bits, so that full stays full: 0xFFFF
    // gives 0xFFFFFF, and 0x8410 gives 0x848284. The top byte stays 0.
    return red_blue | (red_blue >> 5 & 0x070007) | green | (green >> 6 & 0x0300);
}

std::shared_ptr<const Texels> texels_from_pixels(const DDSurfaceDesc& desc, const uint8_t* pixels) {
    auto texels = std::make_shared<Texels>();
    texels->width = desc.width;
    texels->height = desc.height;
    size_t count = size_t(desc.width) * desc.height;
    if (desc.format == DDFORMAT_PALETTE8) {
        texels->indices.resize(count);
    } else {
        texels->colours.resize(count);
    }
    for (int y = 0; y < desc.height; y++) {
        const uint8_t* row = pixels + y * desc.pitch;
        int first = y * desc.width;
        switch (desc.format.bits) {
        case 8: std::memcpy(&texels->indices[first], row, desc.width); break;
        case 16: widen_565_row(row, desc.width, &texels->colours[first]); break;
        default: std::memcpy(&texels->colours[first], row, desc.width * sizeof(uint32_t)); break;
        }
    }
    return texels;
}
