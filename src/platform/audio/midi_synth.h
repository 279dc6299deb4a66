// What turns MIDI messages into sound: FluidSynth, or a recorder in tests. Every member may be called from any thread.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "platform/audio/mixer.h"
#include "platform/bytes.h"

constexpr int MIDI_CHANNELS = 16;

enum MidiStatus : uint8_t {
    MIDI_NOTE_OFF = 0x80,
    MIDI_NOTE_ON = 0x90,
    MIDI_KEY_PRESSURE = 0xA0,
    MIDI_CONTROL = 0xB0,
    MIDI_PROGRAM = 0xC0,
    MIDI_CHANNEL_PRESSURE = 0xD0,
    MIDI_PITCH_BEND = 0xE0,
    MIDI_SYSEX = 0xF0,
    MIDI_SYSEX_END = 0xF7,
    MIDI_META = 0xFF,
};

enum MidiControl : uint8_t { MIDI_EXPRESSION = 11, MIDI_SUSTAIN = 64, MIDI_ALL_NOTES_OFF = 123 };

struct MidiMessage {
    uint8_t status = 0;
    uint8_t data1 = 0;
    uint8_t data2 = 0;
    bool operator==(const MidiMessage&) const = default;
};

constexpr MidiMessage midi_message(MidiStatus kind, int channel, uint8_t data1, uint8_t data2) {
    return {static_cast<uint8_t>(kind | channel), data1, data2};
}

class MidiSynth {
public:
    virtual ~MidiSynth() = default;

    virtual bool working() = 0;
    virtual void wake() = 0;   // loads now what would otherwise be loaded when the first frames are heard
    virtual void reset() = 0;  // silence, and every channel as it is at the start; the banks stay

    virtual void short_msg(MidiMessage message) = 0;
    virtual void sysex(ByteView message) = 0;  // what follows the 0xF0

    // A SoundFont's presets, from this bank number up. They go before the General MIDI set, which always stays.
    virtual bool load_bank(int bank, const std::string& path) = 0;
    virtual void clear_bank(int bank) = 0;

    // As a voice of the mixer is pulled.
    virtual void render(std::span<StereoFrame> out, bool heard) = 0;
};

// Costs nothing until it is woken or heard.
std::shared_ptr<MidiSynth> midi_synth_fluid();
