#include "battle/rules/statuses.h"

#include "battle/rules/action.h"
#include "battle/rules/events.h"
#include "battle/rules/gauges.h"
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "battle/rules/resolve.h"
#include "party/party.h"
#include "state/battle_display.h"

namespace {

constexpr int MIRROR_BOUNCES = 3;
constexpr int DRIFT_SHARE = 32;  // of the maximum HP

constexpr Statuses KEPT_BY_THE_FALLEN = STATUS_FALLEN | STATUS_FROG | STATUS_SMALL | STATUS_CAPTIVE;
constexpr Statuses LOST_TO_STONE =
    STATUS_DROWSY | STATUS_VENOM | STATUS_MUDDLED | STATUS_MENDING | STATUS_COAXED | STATUS_WANING;
constexpr Statuses STATUSES_WILD = STATUS_MUDDLED | STATUS_FRENZY;

bool is_captive(int row, CaptiveMode mode) { return btl_data.captive_mode == mode && btl_has(row, STATUS_CAPTIVE); }

void fell_member(int row, MemberBattleRecord& member) {
    member.limit_gauge = 0;
    if (std::exchange(btl_timing(row).transformed, false)) {
        btl_record(row).flags &= ~ACTOR_SCRIPTED;
        btl_effect_result_post({.actor = row, .script = SCRIPT_CHANGE_BACK});
    }
    btl_record(row).max_hp = member.start_max_hp;
    btl_event_post(EVENT_MAXIMA_CHANGED, row, false);
    btl_coaxed_enemy_release(row);
}

void drop_loot(int row) {
    BattleStatusRecord& record = btl_record(row);
    if (int money = std::exchange(record.stolen_money, 0)) {
        party_money_add(money);
        btl_message_post(row, MESSAGE_MONEY_REGAINED, {money});
    }
    if (int item = std::exchange(record.stolen_item, NO_ITEM); item != NO_ITEM) {
        btl_event_post(EVENT_ITEM_GAINED, btl_act.actor, item);
        btl_message_post(row, MESSAGE_ITEM_REGAINED, {item});
    }
}

void btl_death_apply(int row, Statuses) {
    if (!row_is_member(row)) btl_record(row).flags &= ~(ACTOR_TARGETABLE | ACTOR_SCRIPTED);
    if (MemberBattleRecord* member = btl_member(row)) fell_member(row, *member);

    BattleTiming& timing = btl_timing(row);
    btl_record(row).hp = 0;
    btl_timing_recompute(row);
    timing.hp_drift = 0;
    timing.timers = {};
    timing.percents = {};
    btl_queues.deferred[row] = {};
    btl_item_reservations_release(row);
    if (!row_in(btl_data.departed, row)) drop_loot(row);

    btl_event_post(EVENT_ACTOR_OUT, row);
    btl_actor_result_post(row);
    btl_action_list_cancel_of(row, PRIORITY_COUNTER);
}

void btl_revive_apply(int row, Statuses) {
    BattleStatusRecord& record = btl_record(row);
    if (record.hp == 0) record.hp = record.max_hp;
    if (!row_is_member(row)) record.flags |= ACTOR_TARGETABLE | ACTOR_SCRIPTED;
    record.flags &= ~ACTOR_DEATH_HANDLED;
    btl_displays[row].death_type = btl_timing(row).death_type;
    btl_timing_recompute(row);
    if (btl_has(row, STATUS_DOOMED)) btl_status_timer_start(row, STATUS_DOOMED);
    if (btl_has(row, STATUS_FRENZY)) btl_event_post(EVENT_AUTOMATIC_ON, row);
}

void btl_deferred_action_requeue(int row) {
    if (btl_is_held(row)) return;
    if (!btl_has(row, STATUSES_WILD)) btl_event_post(EVENT_READY_AGAIN, row);
    QueuedAction& deferred = btl_queues.deferred[row];
    if (row_in(btl_turns.queued, row) && deferred.actor != NO_ACTOR) btl_action_list_push(std::exchange(deferred, {}));
}

void hold_on(int row, Statuses status) {
    btl_timing_recompute(row);
    btl_status_timer_start(row, status);
    btl_event_post(EVENT_UNREADY, row);
    btl_record(row).status &= ~(status == STATUS_STONE ? LOST_TO_STONE : STATUS_COAXED);
}

void hold_off(int row, Statuses status) {
    btl_timing_recompute(row);
    btl_status_timer_stop(row, status);
    btl_deferred_action_requeue(row);
}

void btl_hp_drift_set(int row, Statuses status) {
    int direction = btl_has(row, STATUS_MENDING) - (btl_has(row, STATUS_WANING) || is_captive(row, CAPTIVE_WANING));
    btl_timing(row).hp_drift = direction * static_cast<int>(btl_record(row).max_hp / DRIFT_SHARE);
    if (btl_has(row, status))
        btl_status_timer_start(row, status);
    else
        btl_status_timer_stop(row, status);
}

void wild_off(int row, Statuses) {
    if (btl_has(row, STATUSES_WILD)) return;
    btl_event_post(EVENT_AUTOMATIC_OFF, row);
    btl_deferred_action_requeue(row);
}

// It turned round and round, and would stay as it stopped.
void muddled_off(int row, Statuses status) {
    btl_actor_result_post(row);
    wild_off(row, status);
}

void captive_on(int row, Statuses status) {
    if (btl_data.captive_mode == CAPTIVE_FREE) return;
    if (btl_data.captive_mode == CAPTIVE_WANING) btl_hp_drift_set(row, status);
    hold_on(row, status);
    if (btl_data.captive_mode == CAPTIVE_POSED) btl_record(row).forced_pose = POSE_CAPTIVE;
}

// This undoes all of it, since another attack may have changed the mode in between.
void captive_off(int row, Statuses status) {
    btl_hp_drift_set(row, status);
    hold_off(row, status);
    btl_record(row).forced_pose = 0;
}

void coaxed_on(int row, Statuses) {
    btl_event_post(EVENT_COAXED, row, true);
    btl_focus_release(row);
}

void coaxed_off(int row, Statuses) {
    btl_event_post(EVENT_COAXED, row, false);
    for (int member : RowsOf{MEMBER_ROWS}) {
        if (btl_data.members[member].coaxed != row) continue;
        btl_data.members[member].coaxed = NO_ACTOR;
        btl_event_post(EVENT_READY_AGAIN, member);
    }
    btl_actor_result_post(row);
}

void wild_on(int row, Statuses) { btl_event_post(EVENT_AUTOMATIC_ON, row); }
void speed_changed(int row, Statuses) { btl_timing_recompute(row); }
void lists_changed(int row, Statuses) { btl_event_post(EVENT_LISTS_CHANGED, row, ALL_LISTS); }
void mirror_on(int row, Statuses) { btl_timing(row).mirror_bounces = MIRROR_BOUNCES; }
void mirror_off(int row, Statuses) { btl_actor_result_post(row); }

using StatusHandler = void (*)(int row, Statuses status);

struct StatusRule {
    Statuses status;
    StatusHandler on, off;
};

// In the order of the bits. A handler that two statuses share may run twice at once, and must not mind.
constexpr StatusRule STATUS_HANDLERS[] = {
    {STATUS_FALLEN, btl_death_apply, btl_revive_apply},
    {STATUS_DROWSY, hold_on, hold_off},
    {STATUS_VENOM, btl_status_timer_start, btl_status_timer_stop},
    {STATUS_MUDDLED, wild_on, muddled_off},
    {STATUS_HUSHED, lists_changed, lists_changed},
    {STATUS_QUICK, speed_changed, speed_changed},
    {STATUS_SLUGGISH, speed_changed, speed_changed},
    {STATUS_HALTED, hold_on, hold_off},
    {STATUS_FROG, lists_changed, lists_changed},
    {STATUS_HARDENING, btl_status_timer_start, btl_status_timer_stop},
    {STATUS_STONE, hold_on, hold_off},
    {STATUS_MENDING, btl_hp_drift_set, btl_hp_drift_set},
    {STATUS_BLOW_GUARD, btl_status_timer_start, btl_status_timer_stop},
    {STATUS_SPELL_GUARD, btl_status_timer_start, btl_status_timer_stop},
    {STATUS_MIRROR, mirror_on, mirror_off},
    {STATUS_WARDED, btl_status_timer_start, btl_status_timer_stop},
    {STATUS_DOOMED, btl_status_timer_start, btl_status_timer_stop},
    {STATUS_COAXED, coaxed_on, coaxed_off},
    {STATUS_FRENZY, wild_on, wild_off},
    {STATUS_UNTOUCHED, btl_status_timer_start, btl_status_timer_stop},
    {STATUS_NUMB, hold_on, hold_off},
    {STATUS_WANING, btl_hp_drift_set, btl_hp_drift_set},
    {STATUS_CAPTIVE, captive_on, captive_off},
};

}  // namespace

bool btl_status_changes_dispatch() {
    for (int row : RowsOf{btl_rows_with(STATUS_FALLEN)})
        btl_record(row).status &= btl_timing(row).guarded | KEPT_BY_THE_FALLEN;

    for (int row : RowsOf{ALL_ROWS}) {
        Statuses now = btl_record(row).status;
        Statuses changed = now ^ std::exchange(btl_record(row).previous_status, now);
        if (!changed || btl_is_absent(row)) continue;
        for (const StatusRule& rule : STATUS_HANDLERS) {
            StatusHandler handle = now & rule.status ? rule.on : rule.off;
            if (changed & rule.status) handle(row, rule.status);
        }
    }
    return std::ranges::any_of(
        btl_state.actors, [](const BattleStatusRecord& record) { return record.status != record.previous_status; });
}

bool btl_is_held(int row) {
    return btl_has(row, STATUS_DROWSY | STATUS_HALTED | STATUS_STONE | STATUS_NUMB) || btl_is_captive_away(row) ||
           is_captive(row, CAPTIVE_WANING);
}

void btl_coaxed_enemy_release(int member) {
    int enemy = btl_data.members[member].coaxed;
    if (enemy != NO_ACTOR) btl_record(enemy).status &= ~STATUS_COAXED;
}
