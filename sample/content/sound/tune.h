// Arranges a tune, written down as melody and chords, for a small band.
#pragma once

#include <string>

#include "sample/formats/bytes.h"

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

// The introduction is played once. Then the verse comes twice, the second time fuller, and these two repeat for ever.
struct Tune {
    int quarters_per_minute;
    std::string introduction;  // chords, a word for each bar: "D", "F#m", "Bb", or two halves "G,A"
    std::string chords;
    std::string melody;       // "F#5:3" is a note three eighths long, "-:2" a rest; "|" is only for the eye
    std::vector<int> figure;  // the accompaniment's note on each eighth of a bar, counted upward through the chord
    Instrument first_lead, second_lead, accompaniment, bass;
    std::string drums = "";  // for each eighth of a bar: "B" the bass drum, "S" the snare, "t" the tambourine
    int loudness = 100;      // in hundredths of each player's volume
};

Bytes arrange_tune(const Tune& tune);

}  // namespace sample
