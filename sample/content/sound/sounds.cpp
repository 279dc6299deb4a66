// The sound effects and the wave songs, all played on one small instrument: sine partials that die away.
#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <complex>
#include <numbers>

#include "sample/content/content.h"
#include "sample/formats/audio.h"
#include "src/sound/media_tables.h"

namespace sample {
namespace {

constexpr int RATE = 22050;
constexpr double ATTACK_SECONDS = 0.004;  // just enough not to click
constexpr double FADE_BY_END = 7;         // a note's end is e^7 times softer than its start

struct Partial {
    double ratio;
    double level;
};
using Timbre = std::array<Partial, 3>;
constexpr Timbre SOFT = {{{1, 1}, {2, 0.15}, {3, 0.04}}};
constexpr Timbre HARP = {{{1, 1}, {2, 0.4}, {3, 0.15}}};
constexpr Timbre BELL = {{{1, 1}, {2.76, 0.18}, {2, 0.25}}};
constexpr Timbre WOOD = {{{1, 1}, {2.3, 0.5}, {3.9, 0.25}}};

struct Note {
    double start;  // seconds
    double key;    // 69 is 440 Hz, 12 more an octave
    double length;
    Timbre timbre = SOFT;
    double level = 0.3;
};
using Notes = std::vector<Note>;

size_t frames(double seconds) { return std::lround(seconds * RATE); }

// Each partial is a point that turns and shrinks a little with every frame; the high ones fade first.
void add_note(std::vector<double>& signal, const Note& note) {
    size_t first = frames(note.start), count = frames(note.length);
    signal.resize(std::max(signal.size(), first + count));
    double hertz = 440 * std::exp2((note.key - 69) / 12);
    for (const Partial& partial : note.timbre) {
        double shrink = std::exp(-FADE_BY_END * std::sqrt(partial.ratio) / count);
        std::complex<double> turn = std::polar(shrink, 2 * std::numbers::pi * hertz * partial.ratio / RATE);
        std::complex<double> point = note.level * partial.level;
        for (size_t i = 0; i < count; i++, point *= turn) {
            signal[first + i] += point.imag() * std::min(1.0, i / (ATTACK_SECONDS * RATE));
        }
    }
}

Sound play(const Notes& notes) {
    std::vector<double> signal;
    for (const Note& note : notes) add_note(signal, note);
    Sound sound{.rate = RATE};
    for (double level : signal) sound.samples.push_back(std::lround(std::clamp(level, -1.0, 1.0) * INT16_MAX));
    return sound;
}

// The keys one after the other, `gap` seconds apart.
Notes run(const std::vector<double>& keys, double gap, double length, Timbre timbre, double level = 0.22) {
    Notes notes;
    for (double key : keys) notes.push_back({notes.size() * gap, key, length, timbre, level});
    return notes;
}

void append(Notes& notes, double start, const Notes& more) {
    for (Note note : more) {
        note.start += start;
        notes.push_back(note);
    }
}

std::map<int, Sound> effects() {
    return {
        {1, play({{0, 84, 0.09}})},                                        // cursor
        {2, play(run({79, 86}, 0.06, 0.3, SOFT))},                         // accepted, ready
        {3, play(run({52, 51}, 0.09, 0.2, HARP, 0.3))},                    // refused
        {4, play(run({79, 72}, 0.05, 0.16, SOFT))},                        // cancel
        {41, play(run({76, 72, 69, 64, 60, 57}, 0.05, 0.3, WOOD, 0.18))},  // away from the battle
        {43, play(run({48, 55, 60, 63, 67, 70, 72, 75, 79, 82, 84, 87, 91}, 0.055, 0.7, HARP, 0.15))},  // swirl
        {44, play(run({88, 93}, 0.02, 0.07, BELL, 0.16))},                    // money is counted
        {45, play({{0, 81, 0.04, WOOD, 0.18}})},                              // points are counted
        {54, play({{0, 62, 0.05, WOOD, 0.2}, {0.08, 50, 0.14, WOOD, 0.3}})},  // a door's latch
        {208, play(run({72, 79, 84}, 0.09, 0.7, BELL))},                      // saved, loaded
        {263, play(run({72, 76, 79, 84, 88}, 0.05, 0.5, SOFT, 0.18))},        // an item is used
        {264, play(run({69, 73, 76, 81, 85}, 0.05, 0.5, BELL, 0.16))},        // a spell is used
        {384, play(run({67, 72, 76, 79, 76, 84}, 0.09, 0.6, HARP))},          // a new level
        {447, play(run({64, 76}, 0.04, 0.14, WOOD))},                         // equipment is moved
        {451, play(run({83, 88, 95}, 0.06, 0.3, BELL, 0.16))},                // coins
        {467, play(run({60, 67, 72}, 0.04, 0.2, WOOD))},                      // the reels start
        {481, play(run({81, 85, 88, 93}, 0.07, 0.6, BELL, 0.17))},            // something is learned
        {483, play({{0, 57, 0.12, WOOD, 0.35}})},                             // a reel stops
    };
}

// Four bars of harp and bells. The loop runs from the second bar to a fifth that is the first again, so that what
// still rings at its end also rings at its start.
Sound looping_song() {
    constexpr double BEAT = 0.3, BAR = 6 * BEAT;
    struct Bar {
        std::vector<double> harp, tune;
    };
    const Bar bars[] = {{{45, 52, 57, 60, 57, 52}, {76, 72}},
                        {{41, 48, 53, 57, 53, 48}, {77, 81}},
                        {{48, 55, 60, 64, 60, 55}, {79, 76}},
                        {{43, 50, 55, 59, 55, 50}, {74, 71}}};
    Notes notes;
    for (size_t i = 0; i <= std::size(bars); i++) {
        const Bar& bar = bars[i % std::size(bars)];
        append(notes, i * BAR, run(bar.harp, BEAT, 1.5, HARP, 0.16));
        append(notes, i * BAR, run(bar.tune, 3 * BEAT, BAR, BELL, 0.14));
    }
    Sound song = play(notes);
    song.loop = {frames(BAR), frames((std::size(bars) + 1) * BAR)};
    song.samples.resize(song.loop->end);
    return song;
}

Sound closing_song() {
    Notes notes = run({53, 60, 65, 69, 55, 62, 67, 71}, 0.22, 1.2, HARP, 0.16);
    append(notes, 1.8, run({48, 55, 64, 72, 79}, 0.05, 2.2, BELL, 0.12));
    return play(notes);
}

std::string stem(int music) {
    std::string name(MIDI_SONG_NAMES[music]);
    for (char& letter : name) letter = std::tolower(letter);
    return name;
}

std::string wave_path(int music) { return "data/music/" + stem(music) + ".wav"; }

void add_song(Game& game, const Sound& song, int music, std::initializer_list<int> also) {
    game.files[wave_path(music)] = encode_wave(song);
    for (int other : also) game.links[wave_path(other)] = wave_path(music);
}

}  // namespace

void add_sounds(Game& game) {
    EffectBank bank = encode_effect_bank(effects());
    game.files["data/sound/audio.fmt"] = bank.index;
    game.files["data/sound/audio.dat"] = bank.data;

    Writer index;
    for (size_t music = 1; music < std::size(MIDI_SONG_NAMES); music++) index.text(stem(music)).text("\r\n");
    game.files["data/music/music.idx"] = index.bytes;

    // 15, 65, 88 and 97 are always waves; 1, 2, 7 and 81 when the setting wave_music says so.
    add_song(game, looping_song(), 15, {65, 88, 1, 2, 7, 81});
    add_song(game, closing_song(), 97, {});
}

}  // namespace sample
