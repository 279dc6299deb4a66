// Converting the pixels of a texture set into a driver's format.

#include <algorithm>

#include "graphics/texture.h"

namespace {

// The smallest step away from black in each of the three colour channels.
constexpr uint32_t NEARLY_BLACK = 0x010101;

uint32_t target_pixel(uint32_t colour, bool keyed, const TextureSet& set, const TextureFormat& format) {
    colour = d3d_texset_drawn_colour(colour, set);
    // Three-byte targets take the low 24 bits as they are, without the format's channels.
    uint32_t pixel = format.bytes_per_pixel == 3 ? colour & 0xFFFFFF : d3d_pixel_from_argb(colour, format);
    // In 16 bits the nudge away from black is rounded off again.
    bool taken_for_key = pixel == 0 && keyed && !set.keep_black && colour_alpha(colour) != 0;
    return taken_for_key ? 1 : pixel;
}

// The source rows follow each other without gaps, while each target row starts at a multiple of
// the pitch. Pixels are put together and taken apart lowest byte first: 0x34, 0x12 is 0x1234.
void convert_each_pixel(const TextureSet& set, const TextureFormat& format, uint8_t* out, auto convert) {
    const uint8_t* source = set.pixels.data();
    for (int y = 0; y < set.format.height; y++) {
        uint8_t* target = out + ptrdiff_t{y} * format.pitch;
        for (int x = 0; x < set.format.width; x++) {
            uint32_t pixel = 0;
            for (int i = 0; i < set.format.bytes_per_pixel; i++) pixel |= uint32_t{*source++} << 8 * i;
            pixel = convert(pixel);
            for (int i = 0; i < format.bytes_per_pixel; i++) *target++ = static_cast<uint8_t>(pixel >> 8 * i);
        }
    }
}

// True for screen captures and most 16-bit pictures.
bool conversion_changes_nothing(const TextureSet& set, const TextureFormat& format) {
    const TextureFormat& own = set.format;
    // A plain copy needs the same two-byte layout without alpha on both sides, and no black that
    // target_pixel would have to move away from the key.
    return own.bytes_per_pixel == 2 && format.bytes_per_pixel == 2 && own.red == format.red &&
           own.green == format.green && own.blue == format.blue && own.alpha.bits == 0 && format.alpha.bits == 0 &&
           (set.keep_black || !set.color_key);
}

}  // namespace

size_t d3d_texset_pixel_bytes(const TextureSet& set) {
    return static_cast<size_t>(set.format.width) * set.format.height * set.format.bytes_per_pixel;
}

bool d3d_texset_has_pixels(const TextureSet& set) {
    size_t needed = d3d_texset_pixel_bytes(set);
    // Surplus pixels do no harm, but a set with a side of 0 counts as having none.
    return needed > 0 && set.pixels.size() >= needed;
}

bool d3d_texset_row_keyed(int row, const TextureSet& set) {
    // A row without a flag of its own follows the whole set.
    if (row < 0 || row >= std::ssize(set.palette_key_flags)) return set.color_key;
    return set.palette_key_flags[row] & 1;
}

uint32_t d3d_texset_drawn_colour(uint32_t colour, const TextureSet& set) {
    // A fully transparent colour leaves before the nudge, or transparent black would turn into a
    // visible key mismatch.
    if (colour_alpha(colour) == 0) return colour;
    if (colour_alpha(colour) == ALPHA_SEMI_TRANSPARENT && set.blend_alpha >= 0) {
        colour = colour_with_alpha(colour, set.blend_alpha);
    }
    // Opaque black 0xFF000000 becomes 0xFF010101; the alpha stays.
    return !set.keep_black && (colour & 0xFFFFFF) == 0 ? colour | NEARLY_BLACK : colour;
}

void d3d_texset_look_up_pixels(const TextureSet& set, const IndexTable& table, const TextureFormat& format,
                               uint8_t* out) {
    convert_each_pixel(set, format, out, [&](uint32_t index) { return table[index & 0xFF]; });
}

void d3d_texset_convert_pixels(TextureSet& set, const TextureFormat& format, uint8_t* out) {
    TextureFormat& own = set.format;
    // This default is stored in the set itself, which is why the set is not const here.
    if (own.palette_row_length == 0) own.palette_row_length = set.entries_per_palette;
    bool keyed = d3d_texset_row_keyed(set.palette_index, set);
    auto convert = [&](uint32_t pixel) {
        return target_pixel(d3d_palette_pixel_to_argb(pixel, set.palette_index, own), keyed, set, format);
    };

    if (own.paletted) {
        IndexTable table;
        // Each index is converted once, and the pixels then only look up the result.
        for (uint32_t index = 0; index < table.size(); index++) table[index] = convert(index);
        // In a keyed row index 0 is the transparent one, whatever colour the palette gives it.
        if (keyed) table[0] = 0;
        d3d_texset_look_up_pixels(set, table, format, out);
    } else if (conversion_changes_nothing(set, format)) {
        ptrdiff_t row_bytes = own.width * 2;
        for (ptrdiff_t y = 0; y < own.height; y++) {
            // Row by row, because the target's pitch may be larger than the row: 100 pixels are
            // 200 bytes.
            std::copy_n(set.pixels.data() + y * row_bytes, row_bytes, out + y * format.pitch);
        }
    } else {
        convert_each_pixel(set, format, out, convert);
    }
}
