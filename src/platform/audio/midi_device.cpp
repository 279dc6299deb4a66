/*
 * Builds the device list on first use, with one synthesizer shared by both entries, and turns ids
 * into pointers into that list.
 */
#include "platform/audio/midi_device.h"

std::vector<MidiDevice>& midi_devices() {
    static std::vector<MidiDevice> devices = [] {
        std::shared_ptr<MidiSynth> synth = midi_synth_fluid();
        return std::vector<MidiDevice>{
            {.name = "General MIDI Synthesizer", .synth = synth},
            {.name = "SoundFont Synthesizer", .maker = MIDI_MAKER_SOUNDFONT, .synth = synth},
        };
    }();
    return devices;
}

// A negative id other than MIDI_MAPPER turns into a huge index and so gives null.
MidiDevice* midi_device_find(int id) {
    size_t index = id == MIDI_MAPPER ? 0 : static_cast<size_t>(id);
    return index < midi_devices().size() ? &midi_devices()[index] : nullptr;
}
