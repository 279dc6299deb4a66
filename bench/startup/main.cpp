// The time from the start to the first picture on the sample game, and what a standing title costs.
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/app.h"
#include "bench/timing.h"
#include "bench/whole_game.h"
#include "engine/main_loop.h"
#include "state/modes.h"

namespace {

constexpr int IDLE_FRAMES = 180;

// Each run needs fresh globals, and so a process of its own. The watcher ends it with _exit.
void run_game(std::function<void(const Frame565&)> watcher) {
    std::fflush(nullptr);
    if (fork() == 0) {
        window_watch_frames(std::move(watcher));
        eng_win_main(app_setup);
        _exit(EXIT_FAILURE);
    }
    int status = 0;
    wait(&status);
    if (status != 0) std::exit(EXIT_FAILURE);
}

double processor_seconds() {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_utime.tv_sec + usage.ru_stime.tv_sec + (usage.ru_utime.tv_usec + usage.ru_stime.tv_usec) / 1e6;
}

void measure_idle_frame(const Frame565&) {
    if (app_next_mode == MAIN_MODE_OPENING_CREDITS) eng_request_module(app_main_module, *eng_context_get());
    if (app_next_mode != MAIN_MODE_TITLE) return;
    static int frames = 0;
    static const Ticks start = clock_ticks();
    static const double start_processor = processor_seconds();
    if (frames++ < IDLE_FRAMES) return;
    double seconds = static_cast<double>(clock_ticks() - start) / TICKS_PER_SECOND;
    std::printf("standing title: %.1f frames a second, %.1f %% of one core\n", IDLE_FRAMES / seconds,
                100 * (processor_seconds() - start_processor) / seconds);
    std::fflush(stdout);
    _exit(0);
}

}  // namespace

int main() {
    bench_use_sample_game();
    bench_print("start to first frame (goal: 300 ms)",
                bench_time(10, [] { run_game([](const Frame565&) { _exit(0); }); }));
    run_game(measure_idle_frame);
}
