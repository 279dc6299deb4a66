// The MIDI music player: one song at a time, with volume, fades and tempo. For the main thread only.
// Steps are sixtieths of a second. Nothing but midi_init does anything before midi_init has succeeded.
#pragma once

#include <cstdint>
#include <string>

bool midi_init(const std::string& folder);
void midi_shutdown();
void midi_update();  // every frame: moves fades on

void midi_play(int id);                  // 1-98
void midi_crossfade(int id, int steps);  // id 0: to silence
void midi_stop();
void midi_pause();
void midi_resume();
bool midi_is_playing();

// Volumes are 0-127; whatever lies outside counts as 127. A transition to 0 ends by stopping the song.
bool midi_volume_supported();
bool midi_set_volume(int volume);
void midi_set_master_volume(int percent);
void midi_volume_trans(int target, int steps);
void midi_volume_fade(int steps, int from, int to);

// 127 is twice as fast, -128 half as fast; the song's next tempo event ends it. Only the low byte counts, and all
// three set the tempo at once.
void midi_set_tempo(int tempo);
void midi_tempo_trans(int tempo, int steps);
void midi_tempo_fade(int steps, int from, int to);
