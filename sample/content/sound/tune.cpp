#include "sample/content/sound/tune.h"

#include <algorithm>
#include <sstream>

#include "sample/formats/midi.h"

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

struct Band {
    const Tune& tune;
    std::vector<MidiTrack> tracks{PART_COUNT};

    int level(int volume) const { return volume * tune.loudness / 100; }

    void seat(Part part, Instrument instrument, int volume, int pan) {
        tracks[part].program(0, part, instrument).control(0, part, VOLUME, level(volume)).control(0, part, PAN, pan);
        tracks[part].control(0, part, REVERB, part == BASS ? 30 : 80);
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
                 place == 0 ? 80 : 68 - place % 2 * 8);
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
                note(BASS, tick, eighths, chord.key(36), 72);
                for (int step = 0; step < 3; step++)
                    note(PAD, tick, eighths, chord.close_key(55, step), full ? 68 : 52);
                if (full) note(SPARKLE, tick + eighths / 2 * EIGHTH, eighths / 2, chord.close_key(81, 2), 54);
                tick += eighths * EIGHTH;
            }
        }
        return tick;
    }

    MidiTrack drum_track(int end) const {
        MidiTrack track;
        track.control(0, DRUM_CHANNEL, VOLUME, level(100));
        for (int eighth = 0; eighth * EIGHTH < end; eighth++) {
            const char drum = tune.drums[eighth % tune.drums.size()];
            const int key = drum == 'B' ? 36 : drum == 'S' ? 38 : 54;
            track.note(eighth * EIGHTH, EIGHTH / 2, DRUM_CHANNEL, key, drum == 't' ? 46 : 78);
        }
        return track;
    }

    void play_melody(Part part, int tick, int transposition) {
        for (std::string word : words_of(tune.melody)) {
            int eighths = std::stoi(word.substr(word.find(':') + 1));
            if (word[0] != '-') {
                int key = take_pitch(word);
                key += 12 * (word[0] - '0' + 1);
                // As a singer would: more for the high notes and the long ones.
                note(part, tick, eighths, key + transposition, 76 + (key - 72) + std::min(eighths, 4) * 2);
            }
            tick += eighths * EIGHTH;
        }
    }
};

}  // namespace

Bytes arrange_tune(const Tune& tune) {
    Band band{tune};
    band.seat(FIRST_LEAD, tune.first_lead, 104, 70);
    band.seat(SECOND_LEAD, tune.second_lead, 92, 54);
    band.seat(ACCOMPANIMENT, tune.accompaniment, 104, 42);
    band.seat(BASS, tune.bass, 84, 68);
    band.seat(PAD, SLOW_STRINGS, 78, 84);
    band.seat(SPARKLE, CELESTA, 76, 96);

    int first_verse = band.play_chords(tune.introduction, 0, false);
    int second_verse = band.play_chords(tune.chords, first_verse, false);
    int end = band.play_chords(tune.chords, second_verse, true);
    band.play_melody(FIRST_LEAD, first_verse, 0);
    band.play_melody(FIRST_LEAD, second_verse, 0);
    band.play_melody(SECOND_LEAD, second_verse, -12);
    if (!tune.drums.empty()) band.tracks.push_back(band.drum_track(end));

    // The markers go first, so that the notes on a loop's first tick are inside it.
    MidiTrack conductor;
    conductor.tempo(0, 60'000'000 / tune.quarters_per_minute).marker(first_verse, "loopStart").marker(end, "loopEnd");
    band.tracks.insert(band.tracks.begin(), conductor);
    return encode_midi(band.tracks);
}

}  // namespace sample
