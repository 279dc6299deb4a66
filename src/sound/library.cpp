// Start, frame step and end of the sound library.
#include "sound/library.h"

#include <atomic>

#include "engine/config.h"
#include "engine/file.h"
#include "engine/log.h"
#include "platform/audio/output.h"
#include "platform/clock.h"
#include "sound/channels.h"
#include "sound/direct_effects.h"
#include "sound/effect_bank.h"
#include "sound/errors.h"
#include "sound/midi.h"
#include "sound/preload.h"
#include "sound/scales.h"
#include "sound/sound.h"
#include "sound/wave_music.h"

namespace {

constexpr int STATIC_SOUND_EFFECTS[] = {1, 2, 3, 4, 41, 43, 44, 45, 208, 263, 264, 384, 447, 451, 481, 467, 483};
constexpr int BASE_RATE_EFFECT = 2;  // its rate is a channel's until the channel has played something
constexpr uint32_t OPTION_SWAP_STEREO = 1;

std::atomic<bool> running = false;
std::optional<AudioOutput> output;
uint32_t last_update_ms = 0;
std::function<void(int)> effect_listener;

}  // namespace

bool snd_init(const std::string& sound_folder, const std::string& music_folder) {
    eng_log("initializing sound...\n");
    if (running) {
        eng_log("...Again!!!\n");
        return true;
    }
    snd_wave_music_init(music_folder);
    snd_scales = {.stereo_sign = app_reg_sound_options().value_or(0) & OPTION_SWAP_STEREO ? -1 : 1};

    eng_log("creating dsound primary buffer\n");
    output.emplace();
    if (!audio_output_has_device() && !clock_is_virtual()) snd_ds_check(SND_DS_NO_DRIVER);

    eng_log("reading audio file\n");
    if (!snd_audio_index_load(sound_folder)) {
        output.reset();
        return false;
    }
    running = true;

    eng_log("loading static sounds\n");
    for (int effect : STATIC_SOUND_EFFECTS) snd_effect_load(effect);
    snd_channels_init(snd_effect_info(BASE_RATE_EFFECT).format.rate);
    snd_direct_slots = {};
    snd_update();

    eng_log("sound initialized\n");
    snd_read_wave_music_option();
    return true;
}

void snd_shutdown() {
    if (!running) return;
    snd_preload_close();
    snd_wave_music_stop();
    snd_channels_close();
    for (int effect : STATIC_SOUND_EFFECTS) snd_effect_unload(effect);
    snd_bank_close();
    output.reset();
    running = false;
}

void snd_update() {
    midi_update();
    if (!running) return;
    snd_preload_poll();

    // The time is booked first, since the end of a music fade runs an update inside this one.
    uint32_t now = clock_ms();
    int elapsed_ms = static_cast<int32_t>(now - last_update_ms);
    last_update_ms = now;
    snd_wave_music_update(elapsed_ms);
    snd_channels_update(elapsed_ms);
}

bool snd_running() { return running; }

void snd_effect_listen(std::function<void(int)> listener) { effect_listener = std::move(listener); }

void snd_announce_effect(int effect) {
    if (effect != 0 && effect_listener) effect_listener(effect);
}

void snd_set_effects_master(int percent) { snd_scales.effects_master = std::clamp(percent, 0, 100); }
int snd_get_effects_master() { return snd_scales.effects_master; }

std::string snd_path(const std::string& folder, const std::string& name) {
    return folder.empty() ? name : folder + "\\" + name;
}

Bytes snd_file_part(FileHandle& file, uint64_t position, uint64_t count) {
    uint64_t length = std::max<int64_t>(file_length(file), 0);
    if (position >= length) return {};
    Bytes bytes(std::min(count, length - position));
    file_read_at(position, bytes, file);
    return bytes;
}
