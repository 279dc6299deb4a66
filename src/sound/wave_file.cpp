#include "sound/wave_file.h"

#include "engine/file.h"
#include "engine/log.h"
#include "sound/library.h"

namespace {

constexpr size_t LARGEST_HEAD = 38 + UINT16_MAX;  // up to the end of the format's extra bytes
constexpr size_t CHUNK_HEAD_SIZE = 8;
constexpr size_t FIRST_LOOP_OFFSET = 44;
constexpr size_t LOOP_POINTS_SIZE = 8;

struct Chunk {
    std::string id;
    uint64_t start;  // of its body
    uint64_t size;
    uint64_t end() const { return start + size; }
};

// `position` is where the part before ends. If that is odd, a zero may fill it up.
std::optional<Chunk> chunk_at(FileHandle& file, uint64_t position) {
    if (position % 2 && snd_file_part(file, position, 1) == Bytes{0}) position++;
    Bytes head = snd_file_part(file, position, CHUNK_HEAD_SIZE);
    ByteReader in(head);
    Chunk chunk{in.text(4), position + CHUNK_HEAD_SIZE, in.u32()};
    return in.ok() ? std::optional(chunk) : std::nullopt;
}

bool read_format(ByteReader& in, WaveFormat& format) {
    if (in.text(4) != "RIFF") return false;
    in.skip(4);
    if (in.text(8) != "WAVEfmt ") return false;
    in.skip(4);
    format = snd_wave_format_read(in);
    return in.ok() && (format.tag == WAVE_FORMAT_PCM || format.tag == WAVE_FORMAT_ADPCM);
}

void read_loop(FileHandle& file, const Chunk& chunk, SoundEffectInfo& info) {
    Bytes body = snd_file_part(file, chunk.start, std::min<uint64_t>(chunk.size, FIRST_LOOP_OFFSET + LOOP_POINTS_SIZE));
    ByteReader in(body, FIRST_LOOP_OFFSET);
    uint64_t frame_size = snd_pcm_format_from(info.format).frame_size();
    info.loop_start = in.u32() * frame_size;
    info.loop_end = in.u32() * frame_size;
    info.loops = in.ok();
    if (!in.ok()) eng_log("wave music: \"smpl\" chunk without a loop\n");
}

}  // namespace

std::optional<SoundEffectInfo> snd_wave_parse(FileHandle& file) {
    Bytes head = snd_file_part(file, 0, LARGEST_HEAD);
    ByteReader in(head);
    SoundEffectInfo info;
    if (!read_format(in, info.format)) return {};
    if (info.format.tag == WAVE_FORMAT_PCM) return info;

    std::optional<Chunk> data = chunk_at(file, in.position());
    while (data && data->id != "data") data = chunk_at(file, data->end());
    if (!data || data->start > UINT32_MAX) return {};
    info.offset = data->start;
    info.size = std::min<uint64_t>(data->size, file_length(file) - data->start);
    if (info.size < data->size) eng_log("wave music: the data are cut short\n");

    for (auto chunk = chunk_at(file, data->end()); chunk; chunk = chunk_at(file, chunk->end())) {
        if (chunk->id == "smpl") read_loop(file, *chunk, info);
    }
    return info;
}
