// Each map's short list of music, and the effects and engines that are heard.
#pragma once

// Places in the list.
enum MusicIndex {
    MUSIC_NONE = 0,
    MUSIC_MAP = 1,
    MUSIC_BIRD = 2,
    MUSIC_AIRSHIP = 3,
    MUSIC_BATTLE = 4,
    MUSIC_LURE_BATTLE = 5,
    MUSIC_FIRST_SCRIPTED = 6,  // these aren't interrupted by the set-up or the airship
};

enum EngineSound { SOUND_BRIDGE = 203, SOUND_BUGGY = 492, SOUND_PLANE = 493 };

void wm_music_reset(int model_list);  // takes that list's music; switching is off
void wm_music_enable(bool on);
void wm_music_play(int index);  // while switching is off the index is only remembered
void wm_music_play_previous();
int wm_music_current();
void wm_music_volume(int volume);

void wm_sound_play(int effect);
void wm_sounds_stop();

// One engine runs at a time, and only one with a higher number takes over.
void wm_engine_start(EngineSound sound);
void wm_engine_stop(EngineSound sound);
void wm_engine_pitch(int steps, int pitch);
