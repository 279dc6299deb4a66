// The mixer: adds up every playing SoundBuffer and every pulled voice into one stereo signal. Thread-safe.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>

constexpr int MIXER_RATE = 44100;

// Full scale is -1..1.
struct StereoFrame {
    float left = 0;
    float right = 0;
};

struct PcmFrame {
    int16_t left = 0;
    int16_t right = 0;
    bool operator==(const PcmFrame&) const = default;
};

// Fills `out`, which comes zeroed, with the voice's next frames. When they are not `heard` the voice need only move on
// by that many. It runs on the output's thread with no lock of the mixer held, and must neither wait nor read the
// clock.
using VoicePull = std::function<void(std::span<StereoFrame> out, bool heard)>;

// A sound that is made while it plays: a synthesizer, a movie's sound track. It is pulled for as long as this object
// lives. Its end doesn't wait for a pull that has begun, so `pull` must own what it touches (capture a shared_ptr).
class MixerVoice {
public:
    explicit MixerVoice(VoicePull pull);
    MixerVoice(const MixerVoice&) = delete;
    ~MixerVoice();

private:
    std::shared_ptr<const VoicePull> pull_;
};

// For the output (output.h), one caller at a time: the next frames of the mix, or the same passing of time unheard.
void mixer_render(std::span<PcmFrame> out);
void mixer_skip(size_t frames);
