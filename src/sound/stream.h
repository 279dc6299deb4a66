// Sound too long to decode whole: a ring buffer that a timer keeps filled from a source. Thread-safe.
#pragma once

#include "platform/clock.h"
#include "sound/buffers.h"
#include "sound/pcm_source.h"

struct SoundStream {
    std::mutex lock;  // guards all that follows
    Buffer ring;      // null: closed
    std::optional<PcmSource> source;
    Bytes chunk;
    TimerId timer = 0;
    bool paused = false;

    // In bytes since the start; modulo the ring's size they are positions in it.
    uint64_t played = 0;
    uint64_t written = 0;
    uint64_t sound_written = 0;  // without the silence after the end
};

// Closes what was open and fills the ring, ready to be adjusted and started.
bool snd_stream_prepare(SoundStream& stream, PcmSource source);
void snd_stream_start(SoundStream& stream);

// A stream that doesn't loop closes itself when it has played out.
void snd_stream_close(SoundStream& stream);
bool snd_stream_is_open(SoundStream& stream);

// These do nothing to a closed stream.
void snd_stream_pause(SoundStream& stream);
void snd_stream_resume(SoundStream& stream);
void snd_stream_set_volume(SoundStream& stream, int volume);
void snd_stream_set_pan(SoundStream& stream, int pan);
void snd_stream_set_frequency(SoundStream& stream, int frequency);
