#include "sound/effect_bank.h"

#include "engine/file.h"
#include "engine/log.h"
#include "sound/library.h"
#include "sound/sound.h"

namespace {

constexpr uint32_t LONG_EFFECT_SIZE = 131'072;
constexpr uint64_t LARGEST_LOOP_PADDING = 1 << 24;  // a loop end further beyond the data is not worth its memory

std::shared_ptr<FileHandle> audio_data;
std::array<SoundEffectInfo, SOUND_EFFECTS + 1> records;  // by id; record 0 stays empty

std::mutex table_lock;
std::array<Buffer, SOUND_EFFECTS + 1> table;

int slot_of(int effect) { return effect >= 1 && effect <= SOUND_EFFECTS ? effect : 0; }

SoundEffectInfo read_record(ByteReader& in) {
    SoundEffectInfo info{.size = in.u32(), .offset = in.u32(), .loops = in.u8() != 0};
    in.skip(7);
    info.loop_start = in.u32();
    info.loop_end = in.u32();
    info.format = snd_wave_format_read(in);
    if (info.format.tag != WAVE_FORMAT_ADPCM) in.skip(2);  // the size of extra bytes that aren't there
    return info;
}

void repair_record(int effect, SoundEffectInfo& info, uint64_t file_size) {
    if (info.size == 0 || info.format.tag != WAVE_FORMAT_ADPCM) return;
    auto report = [&](const char* what) { eng_log("audio.fmt: effect %d: %s\n", effect, what); };

    if (uint64_t{info.offset} + info.size > file_size) {
        report("data beyond the end of audio.dat");
        info.size = file_size - std::min<uint64_t>(info.offset, file_size);
    }
    std::optional<AdpcmFormat> format = acm_open(info.format);
    if (!format) {
        report("unusable format");
        info = {};
        return;
    }

    size_t frame_size = snd_pcm_format_from(info.format).frame_size();
    info.loop_start -= info.loop_start % frame_size;
    info.loop_end -= info.loop_end % frame_size;
    size_t decoded_size = acm_dest_size(*format, info.size);
    if (info.loop_end > decoded_size && (info.loops || info.loop_start != 0)) {
        report("loop end beyond the data");
        if (info.loop_end > decoded_size + LARGEST_LOOP_PADDING) info.loop_end = decoded_size;
    }
    if (info.loop_start != 0 && info.loop_start >= info.loop_end) {
        report("loop start beyond the loop end");
        info.loop_start = 0;
    }
}

}  // namespace

bool snd_audio_index_load(const std::string& folder) {
    File index = file_open({}, snd_path(folder, "audio.fmt"));
    if (!index) return false;
    audio_data = file_open({}, snd_path(folder, "audio.dat"));
    if (!audio_data) return false;

    Bytes bytes = snd_file_part(*index, 0, SIZE_MAX);
    uint64_t data_size = file_length(*audio_data);
    ByteReader in(bytes);
    for (int effect = 1; effect <= SOUND_EFFECTS; effect++) {
        SoundEffectInfo info = read_record(in);
        if (!in.ok()) {
            eng_log("audio.fmt: ends at effect %d\n", effect);
            break;
        }
        repair_record(effect, info, data_size);
        records[effect] = std::move(info);
    }
    return true;
}

void snd_bank_close() {
    std::lock_guard guard(table_lock);
    for (int effect = 1; effect <= SOUND_EFFECTS; effect++) {
        if (table[effect]) eng_log("SOUND NOT UNLOADED: %d\n", effect);
        table[effect].reset();
        records[effect] = {};
    }
    audio_data.reset();
}

const SoundEffectInfo& snd_effect_info(int effect) { return records[slot_of(effect)]; }

SoundBuffer* snd_effect_buffer(int effect) {
    std::lock_guard guard(table_lock);
    return table[slot_of(effect)].get();
}

bool snd_effect_is_long(int effect) {
    const SoundEffectInfo& info = snd_effect_info(effect);
    return info.size > LONG_EFFECT_SIZE && !info.loops;
}

// Effects repeat in their buffers, so their source runs through once.
std::optional<PcmSource> snd_effect_source(int effect) {
    SoundEffectInfo once = snd_effect_info(effect);
    once.loops = false;
    return snd_source_open(audio_data, once);
}

Buffer snd_effect_decode(int effect) {
    std::optional<PcmSource> source = snd_effect_source(effect);
    if (!source) return nullptr;
    const SoundEffectInfo& info = snd_effect_info(effect);
    size_t size = info.loops ? info.loop_end : acm_dest_size(source->format, info.size);
    Buffer buffer = snd_ds_buffer_create(size, snd_pcm_format_from(info.format));
    if (!buffer) return nullptr;

    Bytes samples(buffer->size());
    snd_source_read(*source, samples);
    snd_stream_write(samples, *buffer, 0);
    return buffer;
}

bool snd_effect_load(int effect) {
    if (snd_effect_buffer(effect)) return true;
    Buffer buffer = snd_effect_decode(effect);
    if (!buffer) return false;

    std::lock_guard guard(table_lock);
    if (!table[effect]) table[effect] = std::move(buffer);  // the other thread may have been faster
    return true;
}

void snd_effect_unload(int effect, int preload_list) {
    snd_preload_wait(preload_list);
    std::lock_guard guard(table_lock);
    table[slot_of(effect)].reset();
}
