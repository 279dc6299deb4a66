#include "sample/content/sound/instrument.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>
#include <span>

#include "sample/shading.h"

namespace sample {
namespace {

constexpr int RATE = 22050;
constexpr double ATTACK_SECONDS = 0.004;  // just enough not to click
constexpr double CEILING = 0.5;           // no sound is louder, since the music needs the other half
constexpr double TURN = 2 * std::numbers::pi;
constexpr size_t GLIDE_FRAMES = 32;  // between two changes of pitch

// A steady note's swings fit its length a whole number of times.
double fitted(double hertz, const Note& note) {
    double seconds = double(sound_frames(note.length)) / RATE;
    return note.steady ? std::max(std::round(hertz * seconds), 1.0) / seconds : hertz;
}

double hertz_at(const Note& note, double share) { return 440 * std::exp2((note.key + note.glide * share - 69) / 12); }

// By how much a note shrinks with every frame once it has come in.
double shrinking(const Note& note, double haste, size_t count) {
    return note.steady ? 1 : std::exp(-note.fade * haste / (count * (1 - note.swell) + 1));
}

// A point that turns a little with every frame; the high partials fade first.
void add_partial(std::span<double> out, const Note& note, const Partial& partial) {
    const double shrink = shrinking(note, std::sqrt(partial.ratio), out.size());
    std::complex<double> point = partial.level, turn;
    for (size_t i = 0; i < out.size(); i++, point *= turn) {
        if (i == 0 || (note.glide != 0 && i % GLIDE_FRAMES == 0)) {
            double hertz = fitted(hertz_at(note, double(i) / out.size()) * partial.ratio, note);
            if (hertz >= RATE / 2) return;
            turn = std::polar(1.0, TURN * hertz / RATE);
        }
        if (i >= note.swell * out.size()) point *= shrink;
        out[i] += point.imag();
    }
}

// Chance through a band filter, about as loud as a sine whatever the band. For a steady note the filter runs twice
// over the same chance, so that it starts as it will end.
void add_noise(std::span<double> out, const Note& note) {
    const double damping = note.timbre.noise, shrink = shrinking(note, 1, out.size());
    const int seed = int(note.key * 64 + note.start * 1000);
    double low = 0, band = 0, tuning = 0, gain = 0, level = 1;
    for (int pass = note.steady ? 0 : 1; pass < 2; pass++) {
        for (size_t i = 0; i < out.size(); i++) {
            if (i % GLIDE_FRAMES == 0) {
                tuning = std::tan(TURN / 2 * std::min(hertz_at(note, double(i) / out.size()) / RATE, 0.3));
                gain = 0.8 * std::sqrt(damping / tuning) * (1 + tuning);
            }
            double input = 2 * chance(seed, int(i)) - 1;
            double high = (input - (damping + tuning) * band - low) / (1 + tuning * (damping + tuning));
            double passed = band + tuning * high;
            band = passed + tuning * high;
            low += 2 * tuning * passed;
            if (i >= note.swell * out.size()) level *= shrink;
            if (pass == 1) out[i] += passed * gain * level;
        }
    }
}

// From half the ceiling on, a level rises less and less.
double below_ceiling(double level) {
    constexpr double KNEE = CEILING / 2;
    const double over = std::max(std::abs(level) - KNEE, 0.0);
    return std::copysign(std::min(std::abs(level), KNEE) + KNEE * std::tanh(over / KNEE), level);
}

void add_note(std::vector<double>& signal, const Note& note) {
    const size_t first = sound_frames(note.start), count = sound_frames(note.length);
    std::vector<double> own(count);
    if (note.timbre.noise > 0) add_noise(own, note);
    for (const Partial& partial : note.timbre.partials)
        if (partial.level > 0) add_partial(own, note, partial);

    const double edge = ATTACK_SECONDS * RATE, attack = std::max(edge, note.swell * count);
    const double throb = TURN * fitted(note.flutter, note) / RATE;
    signal.resize(std::max(signal.size(), first + count));
    for (size_t i = 0; i < count; i++) {
        double level = note.steady ? note.level : note.level * std::min({1.0, i / attack, (count - i) / edge});
        if (note.flutter > 0) level *= 0.6 + 0.4 * std::cos(throb * i);
        signal[first + i] += own[i] * level;
    }
}

}  // namespace

Notes operator+(Notes notes, const Notes& more) {
    notes.insert(notes.end(), more.begin(), more.end());
    return notes;
}

Notes later(double seconds, Notes notes) {
    for (Note& note : notes) note.start += seconds;
    return notes;
}

Notes louder(double factor, Notes notes) {
    for (Note& note : notes) note.level *= factor;
    return notes;
}

Notes run(const std::vector<double>& keys, double gap, double length, Timbre timbre, double level) {
    Notes notes;
    for (double key : keys) notes.push_back({notes.size() * gap, key, length, timbre, level});
    return notes;
}

size_t sound_frames(double seconds) { return std::lround(seconds * RATE); }

Sound play(const Notes& notes) {
    std::vector<double> signal;
    for (const Note& note : notes) add_note(signal, note);
    double peak = CEILING;
    for (double level : signal) peak = std::max(peak, std::abs(level));

    // Of what a bang has too much, half is taken off everywhere and the rest where it is: it keeps its force and
    // doesn't jump out of the music.
    const double scale = std::sqrt(CEILING / peak);
    Sound sound{.rate = RATE};
    for (double level : signal) sound.samples.push_back(int16_t(below_ceiling(level * scale) * INT16_MAX));
    if (std::ranges::all_of(notes, &Note::steady)) sound.loop = {0, signal.size()};
    return sound;
}

}  // namespace sample
