#include "sound/pcm_source.h"

#include <cstring>

#include "engine/file.h"
#include "engine/log.h"
#include "sound/errors.h"

namespace {

size_t frame_size(const AdpcmFormat& format) { return format.channels * sizeof(int16_t); }
size_t decoded_block_size(const AdpcmFormat& format) { return format.block_frames * frame_size(format); }

// A block that can't be read or decoded is silence of its proper length.
void load_block(PcmSource& source, uint64_t number) {
    uint64_t start = number * source.format.block_size;
    Bytes compressed(std::min<uint64_t>(source.format.block_size, source.info.size - start));
    file_read_at(source.info.offset + start, compressed, *source.file);
    if (!adpcm_decode_block(source.format, compressed, source.block) && !source.damage_reported) {
        snd_mm_check(SND_MM_NOT_POSSIBLE);
        source.damage_reported = true;
    }
    source.block_number = number;
}

}  // namespace

WaveFormat snd_wave_format_read(ByteReader& in) {
    WaveFormat format{.tag = in.u16(), .channels = in.u16(), .rate = in.u32()};
    in.skip(4);  // bytes a second
    format.block_align = in.u16();
    in.skip(2);  // bits a sample
    if (format.tag == WAVE_FORMAT_ADPCM) {
        ByteView extra = in.bytes(in.u16());
        format.extra.assign(extra.begin(), extra.end());
    }
    return format;
}

PcmFormat snd_pcm_format_from(const WaveFormat& format) { return {format.channels, static_cast<int>(format.rate)}; }

std::optional<AdpcmFormat> acm_open(const WaveFormat& format) {
    std::optional<AdpcmFormat> decoder;
    if (format.rate >= BUFFER_FREQUENCY_MIN && format.rate <= BUFFER_FREQUENCY_MAX) {
        decoder = adpcm_format(format.channels, format.block_align, format.extra);
    }
    if (!decoder) snd_mm_check(SND_MM_NOT_POSSIBLE);
    return decoder;
}

size_t acm_dest_size(const AdpcmFormat& format, size_t source_size) {
    return (source_size + format.block_size - 1) / format.block_size * decoded_block_size(format);
}

size_t acm_source_size(const AdpcmFormat& format, size_t dest_size) {
    size_t blocks = dest_size / decoded_block_size(format);
    if (blocks == 0) snd_mm_check(SND_MM_NOT_POSSIBLE);
    return blocks * format.block_size;
}

std::optional<PcmSource> snd_source_open(std::shared_ptr<FileHandle> file, const SoundEffectInfo& info) {
    if (info.size == 0 || info.format.tag != WAVE_FORMAT_ADPCM) return {};
    std::optional<AdpcmFormat> format = acm_open(info.format);
    if (!format) return {};

    PcmSource source{std::move(file), info, *format, adpcm_frames(*format, info.size) * frame_size(*format)};
    if (!info.loops) return source;
    const uint64_t second = info.format.rate * frame_size(*format);
    if (info.loop_end > source.size + second) {
        eng_log("sound: loop end far beyond the data\n");
        source.info.loop_end = source.size;
    }
    if (info.loop_start >= std::min(source.info.loop_end, source.size)) {
        eng_log("sound: loop points outside the data, playing once\n");
        source.info.loops = false;
    }
    return source;
}

size_t snd_source_read(PcmSource& source, std::span<uint8_t> out) {
    const size_t block_size = decoded_block_size(source.format);
    const uint64_t end = source.info.loops ? source.info.loop_end : source.size;
    size_t filled = 0;
    std::ranges::fill(out, 0);
    while (filled < out.size() && source.position < end) {
        size_t count = std::min<uint64_t>(out.size() - filled, end - source.position);
        if (source.position < source.size) {
            if (source.block_number != source.position / block_size) load_block(source, source.position / block_size);
            size_t within = source.position % block_size;
            count = std::min<uint64_t>({count, block_size - within, source.size - source.position});
            std::memcpy(&out[filled], reinterpret_cast<const uint8_t*>(source.block.data()) + within, count);
        }
        filled += count;
        source.position += count;
        if (source.info.loops && source.position == end) source.position = source.info.loop_start;
    }
    return filled;
}
