#include "state/game_clock.h"

#include <algorithm>
#include <utility>

#include "engine/context.h"
#include "platform/clock.h"
#include "state/save_vars.h"

namespace {

// A tick counts as 1/60 s, a little less than it takes, so the clocks run at 98 % of real time.
constexpr int TICK_PERIOD_MS = 17;
constexpr uint32_t FRACTION_PER_TICK = 1092;
constexpr uint32_t FRACTION_MAX = 0xFFFF;

std::recursive_mutex clock_mutex;  // on the virtual clock a tick may run inside a call of whoever holds it
std::atomic<uint32_t> tick_count = 0;
TimerId timer = 0;

// Answers whether a second is full.
bool advance_fraction(uint32_t& fraction) {
    fraction += FRACTION_PER_TICK;
    bool full = fraction > FRACTION_MAX;
    fraction &= FRACTION_MAX;
    return full;
}

}  // namespace

bool app_clock_start() {
    app_clock_stop();
    tick_count = 0;
    timer = timer_start(TICK_PERIOD_MS, app_clock_tick);
    return timer != 0;
}

void app_clock_stop() { timer_stop(std::exchange(timer, 0)); }

uint32_t app_clock_ticks() { return tick_count; }

void app_clock_tick() {
    const EngineContext* ctx = eng_context_get();
    if (ctx && ctx->quit_requested) return;
    auto lock = app_clock_lock();
    tick_count++;
    if (btl_paused || app_paused) return;

    if (advance_fraction(save_record.play_fraction)) save_record.play_time++;
    if (!advance_fraction(save_record.countdown_fraction)) return;
    if (save_var(VAR_COUNTDOWN_FLAGS) & COUNTDOWN_COUNTS_UP) {
        save_record.countdown_time++;
    } else if (save_record.countdown_time > 0) {
        save_record.countdown_time--;
    }
}

std::unique_lock<std::recursive_mutex> app_clock_lock() { return std::unique_lock(clock_mutex); }

namespace {
uint32_t shown_time(uint32_t seconds) { return std::min<uint32_t>(seconds, 100 * 3600 - 1); }
}  // namespace

uint32_t app_countdown_seconds() {
    const auto lock = app_clock_lock();
    return save_record.countdown_time;
}

int menu_time_hours(uint32_t seconds) { return shown_time(seconds) / 3600; }
int menu_time_minutes(uint32_t seconds) { return shown_time(seconds) / 60 % 60; }
int menu_time_seconds(uint32_t seconds) { return shown_time(seconds) % 60; }
