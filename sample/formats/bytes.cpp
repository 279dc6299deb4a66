#include "sample/formats/bytes.h"

#include <bit>
#include <map>

namespace sample {

Writer& Writer::u8(int64_t value) {
    bytes.push_back(static_cast<uint8_t>(value));
    return *this;
}

Writer& Writer::u16(int64_t value) { return u8(value).u8(value >> 8); }

Writer& Writer::u32(int64_t value) { return u16(value).u16(value >> 16); }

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
    letters = letters.substr(0, width);
    return text(letters).fill(width - letters.size());
}

void put_u16(Bytes& bytes, size_t at, int64_t value) {
    bytes.at(at) = static_cast<uint8_t>(value);
    bytes.at(at + 1) = static_cast<uint8_t>(value >> 8);
}

void put_u32(Bytes& bytes, size_t at, int64_t value) {
    put_u16(bytes, at, value);
    put_u16(bytes, at + 2, value >> 16);
}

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
