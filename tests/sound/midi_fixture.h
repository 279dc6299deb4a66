// The MIDI player on the virtual clock, with a recorder for a synthesizer and an archive of the test's own songs.
#pragma once

#include <gtest/gtest.h>

#include <map>

#include "engine/config.h"
#include "platform/clock.h"
#include "platform/settings.h"
#include "sample/formats/lgp.h"
#include "sample/formats/midi.h"
#include "sound/media_names.h"
#include "sound/midi.h"
#include "tests/support/files.h"
#include "tests/support/log.h"
#include "tests/support/midi_recorder.h"

using Notes = std::vector<MidiRecorder::Note>;

struct MidiFixture : testing::Test {
    TempFolder folder;
    LogCapture log;
    std::shared_ptr<MidiRecorder> synth = MidiRecorder::install();

    explicit MidiFixture(bool virtual_clock = true) {
        if (virtual_clock) clock_use_virtual();
        settings_use_file(folder / "settings.ini");
        app_paths.music_path = folder.path();
        write_file(folder / "music.idx", "\n");  // its lack would be logged
    }
    ~MidiFixture() override { midi_shutdown(); }

    // One note every half second, for ever.
    static Bytes endless_song(int key) {
        return sample::encode_midi(
            {sample::MidiTrack().marker(0, "loopStart").note(0, 100, 0, key).marker(480, "loopEnd")});
    }

    void start(const std::map<int, Bytes>& songs) {
        std::vector<sample::ArchiveMember> members;
        for (const auto& [id, song] : songs) members.push_back({std::string(*midi_song_name(id)) + ".mid", song});
        write_file(folder / "midi.lgp", sample::encode_lgp(members));
        ASSERT_TRUE(midi_init(folder.path()));
    }
    void start() { start({{2, endless_song(62)}, {5, endless_song(65)}}); }

    // As the game does it, frame by frame.
    static void run(int ms) {
        for (int passed = 0; passed < ms; passed += 10) {
            clock_sleep_ms(10);
            midi_update();
        }
    }

    static int device_volume() {
        return static_cast<int>(((midi_devices()[0].volume & 0xFFFF) * 127 + 0x7FFF) / 0xFFFF);
    }
};
