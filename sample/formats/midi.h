// Encoder of Standard MIDI Files.
#pragma once

#include <string_view>

#include "sample/formats/bytes.h"

namespace sample {

constexpr int MIDI_QUARTER = 480;  // ticks

// Calls chain and may come in any order of time; events of one tick keep the order of the calls.
struct MidiTrack {
    struct Event {
        int tick;
        Bytes bytes;
    };
    std::vector<Event> events;

    MidiTrack& raw(int tick, Bytes bytes);
    MidiTrack& note(int tick, int length, int channel, int key, int velocity = 100);
    MidiTrack& program(int tick, int channel, int program);
    MidiTrack& control(int tick, int channel, int controller, int value);
    MidiTrack& tempo(int tick, int microseconds_per_quarter);
    MidiTrack& marker(int tick, std::string_view text);
};

// Uses running status. Each track ends with its last event.
Bytes encode_midi(std::vector<MidiTrack> tracks, int division = MIDI_QUARTER);

}  // namespace sample
