/*
 * Turns the events of a mission into commands for the sound engine. Setup loads the effects and
 * starts the craft and torpedo sounds faintly, and stop unloads the same list. The alarm is played
 * outside the channels, so it needs its own calls to start, pause and stop. Its level in SubState
 * is shared: submarine_alarm_set writes it, and the pause and the music read it.
 */
#include "minigames/submarine/sounds.h"

#include "sound/sound.h"

namespace {

constexpr SubSound EFFECTS[] = {SUB_SOUND_CURSOR, SUB_SOUND_PING,      SUB_SOUND_LAUNCH, SUB_SOUND_MINE,
                                SUB_SOUND_HIT,    SUB_SOUND_TORPEDOES, SUB_SOUND_CRAFT,  SUB_SOUND_ALARM};
constexpr int MUSIC_DEPARTURE = 70, MUSIC_HUNT = 88;
constexpr int FAINT = 1, LOUD = 126;

}  // namespace

void submarine_sound_setup(int mission) {
    for (SubSound effect : EFFECTS) snd_effect_load(effect);
    snd_command(SOUND_MUSIC_VOLUME, FAINT);
    // In channel order: the ping and the blows are loud, while the craft and the torpedoes start
    // faint, because those two sounds begin before anything is near.
    for (int channel = 0; int volume : {LOUD, FAINT, FAINT, LOUD})
        snd_command(SOUND_CHANNEL_VOLUME + channel++, volume);
    submarine_sound_play(SUB_SOUND_CRAFT, SUB_CHANNEL_CRAFT);
    submarine_sound_play(SUB_SOUND_TORPEDOES, SUB_CHANNEL_TORPEDOES);

    if (mission == SUB_FIRST_MISSION) snd_command(SOUND_MUSIC_VOLUME_FADE, SUB_GRACE_SECONDS * 60, 64, FAINT);
    snd_command(SOUND_MUSIC_PLAY, mission == SUB_FIRST_MISSION ? MUSIC_DEPARTURE : MUSIC_HUNT);
}

void submarine_sound_stop() {
    snd_effect_stop(SUB_SOUND_ALARM);
    snd_command(SOUND_MUSIC_STOP);
    for (SubSound effect : EFFECTS) snd_effect_unload(effect);
}

void submarine_sound_play(SubSound effect, int channel) {
    // Channels count from 1 and the command codes from the first channel's, so channel 4 adds 3.
    snd_command(SOUND_EFFECT_CHANNEL + channel - 1, SOUND_PAN_CENTRE, effect);
}

void submarine_sound_pause(const SubState& state) {
    if (state.paused) {
        snd_command(SOUND_PAUSE_ALL);
        snd_wave_music_pause();
        snd_effect_pause(SUB_SOUND_ALARM);
    } else {
        snd_command(SOUND_RESUME_ALL);
        snd_wave_music_resume();
        if (state.alarm_level) snd_effect_resume(SUB_SOUND_ALARM);  // this would also start a silent one
    }
}

void submarine_sound_fade_out() {
    constexpr int STEPS = 300;
    snd_command(SOUND_ALL_VOLUME_TRANS, STEPS, 0);
    snd_command(SOUND_MUSIC_VOLUME_TRANS, STEPS, 0);
}

void submarine_alarm_set(SubState& state, int level) {
    // The old level tells a start from a change: 0 to 32 starts the alarm, 32 to 74 only alters
    // its volume, and 74 to 0 stops it. So the new level may be stored only after these branches.
    if (level && state.alarm_level)
        snd_effect_volume(SUB_SOUND_ALARM, level);
    else if (level)
        snd_effect_play_direct(SUB_SOUND_ALARM, SOUND_PAN_CENTRE, level, 0);
    else if (state.alarm_level)
        snd_effect_stop(SUB_SOUND_ALARM);
    state.alarm_level = level;
}

// Without a warning the music is silent.
void submarine_music_step(const SubState& state) {
    const int second = state.clock.seconds();
    if (state.mission == SUB_FIRST_MISSION) {
        if (second == SUB_GRACE_SECONDS - 1) snd_command(SOUND_MUSIC_VOLUME_TRANS, 30, FAINT);
        if (second == SUB_GRACE_SECONDS) snd_command(SOUND_MUSIC_PLAY, MUSIC_HUNT);
    }
    // Strictly later than the grace second, so the alarm's level takes over from second 18, after
    // the change of track at 17.
    if (!state.is_over() && second > SUB_GRACE_SECONDS) snd_command(SOUND_MUSIC_VOLUME_TRANS, 8, state.alarm_level);
}
