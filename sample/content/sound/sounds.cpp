// The effect bank and the wave songs.
#include <cctype>
#include <stdexcept>

#include "sample/content/sound/songs.h"
#include "sample/content/sound/sound_effects.h"
#include "sample/jobs.h"
#include "sample/mistakes.h"
#include "src/sound/media_tables.h"

namespace sample {
namespace {

constexpr int LAST_EFFECT = 750;

// The first bar comes once more at the end and the loop runs from the second one, so that what still rings at the
// loop's end also rings at its start.
Sound looped(const Notes& notes, double bar, int bars) {
    Sound song = play(notes);
    song.loop = {sound_frames(bar), sound_frames((bars + 1) * bar)};
    song.samples.resize(song.loop->end);
    return song;
}

// Four bars of harp and bells.
Sound resting_song() {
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
        notes = notes + later(i * BAR, run(bar.harp, BEAT, 1.5, HARP, 0.16) + run(bar.tune, 3 * BEAT, BAR, BELL, 0.14));
    }
    return looped(notes, BAR, std::size(bars));
}

// A low figure that crawls and a reed that wails above it, for the submarines' hunt: it swells as torpedoes come near.
Sound hunting_song() {
    constexpr double BEAT = 0.19, BAR = 8 * BEAT;
    constexpr int KEYS[] = {38, 38, 39, 37, 38, 41, 39, 37};
    Notes notes;
    for (size_t i = 0; i <= std::size(KEYS); i++) {
        const double key = KEYS[i % std::size(KEYS)];
        const Notes low = run({key, key, key + 12, key, key + 3, key, key + 6, key + 5}, BEAT, 0.6, HARP, 0.2);
        const Notes high = run({key + 27, key + 24}, 4 * BEAT, BAR, REED, 0.07);
        notes = notes + later(i * BAR, low + high + run({key, key, key, key}, 2 * BEAT, 0.12, WOOD, 0.25));
    }
    return looped(notes, BAR, std::size(KEYS));
}

Sound closing_song() {
    return play(run({53, 60, 65, 69, 55, 62, 67, 71}, 0.22, 1.2, HARP, 0.16) +
                later(1.8, run({48, 55, 64, 72, 79}, 0.05, 2.2, BELL, 0.12)));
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

void add_wave_songs(Game& game) {
    Writer index;
    for (size_t music = 1; music < std::size(MIDI_SONG_NAMES); music++) index.text(stem(music)).text("\r\n");
    game.files["data/music/music.idx"] = index.bytes;

    // 15, 65, 88 and 97 are always waves; 1, 2, 7 and 81 when the setting wave_music says so.
    add_song(game, resting_song(), 15, {65, 1, 2, 81});
    add_song(game, hunting_song(), SONG_HUNT, {SONG_WORLD_BATTLE});
    add_song(game, closing_song(), 97, {});
}

void add_effect_bank(Game& game, const std::vector<SoundEffect>& more) {
    std::vector<SoundEffect> all = sound_effects();
    all.insert(all.end(), more.begin(), more.end());
    EffectBank bank = encode_effect_bank(play_effects(all));
    game.files["data/sound/audio.fmt"] = bank.index;
    game.files["data/sound/audio.dat"] = bank.data;
}

}  // namespace

std::map<int, Sound> play_effects(const std::vector<SoundEffect>& effects) {
    std::map<int, Sound> sounds;
    for (const SoundEffect& effect : effects) {
        if (effect.id < 1 || effect.id > LAST_EFFECT)
            throw std::invalid_argument("there is no sound effect " + std::to_string(effect.id));
        if (!sounds.try_emplace(effect.id).second)
            refuse_taken("sound effect", effect.id, effect.id,
                         [&](int id) { return std::ranges::count(effects, id, &SoundEffect::id) > 0; });
    }
    in_parallel(effects.size(), [&](size_t row) { sounds.at(effects[row].id) = play(effects[row].notes); });
    return sounds;
}

void add_sounds(Game& game, const std::vector<SoundEffect>& more) {
    add_pieces(game, {[&](Game& share) { add_effect_bank(share, more); }, add_wave_songs});
}

}  // namespace sample
