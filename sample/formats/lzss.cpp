#include "sample/formats/lzss.h"

#include <algorithm>

namespace sample {
namespace {

constexpr size_t RING_SIZE = 4096;
constexpr size_t RING_START = 0xFEE;
constexpr size_t SHORTEST_COPY = 3;
constexpr size_t LONGEST_COPY = 18;
constexpr int CANDIDATES_TRIED = 32;
constexpr size_t HASH_SIZE = 1 << 14;
constexpr size_t NOWHERE = SIZE_MAX;

struct Match {
    size_t from = 0;
    size_t length = 0;
};

// Chains the places passed so far by their first three bytes, the latest first.
struct History {
    std::span<const uint8_t> data;
    std::vector<size_t> latest = std::vector<size_t>(HASH_SIZE, NOWHERE);
    std::vector<size_t> earlier = std::vector<size_t>(RING_SIZE, NOWHERE);

    size_t hash(size_t at) const { return (data[at] * 961 + data[at + 1] * 31 + data[at + 2]) % HASH_SIZE; }

    void pass(size_t at) {
        if (at + SHORTEST_COPY > data.size()) return;
        earlier[at % RING_SIZE] = latest[hash(at)];
        latest[hash(at)] = at;
    }

    Match longest_match(size_t at) const {
        Match best;
        size_t most = std::min(LONGEST_COPY, data.size() - at);
        size_t from = most < SHORTEST_COPY ? NOWHERE : latest[hash(at)];
        for (int tried = 0; tried < CANDIDATES_TRIED && from != NOWHERE && at - from < RING_SIZE; tried++) {
            size_t length = 0;
            while (length < most && data[from + length] == data[at + length]) length++;
            if (length > best.length) best = {from, length};
            if (length == most) break;
            from = earlier[from % RING_SIZE];
        }
        return best;
    }
};

}  // namespace

Bytes encode_lzss(std::span<const uint8_t> data) {
    Writer out;
    out.u32(0);
    History history{data};
    size_t flags_at = 0;
    for (size_t at = 0, item = 0; at < data.size(); item++) {
        if (item % 8 == 0) {
            flags_at = out.size();
            out.u8(0);
        }
        Match match = history.longest_match(at);
        if (match.length < SHORTEST_COPY) {
            match.length = 1;
            out.bytes[flags_at] |= 1 << item % 8;
            out.u8(data[at]);
        } else {
            size_t position = (RING_START + match.from) % RING_SIZE;
            out.u8(position & 0xFF).u8((position >> 8) << 4 | (match.length - SHORTEST_COPY));
        }
        for (size_t end = at + match.length; at < end; at++) history.pass(at);
    }
    put_u32(out.bytes, 0, out.size() - 4);
    return out.bytes;
}

}  // namespace sample
