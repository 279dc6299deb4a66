// 16-bit samples that the mixer plays, with their volume, pan, frequency and position. Thread-safe.
// Sizes and positions are in bytes; volume and pan in hundredths of a decibel.
#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "platform/audio/mixer.h"

constexpr int BUFFER_VOLUME_SILENT = -10000;
constexpr int BUFFER_PAN_RIGHT = 10000;
constexpr int BUFFER_FREQUENCY_MIN = 100;
constexpr int BUFFER_FREQUENCY_MAX = 100000;

struct PcmFormat {
    int channels = 0;
    int rate = 0;
    size_t frame_size() const { return channels * sizeof(int16_t); }
};

// A stretch of a buffer's bytes; `second` is what lies beyond the wrap at its end. While this lives the mixer stands
// still and no buffer may be called: copy, and let go.
struct BufferLock {
    std::span<uint8_t> first, second;
    std::unique_lock<std::mutex> held;
};

class SoundBuffer {
public:
    // Full of silence. Null unless it is mono or stereo, of a playable rate, and holds a frame.
    static std::unique_ptr<SoundBuffer> create(size_t size, PcmFormat format);
    ~SoundBuffer();

    // Shares the samples and starts with the same settings, stopped at 0.
    std::unique_ptr<SoundBuffer> duplicate() const;

    size_t size() const { return samples_->size() * sizeof(int16_t); }
    PcmFormat format() const { return format_; }
    BufferLock lock(size_t offset, size_t count);  // both regions are empty when the request doesn't fit

    void play(bool loop);  // from the cursor; a sound that has played out is back at 0
    void stop();           // keeps the cursor
    bool seek(size_t offset);
    size_t cursor() const;
    bool playing() const;

    // Stops, and lets `loop`, a copy of this buffer from `loop_start` on, go on looping from the very same sample.
    void hand_over(SoundBuffer& loop, size_t loop_start);

    // A value out of range changes nothing and answers false.
    bool set_volume(int volume);
    bool set_pan(int pan);  // takes so much off the other side
    bool set_frequency(int frequency);
    int frequency() const;

    // For the mixer: every playing buffer is added to `out`, or only moved on.
    static void mix_all(std::span<StereoFrame> out);
    static void skip_all(size_t frames);

private:
    SoundBuffer() = default;
    SoundBuffer(const SoundBuffer&) = default;

    uint64_t end() const;
    void set_playing(bool playing);
    void mix(std::span<StereoFrame> out) const;
    void advance(size_t frames);
    static void advance_all(size_t frames);

    std::shared_ptr<std::vector<int16_t>> samples_;
    PcmFormat format_;
    int volume_ = 0;
    int pan_ = 0;
    int frequency_ = 0;
    bool playing_ = false;
    bool looping_ = false;
    uint64_t position_ = 0;  // in frames x MIXER_RATE, so that each mixed frame adds exactly the frequency
};
