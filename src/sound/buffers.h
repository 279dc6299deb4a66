// Sound buffers as the library handles them: a missing buffer is no error, it just makes every call do nothing.
#pragma once

#include "platform/audio/sound_buffer.h"
#include "platform/bytes.h"

using Buffer = std::unique_ptr<SoundBuffer>;

Buffer snd_ds_buffer_create(size_t size, PcmFormat format);  // a failure is reported

bool snd_ds_play(SoundBuffer* buffer, bool loop);
void snd_ds_stop(SoundBuffer* buffer);    // keeps the position
void snd_ds_rewind(SoundBuffer* buffer);  // stops, and goes back to the start
size_t snd_ds_play_position(const SoundBuffer* buffer);
bool snd_ds_is_playing(const SoundBuffer* buffer);

// Plays on what was stopped on its way, and leaves alone what stands at its start.
void snd_ds_resume(SoundBuffer* buffer, bool loop);

// Values that the mixer can't take change nothing.
void snd_ds_set_volume(SoundBuffer* buffer, int volume);
void snd_ds_set_pan(SoundBuffer* buffer, int pan);
void snd_ds_set_frequency(SoundBuffer* buffer, int frequency);

// Copies into the buffer, around its end if need be.
void snd_stream_write(ByteView source, SoundBuffer& buffer, size_t position);
