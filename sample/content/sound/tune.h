// Arranges a tune, written down as melody and chords, for a small band.
#pragma once

#include <string>

#include "sample/formats/midi.h"

namespace sample {

// General MIDI programs.
enum Instrument {
    PIANO = 0,
    CELESTA = 8,
    NYLON_GUITAR = 24,
    ACOUSTIC_BASS = 32,
    CELLO = 42,
    CONTRABASS = 43,
    PIZZICATO = 45,
    HARP = 46,
    STRINGS = 48,
    SLOW_STRINGS = 49,
    TRUMPET = 56,
    HORN = 60,
    OBOE = 68,
    CLARINET = 71,
    FLUTE = 73,
};

// The introduction is played once. Then the verse comes twice, the second time fuller and with a second voice, and
// these two repeat for ever.
struct Tune {
    int quarters_per_minute;
    std::string introduction;  // chords, a word for each bar: "D", "F#m", "Bb", or two halves "G,A"
    std::string chords;
    std::string melody;       // "F#5:3" is a note three eighths long, "-:2" a rest; "|" is only for the eye
    std::vector<int> figure;  // the accompaniment's note on each eighth of a bar, counted upward through the chord
    Instrument first_lead, second_lead;
    bool deep_second = false;  // the second lead, a horn or a cello, sings an octave lower
    Instrument accompaniment, bass;
    // For each eighth of a bar.
    std::string bass_line = "1-------";  // "1", "3" and "5" are the chord's notes, "8" the octave, "-" holds on
    std::string drums = "";              // "B" the bass drum, "S" the snare, "t" the tambourine, "-" a rest
    int loudness = 92;                   // in hundredths of each player's volume, 100 at most
};

// All instruments are then equally loud at the same velocity.
void seat_player(MidiTrack& track, int channel, Instrument instrument, int loudness);

Bytes arrange_tune(const Tune& tune);

}  // namespace sample
