#include "sound/wave_music.h"

#include "engine/file.h"
#include "engine/log.h"
#include "sound/library.h"
#include "sound/media_names.h"
#include "sound/scales.h"
#include "sound/sound.h"
#include "sound/stream.h"
#include "sound/transition.h"
#include "sound/wave_file.h"

namespace {

constexpr int CROSSFADE_LOW_VOLUME = 15;

enum class AfterFade { Nothing, PlayNext, Stop };

struct WaveMusic {
    std::string folder;
    MusicNames names;
    int current = 0;  // kept after a stop
    Transition volume{SOUND_VOLUME_FULL};

    AfterFade after_fade = AfterFade::Nothing;
    int next = 0;
    int fade_in_steps = 0;
};

WaveMusic wave;
SoundStream stream;

// Whether it has ended or is cut short, a cross-fade leaves no low volume behind.
void forget_fade() {
    if (std::exchange(wave.after_fade, AfterFade::Nothing) != AfterFade::Nothing) snd_music_volume(SOUND_VOLUME_FULL);
}

// Music 1 and 2 are one piece.
bool same_piece(int a, int b) { return a == b || (a == 1 && b == 2) || (a == 2 && b == 1); }

bool snd_stream_open_wave(const std::string& path) {
    auto refuse = [&](const char* why) {
        eng_log("wave music: can't play %s: %s\n", path.c_str(), why);
        return false;
    };
    std::shared_ptr<FileHandle> file = file_open({}, path);
    if (!file) return refuse("there is no such file");
    std::optional<SoundEffectInfo> info = snd_wave_parse(*file);
    if (!info) return refuse("not a wave file of a known form");
    if (info->format.tag == WAVE_FORMAT_PCM) return refuse("plain PCM, where ADPCM is needed");
    std::optional<PcmSource> source = snd_source_open(file, *info);
    return (source && snd_stream_prepare(stream, std::move(*source))) || refuse("damaged");
}

void apply_volume() { snd_stream_set_volume(stream, snd_music_attenuation(wave.volume.current)); }

void finish_fade() {
    if (wave.after_fade == AfterFade::PlayNext) {
        snd_wave_music_play(wave.next);
    } else if (wave.after_fade == AfterFade::Stop) {
        snd_wave_music_stop();
    }
}

// Also calls off a fade-out that has not moved yet.
void fade_in(int steps) {
    wave.volume = {wave.volume.current};
    snd_music_volume_trans(SOUND_VOLUME_FULL, steps);
}

void fade_out(int volume, int steps, AfterFade then) {
    wave.after_fade = then;
    if (steps > 0 && volume != wave.volume.current) return snd_music_volume_trans(volume, steps);
    snd_music_volume(volume);
    finish_fade();
}

}  // namespace

void snd_wave_music_init(const std::string& folder) { wave = {folder, snd_music_index_load(folder)}; }

void snd_wave_music_update(int elapsed_ms) {
    if (!snd_transition_step(wave.volume, elapsed_ms)) return;
    if (snd_transition_done(wave.volume)) finish_fade();
    apply_volume();
}

bool snd_wave_music_play(int music) {
    if (!snd_running() || music < 1 || music > MUSIC_TRACKS) return false;
    if (snd_wave_music_is_playing() && same_piece(music, wave.current)) {
        if (music == wave.current) eng_log("song is already playing...\n");
        forget_fade();
        return true;
    }
    const bool fades_in = wave.after_fade == AfterFade::PlayNext;
    if (fades_in)
        snd_stream_close(stream);
    else
        snd_wave_music_stop();
    wave.current = music;
    const std::string& name = wave.names[music];
    if (name.empty() || !snd_stream_open_wave(snd_path(wave.folder, name + ".wav"))) return false;

    wave.after_fade = AfterFade::Nothing;
    apply_volume();
    if (fades_in) fade_in(wave.fade_in_steps);
    snd_stream_start(stream);
    return true;
}

void snd_wave_music_crossfade(int music, int steps) {
    if (!snd_running()) return;
    eng_log("cross play music: %d\n", music);
    if (music < 0 || music > MUSIC_TRACKS) return;
    wave.after_fade = AfterFade::Nothing;
    if (music == 0) return fade_out(0, steps, AfterFade::Stop);

    wave.next = same_piece(music, wave.current) ? wave.current : music;
    if (!snd_wave_music_is_playing()) {
        wave.fade_in_steps = steps;
        fade_out(0, 0, AfterFade::PlayNext);
    } else if (wave.next != wave.current) {
        wave.fade_in_steps = steps / 2;
        fade_out(CROSSFADE_LOW_VOLUME, steps / 2, AfterFade::PlayNext);
    } else {
        fade_in(steps);
    }
}

void snd_wave_music_stop() {
    snd_stream_close(stream);
    forget_fade();
}

void snd_wave_music_pause() { snd_stream_pause(stream); }
void snd_wave_music_resume() { snd_stream_resume(stream); }
bool snd_wave_music_is_playing() { return snd_stream_is_open(stream); }

void snd_music_volume(int volume) {
    std::optional<int> level = snd_level_of(volume);
    if (!snd_running() || !level) return;
    eng_log("set music volume: %d\n", *level);
    wave.volume = {*level};
    apply_volume();
}

void snd_music_volume_trans(int volume, int steps) {
    if (steps <= 0) return snd_music_volume(volume);
    std::optional<int> level = snd_level_of(volume);
    if (!snd_running() || !level) return;
    eng_log("set music volume trans: %d->%d, step=%d\n", wave.volume.current, *level, steps);
    if (snd_transition_start(wave.volume, *level, steps)) snd_update();
}

void snd_music_volume_fade(int steps, int from, int to) {
    if (steps <= 0) return snd_music_volume(to);
    if (!snd_running() || !snd_level_of(from) || !snd_level_of(to)) return;
    eng_log("fade music volume: %d->%d, step=%d\n", *snd_level_of(from), *snd_level_of(to), steps);
    snd_music_volume(from);
    snd_music_volume_trans(to, steps);
}

void snd_set_music_master(int percent) {
    snd_scales.music_master = std::clamp(percent, 0, 100);
    snd_music_volume(wave.volume.current);
}

int snd_get_music_master() { return snd_scales.music_master; }
