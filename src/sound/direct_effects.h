// Effects played from the table's own buffer, without a channel. sound.h has the calls.
#pragma once

#include "sound/sound.h"

// The list last played by snd_play_preloaded: these are paused, resumed and stopped with the channels.
extern PreloadList snd_direct_slots;
