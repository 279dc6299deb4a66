// The head and the loop points of a wave song.
//
// The first chunk is "fmt ". Those between it and "data" are passed over, and of those that follow "smpl" is the loop.
#pragma once

#include "sound/pcm_source.h"

// Of plain PCM, which isn't played, only the format is read.
std::optional<SoundEffectInfo> snd_wave_parse(FileHandle& file);
