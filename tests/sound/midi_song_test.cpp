#include "sound/midi_song.h"

#include <gtest/gtest.h>

#include "sample/content/sound/songs.h"
#include "sample/formats/midi.h"
#include "tests/support/log.h"

namespace {

using Track = sample::MidiTrack;

// The first events of a song as text: "delta:bytes" each.
std::string events_of(const Bytes& file, int buffers = 1) {
    std::optional<MidiSong> song = midi_song_open(file);
    if (!song) return "refused";
    std::string text;
    for (MidiBuffer buffer; buffers-- > 0 && midi_fill_buffer(buffer, *song);)
        for (const MidiEvent& event : buffer.events) {
            text += eng_format("%u:", event.delta);
            if (event.kind == MidiEvent::Kind::Tempo) text += eng_format("tempo%u", event.tempo);
            if (event.kind == MidiEvent::Kind::Short)
                text += eng_format("%02X%02X%02X", event.message.status, event.message.data1, event.message.data2);
            for (uint8_t byte : event.sysex) text += eng_format("%02x", byte);
            text += " ";
        }
    return text + (song->end_of_data ? "end" : "...");
}

Bytes with_byte(Bytes file, size_t at, uint8_t value) {
    file.at(at) = value;
    return file;
}

TEST(MidiSong, TurnsFilesIntoEvents) {
    Track note = Track().note(10, 200, 0, 0x3C);
    Bytes one_track = sample::encode_midi({note});
    const struct {
        const char* name;
        Bytes file;
        const char* events;
    } cases[] = {
        {"merged by time, the lower track first",
         sample::encode_midi({Track().tempo(0, 600000).program(10, 1, 5), note, Track().control(20, 2, 7, 0x40)}),
         "0:tempo600000 10:C10500 0:903C64 10:B20740 190:903C00 end"},
        {"channel pressure has one data byte", sample::encode_midi({Track().raw(1, {0xD3, 9}).raw(2, {0xE3, 1, 2})}),
         "1:D30900 1:E30102 end"},
        {"system exclusive ends at its end byte",
         sample::encode_midi({Track().raw(5, {0xF0, 4, 0x43, 0x10, 0xF7, 0x55}).program(6, 0, 1)}),
         "5:4310f7 1:C00100 end"},
        {"system messages and other meta events are skipped",
         sample::encode_midi({Track()
                                  .raw(1, {0xF2, 1, 2})
                                  .raw(2, {0xF8})
                                  .raw(3, {0xF7, 1, 9})
                                  .raw(4, {0xFF, 1, 1, 'x'})
                                  .program(5, 0, 1)}),
         "5:C00100 end"},
        {"loopEnd without loopStart",
         sample::encode_midi({Track().marker(0, "loopStarts").marker(50, "loopEnd"), note}),
         "10:903C64 200:903C00 end"},
        {"a loop of no length", sample::encode_midi({Track().marker(10, "loopStart").marker(10, "loopEnd"), note}),
         "10:903C64 200:903C00 end"},
        {"more tracks announced than there are", with_byte(one_track, 10, 0xFF), "10:903C64 200:903C00 end"},
        {"a track longer than the file", with_byte(one_track, 18, 0x7F), "10:903C64 200:903C00 end"},
        {"cut inside an event", Bytes(one_track.begin(), one_track.end() - 5), "10:903C64 end"},
        {"no tracks", sample::encode_midi({}), "end"},
        {"another kind of file", with_byte(one_track, 0, 'R'), "refused"},
    };
    for (const auto& test : cases) EXPECT_EQ(events_of(test.file), test.events) << test.name;
}

TEST(MidiSong, IsReadABufferAtATime) {
    Bytes file = sample::make_song(sample::SONG_OPENING);
    MidiSong song = *midi_song_open(file);
    MidiBuffer buffer;
    ASSERT_TRUE(midi_fill_buffer(buffer, song));
    EXPECT_EQ(buffer.events.size(), 69u);
    EXPECT_EQ(song.tempo, 750000u);
}

TEST(MidiSong, NoDamageTakesTheReaderOutOfTheFile) {
    LogCapture log;
    Bytes file = sample::make_song(4);
    for (size_t at = 0; at < file.size(); at++) {
        events_of(Bytes(file.begin(), file.begin() + at), 3);
        for (uint8_t value : {0x00, 0x7F, 0xF0, 0xFF}) events_of(with_byte(file, at, value), 3);
    }
    EXPECT_TRUE(log.has("MIDI track 1 is cut off\n"));
}

}  // namespace
