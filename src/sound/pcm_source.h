// Compressed sound in a file, an effect or a song alike, and the one source that turns it into its next PCM bytes.
#pragma once

#include <memory>
#include <optional>

#include "platform/audio/adpcm.h"
#include "platform/audio/sound_buffer.h"

struct FileHandle;

constexpr uint16_t WAVE_FORMAT_PCM = 1;
constexpr uint16_t WAVE_FORMAT_ADPCM = 2;

struct WaveFormat {
    uint16_t tag = 0;
    uint16_t channels = 0;
    uint32_t rate = 0;
    uint16_t block_align = 0;
    Bytes extra;
};

// The 16 bytes that every format has; and, for ADPCM alone, the size and bytes of what follows them.
WaveFormat snd_wave_format_read(ByteReader& in);
PcmFormat snd_pcm_format_from(const WaveFormat& format);

struct SoundEffectInfo {
    uint32_t size = 0;  // compressed bytes; 0: there is no such sound
    uint32_t offset = 0;
    bool loops = false;
    uint64_t loop_start = 0;  // in decoded bytes; 0: the whole sound repeats
    uint64_t loop_end = 0;
    WaveFormat format;
};

// Nothing, and a report, for a format that can't be decoded and played.
std::optional<AdpcmFormat> acm_open(const WaveFormat& format);
// Both count in whole blocks: the first rounds up, the second down.
size_t acm_dest_size(const AdpcmFormat& format, size_t source_size);
size_t acm_source_size(const AdpcmFormat& format, size_t dest_size);

struct PcmSource {
    std::shared_ptr<FileHandle> file;
    SoundEffectInfo info;
    AdpcmFormat format;
    uint64_t size = 0;  // of all that the data decode to
    uint64_t position = 0;
    std::optional<uint64_t> block_number;  // of the block that `block` holds
    std::vector<int16_t> block;
    bool damage_reported = false;
};

// Nothing unless the data are ADPCM. Sources share a file safely, from any thread. A loop that ends up to a second
// after the data has silence there; one that ends later ends with the data, and one that begins after them is not
// played.
std::optional<PcmSource> snd_source_open(std::shared_ptr<FileHandle> file, const SoundEffectInfo& info);

// Answers how many bytes of `out` are sound; the rest, after the end, is zeroed.
size_t snd_source_read(PcmSource& source, std::span<uint8_t> out);
