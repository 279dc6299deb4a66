/*
 * Encodes textures as a 236-byte header followed by pixels, with palettes between them for indexed
 * pictures. `header` makes the full header and fills in what both depths share; the encoders then
 * overwrite their own words by offset before they append any data. `encode_tex_rows` only prepares
 * palettes and hands over to `encode_tex`, while `encode_tex16` writes direct colours through
 * `pixel_565`.
 */
#include "sample/formats/tex.h"

#include <algorithm>
#include <bit>

namespace sample {
namespace {

// Offsets in the header.
enum : size_t {
    VERSION = 0,
    COLOUR_KEY = 8,
    MIN_COLOUR_BITS = 20,
    MAX_COLOUR_BITS = 24,
    MAX_ALPHA_BITS = 32,
    MIN_BITS_PER_PIXEL = 36,
    MAX_BITS_PER_PIXEL = 40,
    PALETTE_COUNT = 48,
    ENTRIES_PER_PALETTE = 52,
    SOURCE_DEPTH = 56,
    WIDTH = 60,
    HEIGHT = 64,
    PITCH = 68,
    PALETTED = 76,
    PALETTE_BITS = 80,
    PALETTE_ENTRY_COUNT = 88,
    PALETTE_ROW_LENGTH = 92,
    BITS_PER_PIXEL = 100,
    BYTES_PER_PIXEL = 104,
    BIT_COUNTS = 108,  // this and the next four: red, green, blue, alpha
    MASKS = 124,
    SHIFTS = 140,
    REDUCE_SHIFTS = 156,
    MAXIMA = 172,
    ROW_KEYS_PRESENT = 188,
    BLEND_ALPHA = 196,
    BLEND_MODE = 200,
    KEEP_BLACK = 204,
    PALETTE_X = 220,
    PALETTE_Y = 224,
    IMAGE_X = 228,
    IMAGE_Y = 232,
    HEADER_SIZE = 236,
};

constexpr int NO_BLENDING = 4;
constexpr uint16_t NEARLY_BLACK = 0x0020;

// `value` is 64 bits wide so that int, bool and uint32_t can all stand in the braced lists; a
// narrowing conversion there would not compile.
struct Word {
    size_t offset;
    int64_t value;
};

// Overwrites bytes in place, so `out` must already reach beyond the offsets. Later calls win over
// earlier ones.
void put_words(Writer& out, std::initializer_list<Word> words) {
    for (auto [offset, value] : words) put_u32(out.bytes, offset, value);
}

Writer header(int width, int height, int bits, bool colour_key) {
    Writer out;
    out.fill(HEADER_SIZE);
    put_words(out, {{VERSION, 1},
                    {COLOUR_KEY, colour_key},
                    {MIN_COLOUR_BITS, 4},
                    {MAX_COLOUR_BITS, 8},
                    {MAX_ALPHA_BITS, 8},
                    {MIN_BITS_PER_PIXEL, 8},
                    {MAX_BITS_PER_PIXEL, 32},
                    {SOURCE_DEPTH, bits},
                    {WIDTH, width},
                    {HEIGHT, height},
                    {PITCH, width * bits / 8},
                    {BITS_PER_PIXEL, bits},
                    {BYTES_PER_PIXEL, bits / 8},
                    {BLEND_ALPHA, 255},
                    {BLEND_MODE, NO_BLENDING}});
    return out;
}

}  // namespace

Bytes encode_tex(const IndexedPicture& picture, const TexOptions& options) {
    // The picture's own palette becomes row 0 and sets the length of all rows. With 16 colours and
    // two more rows, the header gets 3 palettes and 48 entries.
    std::vector<ColourRow> rows = options.more_rows;
    rows.insert(rows.begin(), picture.palette);
    int64_t row_count = std::ssize(rows), row_length = std::ssize(picture.palette);

    Writer out = header(picture.width, picture.height, 8, options.colour_key);
    put_words(out, {{PALETTE_COUNT, row_count},
                    {ENTRIES_PER_PALETTE, row_length},
                    {PALETTED, 1},
                    {PALETTE_BITS, 8},
                    {PALETTE_ENTRY_COUNT, row_count * row_length},
                    {PALETTE_ROW_LENGTH, row_length},
                    {ROW_KEYS_PRESENT, !options.row_keys.empty()},
                    {PALETTE_X, options.palette_origin.x},
                    {PALETTE_Y, options.palette_origin.y},
                    {IMAGE_X, options.image_origin.x},
                    {IMAGE_Y, options.image_origin.y}});
    for (ColourRow& row : rows) {
        // The header promises rows of equal length, and the indices are found by counting from the
        // end of the palettes, so a short or long row would shift them.
        row.resize(row_length, BLACK);
        for (Colour colour : row) out.u8(colour.b).u8(colour.g).u8(colour.r).u8(colour.a);
    }
    // The row keys come last, one byte each, and `ROW_KEYS_PRESENT` tells whether they are there.
    // Without them nothing is appended.
    return out.append(picture.indices).append(options.row_keys).bytes;
}

Bytes encode_tex_rows(IndexedPicture picture, int rows, const std::function<Colour(Colour, int)>& colour_in_row) {
    // Needs at least one row and a palette that isn't empty, because `front` and `subspan(1)` rely
    // on them. Row 0 goes through `colour_in_row` as well, so the original palette is kept only if
    // the function returns it unchanged.
    std::vector<ColourRow> all(rows, picture.palette);
    for (int row = 0; row < rows; row++)
        for (Colour& colour : std::span(all[row]).subspan(1)) colour = colour_in_row(colour, row);
    picture.palette = all.front();
    return encode_tex(picture, {.more_rows = {all.begin() + 1, all.end()}});
}

Bytes encode_tex16(const Picture& picture) {
    auto is_clear = [](Colour colour) { return colour.a < 128; };
    bool keyed = std::ranges::any_of(picture.pixels, is_clear);
    Writer out = header(picture.width, picture.height, 16, keyed);
    put_words(out, {{KEEP_BLACK, keyed}});

    size_t channel = 0;
    // The fields all follow from the mask: 0x07E0 has 6 bits, starts at bit 5, drops 2 of 8 bits
    // and reaches 63. `channel` steps in bytes through the groups of four words; the fourth,
    // alpha, is left as `header` made it.
    for (uint32_t mask : {0xF800u, 0x07E0u, 0x001Fu}) {
        int bits = std::popcount(mask);
        put_words(out, {{BIT_COUNTS + channel, bits},
                        {MASKS + channel, mask},
                        {SHIFTS + channel, std::countr_zero(mask)},
                        {REDUCE_SHIFTS + channel, 8 - bits},
                        {MAXIMA + channel, (1 << bits) - 1}});
        channel += 4;
    }
    for (Colour colour : picture.pixels) {
        uint16_t pixel = pixel_565(colour);
        // The test is on the converted pixel, because dark colours such as (4, 2, 4) also round to
        // 0 and would vanish as the key. They get the lowest bit of green instead. Without clear
        // pixels, 0 stays black.
        out.u16(is_clear(colour) ? 0 : keyed && pixel == 0 ? NEARLY_BLACK : pixel);
    }
    return out.bytes;
}

uint16_t pixel_565(Colour colour) {
    // Adding 127 rounds to the nearest step: 128 of 255 becomes 16 of 31, where plain division
    // would give 15.
    auto scaled = [](int value, int max) { return (value * max + 127) / 255; };
    return static_cast<uint16_t>(scaled(colour.r, 31) << 11 | scaled(colour.g, 63) << 5 | scaled(colour.b, 31));
}

}  // namespace sample
