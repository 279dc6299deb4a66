/*
 * Passes the ride's music and effects on to the sound driver as channel commands. The wheels are
 * started once, silent, and the beam whenever firing begins; after that their loudness comes from
 * the volumes in CoasterSounds, which coaster_step sends at its end. Single effects share the two
 * remaining channels in turn, so they do not cut off the wheels or the beam.
 */
#include "minigames/coaster/sounds.h"

#include <ranges>
#include <utility>

#include "sound/midi.h"
#include "sound/sound.h"

namespace {

constexpr int EFFECTS[] = {10,  24,  45,  69,  118, 133, 142, 152, 191, 263, 269, 270,
                           271, 286, 358, 375, 405, 539, 555, 557, 565, 566, 673};
constexpr int EFFECT_WHEELS = 375, EFFECT_BEAM = 555;
constexpr int MUSIC = 55, FADE_STEPS = 240;

// As added to a command.
constexpr int WHEELS_CHANNEL = 2, BEAM_CHANNEL = 3;

}  // namespace

void coaster_effects_load() {
    for (int effect : std::views::reverse(EFFECTS)) snd_effect_load(effect);
}

void coaster_effects_unload() {
    for (int effect : std::views::reverse(EFFECTS)) snd_effect_unload(effect);
}

void coaster_sound_start() {
    midi_play(MUSIC);
    // Silent at first: the volume rises only when the car is fast enough to rattle.
    snd_command(SOUND_CHANNEL_VOLUME + WHEELS_CHANNEL, 0);
    snd_command(SOUND_EFFECT_CHANNEL + WHEELS_CHANNEL, SOUND_PAN_CENTRE, EFFECT_WHEELS);
}

void coaster_sound_fade_out() {
    snd_command(SOUND_MUSIC_VOLUME_TRANS, FADE_STEPS, 0);
    snd_command(SOUND_ALL_VOLUME_TRANS, FADE_STEPS, 0);
}

void coaster_sound_stop() {
    midi_stop();
    snd_command(SOUND_ALL_VOLUME, 0);
}

void coaster_play_effect(CoasterSounds& sounds, int effect) {
    // The flag itself is the channel number, 0 or 1. A third effect in a row takes over the
    // channel of the first.
    const int channel = sounds.second_channel = !sounds.second_channel;
    snd_command(SOUND_CHANNEL_PITCH + channel, 0);
    snd_command(SOUND_EFFECT_CHANNEL + channel, SOUND_PAN_CENTRE, uint16_t(effect));
    snd_command(SOUND_CHANNEL_VOLUME + channel, SOUND_VOLUME_FULL);
}

void coaster_beam_sound(CoasterSounds& sounds, int charge) {
    const bool on = charge > 0;
    // The command goes out only when the beam changes between on and off. Sent in every step, it
    // would start the effect anew each time.
    if (std::exchange(sounds.beam_on, on) != on)
        snd_command(SOUND_EFFECT_CHANNEL + BEAM_CHANNEL, SOUND_PAN_CENTRE, on ? EFFECT_BEAM : 0);
    if (!on) return;
    sounds.beam_volume = charge;
    // A pitch is a signed byte, so the full charge is one step of a deep tone before the high one.
    snd_command(SOUND_CHANNEL_PITCH + BEAM_CHANNEL, charge);
}

void coaster_sound_volumes(const CoasterSounds& sounds) {
    snd_command(SOUND_CHANNEL_VOLUME + WHEELS_CHANNEL, sounds.ride_volume);
    snd_command(SOUND_CHANNEL_VOLUME + BEAM_CHANNEL, sounds.beam_volume);
}
