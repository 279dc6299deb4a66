/*
 * Writes a TIM image: a head with the depth, an optional block of palettes, then the block of
 * pixels.
 */
#include "sample/formats/tim.h"

namespace sample {
namespace {

void put_block(Writer& out, Point origin, size_t words_wide, const Bytes& data) {
    out.u32(12 + data.size()).u16(origin.x).u16(origin.y).u16(words_wide);
    // The height follows from the data: two palettes of 16 colours are 64 bytes, so 64 / 2 / 16 =
    // 2 rows. A width of 0 must not reach the division.
    out.u16(words_wide ? data.size() / 2 / words_wide : 0).append(data);
}

Bytes pack_pixels(const Tim& tim) {
    Bytes data;
    for (size_t i = 0; i < tim.pixels.size(); i++) {
        // The first of two pixels takes the low half: 1 and 2 give 0x21.
        if (tim.bits_per_pixel == 4 && i % 2 == 1) {
            data.back() |= tim.pixels[i] << 4;
            continue;
        }
        for (int shift = 0; shift < tim.bits_per_pixel; shift += 8) data.push_back(uint8_t(tim.pixels[i] >> shift));
    }
    return data;
}

}  // namespace

Bytes encode_tim(const Tim& tim) {
    Writer out;
    out.u32(0x10).u32(tim.bits_per_pixel / 8 | (tim.palettes.empty() ? 0 : 8));
    if (!tim.palettes.empty()) {
        Writer colours;
        for (uint16_t colour : tim.palettes) colours.u16(colour);
        put_block(out, tim.palette_origin, tim.bits_per_pixel == 4 ? 16 : 256, colours.bytes);
    }
    put_block(out, tim.image_origin, tim.width * tim.bits_per_pixel / 16, pack_pixels(tim));
    return out.bytes;
}

}  // namespace sample
