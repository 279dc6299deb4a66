#include "sound/channels.h"

#include <utility>

#include "engine/log.h"
#include "sound/direct_effects.h"
#include "sound/effect_bank.h"
#include "sound/library.h"
#include "sound/scales.h"

SoundStream snd_effect_stream;

namespace {

constexpr int LAST_STREAMED_EFFECT = 749;

std::array<SoundChannel, SOUND_CHANNELS> channels;
std::mutex loop_lock;

// ---- Intro and loop

void snd_loop_timer_proc(SoundChannel& channel);

// Needs the loop lock.
void arm_loop_timer(SoundChannel& channel) {
    const SoundBuffer& buffer = *channel.buffer;
    size_t bytes_left = channel.loop_start - std::min(channel.loop_start, buffer.cursor());
    int delay_ms = bytes_left / buffer.format().frame_size() * 1000 / buffer.frequency() + 1;
    timer_cancel(channel.loop_timer);
    channel.loop_timer = timer_start_once(delay_ms, [&channel] { snd_loop_timer_proc(channel); });
}

// The cursor decides, not the clock: the first buffer holds one round of the loop too, so a late timer loses nothing,
// and an early one (or one left over from another play) waits again.
void snd_loop_timer_proc(SoundChannel& channel) {
    std::lock_guard guard(loop_lock);
    if (channel.intro != Intro::Playing) return;
    if (channel.buffer->cursor() < channel.loop_start && channel.buffer->playing()) return arm_loop_timer(channel);
    channel.buffer->hand_over(*channel.loop_buffer, channel.loop_start);
    channel.intro = Intro::None;
}

// Needs the loop lock.
void play_intro(SoundChannel& channel) {
    channel.buffer->play(false);
    channel.intro = Intro::Playing;
    channel.loop_start = snd_effect_info(channel.effect).loop_start;
    arm_loop_timer(channel);
}

void cancel_loop(SoundChannel& channel) {
    std::lock_guard guard(loop_lock);
    channel.intro = Intro::None;
    timer_cancel(std::exchange(channel.loop_timer, 0));
}

// Under the lock, so that a hand-over can't fall between the two looks.
bool is_sounding(const SoundChannel& channel) {
    std::lock_guard guard(loop_lock);
    return snd_ds_is_playing(channel.buffer.get()) || snd_ds_is_playing(channel.loop_buffer.get());
}

Buffer snd_channel_make_loop_buffer(const SoundEffectInfo& info, SoundBuffer& whole) {
    if (info.loop_start == 0 || info.loop_end > whole.size()) return nullptr;
    Bytes repeated;
    {
        BufferLock lock = whole.lock(info.loop_start, info.loop_end - info.loop_start);
        repeated.assign(lock.first.begin(), lock.first.end());
    }
    Buffer loop = snd_ds_buffer_create(repeated.size(), whole.format());
    if (loop) snd_stream_write(repeated, *loop, 0);
    return loop;
}

// ---- One channel

void rewind(SoundChannel& channel) {
    cancel_loop(channel);
    snd_ds_rewind(channel.buffer.get());
    snd_ds_rewind(channel.loop_buffer.get());
}

void stop(SoundChannel& channel) {
    rewind(channel);
    channel.volume = {SOUND_VOLUME_FULL};
}

void release_buffers(SoundChannel& channel) {
    cancel_loop(channel);
    channel.buffer.reset();
    channel.loop_buffer.reset();
}

void pause(SoundChannel& channel) {
    std::lock_guard guard(loop_lock);
    if (channel.intro == Intro::Playing) channel.intro = Intro::Paused;
    snd_ds_stop(channel.buffer.get());
    snd_ds_stop(channel.loop_buffer.get());
}

void resume(SoundChannel& channel) {
    std::lock_guard guard(loop_lock);
    if (channel.intro != Intro::None) return play_intro(channel);
    bool loops = snd_effect_info(channel.effect).loops;
    snd_ds_resume(loops && channel.loop_buffer ? channel.loop_buffer.get() : channel.buffer.get(), loops);
}

// While an effect is streamed, only those in the table can be had.
void load(SoundChannel& channel, int effect) {
    release_buffers(channel);
    if (SoundBuffer* shared = snd_effect_buffer(effect)) {
        channel.buffer = shared->duplicate();
    } else if (!snd_stream_is_open(snd_effect_stream)) {
        channel.buffer = snd_effect_decode(effect);
        if (channel.buffer)
            channel.loop_buffer = snd_channel_make_loop_buffer(snd_effect_info(effect), *channel.buffer);
    }
    channel.effect = effect;
}

void start(SoundChannel& channel) {
    for (SoundBuffer* buffer : {channel.buffer.get(), channel.loop_buffer.get()}) {
        snd_ds_set_volume(buffer, snd_effect_attenuation(channel.volume.current));
        snd_ds_set_frequency(buffer, snd_pitch_to_frequency(channel.pitch.current, channel.base_frequency));
    }
    std::lock_guard guard(loop_lock);
    if (channel.loop_buffer) return play_intro(channel);
    channel.buffer->play(snd_effect_info(channel.effect).loops);
}

// What the table holds needs no stream.
bool is_to_be_streamed(int effect) { return snd_effect_is_long(effect) && !snd_effect_buffer(effect); }

bool stream_effect(int pan, int effect) {
    snd_stream_close(snd_effect_stream);
    std::optional<PcmSource> source = effect <= LAST_STREAMED_EFFECT ? snd_effect_source(effect) : std::nullopt;
    if (!source || !snd_stream_prepare(snd_effect_stream, std::move(*source))) return false;

    SoundChannel& channel = channels.front();
    release_buffers(channel);
    channel.base_frequency = snd_effect_info(effect).format.rate;
    snd_stream_set_frequency(snd_effect_stream, snd_pitch_to_frequency(channel.pitch.current, channel.base_frequency));
    if (std::optional<int> level = snd_level_of(pan))
        snd_stream_set_pan(snd_effect_stream, snd_pan_attenuation(*level));
    snd_stream_set_volume(snd_effect_stream, snd_effect_attenuation(channel.volume.current));
    snd_stream_start(snd_effect_stream);
    return true;
}

// Whether a looping effect has begun and was not stopped for good; a pause doesn't count.
bool holds_loop(const SoundChannel& channel) {
    return snd_effect_info(channel.effect).loops &&
           (is_sounding(channel) || snd_ds_play_position(channel.buffer.get()) != 0 ||
            snd_ds_play_position(channel.loop_buffer.get()) != 0);
}

// However long the effect is.
void play_from_buffer(int pan, int effect, int number) {
    snd_announce_effect(effect);
    SoundChannel* channel = snd_channel(number);
    if (!channel) return;
    snd_preload_wait(PRELOAD_LAST_LIST);

    if (effect == 0) {
        stop(*channel);
        snd_stream_close(snd_effect_stream);
        return;
    }
    const SoundEffectInfo& info = snd_effect_info(effect);
    if (info.size == 0) return;

    if (channel->effect != effect || !channel->buffer) {
        load(*channel, effect);
        if (!channel->buffer) return;
    } else if (info.loops && is_sounding(*channel)) {
        return;
    } else {
        rewind(*channel);
    }
    channel->base_frequency = info.format.rate;
    snd_channel_pan(pan, number);
    start(*channel);
}

}  // namespace

SoundChannel* snd_channel(int number) {
    return snd_running() && number >= 1 && number <= SOUND_CHANNELS ? &channels[number - 1] : nullptr;
}

void snd_channels_init(int base_frequency) {
    std::lock_guard guard(loop_lock);
    for (SoundChannel& channel : channels) channel = {.base_frequency = base_frequency};
}

void snd_channels_close() {
    snd_stream_close(snd_effect_stream);
    for (SoundChannel& channel : channels) release_buffers(channel);
}

void snd_channel_halt(SoundChannel& channel) { rewind(channel); }

void snd_channel_play(int pan, int effect, int number) {
    SoundChannel* channel = snd_channel(number);
    if (!channel || !is_to_be_streamed(effect) || !stream_effect(pan, effect))
        return play_from_buffer(pan, effect, number);
    snd_announce_effect(effect);
    release_buffers(*channel);
}

void snd_play_effects(int pan, int effect1, int effect2, int effect3, int effect4) {
    snd_stream_close(snd_effect_stream);
    if (effect2 == 0 && is_to_be_streamed(effect1)) {
        snd_announce_effect(effect1);
        stream_effect(pan, effect1);
        return;
    }
    play_from_buffer(pan, effect1, 1);
    if (effect2 == 0) return;
    play_from_buffer(pan, effect2, 2);
    if (effect3 != 0) play_from_buffer(pan, effect3, 3);
    if (effect4 != 0) play_from_buffer(pan, effect4, 4);
}

void snd_play_effect(int effect) {
    if (effect < 1 || effect > SOUND_EFFECTS) return;
    snd_effect_load(effect);
    snd_channel_play(SOUND_PAN_CENTRE, effect, SOUND_CHANNELS);
}

void snd_effects_pause() {
    if (!snd_running()) return;
    eng_log("pause_sound\n");
    snd_stream_pause(snd_effect_stream);
    for (SoundChannel& channel : channels) pause(channel);
    for (int effect : snd_direct_slots) snd_effect_pause(effect);
}

void snd_effects_resume() {
    if (!snd_running()) return;
    eng_log("resume_sound ()\n");
    snd_stream_resume(snd_effect_stream);
    for (SoundChannel& channel : channels) resume(channel);
    for (int effect : snd_direct_slots) snd_ds_resume(snd_effect_buffer(effect), false);
}

void snd_effects_stop() {
    if (!snd_running()) return;
    eng_log("stop_sound\n");
    for (SoundChannel& channel : channels) stop(channel);
    for (int effect : snd_direct_slots) snd_effect_stop(effect);
    snd_stream_close(snd_effect_stream);
}

void snd_channels_save_loops() {
    for (int number = 1; SoundChannel* channel = snd_channel(number); number++) {
        if (channel->volume.target == 0) snd_channel_play(SOUND_PAN_CENTRE, 0, number);
        channel->saved = {holds_loop(*channel) ? channel->effect : 0, channel->volume.target, channel->pan.target,
                          channel->pitch.target};
    }
}

void snd_channels_restore_loops() {
    for (int number = 1; SoundChannel* channel = snd_channel(number); number++) {
        const auto [loop, volume, pan, pitch] = channel->saved;
        snd_channel_play(pan, 0, number);  // which puts it at full volume
        snd_channel_volume(volume, number);
        snd_channel_pitch(pitch, number);
        if (loop != 0) snd_channel_play(pan, loop, number);
    }
}

void snd_channels_forget_loops() {
    for (SoundChannel& channel : channels) channel.saved = {};
}
