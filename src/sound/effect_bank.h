// The effects of audio.fmt and audio.dat, and the table of those that are kept decoded.
// The preload thread may load into the table; all else is the main thread's.
#pragma once

#include <string>

#include "sound/buffers.h"
#include "sound/pcm_source.h"

// Reads audio.fmt and keeps audio.dat open. A damaged record is logged and made harmless.
bool snd_audio_index_load(const std::string& folder);
void snd_bank_close();  // logs the effects that nobody unloaded

// Any id may be asked for: an unknown one has an empty record and no buffer.
const SoundEffectInfo& snd_effect_info(int effect);
SoundBuffer* snd_effect_buffer(int effect);

bool snd_effect_is_long(int effect);  // too long to be decoded whole: it is streamed
std::optional<PcmSource> snd_effect_source(int effect);
Buffer snd_effect_decode(int effect);  // a buffer of the caller's own
