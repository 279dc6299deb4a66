// Textures as the rasteriser reads them. The blocks never change, so queued triangles can share them while the
// surface or palette they came from moves on.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "platform/video/types.h"

// Row after row without gaps; one of the two arrays is empty.
struct Texels {
    int width = 0;
    int height = 0;
    std::vector<uint32_t> colours;  // 0xAARRGGBB
    std::vector<uint8_t> indices;
};

// 0xIIRRGGBB. The index in the top byte tells the keyed entry from others of the same colour.
struct TexelPalette {
    TexelPalette();  // black
    void set(int index, PaletteEntry entry) {
        colours[index] = uint32_t(index) << 24 | entry.red << 16 | entry.green << 8 | entry.blue;
    }

    std::array<uint32_t, 256> colours;
};

struct RasterTexture {
    std::shared_ptr<const Texels> texels;         // null: no texture
    std::shared_ptr<const TexelPalette> palette;  // for indices
    bool has_alpha = false;
    bool keyed = false;
    uint32_t key = 0;  // as found in `colours` or in the palette

    bool operator==(const RasterTexture&) const = default;
};

std::shared_ptr<const Texels> texels_from_pixels(const DDSurfaceDesc& desc, const uint8_t* pixels);
uint32_t texel_from_565(uint16_t pixel);
