// The game's effects and music.
#pragma once

// The values go to the sound engine unchanged, so they can't be renumbered. 0 must stay unused,
// because playing it is how a channel is stopped.
enum CondorEffect {
    CONDOR_SFX_CLICK = 1,
    CONDOR_SFX_ALERT = 2,
    CONDOR_SFX_REFUSAL = 3,
    CONDOR_SFX_CANCEL = 4,
    CONDOR_SFX_BLAST = 15,
    CONDOR_SFX_DEATH = 22,
    CONDOR_SFX_ALARM = 222,
    CONDOR_SFX_THUD = 225,
    CONDOR_SFX_SLASH = 226,
    CONDOR_SFX_CLUB = 227,
    CONDOR_SFX_ARROW = 228,
    CONDOR_SFX_TRIPLE_ROLL = 230,
    CONDOR_SFX_LOB = 231,
    CONDOR_SFX_CLAW = 232,
    CONDOR_SFX_ROLL = 243,
};

// The order matters: the value is an offset from the engine's first effect channel, and
// condor_sfx_stop with two channels silences everything between them.
enum CondorChannel { CONDOR_CHANNEL_SIGNALS, CONDOR_CHANNEL_SHOTS, CONDOR_CHANNEL_BLOWS, CONDOR_CHANNEL_KEYS };

// These too are passed on as they are, as the argument of the play command.
enum CondorMusic {
    CONDOR_MUSIC_DEFEAT = 7,
    CONDOR_MUSIC_LAST_DEFEAT = 10,
    CONDOR_MUSIC_PREPARATION = 54,
    CONDOR_MUSIC_VICTORY = 59,
    CONDOR_MUSIC_BATTLE = 80,
};

void condor_effects_load();
void condor_effects_unload();

void condor_music(CondorMusic music);
void condor_music_stop();

void condor_sfx(CondorEffect effect, CondorChannel channel = CONDOR_CHANNEL_KEYS);
void condor_sfx_at(CondorEffect effect, CondorChannel channel, int map_x);
void condor_sfx_restart_at(CondorEffect effect, CondorChannel channel, int map_x);
void condor_sfx_stop(CondorChannel channel);
void condor_sfx_stop(CondorChannel first, CondorChannel last);
