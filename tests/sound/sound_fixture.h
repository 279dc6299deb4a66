// The sound library on the virtual clock, with a bank of the test's own, and an ear at its output.
#pragma once

#include <gtest/gtest.h>

#include "platform/audio/output.h"
#include "platform/clock.h"
#include "platform/settings.h"
#include "sample/formats/audio.h"
#include "sound/sound.h"
#include "tests/support/files.h"
#include "tests/support/log.h"

using Samples = std::vector<int16_t>;

// Frame i is 1 + i % 30000. Stored without loss and at the mixer's rate, so that it comes out sample for sample.
inline sample::Sound ramp(size_t frames, std::optional<sample::SoundLoop> loop = {}, int channels = 1) {
    sample::Sound sound{.rate = MIXER_RATE, .channels = channels, .loop = loop, .block_frames = 2};
    for (size_t i = 0; i < frames; i++) sound.samples.insert(sound.samples.end(), channels, 1 + i % 30000);
    return sound;
}

inline sample::Sound steady(int16_t level, bool loops = true) {
    sample::Sound sound{.samples = Samples(1000, level), .rate = MIXER_RATE};
    if (loops) sound.loop = {0, 1000};
    return sound;
}

// Whether `heard` is the sound from its start, with its loop or else the silence after it.
inline testing::AssertionResult is_sound(const Samples& heard, const sample::Sound& sound) {
    size_t frame = 0;
    for (size_t i = 0; i < heard.size(); i++) {
        size_t index = frame * sound.channels;
        int expected = index < sound.samples.size() ? sound.samples[index] : 0;
        if (heard[i] != expected) {
            return testing::AssertionFailure() << "frame " << i << " is " << heard[i] << ", not " << expected;
        }
        if (++frame == (sound.loop ? sound.loop->end : 0)) frame = sound.loop->start;
    }
    return heard.empty() ? testing::AssertionFailure() << "nothing was heard" : testing::AssertionSuccess();
}

inline bool is_silence(const Samples& heard) { return heard == Samples(heard.size()); }

inline Samples operator+(Samples first, const Samples& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

class SoundTest : public testing::Test {
protected:
    SoundTest() {
        clock_use_virtual();
        settings_use_file(folder / "settings.ini");
        std::string index;
        for (int music = 1; music <= MUSIC_TRACKS; music++) index += "song" + std::to_string(music) + "\r\n";
        write_file(folder / "music.idx", index);
        audio_output_listen([this](std::span<const PcmFrame> frames) {
            for (PcmFrame frame : frames) left_.push_back(frame.left);
            last_frame = frames.back();
        });
    }
    ~SoundTest() override {
        snd_shutdown();
        audio_output_listen(nullptr);
    }

    void start(const std::map<int, sample::Sound>& effects = {}) { start(sample::encode_effect_bank(effects)); }
    void start(const sample::EffectBank& bank) {
        snd_shutdown();
        write_file(folder / "audio.fmt", bank.index);
        write_file(folder / "audio.dat", bank.data);
        ASSERT_TRUE(snd_init(folder.path(), folder.path()));
    }

    void put_song(int music, const Bytes& wave) {
        write_file(folder / ("song" + std::to_string(music) + ".wav"), wave);
    }
    void put_song(int music, const sample::Sound& song) { put_song(music, sample::encode_wave(song)); }

    // Lets time pass in frames of 20 ms; answers the left side of what was played.
    Samples listen(int ms) {
        left_.clear();
        for (; ms > 0; ms -= 20) {
            snd_update();
            clock_sleep_ms(std::min(ms, 20));
        }
        return left_;
    }
    int level_after(int ms) { return listen(ms).back(); }

    TempFolder folder;
    LogCapture log;
    PcmFrame last_frame;

private:
    Samples left_;
};
