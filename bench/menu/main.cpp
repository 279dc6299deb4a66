// Plays from the title to the main menu in real time, and measures both as they stand, an open screen, what opening the
// menu adds, and a step of the two heaviest screens.
#include <unistd.h>

#include <ctime>

#include "app/app.h"
#include "bench/timing.h"
#include "bench/whole_game.h"
#include "engine/main_loop.h"
#include "graphics/draw.h"
#include "menu/main_menu.h"
#include "menu/main_screen.h"
#include "menu/save_screens.h"
#include "menu/screens/orb_exchange.h"
#include "menu/screens/screens.h"
#include "menu/screens/shop.h"
#include "menu/service.h"
#include "platform/devices.h"
#include "state/modes.h"

namespace {

constexpr int STANDING_FRAMES = 180;
constexpr uint8_t KEY_TAB = 0x0F, KEY_ENTER = 0x1C, KEY_SPACE = 0x39;  // switch, confirm and menu in the sample

// Call it once a frame; true when it has printed its figures.
struct StandingCost {
    const char* what;
    int goal_percent = 15;
    int frames = 0;
    Ticks start = 0;
    std::clock_t processor_start = 0;

    // The first call starts both clocks and call 181 reads them, so exactly 180 frame intervals
    // lie between. Later calls return true without printing again, which lets play go on asking
    // while its key press takes effect.
    bool measured() {
        if (frames > STANDING_FRAMES) return true;
        if (frames == 0) {
            start = clock_ticks();
            processor_start = std::clock();
        }
        if (frames++ < STANDING_FRAMES) return false;
        double seconds = double(clock_ticks() - start) / TICKS_PER_SECOND;
        double processor_seconds = double(std::clock() - processor_start) / CLOCKS_PER_SEC;
        std::printf("%s: %.1f frames a second, %.1f %% of one core (goal: 60, under %d %%)\n", what,
                    STANDING_FRAMES / seconds, 100 * processor_seconds / seconds, goal_percent);
        return true;
    }
};

// Switches between down and up on each call, whichever key is given, so calling it every frame
// gives separate presses instead of one long one. All three keys are fed each time, which releases
// the other two.
void tap(uint8_t key) {
    static bool down = false;
    down = !down;
    for (uint8_t each : {KEY_TAB, KEY_ENTER, KEY_SPACE}) keyboard_feed(each, down && each == key);
}

// A step is a plain function pointer, so the lambdas handed in cannot capture. SHOP can be used in
// them because it is constexpr.
void measure_step(const char* what, void (*step)(), EngineContext& ctx) {
    bench_print(what, bench_time(200, [&] {
                    menu_scene_begin(menu_state.clear_screen, ctx);
                    step();
                    menu_draw_layers(menu_shows_all_portraits(), ctx);
                    gfx_end_scene(ctx);
                }));
}

void measure_screens(EngineContext& ctx) {
    constexpr int SHOP = 1, A_COAT = 4;
    save_record.available_mask = 0x1FF;
    std::fill_n(save_record.orbs.begin(), 20, save_record.orbs[0]);
    orb_exchange_enter();
    measure_step(
        "a step of the exchange (goal: under 3 ms)", [] { orb_exchange_draw(0); }, ctx);

    shop_frame(SHOP);
    shop_screen.visit.phase = FadePhase::Running;
    shop_screen.state = SHOP_STATE_BUY_LIST;
    // This replaces the whole cursor, so the row has to be set after it.
    shop_screen.cursors[SHOP_STATE_BUY_LIST] = list_scrolling(5, shop_screen.shop->entries.size());
    shop_screen.cursors[SHOP_STATE_BUY_LIST].row = A_COAT;
    measure_step(
        "a step of the buy list (goal: under 3 ms)", [] { shop_frame(SHOP); }, ctx);
}

// Changes the save record and the screens' state as it likes, since the process ends here. _exit
// skips the flushing of stdio, hence the fflush before it.
[[noreturn]] void measure_opening_and_leave() {
    EngineContext& ctx = *eng_context_get();
    measure_screens(ctx);
    bench_print("opening the menu (goal: under one frame, 16.7 ms)", bench_time(30, [&] { menu_begin(ctx); }));
    std::fflush(stdout);
    _exit(0);
}

// Runs at each keyboard read and picks the next key from the game's current mode, so the game
// itself drives the benchmark. The costs are static because they gather over many calls.
void play() {
    static StandingCost title = {"standing title"}, main_menu = {"standing main menu"};
    static StandingCost items = {"standing item screen", 10};
    if (app_next_mode == MAIN_MODE_TITLE) {
        // The order of the conditions matters: measured counts a frame whenever it is called, so
        // it must not be asked before the fade has reached this phase. The main menu below waits
        // for its slide in the same way.
        if (save_screen.fade == FadePhase::Running && title.measured()) tap(KEY_ENTER);
    } else if (app_next_mode == MAIN_MODE_FIELD) {
        save_record.party = {0, 1, 2};
        tap(KEY_SPACE);
    } else if (app_next_mode == MAIN_MODE_MENU) {
        if (menu_command_state() == COMMAND_COLLAPSED) {
            // 0 matches none of the three keys, so this releases Enter, which opened the screen,
            // and presses nothing while the item screen is measured.
            tap(0);
            if (items.measured()) measure_opening_and_leave();
        } else if (main_screen.slide_state == SlideState::Still && main_menu.measured()) {
            tap(KEY_ENTER);
        }
    } else {
        tap(KEY_TAB);
    }
}

}  // namespace

int main() {
    bench_use_sample_game();
    keyboard_watch_reads(play);
    eng_win_main(app_setup);
    // A successful run leaves through _exit in measure_opening_and_leave, so coming back here
    // means that the measurements were not completed.
    return EXIT_FAILURE;
}
