#include "battle/rules/phases.h"

#include "battle/rules/ai_events.h"
#include "battle/rules/ending.h"
#include "battle/rules/events.h"
#include "battle/rules/gauges.h"
#include "battle/rules/host.h"
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "battle/rules/prompts.h"
#include "battle/rules/resolve.h"
#include "battle/rules/results.h"
#include "battle/rules/running.h"
#include "battle/rules/scene_file.h"
#include "battle/rules/setup.h"
#include "battle/rules/statuses.h"
#include "battle/rules/text_hooks.h"
#include "engine/log.h"
#include "party/party.h"
#include "state/battle_display.h"
#include "state/battle_words.h"
#include "state/game_clock.h"

namespace {

struct BattleLoopState {
    int battle_id = NO_BATTLE;
    int battles_begun = 0;
    bool under_way = false;   // a phase that takes several frames has begun
    bool all_served = false;  // the last pass found nothing to do
    uint32_t pushes = 0;      // into the action list, when the last action began to be played
    RowMask enemies_standing = 0;
};
BattleLoopState loop;

// A phase that has done the frame's work ends the frame; any other lets the next phase run at once.
struct Step {
    BattlePhase next;
    bool ends_frame;
};
Step go_on(BattlePhase next) { return {next, false}; }
Step next_frame(BattlePhase next) { return {next, true}; }
Step next_frame_when(bool done, BattlePhase next) { return next_frame(done ? next : btl_phase); }

bool is_follow_on() { return loop.battles_begun > 1; }

void show_all_statuses() {
    for (int row : RowsOf{ALL_ROWS}) btl_displays[row].status = btl_record(row).status & STATUSES_SHOWN;
}

Step btl_results_wait_step(BattlePhase next) {
    if (btl_results.entry_count == 0) return go_on(next);
    return next_frame_when(btl_effect_wait_step(), next);
}

Step leave() {
    btl_host.leave();
    return next_frame(BTL_PHASE_LEFT);
}

Step phase_start() {
    btl_flags = 0;
    loop.battles_begun++;
    return go_on(BTL_PHASE_PRE);
}

Step phase_pre() {
    if (!is_follow_on()) return go_on(BTL_PHASE_SETUP);
    if (!btl_effect_wait_step()) return next_frame(BTL_PHASE_PRE);
    btl_battle_wind_up();
    return next_frame(BTL_PHASE_SETUP);
}

Step phase_setup() {
    bool stands = is_follow_on() ? btl_battle_setup_next(loop.battle_id) : btl_battle_setup(loop.battle_id);
    if (!stands) return leave();
    if (!(btl_state.mode_flags & BTL_MODE_DUEL)) return go_on(BTL_PHASE_STATUS_SEED);
    for (int row : RowsOf{MEMBER_ROWS}) {
        btl_data.members[row].limit_gauge = btl_data.members[row].shown_limit_gauge = 0;
        btl_limit_clear(row);
    }
    return go_on(BTL_PHASE_STATUS_SEED);
}

Step phase_status_seed() {
    btl_state.mode_flags &= ~BTL_MODE_PROMPT;
    show_all_statuses();
    for (MemberBattleRecord& member : btl_data.members) member.stale_lists = ALL_LISTS;
    return go_on(BTL_PHASE_LOAD);
}

Step phase_load() { return next_frame_when(btl_host.load_step(is_follow_on()), BTL_PHASE_PREPARE); }

Step phase_prepare() {
    for (int row : RowsOf{ENEMY_SIDE}) {
        if (btl_record(row).anchor_bone != NO_BONE) btl_host.anchor_bone(row, btl_record(row).anchor_bone);
        btl_timing(row).death_type = btl_displays[row].death_type;
    }
    for (int row : RowsOf{MEMBER_ROWS}) btl_event_post(EVENT_READY_AGAIN, row);
    loop.all_served = false;
    loop.enemies_standing = btl_masks.taking_part & ENEMY_SIDE;
    btl_state.over_flags = 0;
    return go_on(BTL_PHASE_OPENING);
}

Step phase_opening() {
    Step step = btl_results_wait_step(BTL_PHASE_IDLE);
    if (step.next == BTL_PHASE_IDLE) d3d_log_line("[BATTLE] Begin main battle loop\n");
    return step;
}

// A pass begins here. One without an action goes the same way as the others, and takes a frame.
Step phase_idle() {
    if (btl_state.over_flags && loop.all_served) return go_on(BTL_PHASE_OVER);
    bool last_acts_only = btl_state.over_flags & (BTL_OVER_HALTED | BTL_OVER_ESCAPED | BTL_OVER_DECIDED);
    Resolved resolved = btl_action_resolve_step(last_acts_only ? PRIORITY_COUNTER : PRIORITY_COUNT);
    loop.all_served = resolved == RESOLVED_ALL;
    if (resolved == RESOLVED_NOT_YET) {
        if (btl_host.play_results()) btl_result_lists_clear();
        return next_frame(BTL_PHASE_IDLE);
    }
    loop.pushes = btl_queues.pushes;
    return go_on(BTL_PHASE_ACTION);
}

Step phase_action() { return next_frame_when(btl_effect_wait_step(), BTL_PHASE_AFTER_ACTION); }

Step phase_after_action() {
    btl_status_timers_step();
    btl_event_queue_run(EVENTS_OF_PASS);
    while (btl_status_changes_dispatch()) d3d_log_line("[BATTLE] in while-loop!\n");
    btl_item_reservations_release(NOBODYS_ROW);
    for (MemberBattleRecord& member : btl_data.members) member.shown_limit_gauge = member.limit_gauge;
    show_all_statuses();
    return go_on(BTL_PHASE_REACTION);
}

Step phase_reaction() { return btl_results_wait_step(BTL_PHASE_JUDGE); }

bool time_is_up() { return (btl_entry_flags & BATTLE_TIMED) && app_countdown_seconds() == 0; }

void judge_sides() {
    uint16_t& over = btl_state.over_flags;
    RowMask able = btl_masks.taking_part & ~btl_masks.stone;
    over &= ~(BTL_OVER_DEFEAT | BTL_OVER_DECIDED);
    if (!(able & PARTY_SIDE)) over |= BTL_OVER_DEFEAT | BTL_OVER_DECIDED;
    if (!(able & ENEMY_SIDE)) over |= BTL_OVER_DECIDED;
    if (!time_is_up()) return;
    over |= BTL_OVER_TIME_UP | BTL_OVER_DECIDED;
    btl_flags |= BATTLE_TIME_RAN_OUT;
    btl_formation.setup.flags &= ~SETUP_CHEER;
}

Step phase_judge() {
    btl_event_queue_run(EVENTS_OF_PASS);
    btl_presence_masks_update();
    btl_shown_hp_mp_copy();
    if (btl_queues.pushes != loop.pushes) loop.all_served = false;
    for (int row : RowsOf{btl_member_rows()})
        if (std::exchange(btl_data.members[row].listed_mp, btl_record(row).mp) != btl_record(row).mp)
            btl_event_post(EVENT_LISTS_STALE, row, ALL_LISTS);
    judge_sides();
    return go_on(BTL_PHASE_PROMPT);
}

// Where the enemies' HP are kept, the party may fall back each time that one of them is beaten.
Step phase_prompt() {
    if (!loop.under_way) {
        if (!(btl_state.mode_flags & BTL_MODE_KEPT_HP) || btl_action_list_has(PRIORITY_AT_ONCE))
            return go_on(BTL_PHASE_CONTINUE);
        RowMask before = std::exchange(loop.enemies_standing, btl_masks.taking_part & ENEMY_SIDE);
        RowMask left = before & loop.enemies_standing;
        if (left == before || left == 0) return go_on(BTL_PHASE_CONTINUE);
    }
    std::optional<bool> falls_back = btl_midbattle_prompt();
    loop.under_way = !falls_back.has_value();
    if (loop.under_way) return next_frame(BTL_PHASE_PROMPT);
    return next_frame(*falls_back ? BTL_PHASE_OVER : BTL_PHASE_CONTINUE);
}

Step phase_continue() { return go_on(btl_state.over_flags & BTL_OVER_ENDED ? BTL_PHASE_OVER : BTL_PHASE_IDLE); }

Step phase_over() {
    d3d_log_line("[BATTLE] End of current battle\n");
    uint16_t& over = btl_state.over_flags;
    if (btl_entry_flags & BATTLE_SERIES && over & BTL_OVER_ESCAPED) over = (over & ~BTL_OVER_ESCAPED) | BTL_OVER_DEFEAT;
    return go_on(BTL_PHASE_FOLLOW_ON);
}

BattlePhase begin_next(int battle_id) {
    loop.battle_id = battle_id;
    d3d_log_line(battle_id == NO_BATTLE ? "[BATTLE] Begin end battle stuff\n" : "[BATTLE] next battle\n");
    return battle_id == NO_BATTLE ? BTL_PHASE_END : BTL_PHASE_START;
}

Step phase_follow_on() {
    if (btl_state.over_flags & (BTL_OVER_DEFEAT | BTL_OVER_ESCAPED | BTL_OVER_ENDED | BTL_OVER_TIME_UP))
        return go_on(begin_next(NO_BATTLE));
    if (!(btl_entry_flags & BATTLE_SERIES)) return go_on(begin_next(btl_formation.setup.follow_on));
    std::optional<int> next = btl_series_next();
    return next_frame(next ? begin_next(*next) : BTL_PHASE_FOLLOW_ON);
}

Step phase_end() {
    if (loop.under_way) return btl_battle_end() ? leave() : next_frame(BTL_PHASE_END);
    loop.under_way = btl_effect_wait_step();
    return next_frame(BTL_PHASE_END);
}

Step phase_left() { return next_frame(BTL_PHASE_LEFT); }

// By BattlePhase.
constexpr std::array<Step (*)(), BTL_PHASE_LEFT + 1> PHASES = {
    phase_start,   phase_pre,      phase_setup,  phase_status_seed,  phase_load,     phase_prepare,
    phase_opening, phase_idle,     phase_action, phase_after_action, phase_reaction, phase_judge,
    phase_prompt,  phase_continue, phase_over,   phase_follow_on,    phase_end,      phase_left,
};

}  // namespace

void btl_visit_begin() {
    btl_state_clear();
    btl_party_saved = save_record.party;
    btl_entry_flags = btl_flags;
    btl_text_hooks_install();
    loop.battle_id = btl_battle_id;
    btl_phase = BTL_PHASE_START;
    eng_log("[BATTLE] Scene# %d\n", btl_battle_id);
}

void btl_visit_end() {
    btl_phase = BTL_PHASE_LEFT;
    btl_series_member_restore();
    save_record.party = btl_party_saved;
    party_recompute_all();
    d3d_log_line("[BATTLE] endof battle.\n");
}

void btl_state_clear() {
    loop = {};
    btl_state = {};
    btl_data = {};
    btl_masks = {};
    btl_turns = {};
    btl_queues = {};
    btl_displays = {};
    btl_dice_faces = {};
    btl_slots_result = {};
    btl_results_reset();
    btl_event_queues_clear();
    btl_item_reservations_clear();
    btl_clock_clear();
    btl_running_clear();
    btl_resolve_clear();
    btl_ai_events_clear();
    btl_prompts_clear();
    btl_ending_clear();
}

void btl_main_loop() {
    Step step;
    do {
        step = PHASES[btl_phase]();
        btl_phase = step.next;
    } while (!step.ends_frame);
}
