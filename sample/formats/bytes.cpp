/*
 * Writes integers low byte first, all through put(), which checks the range before it stores a
 * byte. Writer's methods make room at the end and then fill it; put_u16 and put_u32 take the same
 * path to overwrite bytes that exist already, and append_listed combines both.
 */
#include "sample/formats/bytes.h"

#include <bit>
#include <map>
#include <stdexcept>
#include <string>

namespace sample {
namespace {

void put(Bytes& bytes, size_t at, int64_t value, int size) {
    require_fits(value, 8 * size);
    // at() throws for a place past the end, so overwriting can't grow the vector.
    for (int byte = 0; byte < size; byte++) bytes.at(at + byte) = static_cast<uint8_t>(value >> 8 * byte);
}

Writer& append_value(Writer& out, int64_t value, int size) {
    out.fill(size);
    put(out.bytes, out.size() - size, value, size);
    return out;
}

}  // namespace

void require_fits(int64_t value, int bits) {
    // For 8 bits half is 128, so -128 to 255 pass; -1 and 255 are both stored as FF.
    const int64_t half = int64_t{1} << (bits - 1);
    if (value < -half || value >= 2 * half)
        throw std::out_of_range(std::to_string(value) + " doesn't fit into " + std::to_string(bits) + " bits");
}

Writer& Writer::u8(int64_t value) { return append_value(*this, value, 1); }
Writer& Writer::u16(int64_t value) { return append_value(*this, value, 2); }
Writer& Writer::u32(int64_t value) { return append_value(*this, value, 4); }

Writer& Writer::f32(float value) { return u32(std::bit_cast<uint32_t>(value)); }

Writer& Writer::fill(size_t count, uint8_t value) {
    bytes.resize(bytes.size() + count, value);
    return *this;
}

Writer& Writer::append(std::span<const uint8_t> more) {
    bytes.insert(bytes.end(), more.begin(), more.end());
    return *this;
}

Writer& Writer::text(std::string_view letters) {
    bytes.insert(bytes.end(), letters.begin(), letters.end());
    return *this;
}

Writer& Writer::text(std::string_view letters, size_t width) {
    // A text as long as the width, or longer, gets no zero behind it.
    letters = letters.substr(0, width);
    return text(letters).fill(width - letters.size());
}

void put_u16(Bytes& bytes, size_t at, int64_t value) { put(bytes, at, value, 2); }
void put_u32(Bytes& bytes, size_t at, int64_t value) { put(bytes, at, value, 4); }

// The table's four bytes per block must already stand in `out`. Offsets count from the start of
// `out`, and a repeated block gets the offset of its first copy.
void append_listed(Writer& out, size_t table, const std::vector<Bytes>& blocks, uint32_t base) {
    std::map<Bytes, size_t> offsets;
    for (size_t i = 0; i < blocks.size(); i++) {
        auto [stored, is_new] = offsets.try_emplace(blocks[i], out.size());
        if (is_new) out.append(blocks[i]);
        put_u32(out.bytes, table + 4 * i, base + stored->second);
    }
}

Bytes bytes_of(std::string_view text) { return {text.begin(), text.end()}; }

}  // namespace sample
