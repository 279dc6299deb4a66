#include <cstdlib>

#include "platform/audio/output.h"
#include "tests/sound/midi_fixture.h"

namespace {

using sample::encode_midi;
using Track = sample::MidiTrack;
using Midi = MidiFixture;

TEST_F(Midi, TwoTracksLoopWithoutGapOrDrift) {
    start({{5, encode_midi(
                   {Track().tempo(0, 250'000).marker(480, "loopStart").marker(1440, "loopEnd here").note(960, 9, 0, 50),
                    Track().note(0, 9, 1, 40).note(480, 9, 1, 60).note(1200, 999, 1, 70)})}});
    midi_play(5);
    run(60'200);

    Notes expected = {{0, 40}};
    for (int ms = 250; ms < 60'000; ms += 500)
        expected.insert(expected.end(), {{ms, 60}, {ms + 250, 50}, {ms + 375, 70}});
    EXPECT_EQ(synth->notes(), expected);

    // Every song begins by resetting expression and pitch bend, and every pass ends its notes.
    std::vector<MidiRecorder::Entry> entries = synth->entries();
    EXPECT_EQ(entries[15].message, (MidiMessage{0xBF, 11, 127}));
    EXPECT_EQ(entries[16].message, (MidiMessage{0xE0, 0, 0x40}));
    for (uint8_t channel = 0; channel < 16; channel++) {
        EXPECT_EQ(entries[39 + channel].message, midi_message(MIDI_CONTROL, channel, 123, 0));
        EXPECT_EQ(entries[39 + channel].frame, MIXER_RATE * 3u / 4);
    }
}

TEST_F(Midi, ASongWithoutLoopEndsAndStaysEnded) {
    start({{5, encode_midi({Track().note(0, 480, 0, 60)})}});
    midi_play(5);
    run(450);
    EXPECT_TRUE(midi_is_playing());
    run(100);
    EXPECT_FALSE(midi_is_playing());

    midi_pause();
    midi_resume();
    EXPECT_FALSE(midi_is_playing());
    midi_play(5);
    run(10);
    EXPECT_EQ(synth->notes(), (Notes{{0, 60}, {0, 60}}));
}

TEST_F(Midi, SongOneIsSongTwoAndIsNotRestarted) {
    start();
    midi_play(2);
    run(100);
    log.take();
    midi_play(1);
    EXPECT_EQ(log.take(), "MIDI play: 1\nsong is already playing...\n");
    run(500);
    EXPECT_EQ(synth->notes(), (Notes{{0, 62}, {500, 62}}));
}

TEST_F(Midi, SongsMayHaveTheNamesThatMusicIdxGives) {
    write_file(folder / "music.idx", "one\r\ntwo\r\nodd-song\r\n\r\nno-song\r\n");
    write_file(folder / "midi.lgp", sample::encode_lgp({{"ODD-SONG.MID", endless_song(63)},
                                                        {"LANTERN.mid", endless_song(64)},
                                                        {"ALARM.mid", endless_song(65)}}));
    ASSERT_TRUE(midi_init(folder.path()));
    for (int id : {3, 4, 5}) {
        midi_play(id);
        run(10);
    }
    EXPECT_EQ(synth->notes(), (Notes{{0, 63}, {0, 64}, {0, 65}}));
}

TEST_F(Midi, PauseHoldsTheSongAndReleasesItsNotes) {
    start();
    midi_play(5);
    run(50);
    midi_pause();
    EXPECT_FALSE(midi_is_playing());
    EXPECT_EQ(synth->entries().back().message, (MidiMessage{0xBF, 123, 0}));
    run(2000);
    midi_resume();
    run(500);
    EXPECT_TRUE(midi_is_playing());
    EXPECT_EQ(synth->notes(), (Notes{{0, 65}, {2500, 65}}));
}

TEST_F(Midi, TempoScalesTheTempoOfThisSong) {
    start({{2, encode_midi({Track().tempo(0, 100'000)})}, {5, endless_song(65)}});
    for (auto [tempo, beat_ms] : {std::pair{127, 250}, {-128, 1000}, {0x180, 1000}, {0, 500}}) {
        midi_play(2);  // whose tempo must be forgotten
        midi_play(5);
        midi_tempo_fade(60, 0, tempo);
        run(beat_ms + 20);
        EXPECT_EQ(synth->notes().back().ms, beat_ms) << tempo;
    }
    midi_stop();
    midi_set_tempo(5);
    EXPECT_TRUE(log.has("MIDI set tempo - FAILED\n"));
}

TEST_F(Midi, VolumeIsScaledByTheMasterAndMayGoThroughTheCurve) {
    const struct {
        uint32_t options;
        int master, volume;
        uint32_t word;
    } cases[] = {{0, 150, 300, 0xFFFFFFFF},
                 {0, 50, 127, 63 * 65535 / 127 * 0x10001u},
                 {1, 50, 127, 60417 * 0x10001u},
                 {2, 100, 1, 516 * 0x10001u}};
    for (const auto& test : cases) {
        midi_devices()[0].volume = 0x1111AAAA;
        settings_set_number(KEY_MIDI, "Options", test.options);
        start();
        midi_play(5);
        midi_set_volume(test.volume);
        midi_set_master_volume(test.master);
        EXPECT_EQ(midi_devices()[0].volume, test.word);
        midi_shutdown();
        EXPECT_EQ(midi_devices()[0].volume, 0xAAAAAAAA);
    }
}

TEST_F(Midi, TransitionsTakeTheirTime) {
    start();
    midi_play(5);
    const struct {
        int from, to, steps, after_ms, volume;
    } cases[] = {
        {127, 27, 9, 0, 27},        {127, 27, 10, 100, 67},      {127, 27, 10, 200, 27},
        {127, 8, 1020, 10'000, 57}, {100, 103, 6000, 2050, 102}, {103, 100, 6000, 2050, 101},
    };
    for (const auto& test : cases) {
        midi_volume_fade(test.steps, test.from, test.to);
        run(test.after_ms);
        EXPECT_EQ(device_volume(), test.volume) << test.from << " to " << test.to << " in " << test.steps;
    }

    midi_set_volume(5);
    for (int frame = 0; frame < 150; frame++) {
        midi_volume_trans(1, 30);
        run(10);
    }
    EXPECT_EQ(device_volume(), 1) << "also for a caller that asks in every frame";
}

TEST_F(Midi, SilenceStopsTheSongAndTheNextOneIsLoud) {
    start();
    const struct {
        void (*silence)();
        int ms;
    } cases[] = {
        {[] { midi_set_volume(0); }, 10},          {[] { midi_volume_trans(0, 0); }, 0},
        {[] { midi_volume_trans(0, 120); }, 2050}, {[] { midi_crossfade(0, 120); }, 2050},
        {[] { midi_crossfade(0, 0); }, 0},
    };
    midi_play(5);
    for (const auto& test : cases) {
        test.silence();
        run(test.ms - 100);
        EXPECT_EQ(midi_is_playing(), test.ms > 0);
        run(std::min(test.ms, 100));
        EXPECT_FALSE(midi_is_playing());

        midi_play(5);
        run(50);
        EXPECT_TRUE(midi_is_playing());
        EXPECT_EQ(device_volume(), 127);
    }
}

TEST_F(Midi, CrossFadeGoesDownChangesTheSongAndComesUp) {
    start();
    midi_crossfade(1, 60);
    EXPECT_EQ(device_volume(), 15);
    run(1100);
    EXPECT_EQ(device_volume(), 127);

    midi_crossfade(5, 121);
    run(990);
    EXPECT_NEAR(device_volume(), 16, 1);
    EXPECT_EQ(synth->notes().back().key, 62);
    run(510);
    EXPECT_NEAR(device_volume(), 71, 2);
    run(600);
    EXPECT_EQ(device_volume(), 127);
    EXPECT_EQ(synth->notes(),
              (Notes{{0, 62}, {500, 62}, {1000, 62}, {1500, 62}, {2000, 62}, {0, 65}, {500, 65}, {1000, 65}}));

    // Back to the song that is fading out: it is not restarted.
    midi_crossfade(2, 600);
    run(500);
    midi_crossfade(5, 30);
    run(6000);
    EXPECT_EQ(synth->notes().back(), (MidiRecorder::Note{7500, 65}));

    midi_crossfade(2, 1);
    run(30);
    EXPECT_EQ(synth->notes().back().key, 62);
    EXPECT_EQ(device_volume(), 127);
}

TEST_F(Midi, ASongAskedForDuringAFadeOutPlaysOnAtFullVolume) {
    start();
    for (int fade_to : {0, 5}) {
        for (int asked : {2, 5}) {
            midi_stop();
            midi_play(2);
            run(100);
            midi_crossfade(fade_to, 120);
            run(500);
            midi_play(asked);
            run(3100);
            EXPECT_TRUE(midi_is_playing()) << fade_to << asked;
            EXPECT_EQ(device_volume(), 127) << fade_to << asked;
            MidiRecorder::Note last = asked == 2 ? MidiRecorder::Note{3500, 62} : MidiRecorder::Note{3000, 65};
            EXPECT_EQ(synth->notes().back(), last) << fade_to << asked;
        }
    }
}

TEST_F(Midi, NeitherAVolumeStepNorAStopClicks) {
    std::vector<PcmFrame> mix;
    audio_output_listen([&](std::span<const PcmFrame> frames) { mix.insert(mix.end(), frames.begin(), frames.end()); });
    start();
    midi_play(5);
    run(50);
    midi_set_volume(64);
    run(50);
    EXPECT_NEAR(mix.back().right, 16384 * 64 / 127, 2);
    midi_stop();
    run(50);
    audio_output_listen(nullptr);

    EXPECT_NEAR(mix.front().left, 16384, 1);
    EXPECT_EQ(mix.back().left, 0);
    for (size_t i = 1; i < mix.size(); i++) ASSERT_LE(std::abs(mix[i].left - mix[i - 1].left), 40) << i;
}

TEST_F(Midi, WithoutVolumeControlCrossFadesHappenAtOnce) {
    midi_devices()[0].has_volume = false;
    start();
    EXPECT_TRUE(log.has("midiOutGetVolume returned: ffffffff\nVolume control unsupported\n"));
    EXPECT_FALSE(midi_volume_supported());
    midi_crossfade(5, 600);
    EXPECT_TRUE(midi_is_playing());
    EXPECT_FALSE(midi_set_volume(3));
    midi_crossfade(0, 600);
    EXPECT_FALSE(midi_is_playing());
}

TEST_F(Midi, SettingAndDeviceChooseTheArchive) {
    const struct {
        const char *setting, *device, *archive, *title;
        size_t resets;
    } cases[] = {
        {"GENERAL_MIDI", "Any", "midi.lgp", "GENERAL MIDI", 1},
        {"yamaha_xg", "Any", "midi.lgp", "GENERAL MIDI", 1},
        {"GENERAL_MIDI", "YAMAHA SXG70 Driver", "ygm.lgp", "YAMAHA GM", 0},
        {"SOUNDFONT_MIDI", "Any", "awe.lgp", "AWE SOUNDFONT MIDI", 0},
        {"YAMAHA_XG", "YAMAHA SXG70 Driver", "xg.lgp", "YAMAHA XG MIDI", 0},
        {"YAMAHA_GM", "Any", "ygm.lgp", "YAMAHA GM", 0},
    };
    for (const auto& test : cases) {
        synth = MidiRecorder::install();
        midi_devices()[0].name = test.device;
        settings_set_text(KEY_MIDI, "MIDI_data", test.setting);
        log.take();
        EXPECT_FALSE(midi_init("gone"));
        EXPECT_TRUE(
            log.has(eng_format("midi data type: %s\nusing midi data file: gone\\%s\n", test.title, test.archive)));
        EXPECT_TRUE(log.has(eng_format("Failed to load: gone\\%s\n", test.archive)));
        EXPECT_EQ(synth->sysexes(), std::vector<Bytes>(test.resets, {0x7E, 0x7F, 0x09, 0x01, 0xF7}));
    }
}

TEST_F(Midi, StartFailsOnADeviceThatIsNotThere) {
    start();
    midi_shutdown();
    settings_set_number(KEY_MIDI, "MIDI_DeviceID", 7);
    EXPECT_FALSE(midi_init(folder.path()));
    EXPECT_TRUE(log.has("MULTIMEDIA ERROR: "));
    EXPECT_TRUE(log.take().ends_with("MIDI INIT FAILED - SADNESS :(\n"));
    midi_play(5);
    EXPECT_EQ(log.text(), "");
}

TEST_F(Midi, BadSongsEndInALogLine) {
    Bytes huge = endless_song(60);
    huge.resize(84'993);
    start({{2, endless_song(62)},
           {4, sample::bytes_of("RIFF")},
           {5, encode_midi({Track().note(0, 9, 0, 60)}, 0)},
           {6, huge}});
    const struct {
        int id;
        const char* line;
        bool plays;
    } cases[] = {
        {3, "ERROR reading MIDI data\n", false},
        {99, "ERROR reading MIDI data\n", false},
        {4, "MIDI ERROR - playback aborted\n", false},
        {5, "MIDI ERROR - playback aborted\n", false},
        {6, "MIDI LGP ERROR: file size exceeds maxmimum MIDI file size\n", true},
    };
    for (const auto& test : cases) {
        midi_play(2);
        log.take();
        midi_play(test.id);
        EXPECT_TRUE(log.has(test.line)) << test.id;
        EXPECT_EQ(midi_is_playing(), test.plays) << test.id;
    }
}

TEST_F(Midi, ALostDeviceSilencesThePlayerForGood) {
    start();
    midi_play(5);
    synth->broken = true;
    run(100);
    EXPECT_TRUE(log.take().ends_with("KABOOM!: MIDI is HOSED - unable to recover.\n"));
    synth->broken = false;
    midi_play(2);
    midi_stop();
    EXPECT_EQ(log.text(), "");
}

// Worth running under the thread sanitizer.
struct MidiOnThreads : MidiFixture {
    MidiOnThreads() : MidiFixture(false) { setenv("SDL_AUDIODRIVER", "dummy", 1); }
};

TEST_F(MidiOnThreads, StartsStopsAndCloses200Times) {
    // So fast that the callback is refilling all the time.
    Track busy = Track().tempo(0, 1000).marker(0, "loopStart").note(0, 100, 0, 60).marker(480, "loopEnd");
    start({{5, encode_midi({busy})}});
    for (int round = 0; round < 200; round++) {
        midi_play(5);
        ASSERT_TRUE(midi_is_playing());
        clock_sleep_ms(round % 8);
        midi_set_volume(100);
        midi_set_tempo(round);
        if (round % 3 == 0) midi_pause();
        midi_stop();
        ASSERT_FALSE(midi_is_playing());
    }
    EXPECT_FALSE(synth->notes().empty());
    EXPECT_FALSE(log.has("ERROR"));
}

}  // namespace
