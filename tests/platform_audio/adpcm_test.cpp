#include "platform/audio/adpcm.h"

#include <gtest/gtest.h>

#include <cmath>

#include "sample/formats/audio.h"

namespace {

using Samples = std::vector<int16_t>;

AdpcmFormat format_of(const sample::Sound& sound) {
    Bytes format = sample::encode_adpcm_format(sound);
    return adpcm_format(sound.channels, ByteReader(format, 12).u16(), ByteView(format).subspan(18)).value();
}

TEST(Adpcm, DecodesABlockWorkedOutByHand) {
    // Left: predictor 0 (the last sample), step 16. Right: predictor 1 (a straight line), step 1000.
    Bytes block = sample::Writer().u8(0).u8(1).u16(16).u16(1000).u16(100).u16(30000).u16(50).u16(28000).bytes;
    block.insert(block.end(), {0x73, 0x8F});
    Samples samples;
    ASSERT_TRUE(adpcm_decode_block(format_of({.channels = 2}), block, samples));
    // Left: 100 + 7 x 16, then - 8 x 38. Right: 32000 + 3000 and 35534 - 898, both cut off.
    EXPECT_EQ(samples, (Samples{50, 28000, 100, 30000, 212, 32767, -92, 32767}));

    block[1] = 7;
    EXPECT_FALSE(adpcm_decode_block(format_of({.channels = 2}), block, samples));
    EXPECT_EQ(samples, Samples(8));
}

TEST(Adpcm, ATonePassesThroughWholeAndPartialBlocks) {
    for (int channels : {1, 2}) {
        sample::Sound tone{.channels = channels};
        for (int i = 0; i < 1100 * channels; i++)
            tone.samples.push_back(9000 * std::sin(i / channels * 0.1 + i % channels));
        AdpcmFormat format = format_of(tone);
        Bytes data = sample::encode_adpcm(tone);
        EXPECT_EQ(adpcm_frames(format, data.size()), 1100u);

        Samples decoded, block;
        for (size_t at = 0; at < data.size(); at += format.block_size) {
            adpcm_decode_block(format, ByteView(data).subspan(at, std::min(format.block_size, data.size() - at)),
                               block);
            decoded.insert(decoded.end(), block.begin(), block.end());
        }
        ASSERT_EQ(decoded.size(), tone.samples.size());
        for (size_t i = 0; i < decoded.size(); i++) ASSERT_NEAR(decoded[i], tone.samples[i], 100) << i;
    }
}

TEST(Adpcm, RefusesFormatsThatMakeNoSense) {
    Bytes extra = sample::Writer().u16(500).u16(1).u16(256).u16(0).bytes;
    EXPECT_TRUE(adpcm_format(1, 256, extra));
    EXPECT_FALSE(adpcm_format(0, 256, extra));
    EXPECT_FALSE(adpcm_format(3, 768, extra));
    EXPECT_FALSE(adpcm_format(1, 0, extra));
    EXPECT_FALSE(adpcm_format(1, 255, extra)) << "too small for its frames";
    EXPECT_FALSE(adpcm_format(1, 256, ByteView(extra).first(6)));
}

}  // namespace
