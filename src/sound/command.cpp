// The one entry through which scripts and modules ask for sound, and the choice between MIDI and wave music.
#include "engine/config.h"
#include "engine/log.h"
#include "platform/settings.h"
#include "sound/library.h"
#include "sound/midi.h"
#include "sound/sound.h"
#include "sound/wave_music.h"

namespace {

constexpr int COMMAND_CHANNELS = 4;  // the fifth can't be addressed on its own

bool wave_music_option = false;
std::function<void(const SoundRequest&)> command_listener;

void stop_music() {
    snd_wave_music_stop();
    midi_stop();
}

void pause_music() {
    snd_wave_music_pause();
    midi_pause();
}

void resume_music() {
    snd_wave_music_resume();
    midi_resume();
}

bool play_music(int music) {
    if (music == 0) stop_music();
    if (music < 1 || music > MUSIC_TRACKS) return false;
    if (snd_music_is_midi(music)) {
        snd_wave_music_stop();
        midi_play(music);
    } else {
        midi_stop();
        snd_wave_music_play(music);
    }
    return true;
}

bool crossfade_music(int music, int steps) {
    if (music == 0) stop_music();
    if (music < 1 || music > MUSIC_TRACKS) return false;
    if (snd_music_is_midi(music)) {
        snd_wave_music_crossfade(0, steps);
        midi_crossfade(music, steps);
    } else {
        midi_crossfade(0, steps);
        snd_wave_music_crossfade(music, steps);
    }
    return true;
}

// The commands that come in fours, one for each channel.
bool channel_command(uint16_t op, int a1, int a2) {
    int channel = op % COMMAND_CHANNELS + 1;
    switch (op - op % COMMAND_CHANNELS) {
    case SOUND_EFFECT_CHANNEL: snd_channel_play(a1, a2, channel); break;
    case SOUND_CHANNEL_VOLUME: snd_channel_volume(a1, channel); break;
    case SOUND_CHANNEL_VOLUME_TRANS: snd_channel_volume_trans(a2, channel, a1); break;
    case SOUND_CHANNEL_PAN: snd_channel_pan(a1, channel); break;
    case SOUND_CHANNEL_PAN_TRANS: snd_channel_pan_trans(a2, channel, a1); break;
    case SOUND_CHANNEL_PITCH: snd_channel_pitch(a1, channel); break;
    case SOUND_CHANNEL_PITCH_TRANS: snd_channel_pitch_trans(a2, channel, a1); break;
    default: return false;
    }
    return true;
}

}  // namespace

bool snd_command(uint16_t op, int a1, int a2, int a3, int a4, int a5) {
    if (command_listener) command_listener({op, {a1, a2, a3, a4, a5}});

    switch (op) {
    case SOUND_MUSIC_PLAY:
    case SOUND_MUSIC_PLAY_ALT: return play_music(a1);
    case SOUND_MUSIC_CROSSFADE:
    case SOUND_MUSIC_CROSSFADE_ALT: return crossfade_music(a1, a2);
    case SOUND_MUSIC_STOP: stop_music(); return true;
    case SOUND_SIDE_SWITCH: eng_log("!!!!SADNESS!!!!  ACCESS::SOUND_SIDE_SWITCH"); return false;

    case SOUND_EFFECT_PLAY_1:
    case SOUND_EFFECT_PLAY_1_ALT: snd_play_effects(a1, a2); return true;
    case SOUND_EFFECT_PLAY_2:
    case SOUND_EFFECT_PLAY_2_ALT: snd_play_effects(a1, a2, a3); return true;
    case SOUND_EFFECT_PLAY_3:
    case SOUND_EFFECT_PLAY_3_ALT: snd_play_effects(a1, a2, a3, a4); return true;
    case SOUND_EFFECT_PLAY_4:
    case SOUND_EFFECT_PLAY_4_ALT: snd_play_effects(a1, a2, a3, a4, a5); return true;
    case SOUND_EFFECT_CHANNEL_5: snd_play_effect(a1); return true;
    case SOUND_EFFECTS_STOP: snd_effects_stop(); return true;

    case SOUND_RESUME_ALL:
        snd_effects_resume();
        resume_music();
        return true;
    case SOUND_PAUSE_ALL:
        snd_effects_pause();
        pause_music();
        return true;
    case SOUND_MUSIC_RESUME: resume_music(); return true;
    case SOUND_MUSIC_PAUSE: pause_music(); return true;
    case SOUND_EFFECTS_RESUME: snd_effects_resume(); return true;
    case SOUND_EFFECTS_PAUSE: snd_effects_pause(); return true;

    case SOUND_ALL_VOLUME: snd_all_volume(a1); return true;
    case SOUND_ALL_VOLUME_TRANS: snd_all_volume_trans(a2, a1); return true;
    case SOUND_ALL_PAN: snd_all_pan(a1); return true;
    case SOUND_ALL_PAN_TRANS: snd_all_pan_trans(a2, a1); return true;
    case SOUND_ALL_PITCH: snd_all_pitch(a1); return true;
    case SOUND_ALL_PITCH_TRANS: snd_all_pitch_trans(a2, a1); return true;

    case SOUND_MUSIC_VOLUME:
        snd_music_volume(a1);
        midi_set_volume(a1);
        return true;
    case SOUND_MUSIC_VOLUME_TRANS:
        snd_music_volume_trans(a2, a1);
        midi_volume_trans(a2, a1);
        return true;
    case SOUND_MUSIC_VOLUME_FADE:
        snd_music_volume_fade(a1, a2, a3);
        midi_volume_fade(a1, a2 & 0xFF, a3 & 0xFF);
        return false;
    case SOUND_MUSIC_TEMPO: midi_set_tempo(a1); return false;
    case SOUND_MUSIC_TEMPO_TRANS: midi_tempo_trans(a1, a2); return false;
    case SOUND_MUSIC_TEMPO_FADE: midi_tempo_fade(a1, a2, a3); return false;

    default: return channel_command(op, a1, a2);
    }
}

void snd_command_listen(std::function<void(const SoundRequest&)> listener) { command_listener = std::move(listener); }

bool snd_music_is_midi(int music) {
    bool always_wave = music == 15 || music == 65 || music == 88 || music == 97;
    bool wave_by_option = music == 1 || music == 2 || music == 7 || music == 81;
    return !always_wave && !(wave_by_option && wave_music_option);
}

void snd_read_wave_music_option() { wave_music_option = settings_text(KEY_PRODUCT, "wave_music") == "ENABLED"; }
