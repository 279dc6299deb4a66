// Sound as the game's modules use it. Main thread only; while the sound is not started every call is harmless.
//
// Volumes are 0..127, pans 0 (left) .. 64 .. 127 (right), pitches -128 (half the rate) .. 0 .. 127 (double); of each
// only the low byte counts. Steps are sixtieths of a second. Channels are 1..5, effects 1..750, music 1..98.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <span>
#include <string>

constexpr int SOUND_CHANNELS = 5;
constexpr int SOUND_EFFECTS = 750;
constexpr int MUSIC_TRACKS = 98;
constexpr int SOUND_VOLUME_FULL = 127;
constexpr int SOUND_PAN_CENTRE = 64;

// False without audio.fmt or audio.dat. A machine without a sound card starts all the same, silently.
bool snd_init(const std::string& sound_folder, const std::string& music_folder);
void snd_shutdown();

// Once a frame: moves every transition on, MIDI's too, by the time that has passed.
void snd_update();

// ---- Commands. Scripts hold these numbers; "+ 0..3" stands for channels 1 to 4.

enum SoundCommand : uint16_t {
    SOUND_MUSIC_PLAY = 0x10,  // music (0 stops)
    SOUND_MUSIC_PLAY_ALT = 0x14,
    SOUND_SIDE_SWITCH = 0x15,
    SOUND_MUSIC_CROSSFADE = 0x18,  // music (0 stops), steps
    SOUND_MUSIC_CROSSFADE_ALT = 0x19,
    SOUND_EFFECT_PLAY_1 = 0x20,  // pan, one to four effects
    SOUND_EFFECT_PLAY_2 = 0x21,
    SOUND_EFFECT_PLAY_3 = 0x22,
    SOUND_EFFECT_PLAY_4 = 0x23,
    SOUND_EFFECT_PLAY_1_ALT = 0x24,
    SOUND_EFFECT_PLAY_2_ALT = 0x25,
    SOUND_EFFECT_PLAY_3_ALT = 0x26,
    SOUND_EFFECT_PLAY_4_ALT = 0x27,
    SOUND_EFFECT_CHANNEL = 0x28,    // + 0..3: pan, effect (0 stops)
    SOUND_EFFECT_CHANNEL_5 = 0x30,  // effect
    SOUND_RESUME_ALL = 0x98,
    SOUND_PAUSE_ALL = 0x99,
    SOUND_MUSIC_RESUME = 0x9A,
    SOUND_MUSIC_PAUSE = 0x9B,
    SOUND_EFFECTS_RESUME = 0x9C,
    SOUND_EFFECTS_PAUSE = 0x9D,
    SOUND_CHANNEL_VOLUME = 0xA0,        // + 0..3: volume
    SOUND_CHANNEL_VOLUME_TRANS = 0xA4,  // + 0..3: steps, volume
    SOUND_CHANNEL_PAN = 0xA8,           // + 0..3: pan
    SOUND_CHANNEL_PAN_TRANS = 0xAC,     // + 0..3: steps, pan
    SOUND_CHANNEL_PITCH = 0xB0,         // + 0..3: pitch
    SOUND_CHANNEL_PITCH_TRANS = 0xB4,   // + 0..3: steps, pitch
    SOUND_ALL_VOLUME = 0xB8,            // the same six for all five channels
    SOUND_ALL_VOLUME_TRANS = 0xB9,
    SOUND_ALL_PAN = 0xBA,
    SOUND_ALL_PAN_TRANS = 0xBB,
    SOUND_ALL_PITCH = 0xBC,
    SOUND_ALL_PITCH_TRANS = 0xBD,
    SOUND_MUSIC_VOLUME = 0xC0,        // volume
    SOUND_MUSIC_VOLUME_TRANS = 0xC1,  // steps, volume
    SOUND_MUSIC_VOLUME_FADE = 0xC2,   // steps, from, to
    SOUND_MUSIC_TEMPO = 0xD0,         // tempo
    SOUND_MUSIC_TEMPO_TRANS = 0xD1,   // tempo, steps
    SOUND_MUSIC_TEMPO_FADE = 0xD2,    // steps, from, to
    SOUND_MUSIC_STOP = 0xF0,
    SOUND_EFFECTS_STOP = 0xF1,
};

// Any other number is ignored. False for those, for music outside 1..98, and for the side switch, the volume fade and
// the tempo commands.
bool snd_command(uint16_t op, int a1 = 0, int a2 = 0, int a3 = 0, int a4 = 0, int a5 = 0);

bool snd_music_is_midi(int music);
bool snd_wave_music_is_playing();
void snd_wave_music_pause();
void snd_wave_music_resume();

// ---- Listeners hear what is asked for, also while the sound is not started. Null removes them.

struct SoundRequest {
    uint16_t op = 0;
    std::array<int, 5> args = {};
    bool operator==(const SoundRequest&) const = default;
};
void snd_command_listen(std::function<void(const SoundRequest&)> listener);
// Each effect that is to be played, by a command or by any call below.
void snd_effect_listen(std::function<void(int effect)> listener);

// ---- Effects on channels

void snd_play_effect(int effect);  // on channel 5, in the centre; the effect stays loaded
void snd_play_effects(int pan, int effect1, int effect2 = 0, int effect3 = 0, int effect4 = 0);  // channels 1 to 4
void snd_channel_play(int pan, int effect, int channel);                                         // effect 0 stops

// The channels, a streamed effect, and the list last played by snd_play_preloaded.
void snd_effects_pause();
void snd_effects_resume();
void snd_effects_stop();

// These keep the field's looping sounds across a battle.
void snd_channels_save_loops();
void snd_channels_restore_loops();
void snd_channels_forget_loops();

// ---- Volume, pan and pitch: at once, or gliding over some steps

void snd_channel_volume(int volume, int channel);
void snd_channel_volume_trans(int volume, int channel, int steps);
void snd_channel_pan(int pan, int channel);
void snd_channel_pan_trans(int pan, int channel, int steps);
void snd_channel_pitch(int pitch, int channel);
void snd_channel_pitch_trans(int pitch, int channel, int steps);

void snd_all_volume(int volume);
void snd_all_volume_trans(int volume, int steps);
void snd_all_pan(int pan);
void snd_all_pan_trans(int pan, int steps);
void snd_all_pitch(int pitch);
void snd_all_pitch_trans(int pitch, int steps);

// The player's settings, 0..100. The music master is the wave music's; MIDI has its own (midi.h).
void snd_set_effects_master(int percent);
int snd_get_effects_master();
void snd_set_music_master(int percent);
int snd_get_music_master();

// ---- The effect table: effects that are kept decoded, and played directly, without a channel

constexpr int PRELOAD_LISTS = 16;
constexpr int PRELOAD_LAST_LIST = PRELOAD_LISTS - 1;

bool snd_effect_load(int effect);
void snd_effect_unload(int effect, int preload_list = PRELOAD_LAST_LIST);  // waits for that list first

bool snd_effect_play_direct(int effect, int pan, int volume, int pitch);  // this pitch is unsigned, 0..255
bool snd_effect_play_raw(int effect);                                     // with the settings it last had
void snd_effect_stop(int effect);
void snd_effect_pause(int effect);
void snd_effect_resume(int effect);
void snd_effect_volume(int effect, int volume);

// ---- Loading into the table in the background

using PreloadList = std::array<int, 4>;  // 0: no effect; a later list that starts with 0 ends the run

void snd_preload_lists(std::span<const PreloadList> lists);  // copies the first 16
void snd_preload_wait(int list);
void snd_play_preloaded(int pan, int list);
