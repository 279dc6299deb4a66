// The head and the loop points of a wave song.
//
// The order of chunks is fixed: "fmt ", for ADPCM one more of any name, "data". Of those that follow, "smpl" is the
// loop.
#pragma once

#include "sound/pcm_source.h"

std::optional<SoundEffectInfo> snd_wave_parse(FileHandle& file);
