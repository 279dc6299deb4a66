// What mixing costs, heard and unheard, and how long an effect takes from its command to the ear.
#include <unistd.h>

#include "bench/timing.h"
#include "platform/audio/midi_device.h"
#include "platform/audio/output.h"
#include "platform/clock.h"
#include "platform/settings.h"
#include "sample/game.h"
#include "sound/midi.h"
#include "sound/sound.h"
#include "sound/wave_music.h"

namespace {

constexpr int MIDI_SONG = 95, WAVE_SONG = 15;
constexpr int STATIC_EFFECT = 43, EFFECT_ON_DISK = 54;

// A second with all five channels busy throughout.
void play_second() {
    for (int frame = 0; frame < 50; frame++) {
        for (int channel = 1; frame == 0 && channel <= SOUND_CHANNELS; channel++) {
            snd_channel_play(channel * 20, STATIC_EFFECT, channel);
        }
        snd_update();
        clock_sleep_ms(20);
    }
}

bool measure_mixing() {
    // The game does this on its main thread, at its first song. Left to the first heard second it would be counted
    // there.
    bench_print("loading the synthesizer, once", bench_time(1, [] { midi_devices()[0].synth->wake(); }));

    snd_wave_music_play(WAVE_SONG);
    midi_play(MIDI_SONG);
    audio_output_listen([](auto) {});
    Timing heard = bench_time(20, play_second);
    bench_print("1 s of 5 effects, a wave song and a MIDI song", heard);
    std::printf("  that is %.2f %% of one core (aim: under 3 %%)\n", heard.median_ms / 10);

    audio_output_listen(nullptr);
    bench_print("the same unheard, as in a scripted play-through", bench_time(20, play_second));
    return snd_wave_music_is_playing() && midi_is_playing();
}

// At worst a command just misses one piece of the mix, and then its own piece waits while that one is played.
void measure_delay() {
    Timing command = bench_time(200, [] {
        snd_effect_unload(EFFECT_ON_DISK);
        snd_command(SOUND_EFFECT_CHANNEL_5, STATIC_EFFECT);
        snd_command(SOUND_EFFECT_CHANNEL_5, EFFECT_ON_DISK);
    });
    bench_print("command for an effect that has to be decoded first", command);
    double buffers_ms = 2 * 1000.0 * OUTPUT_DEVICE_FRAMES / MIXER_RATE;
    std::printf("  heard within %.1f ms, with two buffers of %d frames (aim: 50 ms)\n", command.median_ms + buffers_ms,
                OUTPUT_DEVICE_FRAMES);
}

}  // namespace

int main() {
    auto folder = std::filesystem::temp_directory_path() / ("velmora-bench-sound-" + std::to_string(getpid()));
    settings_use_file(sample::write_game(sample::make_game(), folder));
    clock_use_virtual();
    bool played =
        snd_init(folder / "data/sound", folder / "data/music") && midi_init(folder / "data/midi") && measure_mixing();
    if (played) {
        measure_delay();
    } else {
        std::fprintf(stderr, "The sample's sound did not play.\n");
    }
    snd_shutdown();
    midi_shutdown();
    std::filesystem::remove_all(folder);
    return played ? 0 : 1;
}
