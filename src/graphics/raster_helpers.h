// For those who write pixels themselves: fills and copies by rows, and tables that darken or brighten a pixel.
#pragma once

#include <cstdint>
#include <vector>

struct TextureFormat;

// Lengths and skips are in bytes; only whole 32-bit words are written. Each answers the end of what it wrote.
uint8_t* mem_fill32(uint32_t value, int length, uint8_t* destination);
uint8_t* mem_fill_rows(uint32_t value, int row_length, int rows, int row_skip, uint8_t* destination);
// This one answers the end of the source.
const uint8_t* mem_copy_rows(int row_length, int rows, int source_skip, int destination_skip, const uint8_t* source,
                             uint8_t* destination);

// A 16-bit pixel twice, as a fill value.
constexpr uint32_t gfx_replicate_word(uint32_t value) { return value | value << 16; }

// For each of the 2^bits pixel values of the format, the pixel of the changed colour.
using TranslucencyTable = std::vector<uint32_t>;
TranslucencyTable gfx_trans_table_scaled(float factor, int bits,
                                         const TextureFormat& format);             // empty unless 0 <= factor < 1
TranslucencyTable gfx_trans_table_doubled(int bits, const TextureFormat& format);  // a channel that overflows is 255
TranslucencyTable gfx_trans_table_doubled_masked(int bits, const TextureFormat& format);  // ... is 0
