#include "sound/buffers.h"

#include "sound/errors.h"

Buffer snd_ds_buffer_create(size_t size, PcmFormat format) {
    Buffer buffer = SoundBuffer::create(size, format);
    if (!buffer) snd_ds_check(SND_DS_INVALID_PARAMETER);
    return buffer;
}

bool snd_ds_play(SoundBuffer* buffer, bool loop) {
    if (buffer) buffer->play(loop);
    return buffer != nullptr;
}

void snd_ds_stop(SoundBuffer* buffer) {
    if (buffer) buffer->stop();
}

void snd_ds_rewind(SoundBuffer* buffer) {
    if (!buffer) return;
    buffer->stop();
    buffer->seek(0);
}

size_t snd_ds_play_position(const SoundBuffer* buffer) { return buffer ? buffer->cursor() : 0; }

bool snd_ds_is_playing(const SoundBuffer* buffer) { return buffer && buffer->playing(); }

void snd_ds_resume(SoundBuffer* buffer, bool loop) {
    if (snd_ds_play_position(buffer) != 0) buffer->play(loop);
}

void snd_ds_set_volume(SoundBuffer* buffer, int volume) {
    if (buffer) buffer->set_volume(volume);
}

void snd_ds_set_pan(SoundBuffer* buffer, int pan) {
    if (buffer) buffer->set_pan(pan);
}

void snd_ds_set_frequency(SoundBuffer* buffer, int frequency) {
    if (buffer) buffer->set_frequency(frequency);
}

void snd_stream_write(ByteView source, SoundBuffer& buffer, size_t position) {
    BufferLock lock = buffer.lock(position, source.size());
    std::copy_n(source.begin(), lock.first.size(), lock.first.begin());
    std::copy_n(source.begin() + lock.first.size(), lock.second.size(), lock.second.begin());
}
