// Reads a Standard MIDI File bit by bit as one sequence of stream events: its tracks merged by time, and the stretch
// between the markers "loopStart" and "loopEnd" repeated for ever.
#pragma once

#include <optional>
#include <vector>

#include "platform/audio/midi_stream.h"
#include "platform/bytes.h"

struct MidiTrack {
    ByteReader cursor;
    uint32_t next_tick = 0;
    uint8_t running_status = 0;
    bool ended = false;
};

struct MidiSong {
    uint16_t division = 0;
    uint32_t tempo = MIDI_DEFAULT_TEMPO;  // of the last tempo event that was read
    std::vector<MidiTrack> tracks;
    uint32_t written_tick = 0;  // of the last event in any buffer
    bool end_of_data = false;

    std::vector<MidiTrack> loop_snapshot;  // empty until "loopStart"
    uint32_t loop_start_tick = 0;
};

struct MidiBuffer {
    std::vector<MidiEvent> events;
    size_t bytes_used = 0;  // the measure by which it is full
};

// Nothing for what is no MIDI file. `file` must outlive the song and its events. A track ends where it is cut off.
std::optional<MidiSong> midi_song_open(ByteView file);

// Replaces the buffer's events by the song's next ones; false when there are none.
bool midi_fill_buffer(MidiBuffer& buffer, MidiSong& song);

// The same message on every channel.
void midi_put_all_channels(MidiStatus kind, uint8_t data1, uint8_t data2, uint32_t delta, MidiBuffer& buffer);
