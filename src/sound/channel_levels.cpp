// Volume, pan and pitch of the effect channels. An effect's loop has those of its intro.
#include "engine/log.h"
#include "sound/channels.h"
#include "sound/scales.h"

namespace {

bool leads_stream(const SoundChannel& channel) { return &channel == snd_channel(1); }

void apply_volume(SoundChannel& channel) {
    int attenuation = snd_effect_attenuation(channel.volume.current);
    snd_ds_set_volume(channel.buffer.get(), attenuation);
    snd_ds_set_volume(channel.loop_buffer.get(), attenuation);
    if (leads_stream(channel)) snd_stream_set_volume(snd_effect_stream, attenuation);
}

void apply_pan(SoundChannel& channel) {
    int attenuation = snd_pan_attenuation(channel.pan.current);
    snd_ds_set_pan(channel.buffer.get(), attenuation);
    snd_ds_set_pan(channel.loop_buffer.get(), attenuation);
    if (leads_stream(channel)) snd_stream_set_pan(snd_effect_stream, attenuation);
}

void apply_pitch(SoundChannel& channel) {
    int frequency = snd_pitch_to_frequency(channel.pitch.current, channel.base_frequency);
    snd_ds_set_frequency(channel.buffer.get(), frequency);
    snd_ds_set_frequency(channel.loop_buffer.get(), frequency);
    if (leads_stream(channel)) snd_stream_set_frequency(snd_effect_stream, frequency);
}

template <class... Steps>
void on_all_channels(void (*set)(int, int, Steps...), int value, Steps... steps) {
    for (int number = 1; number <= SOUND_CHANNELS; number++) set(value, number, steps...);
}

}  // namespace

void snd_channels_update(int elapsed_ms) {
    for (int number = 1; SoundChannel* channel = snd_channel(number); number++) {
        if (snd_transition_step(channel->volume, elapsed_ms)) {
            if (snd_transition_done(channel->volume) && channel->volume.current == 0) snd_channel_halt(*channel);
            apply_volume(*channel);
        }
        if (snd_transition_step(channel->pan, elapsed_ms)) apply_pan(*channel);
        if (snd_transition_step(channel->pitch, elapsed_ms)) apply_pitch(*channel);
    }
}

void snd_channel_volume(int volume, int number) {
    SoundChannel* channel = snd_channel(number);
    if (!channel) return;
    channel->volume = {snd_limited_level_of(volume)};
    apply_volume(*channel);
    eng_log("SET VOLUME %d: %d\n", number, channel->volume.current);
}

void snd_channel_volume_trans(int volume, int number, int steps) {
    if (steps <= 0) return snd_channel_volume(volume, number);
    SoundChannel* channel = snd_channel(number);
    if (!channel) return;
    int level = snd_limited_level_of(volume);
    snd_transition_start(channel->volume, level, steps);
    eng_log("SET VOLUME TRANS %d: %d, step=%d\n", number, level, steps);
}

void snd_channel_pan(int pan, int number) {
    SoundChannel* channel = snd_channel(number);
    std::optional<int> level = snd_level_of(pan);
    if (!channel || !level) return;
    channel->pan = {*level};
    apply_pan(*channel);
}

void snd_channel_pan_trans(int pan, int number, int steps) {
    if (steps <= 0) return snd_channel_pan(pan, number);
    SoundChannel* channel = snd_channel(number);
    std::optional<int> level = snd_level_of(pan);
    if (channel && level) snd_transition_start(channel->pan, *level, steps);
}

void snd_channel_pitch(int pitch, int number) {
    SoundChannel* channel = snd_channel(number);
    if (!channel) return;
    channel->pitch = {static_cast<int8_t>(pitch)};
    apply_pitch(*channel);
}

void snd_channel_pitch_trans(int pitch, int number, int steps) {
    if (steps <= 0) return snd_channel_pitch(pitch, number);
    if (SoundChannel* channel = snd_channel(number))
        snd_transition_start(channel->pitch, static_cast<int8_t>(pitch), steps);
}

void snd_all_volume(int volume) { on_all_channels(snd_channel_volume, volume); }
void snd_all_volume_trans(int volume, int steps) { on_all_channels(snd_channel_volume_trans, volume, steps); }
void snd_all_pan(int pan) { on_all_channels(snd_channel_pan, pan); }
void snd_all_pan_trans(int pan, int steps) { on_all_channels(snd_channel_pan_trans, pan, steps); }
void snd_all_pitch(int pitch) { on_all_channels(snd_channel_pitch, pitch); }
void snd_all_pitch_trans(int pitch, int steps) { on_all_channels(snd_channel_pitch_trans, pitch, steps); }
