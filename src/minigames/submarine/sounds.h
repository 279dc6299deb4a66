// The mission's effects and music. Channel 1 has the ping, 2 the craft's screws, 3 the torpedoes' and 4 all blows.
#pragma once

#include "minigames/submarine/state.h"

enum SubSound {
    SUB_SOUND_CURSOR = 1,
    SUB_SOUND_PING = 405,
    SUB_SOUND_LAUNCH = 466,
    SUB_SOUND_MINE = 553,
    SUB_SOUND_HIT = 554,
    SUB_SOUND_TORPEDOES = 560,
    SUB_SOUND_CRAFT = 568,
    SUB_SOUND_ALARM = 579,  // is played outside the channels
};
constexpr int SUB_CHANNEL_PING = 1, SUB_CHANNEL_CRAFT = 2, SUB_CHANNEL_TORPEDOES = 3, SUB_CHANNEL_BLOWS = 4;

// Until this second the enemy holds fire, and the music doesn't follow the alarm.
constexpr int SUB_GRACE_SECONDS = 17;

void submarine_sound_setup(int mission);
void submarine_sound_stop();

void submarine_sound_play(SubSound effect, int channel = SUB_CHANNEL_BLOWS);
void submarine_sound_pause(const SubState& state);  // or resume, as the state says
void submarine_sound_fade_out();
void submarine_alarm_set(SubState& state, int level);
void submarine_music_step(const SubState& state);
