/*
 * Runs the battle's time at two paces: btl_atb_tick moves the gauges, while
 * btl_battle_frame_update drains the action queue and refreshes poses and countdowns. A tick runs
 * its events, then decides whether time stands; only if it doesn't do the turn gauges grow, and a
 * full one passes through give_turn to the action queue or the ready queue. Shown HP and limit
 * gauges move even while time stands. The speeds come from btl_timing_recompute, which needs the
 * gauge unit and the party's usual dexterity beforehand. battle_clock holds the state that ticks,
 * frames and posted wait events share.
 */
#include "battle/rules/gauges.h"

#include "battle/rules/events.h"
#include "battle/rules/host.h"
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "battle/rules/queues.h"
#include "battle/rules/resolve.h"
#include "battle/rules/results.h"
#include "battle/rules/running.h"
#include "battle/rules/scene_file.h"
#include "battle/rules/statuses.h"
#include "state/battle_display.h"
#include "state/battle_random.h"

namespace {

// How long others may wait while a turn is played. At a gauge unit of 91 the sum passes this in
// the 181st tick, after about three seconds.
constexpr int WAIT_UNITS = 0x4000;
constexpr int HURRY = 4;
constexpr int LIMIT_STEP = 4;
constexpr int USUAL_COUNTDOWN_RATE = 68;

// The menu's focus (menu/windows.h) while it is on the pointer, one of the four lists, or a limit's window.
constexpr std::array THINKING_WINDOWS = {0, 4, 5, 6, 7, 24, 26, 27};

constexpr Statuses STATUSES_WEAK =
    STATUS_DROWSY | STATUS_VENOM | STATUS_HUSHED | STATUS_DOOMED | STATUS_NUMB | STATUS_DAZZLED | STATUS_WANING;

// Time counts as halted until the first tick has decided otherwise.
struct BattleClock {
    int mode = TIME_RUNS_ON;
    bool halted = true;
    int64_t frames = 0;
    int wait_state = WAIT_NONE;
    int wait_units = 0;
    int info_message = NO_INFO_TEXT;
    int info_frames = 0;
};
BattleClock battle_clock;

// Also counts the wait, so it must be called just once in a tick. The count stops as soon as it is
// past WAIT_UNITS, and time then stands until btl_wait_state_set clears it.
bool btl_time_stopped() {
    BattleClock& clock = battle_clock;
    if (clock.wait_state == WAIT_COUNTING && clock.wait_units <= WAIT_UNITS) clock.wait_units += btl_data.gauge_unit;
    bool thinking = clock.mode == TIME_WAITS && std::ranges::count(THINKING_WINDOWS, btl_host.focused_window());
    bool stopped = btl_state.mode_flags & (BTL_MODE_TIME_STOPPED | BTL_MODE_PROMPT);
    return thinking || stopped || clock.wait_units > WAIT_UNITS || btl_host.time_held();
}

// Enemies and scripted members act by script, automatic ones by their preset command; the others
// wait in the ready queue for the player. The hurry of a full limit gauge lasts for one turn only.
void give_turn(int row) {
    if (!row_is_member(row) || btl_record(row).flags & ACTOR_SCRIPTED) {
        btl_action_queue_push(row, COMMAND_BY_SCRIPT, 0, 0);
    } else if (row_in(btl_turns.automatic, row)) {
        btl_action_queue_push(row, btl_preset_command(row), 0, 0);
    } else {
        btl_ready_queue_add(row);
        btl_turns.waiting |= row_bit(row);
    }
    btl_timing(row).hurried = false;
    // Added to the state, not put in its place: with WAIT_PLAYING it becomes WAIT_COUNTING, and
    // the wait begins.
    battle_clock.wait_state |= WAIT_TURN_DUE;
}

void fill_gauges() {
    // Enemies must be acting, members must be taking part, and both must be present.
    RowMask running = (btl_masks.taking_part | ENEMY_SIDE) & (btl_masks.acting | MEMBER_ROWS) & btl_state.present;
    for (int row : RowsOf{running & ~btl_turns.coaxed}) {
        BattleTiming& timing = btl_timing(row);
        // A full gauge has already given its turn; without this it would give another in each
        // tick.
        if (timing.gauge == GAUGE_FULL) continue;
        timing.gauge = std::min(GAUGE_FULL, timing.gauge + timing.gauge_speed * (timing.hurried ? HURRY : 1));
        if (timing.gauge == GAUGE_FULL) give_turn(row);
    }
}

// Moves the shown gauge 4 a tick towards its goal and never back, so an empty one needs 64 ticks
// to reach 255. The stored value keeps the gauge in its upper byte, hence the shifts.
void fill_limit_gauge(int row) {
    int goal = btl_data.members[row].shown_limit_gauge;
    // In a duel the goal grows with the time gone by: 127 halfway through duel_frames.
    if (btl_state.mode_flags & BTL_MODE_DUEL)
        goal = std::min<int64_t>(LIMIT_FULL, divide_or_zero(battle_clock.frames * LIMIT_FULL, btl_state.duel_frames));
    int shown = party_battle_records[row].shown_limit >> 8;
    // Also keeps a full gauge from being reported again.
    if (shown >= goal) return;

    shown = std::min(shown + LIMIT_STEP, goal);
    party_battle_records[row].shown_limit = shown << 8;
    if (shown < LIMIT_FULL) return;
    btl_limit_ready(row);
    btl_event_post(EVENT_LIMIT_READY, row);
}

// By the HP that the player has seen, so that nobody sinks down before the blow has landed.
int idle_pose_of(int member, bool running) {
    const BattleStatusRecord& record = btl_record(member);
    Statuses shown = btl_displays[member].status;
    if (shown & STATUS_FALLEN) return POSE_LYING;
    // Once the battle is over the forced pose holds, even where it is 0.
    if (btl_state.over_flags || record.forced_pose) return record.forced_pose;
    if (running && btl_timing(member).gauge_speed != 0) return POSE_RUNNING;
    // Weak means below a quarter: 24 of 100 is, 25 isn't.
    return btl_timing(member).shown_hp * 4 < record.max_hp || shown & STATUSES_WEAK ? POSE_WEAK : POSE_STAND;
}

// Takes off the time that has passed but isn't yet in the timer, and shows nothing until the
// status itself is shown.
int countdown_of(int row, Statuses status, StatusTimer timer) {
    int left = btl_timing(row).timers[timer];
    if (!(btl_displays[row].status & status) || left == NO_COUNTDOWN) return NO_COUNTDOWN;
    return std::max(0, left - btl_status_time_pending(row));
}

// Whoever has drawn highest begins seven eighths full, or nearer still when the party is taken by surprise.
int opening_gauge(int row, int draw, int highest_draw) {
    bool of_party = row_in(PARTY_SIDE, row);
    // One short of full, because fill_gauges passes over a full gauge and would never give the
    // turn.
    if (btl_state.mode_flags & BTL_MODE_DUEL) return row_is_member(row) ? GAUGE_FULL - 1 : 0;
    switch (btl_layout_class()) {
    case LAYOUT_FACE_TO_FACE:
    // Keeps the distances between the draws: if the highest is 30000, a draw of 10000 begins at
    // 37344 and the highest at 57344.
    case LAYOUT_NO_ROWS: return draw + 0xE000 - highest_draw;
    case LAYOUT_AMBUSH:
    case LAYOUT_SURROUNDED: return of_party ? 0 : draw + 0xF000 - highest_draw;
    default: return of_party ? GAUGE_FULL - 1 : draw / 8;
    }
}

}  // namespace

// Also puts the mode back to TIME_RUNS_ON, so the player's setting has to be made afterwards.
void btl_clock_clear() { battle_clock = {}; }

// A higher setting makes a slower battle: 0 gives 273 units a tick, 128 gives 91 and 255 gives 54.
void btl_gauge_unit_set(int speed) { btl_data.gauge_unit = 65536 / (2 * (120 + speed * 480 / 256)); }

void btl_time_mode_set(int mode) { battle_clock.mode = mode; }

bool btl_time_halted() { return battle_clock.halted; }

void btl_gauges_start() {
    std::array<int, BATTLE_ROWS> draws{};
    // All draws come before the first gauge is set, since each depends on the highest.
    for (int row : RowsOf{btl_masks.taking_part}) draws[row] = btl_rand16() / 2;
    for (int row : RowsOf{ALL_ROWS}) {
        int gauge = row_in(btl_masks.taking_part, row) ? opening_gauge(row, draws[row], std::ranges::max(draws)) : 0;
        btl_timing(row).gauge = gauge;
        if (row_is_member(row)) party_battle_records[row].gauge = gauge;
    }
}

// Has to be called again when a status, the dexterity or the gauge unit changes. With unit 91, a
// usual dexterity of 100 and a member's 60 + 50, the speed is 182 * 110 / 100 = 200, which fills a
// gauge in 328 ticks.
void btl_timing_recompute(int row) {
    BattleTiming& timing = btl_timing(row);
    // Speed in halves: 2 is usual. STATUS_SLUGGISH wins if both are set.
    int halves = btl_has(row, STATUS_SLUGGISH) ? 1 : btl_has(row, STATUS_QUICK) ? 4 : 2;
    if (btl_has(row, STATUS_FALLEN | STATUS_HALTED) || btl_is_captive_away(row)) halves = 0;
    timing.time_unit = btl_data.gauge_unit * halves;
    timing.countdown_rate = USUAL_COUNTDOWN_RATE / 2 * halves;

    int dexterity = btl_record(row).dexterity;
    if (row_is_member(row)) dexterity = btl_stat_pct_apply(row, dexterity, PCT_DEXTERITY) + MEMBER_DEXTERITY_BONUS;
    // Whoever is held gets no turns, but his time_unit and countdown_rate keep running.
    timing.gauge_speed = btl_is_held(row) ? 0 : divide_or_zero(timing.time_unit * dexterity, btl_data.normal_dexterity);
}

// Ignores enemies and members without a limit level. The gauge fills four times as fast until the
// next turn is given.
void btl_limit_ready(int row) {
    MemberBattleRecord* member = btl_member(row);
    if (!member || member->limit_level == 0) return;
    btl_turns.limit_ready |= row_bit(row);
    btl_timing(row).hurried = true;
    member->stale_lists |= list_bit(LIST_COMMANDS);
}

// Leaves shown_limit_gauge alone, so the shown gauge climbs again if that is still above 0.
void btl_limit_clear(int member) {
    btl_turns.limit_ready &= ~row_bit(member);
    btl_timing(member).hurried = false;
    party_battle_records[member].shown_limit = 0;
    btl_data.members[member].stale_lists |= list_bit(LIST_COMMANDS);
}

void btl_info_text_show(int message, int frames) {
    battle_clock.info_message = message;
    battle_clock.info_frames = frames;
}

void btl_wait_state_set(int state) {
    battle_clock.wait_state = state;
    battle_clock.wait_units = 0;
}

// The change is posted, so it takes hold in the next tick. When a turn's results are coming, the
// wait starts at once if further turns are queued; otherwise give_turn starts it when one falls
// due.
void btl_wait_event_post(bool results_coming) {
    if (battle_clock.mode == TIME_RUNS_ON) return;
    if (!results_coming && battle_clock.wait_state != WAIT_NONE) btl_event_post(EVENT_WAIT_STATE, 0, WAIT_NONE);
    if (results_coming && btl_priority_served() == PRIORITY_TURN)
        btl_event_post(EVENT_WAIT_STATE, 0, btl_action_list_has(PRIORITY_TURN) ? WAIT_COUNTING : WAIT_PLAYING);
}

void btl_atb_tick() {
    // Run first, so that a new wait state already counts when this tick decides whether time
    // stands.
    btl_event_queue_run(EVENTS_OF_TICK);
    battle_clock.halted = btl_time_stopped();
    if (!battle_clock.halted) {
        btl_running_tick();
        btl_status_time_accumulate();
        fill_gauges();
    }
    for (int row : RowsOf{btl_member_rows() & btl_state.party_present}) {
        btl_shown_hp_drift(row);
        fill_limit_gauge(row);
        party_battle_records[row].gauge = btl_timing(row).gauge;
    }
    btl_items_returned_apply();
}

void btl_battle_frame_update() {
    bool running = btl_host.escape_held();
    battle_clock.frames++;
    btl_data.random_word = btl_rand16();
    btl_event_queue_run(EVENTS_OF_FRAME);
    if (running && !btl_state.over_flags) btl_running_frame();

    if (battle_clock.info_frames > 0) {
        btl_host.info_text(battle_clock.info_message);
        // The text's time runs only while effects do.
        if (btl_host.effects_run()) battle_clock.info_frames--;
    }
    btl_action_queue_drain();

    for (int row : RowsOf{MEMBER_ROWS})
        btl_displays[row].idle_pose = btl_record(row).idle_pose = idle_pose_of(row, running);
    for (int row : RowsOf{ALL_ROWS}) {
        btl_displays[row].doom_countdown = countdown_of(row, STATUS_DOOMED, TIMER_DOOM);
        btl_displays[row].stone_countdown = countdown_of(row, STATUS_HARDENING, TIMER_HARDENING);
    }
}
