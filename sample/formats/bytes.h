// Little-endian bytes, as every encoder of the sample game writes them.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace sample {

using Bytes = std::vector<uint8_t>;

// Throws for a value that would lose bits. The game reads some fields with a sign and others without, so both ranges
// fit.
void require_fits(int64_t value, int bits);

// Calls chain: out.u16(0).text("NAME", 20).u32(size).
struct Writer {
    Bytes bytes;

    Writer& u8(int64_t value);
    Writer& u16(int64_t value);
    Writer& u32(int64_t value);
    Writer& f32(float value);
    Writer& fill(size_t count, uint8_t value = 0);
    Writer& append(std::span<const uint8_t> more);
    Writer& text(std::string_view letters);                // as they are, without a terminator
    Writer& text(std::string_view letters, size_t width);  // cut or padded with zeros
    size_t size() const { return bytes.size(); }
};

// Overwrite what was written before: offsets known only later, or damage done on purpose.
void put_u16(Bytes& bytes, size_t at, int64_t value);
void put_u32(Bytes& bytes, size_t at, int64_t value);

// Appends the blocks, equal ones only once, and fills a table of 32-bit entries with `base` plus their offsets.
void append_listed(Writer& out, size_t table, const std::vector<Bytes>& blocks, uint32_t base = 0);

Bytes bytes_of(std::string_view text);

}  // namespace sample
