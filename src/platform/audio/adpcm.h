// The decoder of wave format 2: blocks of 4-bit ADPCM, each of which decodes on its own, to 16-bit samples.
#pragma once

#include <optional>

#include "platform/bytes.h"

struct AdpcmPredictor {
    int16_t last;  // weights of the two samples before, in 256ths
    int16_t before_last;
};

struct AdpcmFormat {
    size_t channels = 0;
    size_t block_size = 0;
    size_t block_frames = 0;
    std::vector<AdpcmPredictor> predictors;
};

// From the fields of a wave format and its extra bytes; nothing when they make no sense.
std::optional<AdpcmFormat> adpcm_format(size_t channels, size_t block_size, ByteView extra);

// How many frames so many bytes hold; the last block may be partial.
size_t adpcm_frames(const AdpcmFormat& format, size_t size);

// One block, whole or partial, to interleaved samples. False, with silence, when it names an unknown predictor.
bool adpcm_decode_block(const AdpcmFormat& format, ByteView block, std::vector<int16_t>& samples);
