// The five effect channels: channels.cpp plays on them, channel_levels.cpp sets and glides their volume, pan and pitch.
#pragma once

#include "sound/sound.h"
#include "sound/stream.h"
#include "sound/transition.h"

// An effect with a loop start plays from its first buffer until a timer hands over to the loop buffer.
enum class Intro { None, Playing, Paused };

struct SavedChannel {
    int loop = 0;  // an effect
    int volume = SOUND_VOLUME_FULL, pan = SOUND_PAN_CENTRE, pitch = 0;
};

struct SoundChannel {
    Transition volume{SOUND_VOLUME_FULL};
    Transition pan{SOUND_PAN_CENTRE};
    Transition pitch;
    int base_frequency = 0;

    int effect = 0;
    SavedChannel saved;  // while a battle has the channels
    Buffer buffer;
    Buffer loop_buffer;

    // Shared with the timer under the loop lock. It uses the buffers only while the intro plays.
    Intro intro = Intro::None;
    size_t loop_start = 0;
    TimerId loop_timer = 0;
};

// The one long effect that can play. It follows the settings of channel 1.
extern SoundStream snd_effect_stream;

SoundChannel* snd_channel(int number);  // null for a number outside 1..5, and while the library is not running

void snd_channels_init(int base_frequency);
void snd_channels_close();
void snd_channels_update(int elapsed_ms);

// Stops both buffers for good: a resume doesn't start them again, and a loop that was still to come won't.
void snd_channel_halt(SoundChannel& channel);
