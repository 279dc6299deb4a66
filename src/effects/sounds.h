// The programs' sounds. A pan runs from 0 (left) to 127; SOUND_PAN_CENTRE is the middle.
#pragma once

#include <array>
#include <vector>

#include "arena/sounds.h"
#include "effects/point.h"

int eff_sound_pan_at(Xyz point);
int eff_sound_pan_targets(RowMask targets);

// On the first channel, in place of what the last such call has left playing.
void eff_sound_play(int id, int pan = SOUND_PAN_CENTRE);
inline void eff_sound_play(int id, Xyz at) { eff_sound_play(id, eff_sound_pan_at(at)); }
// On channel 1 to 4; id 0 stops it.
void eff_sound_play_on(int channel, int id, int pan = SOUND_PAN_CENTRE);

// Sounds that are played together and without a channel. A program's files name its lists, and the dispatch has them
// decoded for every cast. They are released when the main pool has run empty, unless the program does it sooner, which
// also silences them.
using SoundList = std::array<int, 4>;
void eff_sound_play_list(int list, int pan = SOUND_PAN_CENTRE);
void eff_sound_release_list(int list);

// For the dispatch. A preload first releases the lists before it.
void eff_sounds_preload(const std::vector<SoundList>& lists);
void eff_sounds_release();
bool eff_sounds_preloaded();  // whether any list has not been released yet
