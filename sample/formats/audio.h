// Sampled sound in 4-bit ADPCM: the effect bank (audio.fmt and audio.dat) and wave songs.
#pragma once

#include <map>
#include <optional>

#include "sample/formats/bytes.h"

namespace sample {

// In frames; the end is the first frame that is not repeated.
struct SoundLoop {
    size_t start;
    size_t end;
};

struct Sound {
    std::vector<int16_t> samples;  // interleaved
    int rate = 22050;
    int channels = 1;
    std::optional<SoundLoop> loop;
    size_t block_frames = 500;  // even. A block's first two frames are stored as they are, so 2 loses nothing.
};

Bytes encode_adpcm(const Sound& sound);         // the last block may be partial
Bytes encode_adpcm_format(const Sound& sound);  // 18 bytes and 32 extra ones

struct EffectBank {
    Bytes index;  // audio.fmt
    Bytes data;   // audio.dat
};
EffectBank encode_effect_bank(const std::map<int, Sound>& effects);  // by id, 1 to 750

Bytes encode_wave(const Sound& sound);

}  // namespace sample
