/*
 * Translates the game's effects and music into commands for the sound engine. Effects all pass
 * through play, which adds the channel to the engine's first effect channel and sends the pan
 * along. Stopping a channel is done by playing effect 0 on it.
 */
#include "minigames/condor/sounds.h"

#include "sound/sound.h"

namespace {

// CONDOR_SFX_ROLL is loaded when it is first played.
constexpr CondorEffect PRELOADED[] = {CONDOR_SFX_CLICK, CONDOR_SFX_ALERT, CONDOR_SFX_REFUSAL, CONDOR_SFX_CANCEL,
                                      CONDOR_SFX_BLAST, CONDOR_SFX_DEATH, CONDOR_SFX_ALARM,   CONDOR_SFX_THUD,
                                      CONDOR_SFX_SLASH, CONDOR_SFX_CLUB,  CONDOR_SFX_ARROW,   CONDOR_SFX_TRIPLE_ROLL,
                                      CONDOR_SFX_LOB,   CONDOR_SFX_CLAW};

void play(int effect, int channel, int pan) { snd_command(SOUND_EFFECT_CHANNEL + channel, pan, effect); }

}  // namespace

void condor_effects_load() {
    // Loading and unloading walk the same table, so an effect added there is covered by both.
    for (int effect : PRELOADED) snd_effect_load(effect);
}

void condor_effects_unload() {
    for (int effect : PRELOADED) snd_effect_unload(effect);
}

void condor_music(CondorMusic music) { snd_command(SOUND_MUSIC_PLAY, music); }
void condor_music_stop() { snd_command(SOUND_MUSIC_STOP); }

void condor_sfx(CondorEffect effect, CondorChannel channel) { play(effect, channel, SOUND_PAN_CENTRE); }
void condor_sfx_at(CondorEffect effect, CondorChannel channel, int map_x) {
    // The pan runs from 0 to 127 and repeats every 512 map units: 248 gives 62, and 600 gives 88 /
    // 4 = 22.
    play(effect, channel, (map_x & 0x1FF) >> 2);
}

void condor_sfx_restart_at(CondorEffect effect, CondorChannel channel, int map_x) {
    condor_sfx_stop(channel);
    condor_sfx_at(effect, channel, map_x);
}

void condor_sfx_stop(CondorChannel channel) { play(0, channel, SOUND_PAN_CENTRE); }

void condor_sfx_stop(CondorChannel first, CondorChannel last) {
    // The last channel is included, so the first must not come after it or nothing is stopped.
    for (int channel = first; channel <= last; channel++) condor_sfx_stop(CondorChannel(channel));
}
