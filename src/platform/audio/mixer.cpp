#include "platform/audio/mixer.h"

#include <algorithm>
#include <mutex>
#include <vector>

#include "platform/audio/sound_buffer.h"

namespace {

using Voices = std::vector<std::shared_ptr<const VoicePull>>;

struct Mixer {
    std::mutex voices_lock;
    Voices voices;

    // The output's alone; kept so that mixing allocates nothing.
    Voices pulled;
    std::vector<StereoFrame> sum, voice_frames;
};

// Never destroyed: voices that are globals may end after it.
Mixer& the_mixer() {
    static auto* mixer = new Mixer;
    return *mixer;
}

void pull_voices(Mixer& mixer, size_t frames, bool heard) {
    {
        std::lock_guard guard(mixer.voices_lock);
        mixer.pulled = mixer.voices;
    }
    for (const auto& pull : mixer.pulled) {
        mixer.voice_frames.assign(frames, {});
        (*pull)(mixer.voice_frames, heard);
        if (!heard) continue;
        for (size_t i = 0; i < frames; i++) {
            mixer.sum[i].left += mixer.voice_frames[i].left;
            mixer.sum[i].right += mixer.voice_frames[i].right;
        }
    }
    mixer.pulled.clear();
}

int16_t to_pcm(float level) {
    float scaled = std::clamp(level * 32768, -32768.0f, 32767.0f);
    return static_cast<int16_t>(scaled < 0 ? scaled - 0.5f : scaled + 0.5f);
}

}  // namespace

MixerVoice::MixerVoice(VoicePull pull) : pull_(std::make_shared<const VoicePull>(std::move(pull))) {
    std::lock_guard guard(the_mixer().voices_lock);
    the_mixer().voices.push_back(pull_);
}

MixerVoice::~MixerVoice() {
    std::lock_guard guard(the_mixer().voices_lock);
    std::erase(the_mixer().voices, pull_);
}

void mixer_render(std::span<PcmFrame> out) {
    Mixer& mixer = the_mixer();
    mixer.sum.assign(out.size(), {});
    SoundBuffer::mix_all(mixer.sum);
    pull_voices(mixer, out.size(), true);
    for (size_t i = 0; i < out.size(); i++) out[i] = {to_pcm(mixer.sum[i].left), to_pcm(mixer.sum[i].right)};
}

void mixer_skip(size_t frames) {
    SoundBuffer::skip_all(frames);
    pull_voices(the_mixer(), frames, false);
}
