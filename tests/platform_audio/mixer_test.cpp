#include <gtest/gtest.h>

#include <cstring>

#include "platform/audio/output.h"
#include "platform/audio/sound_buffer.h"
#include "platform/clock.h"

namespace {

using Samples = std::vector<int16_t>;

std::unique_ptr<SoundBuffer> buffer_of(const Samples& samples, PcmFormat format = {1, MIXER_RATE}) {
    auto buffer = SoundBuffer::create(samples.size() * 2, format);
    std::memcpy(buffer->lock(0, buffer->size()).first.data(), samples.data(), buffer->size());
    return buffer;
}

PcmFrame next_frame() {
    PcmFrame frame;
    mixer_render({&frame, 1});
    return frame;
}

Samples next_left(size_t count) {
    std::vector<PcmFrame> frames(count);
    mixer_render(frames);
    Samples left;
    for (PcmFrame frame : frames) left.push_back(frame.left);
    return left;
}

TEST(Mixer, StopKeepsTheCursorAndAFinishedSoundIsBackAtZero) {
    auto buffer = buffer_of({10, 20, 30});
    buffer->play(false);
    EXPECT_EQ(next_left(1), Samples{10});
    buffer->stop();
    EXPECT_EQ(next_left(1), Samples{0});
    EXPECT_EQ(buffer->cursor(), 2u);
    buffer->play(false);
    EXPECT_EQ(next_left(3), (Samples{20, 30, 0}));
    EXPECT_FALSE(buffer->playing());
    EXPECT_EQ(buffer->cursor(), 0u);
    EXPECT_FALSE(buffer->seek(6));
}

TEST(Mixer, ResamplesAcrossTheLoopAndSkipsAsFarAsItMixes) {
    auto buffer = buffer_of({0, 100, 400}, {1, MIXER_RATE / 2});
    buffer->play(true);
    EXPECT_EQ(next_left(7), (Samples{0, 50, 100, 250, 400, 200, 0}));
    mixer_skip(6 * 1000 + 1);
    buffer->set_frequency(MIXER_RATE * 2);
    EXPECT_EQ(next_left(3), (Samples{100, 0, 400}));
}

TEST(Mixer, VolumeAndPanAreHundredthsOfADecibel) {
    auto buffer = buffer_of({10000, -20000}, {2, MIXER_RATE});
    buffer->play(true);
    struct Case {
        int volume, pan;
        PcmFrame heard;
    };
    for (Case c : {Case{0, 0, {10000, -20000}},
                   {-2000, 0, {1000, -2000}},
                   {0, 2000, {1000, -20000}},
                   {-2000, -2000, {1000, -200}},
                   {0, -10000, {10000, 0}},
                   {-10000, 0, {0, 0}}}) {
        ASSERT_TRUE(buffer->set_volume(c.volume) && buffer->set_pan(c.pan));
        EXPECT_EQ(next_frame(), c.heard) << c.volume << " " << c.pan;
    }
    EXPECT_FALSE(buffer->set_volume(1) || buffer->set_pan(-10001) || buffer->set_frequency(99) ||
                 buffer->set_frequency(100001));
    EXPECT_EQ(buffer->frequency(), MIXER_RATE);
}

TEST(Mixer, ADuplicateSharesWhatIsWrittenAroundTheWrap) {
    auto buffer = buffer_of({1, 2, 3, 4});
    auto copy = buffer->duplicate();
    {
        BufferLock lock = buffer->lock(6, 4);
        ASSERT_EQ(lock.first.size(), 2u);
        ASSERT_EQ(lock.second.size(), 2u);
        lock.first[0] = 8;
        lock.second[0] = 9;
    }
    EXPECT_TRUE(buffer->lock(0, 9).first.empty());
    buffer.reset();
    copy->play(false);
    EXPECT_EQ(next_left(4), (Samples{9, 2, 3, 8}));
}

TEST(Mixer, VoicesAreAddedAndTheSumIsLimited) {
    auto buffer = buffer_of({20000});
    buffer->play(true);
    {
        MixerVoice voice([](std::span<StereoFrame> out, bool) { out[0] = {0.5f, -0.25f}; });
        EXPECT_EQ(next_frame(), (PcmFrame{32767, 20000 - 8192}));
    }
    EXPECT_EQ(next_frame(), (PcmFrame{20000, 20000}));
}

TEST(Output, TakesFramesByTheVirtualClockWhileAnyUserLives) {
    clock_use_virtual();
    size_t heard_frames = 0, unheard_frames = 0;
    MixerVoice voice(
        [&](std::span<StereoFrame> out, bool heard) { (heard ? heard_frames : unheard_frames) += out.size(); });
    {
        AudioOutput output;
        { AudioOutput second; }
        clock_sleep_ms(1000);
        audio_output_listen([](auto) {});
        clock_sleep_ms(100);
        audio_output_listen(nullptr);
    }
    clock_sleep_ms(100);
    EXPECT_EQ(unheard_frames, 44100u);
    EXPECT_EQ(heard_frames, 4410u);
}

TEST(Output, SoundsPlayOutWithAndWithoutASoundCard) {
    for (auto [driver, has_device] : {std::pair{"dummy", true}, {"missing", false}}) {
        setenv("SDL_AUDIODRIVER", driver, 1);
        AudioOutput output;
        EXPECT_EQ(audio_output_has_device(), has_device);
        auto buffer = buffer_of(Samples(1000));
        buffer->play(false);
        for (int waited = 0; waited < 10'000 && buffer->playing(); waited++) clock_sleep_ms(1);
        EXPECT_FALSE(buffer->playing()) << driver;
    }
}

}  // namespace
