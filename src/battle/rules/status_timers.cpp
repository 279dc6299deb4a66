// The statuses that end by themselves, and the HP that come and go with time.
#include "battle/rules/action.h"
#include "battle/rules/ai_events.h"
#include "battle/rules/events.h"
#include "battle/rules/statuses.h"

namespace {

constexpr int TICK_UNITS = 8192, COUNTDOWN_UNITS = 4096;
constexpr int DRIFT_SHIFT = 15;

enum Clock {
    CLOCK_GLOBAL,     // the same for all
    CLOCK_OWN,        // quicker, slower or halted with the actor
    CLOCK_COUNTDOWN,  // likewise, but whatever battle speed the player has set
};

struct TimerRule {
    Statuses status;
    int start;
    Clock clock;
    bool has_look;
};

// By StatusTimer.
constexpr std::array<TimerRule, TIMER_COUNT> STATUS_TIMERS = {{
    {STATUS_HALTED, 30, CLOCK_GLOBAL, true},
    {STATUS_NUMB, 20, CLOCK_OWN, true},
    {STATUS_DOOMED, 60, CLOCK_COUNTDOWN, false},
    {STATUS_HARDENING, 30, CLOCK_COUNTDOWN, true},
    {STATUS_BLOW_GUARD, 127, CLOCK_OWN, false},
    {STATUS_SPELL_GUARD, 127, CLOCK_OWN, false},
    {STATUS_VENOM, 10, CLOCK_OWN, false},
    {STATUS_DROWSY, 100, CLOCK_OWN, true},
    {STATUS_MENDING, 127, CLOCK_OWN, true},
    {STATUS_WANING, 127, CLOCK_OWN, false},
    {STATUS_WARDED, 64, CLOCK_OWN, true},
    {STATUS_UNTOUCHED, 64, CLOCK_OWN, true},
}};

// TIMER_COUNT for none.
int btl_status_timer_index(Statuses status) {
    return std::ranges::find(STATUS_TIMERS, status, &TimerRule::status) - STATUS_TIMERS.begin();
}

// Takes the whole ticks out of `units`.
int spend(int& units, int units_of_a_tick) {
    int ticks = units / units_of_a_tick;
    units %= units_of_a_tick;
    return ticks;
}

void drift_hp(int row) {
    BattleTiming& timing = btl_timing(row);
    BattleStatusRecord& record = btl_record(row);
    int64_t drifted = int64_t{timing.hp_drift} * timing.clocks.own + timing.clocks.drift_rest;
    timing.clocks.drift_rest = drifted & ((1 << DRIFT_SHIFT) - 1);
    if (btl_has(row, STATUS_FALLEN)) return;

    int64_t change = drifted >> DRIFT_SHIFT;
    if (change >= 0 || record.hp + change > 0) {
        record.hp = std::min<int64_t>(record.hp + change, record.max_hp);
        return;
    }
    record.status |= STATUS_FALLEN;
    btl_actor_death(row, row, DEATH_UNSEEN);
    btl_formation_events_run();
    record.hp = 0;
}

void count_down(int row, int global_ticks) {
    ActorClocks& clocks = btl_timing(row).clocks;
    clocks.own_rest += std::exchange(clocks.own, 0);
    clocks.countdown_rest += std::exchange(clocks.countdown, 0);
    std::array ticks = {global_ticks, spend(clocks.own_rest, TICK_UNITS),
                        spend(clocks.countdown_rest, COUNTDOWN_UNITS)};

    for (int timer = 0; timer < TIMER_COUNT; timer++) {
        int& left = btl_timing(row).timers[timer];
        if (left == 0) continue;
        left = std::max(0, left - ticks[STATUS_TIMERS[timer].clock]);
        if (left == 0) btl_event_post(EVENT_TIMER_ENDED, row, timer);
    }
}

}  // namespace

void btl_status_time_accumulate() {
    btl_data.global_clock += btl_data.gauge_unit;
    for (BattleTiming& timing : btl_data.timing) {
        timing.clocks.own += timing.time_unit;
        timing.clocks.countdown += timing.countdown_rate;
    }
}

void btl_status_timers_step() {
    int global_ticks = spend(btl_data.global_clock, TICK_UNITS);
    for (int row : RowsOf{ALL_ROWS}) {
        drift_hp(row);
        count_down(row, global_ticks);
    }
}

int btl_status_time_pending(int row) {
    const ActorClocks& clocks = btl_timing(row).clocks;
    return (clocks.countdown + clocks.countdown_rest) / COUNTDOWN_UNITS;
}

void btl_shown_hp_drift(int member) {
    const BattleTiming& timing = btl_timing(member);
    PartyBattleRecord& shown = party_battle_records[member];
    // During a prompt the series' handicaps work on that record.
    if (!(btl_state.mode_flags & BTL_MODE_PROMPT)) {
        int64_t drifted = int64_t{timing.hp_drift} * timing.clocks.own >> DRIFT_SHIFT;
        shown.hp = std::clamp<int64_t>(timing.shown_hp + drifted, 0, btl_record(member).max_hp);
        shown.mp = timing.shown_mp;
    }
    auto bar = [&](StatusTimer timer) {
        return std::max(0, timing.timers[timer] - timing.clocks.own / TICK_UNITS) * 2;
    };
    shown.status_bars[0] = bar(TIMER_BLOW_GUARD);
    shown.status_bars[1] = bar(TIMER_SPELL_GUARD);
}

void btl_status_timer_start(int row, Statuses status) {
    int timer = btl_status_timer_index(status);
    if (timer < TIMER_COUNT) btl_timing(row).timers[timer] = STATUS_TIMERS[timer].start;
}

void btl_status_timer_stop(int row, Statuses status) {
    int timer = btl_status_timer_index(status);
    if (timer == TIMER_COUNT) return;
    btl_timing(row).timers[timer] = 0;
    if (STATUS_TIMERS[timer].has_look) btl_actor_result_post(row);
}

void btl_status_timer_ended(int row, int timer) {
    Statuses& status = btl_record(row).status;
    switch (timer) {
    case TIMER_DOOM: return btl_action_list_add(row, PRIORITY_FORCED, COMMAND_MAGIC, SPELL_DOOM);
    case TIMER_HARDENING: status = (status & ~STATUS_HARDENING) | STATUS_STONE; return;
    case TIMER_VENOM:
        if (!(status & STATUS_VENOM)) return;
        btl_status_timer_start(row, STATUS_VENOM);
        return btl_action_list_add(row, PRIORITY_FORCED, COMMAND_VENOM);
    default: status &= ~STATUS_TIMERS[timer].status;
    }
}
