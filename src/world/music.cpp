/*
 * Plays the world's music by its place in a list chosen for the map, and keeps one engine sound
 * going at a time. wm_music_reset picks the list and turns switching off, so wm_music_enable has
 * to come after it before any music is started here.
 */
#include "world/music.h"

#include <array>

#include "sound/midi.h"
#include "sound/sound.h"
#include "world/entities/model_lists.h"
#include "world/view/overlays.h"

namespace {

using MusicList = std::array<int, 8>;
constexpr MusicList EARLY_MUSIC = {13, 51, 47, 7, 44}, LATE_MUSIC = {71, 51, 47, 7, 44, 70, 72};
constexpr MusicList DEEP_MUSIC = {85, 0, 0, 7}, SMALL_MAP_MUSIC = {77, 0, 0, 7};

constexpr int CROSSFADE_STEPS = 4;
constexpr int EFFECT_FLASH = 11, EFFECT_STRONG_FLASH = 433;

struct Music {
    MusicList list{};
    bool switching = false;
    int current = MUSIC_NONE, previous = MUSIC_NONE;
} music;

int engine = 0;

MusicList music_of(int model_list) {
    if (model_list == LIST_DEEP) return DEEP_MUSIC;
    if (model_list == LIST_SMALL) return SMALL_MAP_MUSIC;
    return wm_list_is_early(model_list) ? EARLY_MUSIC : LATE_MUSIC;
}

}  // namespace

void wm_music_reset(int model_list) { music = {.list = music_of(model_list)}; }

void wm_music_enable(bool on) { music.switching = on; }

// Indices count from 1: on the deep map 4 plays number 7. The map's own music is crossfaded in,
// and what follows it uses the other play command.
void wm_music_play(int index) {
    if (music.switching && index >= 1 && index <= std::ssize(music.list)) {
        SoundCommand command = music.current == MUSIC_MAP ? SOUND_MUSIC_PLAY_ALT : SOUND_MUSIC_PLAY;
        snd_command(index == MUSIC_MAP ? SOUND_MUSIC_CROSSFADE : command, music.list[index - 1], CROSSFADE_STEPS);
    }
    // Noted even when nothing was played, so wm_music_play_previous keeps in step while switching
    // is off. Calling that twice returns to the same piece.
    music.previous = music.current;
    music.current = index;
}

void wm_music_play_previous() { wm_music_play(music.previous); }

int wm_music_current() { return music.current; }

void wm_music_volume(int volume) { midi_set_volume(volume); }

void wm_sound_play(int effect) {
    snd_play_effect(effect);
    if (effect == EFFECT_FLASH) wm_flash_on();
    if (effect == EFFECT_STRONG_FLASH) wm_flash_strong_on();
}

void wm_sounds_stop() {
    snd_effects_stop();
    snd_all_pitch(0);
    engine = 0;
}

void wm_engine_start(EngineSound sound) {
    // A higher number takes over from a lower one. A sound already running isn't started again, so
    // this can be called in every update.
    if (sound <= engine) return;
    engine = sound;
    snd_play_effects(SOUND_PAN_CENTRE, sound);
}

void wm_engine_stop(EngineSound sound) {
    // Stops the other effects as well and resets their pitch, but does nothing if another engine
    // has taken over.
    if (sound == engine) wm_sounds_stop();
}

void wm_engine_pitch(int steps, int pitch) { snd_all_pitch_trans(pitch, steps); }
