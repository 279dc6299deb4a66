#include "sound/direct_effects.h"

#include "sound/effect_bank.h"
#include "sound/library.h"
#include "sound/scales.h"

PreloadList snd_direct_slots;

bool snd_effect_play_direct(int effect, int pan, int volume, int pitch) {
    if (snd_effect_load(effect)) {
        SoundBuffer& buffer = *snd_effect_buffer(effect);
        if (std::optional<int> level = snd_level_of(pan)) buffer.set_pan(snd_pan_attenuation(*level));
        buffer.set_frequency(snd_pitch_to_frequency(static_cast<uint8_t>(pitch), buffer.format().rate));
        snd_effect_volume(effect, volume);
    }
    return snd_effect_play_raw(effect);
}

bool snd_effect_play_raw(int effect) {
    snd_announce_effect(effect);
    if (!snd_effect_load(effect)) return false;
    SoundBuffer& buffer = *snd_effect_buffer(effect);
    buffer.seek(0);
    buffer.play(snd_effect_info(effect).loops);
    return true;
}

void snd_effect_stop(int effect) { snd_ds_rewind(snd_effect_buffer(effect)); }
void snd_effect_pause(int effect) { snd_ds_stop(snd_effect_buffer(effect)); }

void snd_effect_resume(int effect) {
    if (snd_effect_info(effect).loops) {
        snd_ds_play(snd_effect_buffer(effect), true);
    } else {
        snd_ds_resume(snd_effect_buffer(effect), false);
    }
}

void snd_effect_volume(int effect, int volume) {
    snd_ds_set_volume(snd_effect_buffer(effect), snd_effect_attenuation(snd_limited_level_of(volume)));
}
