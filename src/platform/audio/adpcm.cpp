/*
 * Checks the wave's format fields once, then decodes block by block. A block's header gives each
 * channel its predictor, step and first two samples; every later sample is predicted from the two
 * before it and corrected by a 4-bit code times the step. All decoder state is local to one block,
 * so blocks can be decoded in any order.
 */
#include "platform/audio/adpcm.h"

namespace {

constexpr size_t HEADER_SIZE = 7;  // for each channel: predictor, step and the first two samples
constexpr size_t HEADER_FRAMES = 2;
// In 256ths, indexed by the raw code: small corrections shrink the step (230), while the largest,
// code 8 for -8, triples it (768).
constexpr int64_t STEP_FACTORS[16] = {230, 230, 230, 230, 307, 409, 512, 614, 768, 614, 512, 409, 307, 230, 230, 230};
constexpr int64_t SMALLEST_STEP = 16;
constexpr int64_t LARGEST_STEP = INT32_MAX;  // only damaged data get there

struct Decoder {
    AdpcmPredictor predictor = {};
    int64_t step = 0;
    int64_t last = 0;
    int64_t before_last = 0;
};

// The code is a signed nibble, and this sample uses the step as it was before the update. With
// weights 256 and 0, last 1000 and step 16, code 15 means -1 and gives 984; the step would fall to
// 14 and is held at 16.
int16_t decode_sample(Decoder& state, int code) {
    int64_t predicted = (state.last * state.predictor.last + state.before_last * state.predictor.before_last) >> 8;
    int error = code < 8 ? code : code - 16;
    state.before_last = state.last;
    state.last = std::clamp<int64_t>(predicted + error * state.step, INT16_MIN, INT16_MAX);
    state.step = std::clamp((state.step * STEP_FACTORS[code]) >> 8, SMALLEST_STEP, LARGEST_STEP);
    return static_cast<int16_t>(state.last);
}

// A mono block of 256 bytes holds 2 + 249 * 2 = 500 frames. A size too short for the header counts
// as none, which also keeps the subtraction from wrapping.
size_t frames_in_block(size_t channels, size_t size) {
    return size < HEADER_SIZE * channels ? 0 : HEADER_FRAMES + (size - HEADER_SIZE * channels) * 2 / channels;
}

}  // namespace

std::optional<AdpcmFormat> adpcm_format(size_t channels, size_t block_size, ByteView extra) {
    if (channels != 1 && channels != 2) return {};
    ByteReader in(extra);
    AdpcmFormat format{channels, block_size, in.u16()};
    size_t count = in.u16();
    if (count == 0 || !in.has(count, 4)) return {};
    // The upper bound keeps the decoder from reading past a block. The lower one also rules out a
    // block size of 0, by which adpcm_frames would divide.
    if (format.block_frames < HEADER_FRAMES || format.block_frames > frames_in_block(channels, block_size)) return {};
    while (count--) format.predictors.push_back({in.s16(), in.s16()});
    return format;
}

size_t adpcm_frames(const AdpcmFormat& format, size_t size) {
    size_t partial = std::min(format.block_frames, frames_in_block(format.channels, size % format.block_size));
    return size / format.block_size * format.block_frames + partial;
}

bool adpcm_decode_block(const AdpcmFormat& format, ByteView block, std::vector<int16_t>& samples) {
    samples.assign(adpcm_frames(format, block.size()) * format.channels, 0);
    if (samples.empty()) return true;

    ByteReader in(block);
    Decoder both[2];
    std::span decoders(both, format.channels);
    for (Decoder& decoder : decoders) {
        size_t index = in.u8();
        if (index >= format.predictors.size()) return false;
        decoder.predictor = format.predictors[index];
    }
    // The header is grouped by field, not by channel, so each field needs its own pass over the
    // decoders.
    for (Decoder& decoder : decoders) decoder.step = in.s16();
    for (Decoder& decoder : decoders) decoder.last = in.s16();
    for (Decoder& decoder : decoders) decoder.before_last = in.s16();

    auto out = samples.begin();
    // The header stores the newer sample first, but the older one is played first.
    for (Decoder& decoder : decoders) *out++ = static_cast<int16_t>(decoder.before_last);
    for (Decoder& decoder : decoders) *out++ = static_cast<int16_t>(decoder.last);
    while (out != samples.end()) {
        uint8_t codes = in.u8();
        *out++ = decode_sample(decoders.front(), codes >> 4);
        // In mono, front and back are the same decoder, so both nibbles continue one channel. With
        // an odd number of mono frames the last low nibble goes unused.
        if (out != samples.end()) *out++ = decode_sample(decoders.back(), codes & 15);
    }
    return true;
}
