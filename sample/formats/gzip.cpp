#include "sample/formats/gzip.h"

#define ZLIB_CONST
#include <zlib.h>

#include <stdexcept>

namespace sample {

Bytes encode_gzip(std::span<const uint8_t> data) {
    constexpr int WITH_GZIP_FRAME = 16;
    constexpr int MEMORY_LEVEL = 8;
    z_stream stream{};
    deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, MAX_WBITS + WITH_GZIP_FRAME, MEMORY_LEVEL,
                 Z_DEFAULT_STRATEGY);
    Bytes member(deflateBound(&stream, data.size()));
    stream.next_in = data.data();
    stream.avail_in = data.size();
    stream.next_out = member.data();
    stream.avail_out = member.size();
    int result = deflate(&stream, Z_FINISH);
    deflateEnd(&stream);
    if (result != Z_STREAM_END) throw std::runtime_error("can't pack a gzip member");
    member.resize(stream.total_out);
    return member;
}

}  // namespace sample
