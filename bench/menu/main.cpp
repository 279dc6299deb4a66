// Plays from the title to the main menu in real time, and measures both as they stand and what opening the menu adds.
#include <unistd.h>

#include <ctime>
#include <filesystem>

#include "app/app.h"
#include "bench/timing.h"
#include "engine/main_loop.h"
#include "menu/main_screen.h"
#include "menu/save_screens.h"
#include "menu/service.h"
#include "platform/devices.h"
#include "platform/settings.h"
#include "state/modes.h"

namespace {

constexpr int STANDING_FRAMES = 180;
constexpr uint8_t KEY_TAB = 0x0F, KEY_ENTER = 0x1C, KEY_SPACE = 0x39;  // switch, confirm and menu in the sample

// Call it once a frame; true when it has printed its figures.
struct StandingCost {
    const char* what;
    int frames = 0;
    Ticks start = 0;
    std::clock_t processor_start = 0;

    bool measured() {
        if (frames > STANDING_FRAMES) return true;
        if (frames == 0) {
            start = clock_ticks();
            processor_start = std::clock();
        }
        if (frames++ < STANDING_FRAMES) return false;
        double seconds = double(clock_ticks() - start) / TICKS_PER_SECOND;
        double processor_seconds = double(std::clock() - processor_start) / CLOCKS_PER_SEC;
        std::printf("%s: %.1f frames a second, %.1f %% of one core (goal: 60, under 15 %%)\n", what,
                    STANDING_FRAMES / seconds, 100 * processor_seconds / seconds);
        return true;
    }
};

void tap(uint8_t key) {
    static bool down = false;
    down = !down;
    for (uint8_t each : {KEY_TAB, KEY_ENTER, KEY_SPACE}) keyboard_feed(each, down && each == key);
}

[[noreturn]] void measure_opening_and_leave() {
    EngineContext& ctx = *eng_context_get();
    bench_print("opening the menu (goal: under one frame, 16.7 ms)", bench_time(30, [&] { menu_begin(ctx); }));
    std::fflush(stdout);
    _exit(0);
}

void play() {
    static StandingCost title = {"standing title"}, main_menu = {"standing main menu"};
    if (app_next_mode == MAIN_MODE_TITLE) {
        if (save_screen.fade == FadePhase::Running && title.measured()) tap(KEY_ENTER);
    } else if (app_next_mode == MAIN_MODE_FIELD) {
        save_record.party = {0, 1, 2};
        tap(KEY_SPACE);
    } else if (app_next_mode == MAIN_MODE_MENU) {
        if (main_screen.slide_state == SlideState::Still && main_menu.measured()) measure_opening_and_leave();
    } else {
        tap(KEY_TAB);
    }
}

}  // namespace

int main() {
    std::filesystem::current_path(SAMPLE_GAME "/..");  // the log goes there
    settings_use_file(SAMPLE_GAME "/settings.ini");
    keyboard_watch_reads(play);
    eng_win_main(app_setup);
    return EXIT_FAILURE;
}
