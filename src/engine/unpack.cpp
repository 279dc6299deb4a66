#include "engine/unpack.h"

#define ZLIB_CONST
#include <zlib.h>

namespace {

constexpr size_t LZSS_RING_SIZE = 4096;
constexpr size_t LZSS_RING_START = 0xFEE;
constexpr size_t LZSS_SHORTEST_COPY = 3;
constexpr size_t LZSS_BEST_RATIO = 9;  // 18 bytes from 2

constexpr uint8_t GZIP_SIGNATURE[] = {0x1F, 0x8B, Z_DEFLATED, 0};
constexpr size_t GZIP_HEADER_SIZE = 10;

// The output is its own ring: a place in the ring is a distance back, and what lies before the start is zero.
void lzss_copy(uint8_t* out, size_t at, size_t ring_position, size_t length) {
    size_t distance = (at + LZSS_RING_START - ring_position - 1) % LZSS_RING_SIZE + 1;
    for (size_t end = at + length; at < end; at++) out[at] = at >= distance ? out[at - distance] : 0;
}

}  // namespace

std::optional<Bytes> lzss_decode(ByteView file, size_t capacity, LzssEnd end) {
    ByteReader reader(file);
    size_t length = reader.u32();
    if (length == file.size()) length = reader.remaining();  // it may count its own four bytes
    size_t stop = end == LzssEnd::OneByteEarlier && length > 0 ? length - 1 : length;
    ByteView packed = reader.bytes(length);
    if (!reader.ok()) return std::nullopt;

    Bytes out(std::min(capacity, length * LZSS_BEST_RATIO));
    size_t written = 0;
    unsigned flags = 1;  // the highest set bit marks the end of those that are left
    for (size_t at = 0; at < stop;) {
        if (flags == 1) {
            flags = 0x100 | packed[at++];
            continue;
        }
        if (flags & 1) {
            if (written == out.size()) return std::nullopt;
            out[written++] = packed[at++];
        } else {
            if (at + 2 > length) break;  // a lone byte of padding
            size_t count = (packed[at + 1] & 0x0F) + LZSS_SHORTEST_COPY;
            if (count > out.size() - written) return std::nullopt;
            lzss_copy(out.data(), written, packed[at] | (packed[at + 1] & 0xF0) << 4, count);
            written += count;
            at += 2;
        }
        flags >>= 1;
    }
    out.resize(written);
    return out;
}

std::optional<size_t> gz_unpack_member(ByteView member, std::span<uint8_t> out) {
    if (member.size() < GZIP_HEADER_SIZE || !std::ranges::equal(member.first(4), GZIP_SIGNATURE)) return std::nullopt;

    uint8_t nowhere;  // zlib wants a place to write to even when there is no room
    z_stream stream{};
    stream.next_in = member.data() + GZIP_HEADER_SIZE;
    stream.avail_in = member.size() - GZIP_HEADER_SIZE;
    stream.next_out = out.empty() ? &nowhere : out.data();
    stream.avail_out = out.size();
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) return std::nullopt;
    int result = inflate(&stream, Z_FINISH);
    inflateEnd(&stream);

    ByteReader trailer(member, GZIP_HEADER_SIZE + stream.total_in);
    trailer.skip(4);
    uint32_t stated_size = trailer.u32();
    if (result != Z_STREAM_END || !trailer.ok() || stated_size != stream.total_out) return std::nullopt;
    return stated_size;
}

bool gz_unpack_record(ByteView record, std::span<uint8_t> out) {
    ByteReader reader(record);
    size_t size = reader.u32() / 4 * 4;
    size_t extra = reader.u32() / 4 * 4;
    if (size + extra > out.size() || !gz_unpack_member(reader.bytes(reader.remaining()), out)) return false;
    std::ranges::fill(out.subspan(size, extra), 0);
    return true;
}
