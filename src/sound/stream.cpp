#include "sound/stream.h"

#include <utility>

namespace {

constexpr size_t SMALLEST_CHUNK = 22'050;
constexpr size_t RING_CHUNKS = 4;
constexpr size_t CHUNKS_AHEAD = RING_CHUNKS - 1;
constexpr int REFILL_PERIOD_MS = 80;

// These three need the stream's lock.

void snd_stream_step(SoundStream& stream) {
    stream.sound_written += snd_source_read(*stream.source, stream.chunk);
    snd_stream_write(stream.chunk, *stream.ring, stream.written % stream.ring->size());
    stream.written += stream.chunk.size();
}

// A tick that has already begun finds no ring, or that of the next sound, which it may refill just as well.
void release(SoundStream& stream) {
    timer_cancel(std::exchange(stream.timer, 0));
    stream.ring.reset();
    stream.source.reset();
}

void snd_stream_refill(SoundStream& stream) {
    if (!stream.ring || stream.paused) return;
    size_t size = stream.ring->size();
    stream.played += (stream.ring->cursor() + size - stream.played % size) % size;
    while (stream.written <= stream.played + CHUNKS_AHEAD * stream.chunk.size()) snd_stream_step(stream);
    if (stream.played >= stream.sound_written) release(stream);
}

}  // namespace

bool snd_stream_prepare(SoundStream& stream, PcmSource source) {
    std::lock_guard guard(stream.lock);
    release(stream);

    size_t block_size = source.format.block_size;
    size_t chunk_size = (SMALLEST_CHUNK + block_size - 1) / block_size * block_size;
    if (acm_source_size(source.format, chunk_size) == 0) return false;
    stream.ring = snd_ds_buffer_create(RING_CHUNKS * chunk_size, snd_pcm_format_from(source.info.format));
    if (!stream.ring) return false;

    stream.source = std::move(source);
    stream.chunk.resize(chunk_size);
    stream.paused = false;
    stream.played = stream.written = stream.sound_written = 0;
    for (size_t chunk = 0; chunk < CHUNKS_AHEAD; chunk++) snd_stream_step(stream);
    return true;
}

void snd_stream_start(SoundStream& stream) {
    std::lock_guard guard(stream.lock);
    if (!snd_ds_play(stream.ring.get(), true)) return;
    stream.timer = timer_start(REFILL_PERIOD_MS, [&stream] {
        std::lock_guard tick_guard(stream.lock);
        snd_stream_refill(stream);
    });
}

void snd_stream_close(SoundStream& stream) {
    std::lock_guard guard(stream.lock);
    release(stream);
}

bool snd_stream_is_open(SoundStream& stream) {
    std::lock_guard guard(stream.lock);
    return stream.ring != nullptr;
}

void snd_stream_pause(SoundStream& stream) {
    std::lock_guard guard(stream.lock);
    stream.paused = true;
    snd_ds_stop(stream.ring.get());
}

void snd_stream_resume(SoundStream& stream) {
    std::lock_guard guard(stream.lock);
    stream.paused = false;
    snd_ds_play(stream.ring.get(), true);
}

void snd_stream_set_volume(SoundStream& stream, int volume) {
    std::lock_guard guard(stream.lock);
    snd_ds_set_volume(stream.ring.get(), volume);
}

void snd_stream_set_pan(SoundStream& stream, int pan) {
    std::lock_guard guard(stream.lock);
    snd_ds_set_pan(stream.ring.get(), pan);
}

void snd_stream_set_frequency(SoundStream& stream, int frequency) {
    std::lock_guard guard(stream.lock);
    snd_ds_set_frequency(stream.ring.get(), frequency);
}
