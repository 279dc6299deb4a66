// The MIDI output devices. Both play through one synthesizer; the second also takes banks (soundfont_manager.h).
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/audio/midi_synth.h"

// 0 is success; the sound library's error texts know the others.
using MidiResult = uint32_t;
constexpr MidiResult MIDI_OK = 0;
constexpr MidiResult MIDI_BAD_DEVICE_ID = 2;
constexpr MidiResult MIDI_BAD_HANDLE = 5;
constexpr MidiResult MIDI_NO_DRIVER = 6;
constexpr MidiResult MIDI_NOT_SUPPORTED = 8;
constexpr MidiResult MIDI_BAD_PARAMETER = 11;

constexpr int MIDI_MAPPER = -1;  // stands for the first device
constexpr int MIDI_MAKER_SOUNDFONT = 2;

struct MidiDevice {
    std::string name;
    int maker = 1;
    int product = 1;
    bool has_volume = true;
    uint32_t volume = 0xFFFFFFFF;  // left in the low half, right in the high one; it outlasts the streams
    std::shared_ptr<MidiSynth> synth;
};

// For the main thread. Tests change the list while no stream is open.
std::vector<MidiDevice>& midi_devices();
MidiDevice* midi_device_find(int id);
