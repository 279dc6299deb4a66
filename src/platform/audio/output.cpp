#include "platform/audio/output.h"

#include <SDL.h>

#include <cstdlib>
#include <mutex>
#include <utility>
#include <vector>

#include "platform/clock.h"

namespace {

using Listener = std::function<void(std::span<const PcmFrame>)>;

int users = 0;
SDL_AudioDeviceID device = 0;
TimerId timer = 0;

std::mutex listener_lock;
Listener listener;

void fill_device_buffer(void*, Uint8* bytes, int size) {
    mixer_render({reinterpret_cast<PcmFrame*>(bytes), size / sizeof(PcmFrame)});
}

bool open_device() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    SDL_AudioSpec wanted = {.freq = MIXER_RATE,
                            .format = AUDIO_S16SYS,
                            .channels = 2,
                            .samples = OUTPUT_DEVICE_FRAMES,
                            .callback = fill_device_buffer};
    device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device == 0) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    SDL_PauseAudioDevice(device, 0);
    return true;
}

void play_without_device(size_t count) {
    std::unique_lock guard(listener_lock);
    Listener hear = listener;
    guard.unlock();

    if (!hear) return mixer_skip(count);
    std::vector<PcmFrame> frames(count);
    mixer_render(frames);
    hear(frames);
}

// Counts whole periods of the clock, not calls, so that a late timer loses no time.
void start_timer() {
    constexpr Ticks PERIOD = OUTPUT_TIMER_MS * TICKS_PER_MS;
    auto frames_of = [](int64_t periods) { return periods * OUTPUT_TIMER_MS * MIXER_RATE / 1000; };
    timer = timer_start(OUTPUT_TIMER_MS, [=, start = clock_ticks(), played = std::make_shared<int64_t>(0)] {
        for (int64_t due = (clock_ticks() - start) / PERIOD; *played < due; ++*played) {
            play_without_device(frames_of(*played + 1) - frames_of(*played));
        }
    });
}

void stop_output() {
    timer_stop(std::exchange(timer, 0));
    if (device == 0) return;
    SDL_CloseAudioDevice(std::exchange(device, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

}  // namespace

AudioOutput::AudioOutput() {
    if (users++ > 0) return;
    if (clock_is_virtual() || !open_device()) start_timer();
    // A user that is a global would otherwise stop the output after the timers are gone.
    [[maybe_unused]] static int registered = std::atexit(stop_output);
}

AudioOutput::~AudioOutput() {
    if (--users == 0) stop_output();
}

bool audio_output_has_device() { return device != 0; }

void audio_output_listen(Listener new_listener) {
    std::lock_guard guard(listener_lock);
    listener = std::move(new_listener);
}
