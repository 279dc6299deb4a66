// Music that is streamed from wave files, with its volume and cross-fades. sound.h has pause and resume.
#pragma once

#include <string>

// Forgets all state and reads music.idx, whose lines are the file stems of music 1 to 98.
void snd_wave_music_init(const std::string& folder);
void snd_wave_music_update(int elapsed_ms);

bool snd_wave_music_play(int music);
void snd_wave_music_crossfade(int music, int steps);  // music 0: to silence
void snd_wave_music_stop();

// A volume whose low byte is above 127 is ignored.
void snd_music_volume(int volume);
void snd_music_volume_trans(int volume, int steps);
void snd_music_volume_fade(int steps, int from, int to);
