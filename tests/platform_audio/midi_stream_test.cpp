#include "platform/audio/midi_stream.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/audio/soundfont_manager.h"
#include "tests/support/files.h"
#include "tests/support/midi_recorder.h"

namespace {

const MidiEvent NOTE[] = {{.message = {MIDI_NOTE_ON, 69, 127}}, {.delta = 960, .message = {MIDI_NOTE_OFF, 69, 0}}};

TEST(MidiStream, StopAndCloseAreAnsweredLater) {
    clock_use_virtual();
    std::string notices;
    MidiStream stream;
    ASSERT_EQ(stream.open(MIDI_MAPPER, [&](MidiNotice notice) { notices += notice == MidiNotice::Done ? "D" : "C"; }),
              MIDI_OK);
    for (int i = 0; i < 3; i++) stream.queue(NOTE);
    stream.restart();
    clock_sleep_ms(5100);
    EXPECT_EQ(notices, "D");

    stream.stop();
    stream.close();
    EXPECT_EQ(notices, "D");
    EXPECT_EQ(stream.queue(NOTE), MIDI_BAD_HANDLE);
    clock_sleep_ms(10);
    EXPECT_EQ(notices, "DDDC");
}

TEST(MidiStream, TicksMayCountFilmFrames) {
    clock_use_virtual();
    auto synth = MidiRecorder::install();
    MidiStream stream;
    stream.open(0, [](MidiNotice) {});
    stream.set_division(static_cast<uint16_t>(-25 * 256 + 40));  // a thousand in a second
    stream.queue(NOTE);
    stream.restart();
    clock_sleep_ms(1000);
    EXPECT_EQ(synth->entries().back().frame, MIXER_RATE * 960u / 1000);
}

// How much of the signal is at this frequency.
double strength(std::span<const StereoFrame> frames, double hertz) {
    double sine = 0, cosine = 0;
    for (size_t i = 0; i < frames.size(); i++) {
        sine += frames[i].left * std::sin(2 * M_PI * hertz * i / MIXER_RATE);
        cosine += frames[i].left * std::cos(2 * M_PI * hertz * i / MIXER_RATE);
    }
    return std::hypot(sine, cosine) / frames.size();
}

TEST(FluidSynth, PlaysWhatWasSetBeforeItWokeAndIsSilentAfterAReset) {
    std::shared_ptr<MidiSynth> synth = midi_synth_fluid();
    synth->short_msg({MIDI_PITCH_BEND, 0x7F, 0x7F});  // a whole tone up
    synth->short_msg({MIDI_NOTE_ON, 60, 127});        // unheard
    synth->render({}, true);
    synth->short_msg({MIDI_NOTE_ON, 67, 127});

    std::vector<StereoFrame> frames(4410);
    synth->render(frames, true);
    EXPECT_GT(strength(frames, 440), 0.003);
    EXPECT_LT(strength(frames, 392) + strength(frames, 293.7), strength(frames, 440) / 4);

    synth->reset();
    synth->render(frames, true);
    for (StereoFrame frame : frames) ASSERT_NEAR(frame.left, 0, 1e-3);
}

TEST(SoundFontManager, LoadsBanksIntoTheSecondDevice) {
    const SoundFontManager& manager = soundfont_manager_builtin();
    SfmanCaps caps;
    ASSERT_EQ(manager.device_caps(0, caps), SFMAN_OK);
    EXPECT_EQ(caps.name, midi_devices()[1].name);
    EXPECT_EQ(manager.open(1), SFMAN_BAD_DEVICE);

    TempFolder folder;
    write_file(folder / "bad.sf2", "no bank");
    EXPECT_EQ(manager.load_bank(0, 1, folder / "gone.sf2"), SFMAN_FILE_NOT_FOUND);
    EXPECT_EQ(manager.load_bank(0, 1, folder / "bad.sf2"), SFMAN_BAD_FILE);

    const std::string font = "/usr/share/sounds\\sf2\\timgm6mb.sf2";
    std::string file;
    EXPECT_EQ(manager.load_bank(0, 1, font), SFMAN_OK);
    EXPECT_EQ(manager.bank_file(0, 1, file), SFMAN_OK);
    EXPECT_EQ(file, font);
    EXPECT_EQ(manager.clear_bank(0, 1), SFMAN_OK);
    EXPECT_EQ(manager.bank_file(0, 1, file), SFMAN_BAD_BANK);
}

}  // namespace
