#include "engine/unpack.h"

#include <gtest/gtest.h>

#include <random>

#include "sample/formats/gzip.h"
#include "sample/formats/lzss.h"

namespace {

Bytes lzss_file(const Bytes& packed) { return sample::Writer().u32(packed.size()).append(packed).bytes; }

TEST(Lzss, DecodesStreamsWrittenByHand) {
    const std::pair<Bytes, Bytes> cases[] = {
        {{}, {}},
        {{0x03, 'a', 'b'}, {'a', 'b'}},
        {{0x00, 0xEB, 0xF0}, {0, 0, 0}},
        {{0x01, 'x', 0xEE, 0xFF}, Bytes(19, 'x')},
        {{0x01, 'x', 0xED, 0xF1}, {'x', 0, 'x', 0, 'x'}},
        {{0x01, 'x', 0xEF, 0xF0}, {'x', 0, 0, 0}},  // the place about to be written: a whole ring back
        {{0x01, 'x', 0xEE}, {'x'}},
    };
    for (const auto& [packed, expected] : cases) EXPECT_EQ(lzss_decode(lzss_file(packed), 100), expected);
    EXPECT_EQ(lzss_decode(Bytes{7, 0, 0, 0, 0x03, 'a', 'b'}, 100), (Bytes{'a', 'b'})) << "a length that counts itself";
    EXPECT_EQ(lzss_decode(lzss_file({0x03, 'a', 'b'}), 100, LzssEnd::OneByteEarlier), Bytes{'a'});
    EXPECT_EQ(lzss_decode(lzss_file({0x01, 'x', 0xEE, 0xFF}), 100, LzssEnd::OneByteEarlier), Bytes(19, 'x'));
}

TEST(Lzss, RefusesWhatIsCutShortOrTooLong) {
    EXPECT_FALSE(lzss_decode(Bytes{1, 0}, 100));
    EXPECT_FALSE(lzss_decode(Bytes{3, 0, 0, 0, 0xFF, 'a'}, 100));
    EXPECT_FALSE(lzss_decode(lzss_file({0x03, 'a', 'b'}), 1));
    EXPECT_FALSE(lzss_decode(lzss_file({0x01, 'x', 0xEE, 0xFF}), 18));
}

TEST(Lzss, UnpacksWhatTheSamplePacksRoundTheRing) {
    std::mt19937 random;
    Bytes data(30'000);
    for (uint8_t& byte : data) byte = random() % 4;
    Bytes packed = sample::encode_lzss(data);
    EXPECT_LT(packed.size(), data.size() / 2);
    EXPECT_EQ(lzss_decode(packed, data.size()), data);
}

TEST(Gzip, ChecksAllButTheCheckSum) {
    const Bytes data = sample::bytes_of("a rose is a rose is a rose");
    const Bytes member = sample::encode_gzip(data);
    Bytes out(data.size());
    EXPECT_EQ(gz_unpack_member(member, out), data.size());
    EXPECT_EQ(out, data);
    EXPECT_FALSE(gz_unpack_member(member, std::span(out).first(data.size() - 1)));
    EXPECT_EQ(gz_unpack_member(sample::encode_gzip({}), {}), 0u);

    const std::pair<size_t, bool> changes[] = {{0, false},
                                               {1, false},
                                               {2, false},
                                               {3, false},
                                               {4, true},
                                               {member.size() - 8, true},
                                               {member.size() - 4, false}};
    for (auto [offset, accepted] : changes) {
        Bytes changed = member;
        changed[offset] ^= 8;
        EXPECT_EQ(gz_unpack_member(changed, out).has_value(), accepted) << offset;
    }
    for (size_t size = 0; size < member.size(); size++) {
        EXPECT_FALSE(gz_unpack_member(Bytes(member.begin(), member.begin() + size), out)) << size;
    }
}

TEST(Gzip, RecordClearsWholeWordsBehindItsData) {
    Bytes record = sample::Writer().u32(4).u32(7).append(sample::encode_gzip(Bytes(4, 1))).bytes;
    Bytes out(9, 9);
    EXPECT_TRUE(gz_unpack_record(record, out));
    EXPECT_EQ(out, (Bytes{1, 1, 1, 1, 0, 0, 0, 0, 9}));
    EXPECT_FALSE(gz_unpack_record(record, std::span(out).first(7)));
}

}  // namespace
