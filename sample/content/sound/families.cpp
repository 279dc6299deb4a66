/*
 * Builds sound effects as lists of notes from just a key and a length in seconds. Nothing is
 * rendered here: play() later mixes a list into samples. Most functions fill their notes in
 * through sweep(), steady(), figure() or scatter(), then layer a pitched body with noise or set
 * parts one after another with later(). Most lengths are shares of the whole, so a sound keeps its
 * shape when stretched. The loops hold steady notes alone, because play() sets a loop only if all
 * notes are steady.
 */
#include "sample/content/sound/families.h"

#include <algorithm>
#include <cmath>

#include "sample/shading.h"

namespace sample::sfx {
namespace {

// The intervals above `key` one after the other; the last rings to the end.
Notes figure(double key, double seconds, std::vector<double> intervals, Timbre timbre, double level) {
    for (double& interval : intervals) interval += key;
    // The starts share the first 0.4 of the time and each note lasts 0.65 of it, so they overlap.
    // Six notes in 1 second start 0.067 apart, and the last sounds from 0.33 to 0.98.
    return run(intervals, 0.4 * seconds / intervals.size(), 0.65 * seconds, timbre, level);
}

// Copies of `grain` at chance times and up to `spread` keys higher, which get fewer and softer.
Notes scatter(const Note& grain, double seconds, double per_second, float spread) {
    // The seed is the grain's key without its fraction, not a clock.
    Dice dice = {int(grain.key)};
    // At least three copies, however short the sound; 1 second at 22 a second gives 25.
    Notes notes(size_t(3 + seconds * per_second), grain);
    for (Note& note : notes) {
        // The product of two chances leans towards 0, so the copies crowd at the start.
        double share = dice.between(0, 1) * dice.between(0.4f, 1);
        // Leaves room for the grain itself, so that the last copy ends in time. If the sound is
        // shorter than a grain, all copies start at 0.
        note.start = share * std::max(seconds - grain.length, 0.0);
        note.key += dice.between(0, spread);
        note.level *= 1 - 0.7 * share;
    }
    return notes;
}

Note steady(double key, double seconds, Timbre timbre, double level, double flutter = 0) {
    return {.key = key, .length = seconds, .timbre = timbre, .level = level, .flutter = flutter, .steady = true};
}

// A note from the start that moves by `glide` keys.
Note sweep(double key, double seconds, Timbre timbre, double level, double glide, double swell = 0, double fade = 5,
           double flutter = 0) {
    // Filled in by position, so the order must stay that of Note's fields.
    return {0, key, seconds, timbre, level, glide, swell, fade, flutter};
}

}  // namespace

Notes blip(double key, double seconds) { return {{0, key, seconds, SOFT, 0.26}}; }
Notes chime(double key, double seconds) { return figure(key, seconds, {0, 7}, BELL, 0.2); }
Notes sparkle(double key, double seconds) { return figure(key, seconds, {0, 4, 7, 12, 16, 19}, BELL, 0.14); }
Notes wilt(double key, double seconds) { return figure(key, seconds, {0, -1, -4, -6, -11}, REED, 0.13); }
Notes fanfare(double key, double seconds) { return figure(key, seconds, {0, 5, 9, 12, 9, 17}, HARP, 0.2); }

Notes rise(double key, double seconds) {
    return {sweep(key, seconds, HARP, 0.2, 19, 0.7, 4, 14), sweep(key + 24, seconds, BREATH, 0.1, 14, 0.7)};
}
Notes fall(double key, double seconds) { return {sweep(key, seconds, HARP, 0.25, -22, 0.05, 3)}; }
Notes zap(double key, double seconds) {
    return {sweep(key + 12, seconds, REED, 0.22, -30, 0, 4, 45), sweep(key + 24, seconds / 2, NOISE, 0.12, -12)};
}
Notes warble(double key, double seconds) {
    // The voices cross halfway, both at key + 2.5, and throb at different rates.
    return {sweep(key, seconds, SOFT, 0.18, 5, 0.3, 4, 9), sweep(key + 6, seconds, SOFT, 0.18, -7, 0.3, 4, 7)};
}
Notes cry(double key, double seconds) {
    // The fall starts at the key the rise ends on, and 0.02 of the time before it ends, so that no
    // gap is heard.
    return Notes{sweep(key, 0.35 * seconds, REED, 0.2, 7, 0.3, 1)} +
           later(0.33 * seconds, {sweep(key + 7, 0.67 * seconds, REED, 0.2, -9, 0, 3, 22)});
}
Notes ping(double key, double seconds) {
    const Notes one = {{0, key, 0.5 * seconds, SOFT, 0.26}};
    // Each echo starts halfway through the one before; the last ends exactly at `seconds`.
    return one + later(0.25 * seconds, louder(0.35, one)) + later(0.5 * seconds, louder(0.12, one));
}

// The click of noise stays 0.03 seconds long whatever the length.
Notes knock(double key, double seconds) { return {{0, key, seconds, WOOD, 0.3}, {0, key + 24, 0.03, NOISE, 0.15}}; }
Notes thud(double key, double seconds) {
    return {sweep(key, seconds, SOFT, 0.45, -14), sweep(key + 22, 0.6 * seconds, NOISE, 0.3, -18)};
}
Notes slash(double key, double seconds) {
    return Notes{sweep(key + 26, 0.6 * seconds, BREATH, 0.3, -20, 0.3)} +
           later(0.2 * seconds, thud(key - 14, 0.8 * seconds));
}
Notes clang(double key, double seconds) { return {{0, key, seconds, METAL, 0.2}, {0, key + 20, 0.05, NOISE, 0.25}}; }
Notes pop(double key, double seconds) {
    return {sweep(key, seconds / 2, SOFT, 0.3, -18), sweep(key + 18, seconds, NOISE, 0.35, -10, 0, 9)};
}
Notes shatter(double key, double seconds) {
    // hiss() adds 12 keys of its own, so this noise starts at key + 26.
    return hiss(key + 14, seconds / 2) + scatter({0, key, 0.14, METAL, 0.09}, seconds, 22, 14);
}
Notes boom(double key, double seconds) {
    return {sweep(key + 26, seconds, NOISE, 0.5, -30), sweep(key + 7, 0.6 * seconds, SOFT, 0.4, -14)};
}

Notes hiss(double key, double seconds) { return {sweep(key + 12, seconds, NOISE, 0.22, -3, 0.04, 4)}; }
Notes whoosh(double key, double seconds) {
    // From key 72 up the level halves every 24 keys: 0.71 at 84, 0.5 at 96. Below that it stays 1.
    const double softer = std::exp2(std::max(key - 72, 0.0) / -24);  // the ear takes high noise for louder
    return {sweep(key, seconds, BREATH, 0.35 * softer, 20, 0.45, 4)};
}
Notes crackle(double key, double seconds) {
    return Notes{sweep(key, seconds, NOISE, 0.24, -6, 0.15, 3, 11)} +
           scatter({0, key + 22, 0.025, NOISE, 0.35}, seconds, 36, 16);
}
Notes splash(double key, double seconds) {
    return Notes{sweep(key + 26, seconds, NOISE, 0.32, -14, 0.06)} + louder(0.6, bubbles(key, seconds));
}
Notes bubbles(double key, double seconds) { return scatter(sweep(key, 0.07, SOFT, 0.18, 9, 0.2, 4), seconds, 16, 14); }
Notes quake(double key, double seconds) {
    return Notes{sweep(key + 7, seconds, NOISE, 0.5, -5, 0.2, 3, 8)} +
           scatter({0, key + 14, 0.12, WOOD, 0.14}, seconds, 8, 9);
}
Notes roar(double key, double seconds) {
    // Throbbing at 27 and 31 a second, the two layers drift in and out of step.
    return {sweep(key, seconds, REED, 0.26, -7, 0.2, 3, 27), sweep(key + 26, seconds, BREATH, 0.28, -10, 0.2, 3, 31)};
}

Notes hum_loop(double key, double seconds) {
    return {steady(key, seconds, HARP, 0.12, 18), steady(key + 7, seconds, SOFT, 0.07)};
}
Notes motor_loop(double key, double seconds) {
    return {steady(key, seconds, REED, 0.14, 24), steady(key + 19, seconds, NOISE, 0.08, 12)};
}
Notes wind_loop(double key, double seconds) {
    // One throb for each time round, so the swell closes exactly where the loop starts again.
    return {steady(key, seconds, NOISE, 0.12), steady(key + 9, seconds, BREATH, 0.1, 1 / seconds)};
}
Notes rattle_loop(double key, double seconds) {
    return {steady(key, seconds, NOISE, 0.18, 7), steady(key + 31, seconds, BREATH, 0.05, 14)};
}
Notes alarm_loop(double key, double seconds) { return {steady(key, seconds, REED, 0.16, 1 / seconds)}; }

}  // namespace sample::sfx
