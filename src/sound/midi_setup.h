// What the settings choose at the start: a synthesizer, and the arrangement of the songs that suits it.
#pragma once

#include <string>

#include "platform/audio/midi_device.h"

struct MidiSetup {
    int device_id;
    MidiDevice device;  // without a maker where there is no such device
    bool volume_curve;
};
MidiSetup midi_setup_read();

// As LGP_MIDI. For General MIDI the synthesizer is switched to that first.
bool midi_setup_open_songs(const MidiSetup& setup, const std::string& folder);
