// From the game's volumes, pans and pitches to the mixer's units.
#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>

struct SoundScales {
    int effects_master = 100;  // percent
    int music_master = 100;
    int stereo_sign = 1;  // -1: left and right are swapped
};
extern SoundScales snd_scales;

// Callers hand over whole numbers, of which the low byte counts.
inline std::optional<int> snd_level_of(int value) { return value & 0x80 ? std::nullopt : std::optional(value & 0x7F); }
inline int snd_limited_level_of(int value) { return std::min(value & 0xFF, 0x7F); }

// These three take 0..127.
int snd_effect_attenuation(int volume);
int snd_music_attenuation(int volume);
int snd_pan_attenuation(int pan);

int snd_pitch_to_frequency(int pitch, int base);
