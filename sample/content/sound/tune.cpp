#include "sample/content/sound/tune.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace sample {
namespace {

constexpr int EIGHTH = MIDI_QUARTER / 2;
constexpr int BREATH = 12;  // ticks between a note and the next, so that a repeated one sounds again
constexpr int DRUM_CHANNEL = 9;
constexpr int VOLUME = 7, PAN = 10, REVERB = 91;

enum Part { FIRST_LEAD, SECOND_LEAD, ACCOMPANIMENT, BASS, PAD, SPARKLE, PART_COUNT };  // each is a channel and a track

std::vector<std::string> words_of(const std::string& text, char separator = ' ') {
    std::vector<std::string> words;
    std::istringstream in(text);
    for (std::string word; std::getline(in, word, separator);)
        if (!word.empty() && word != "|") words.push_back(word);
    return words;
}

// Takes a note's name off the front of `text`; answers its semitones above C.
int take_pitch(std::string& text) {
    constexpr int NATURALS[] = {9, 11, 0, 2, 4, 5, 7};
    int pitch = NATURALS[text[0] - 'A'];
    int accidental = text[1] == '#' ? 1 : text[1] == 'b' ? -1 : 0;
    text.erase(0, accidental ? 2 : 1);
    return pitch + accidental;
}

struct Chord {
    int root;
    int third;

    explicit Chord(std::string name) : root(take_pitch(name)), third(name == "m" ? 3 : 4) {}

    int interval(int step) const { return step / 3 * 12 + (step % 3 == 0 ? 0 : step % 3 == 1 ? third : 7); }
    // The root that lies in the octave from `lowest` up, and the chord's notes above it.
    int key(int lowest, int step = 0) const { return lowest + (root + 120 - lowest) % 12 + interval(step); }
    // Every note within that octave: the voices then move as little as they can from chord to chord.
    int close_key(int lowest, int step) const { return lowest + (key(lowest, step) - lowest) % 12; }
};

// The SoundFont's instruments differ by 15 dB; at these volumes all are equally loud.
int even_volume(Instrument instrument) {
    switch (instrument) {
    case HARP:
    case STRINGS: return 66;
    case HORN: return 82;
    case NYLON_GUITAR: return 92;
    case OBOE:
    case CONTRABASS: return 98;
    case CELLO:
    case SLOW_STRINGS:
    case PIZZICATO: return 104;
    case TRUMPET: return 108;
    case FLUTE: return 112;
    case CLARINET: return 120;
    default: return 127;
    }
}

struct Band {
    const Tune& tune;
    std::vector<MidiTrack> tracks{PART_COUNT};
    std::vector<Chord> harmony = {};  // on each eighth from the start

    void seat(Part part, Instrument instrument, int pan) {
        seat_player(tracks[part], part, instrument, tune.loudness);
        tracks[part].control(0, part, PAN, pan).control(0, part, REVERB, part == BASS ? 30 : 80);
    }

    void note(Part part, int tick, int eighths, int key, int velocity) {
        tracks[part].note(tick, eighths * EIGHTH - BREATH, part, key, velocity);
    }

    // Each note rings until its string is plucked again or the chord changes.
    void play_figure(const Chord& chord, std::span<const int> steps, int tick) {
        for (auto step = steps.begin(); step != steps.end(); ++step) {
            int place = static_cast<int>(step - steps.begin());
            int eighths = static_cast<int>(std::find(step + 1, steps.end(), *step) - step);
            note(ACCOMPANIMENT, tick + place * EIGHTH, eighths, chord.key(45, *step),
                 place == 0 ? 92 : 80 - place % 2 * 8);
        }
    }

    void play_bass(const Chord& chord, const std::string& line, int tick) {
        for (size_t place = 0; place < line.size();) {
            const size_t next = std::min(line.find_first_not_of('-', place + 1), line.size());
            const int key = line[place] == '8' ? chord.key(36) + 12 : chord.close_key(36, (line[place] - '1') / 2);
            note(BASS, tick + int(place) * EIGHTH, int(next - place), key, place == 0 ? 100 : 88);
            place = next;
        }
    }

    // Answers the tick at which they end.
    int play_chords(const std::string& chords, int tick, bool full) {
        for (const std::string& bar : words_of(chords)) {
            std::vector<std::string> names = words_of(bar, ',');
            int eighths = static_cast<int>(tune.figure.size() / names.size());
            for (const std::string& name : names) {
                Chord chord(name);
                play_figure(chord, std::span(tune.figure).first(eighths), tick);
                play_bass(chord, tune.bass_line.substr(0, eighths), tick);
                for (int step = 0; step < 3; step++)
                    note(PAD, tick, eighths, chord.close_key(55, step), full ? 72 : 60);
                if (full) note(SPARKLE, tick + eighths / 2 * EIGHTH, eighths / 2, chord.close_key(81, 2), 84);
                harmony.insert(harmony.end(), eighths, chord);
                tick += eighths * EIGHTH;
            }
        }
        return tick;
    }

    MidiTrack drum_track(int end) const {
        MidiTrack track;
        track.control(0, DRUM_CHANNEL, VOLUME, 115 * tune.loudness / 100);
        for (int eighth = 0; eighth * EIGHTH < end; eighth++) {
            const char drum = tune.drums[eighth % tune.drums.size()];
            if (drum == '-') continue;
            const int key = drum == 'B' ? 36 : drum == 'S' ? 38 : 54;
            track.note(eighth * EIGHTH, EIGHTH / 2, DRUM_CHANNEL, key, drum == 't' ? 84 : 100);
        }
        return track;
    }

    // The chord's next note that lies a third or more below.
    int second_voice(int key, const Chord& chord) const {
        for (key -= 3;; key--) {
            const int interval = (key - chord.root + 120) % 12;
            if (interval == 0 || interval == chord.third || interval == 7) return tune.deep_second ? key - 12 : key;
        }
    }

    void play_melody(Part part, int tick, int end) {
        for (std::string word : words_of(tune.melody)) {
            int eighths = std::stoi(word.substr(word.find(':') + 1));
            if (word[0] != '-') {
                int key = take_pitch(word);
                key += 12 * (word[0] - '0' + 1);
                // As a singer would: more for the high notes and the long ones.
                const int more = std::max(key - 72, 0) / 2 + std::min(eighths, 4) * 2;
                if (part == SECOND_LEAD) key = second_voice(key, harmony[tick / EIGHTH]);
                note(part, tick, eighths, key, (part == FIRST_LEAD ? 84 : tune.deep_second ? 84 : 66) + more);
            }
            tick += eighths * EIGHTH;
        }
        if (tick != end) throw std::invalid_argument("melody and chords differ in length");
    }
};

}  // namespace

void seat_player(MidiTrack& track, int channel, Instrument instrument, int loudness) {
    track.program(0, channel, instrument).control(0, channel, VOLUME, even_volume(instrument) * loudness / 100);
}

Bytes arrange_tune(const Tune& tune) {
    Band band{tune};
    band.seat(FIRST_LEAD, tune.first_lead, 70);
    band.seat(SECOND_LEAD, tune.second_lead, 54);
    band.seat(ACCOMPANIMENT, tune.accompaniment, 42);
    band.seat(BASS, tune.bass, 68);
    band.seat(PAD, SLOW_STRINGS, 84);
    band.seat(SPARKLE, CELESTA, 96);

    int first_verse = band.play_chords(tune.introduction, 0, false);
    int second_verse = band.play_chords(tune.chords, first_verse, false);
    int end = band.play_chords(tune.chords, second_verse, true);
    band.play_melody(FIRST_LEAD, first_verse, second_verse);
    band.play_melody(FIRST_LEAD, second_verse, end);
    band.play_melody(SECOND_LEAD, second_verse, end);
    if (!tune.drums.empty()) band.tracks.push_back(band.drum_track(end));

    // The markers go first, so that the notes on a loop's first tick are inside it.
    MidiTrack conductor;
    conductor.tempo(0, 60'000'000 / tune.quarters_per_minute).marker(first_verse, "loopStart").marker(end, "loopEnd");
    band.tracks.insert(band.tracks.begin(), conductor);
    return encode_midi(band.tracks);
}

}  // namespace sample
