// Whole fights against six at 640x480, with the menu, on the virtual clock so that no frame waits.
#include <malloc.h>
#include <unistd.h>

#include <utility>

#include "app/app.h"
#include "battle/service.h"
#include "bench/drivers.h"
#include "bench/timing.h"
#include "bench/whole_game.h"
#include "platform/devices.h"
#include "state/battle_words.h"
#include "state/modes.h"
#include "state/save_record.h"

namespace {

constexpr int CROWD_OF_SIX = 3;
constexpr uint8_t KEY_ENTER = 0x1C;

// Answers the frames of its loading and entrance.
Timing begin_fight(EngineContext& ctx) {
    btl_battle_id = CROWD_OF_SIX;
    btl_flags = 0;
    btl_begin(ctx);
    return bench_time(66, [&] { btl_frame(ctx); });
}

void play_frame(EngineContext& ctx) {
    keyboard_feed(KEY_ENTER, true);
    keyboard_feed(KEY_ENTER, false);
    btl_frame(ctx);
}

[[noreturn]] void measure(EngineContext& ctx) {
    save_record.party = {0, 1, 2};
    bench_print("a frame of loading (goal: none over 66 ms)", begin_fight(ctx));
    bench_print("a frame of blows against six (goal: 10 ms)", bench_time(600, [&] { play_frame(ctx); }));
    btl_end(ctx);

    size_t after_ten = 0;
    for (int fight = 1; fight <= 100; fight++) {
        begin_fight(ctx);
        for (int frame = 0; frame < 30; frame++) play_frame(ctx);
        btl_end(ctx);
        if (fight == 10) after_ten = mallinfo2().uordblks;
    }
    std::printf("memory after 10 fights %zu KB, after 100 %zu KB\n", after_ten / 1024, mallinfo2().uordblks / 1024);
    std::fflush(stdout);
    _exit(0);
}

}  // namespace

int main(int count, char** words) {
    bench_use_sample_game(bench_driver(count, words));
    clock_use_virtual();
    // At the opening's first look at the keys everything has been set up.
    keyboard_watch_reads([] {
        static bool measuring = false;
        if (!std::exchange(measuring, true)) measure(*eng_context_get());
    });
    eng_win_main(app_setup);
    return EXIT_FAILURE;
}
