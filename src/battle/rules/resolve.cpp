#include "battle/rules/resolve.h"

#include "battle/rules/action.h"
#include "battle/rules/ai_events.h"
#include "battle/rules/events.h"
#include "battle/rules/gauges.h"
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "battle/rules/scene_file.h"

namespace {

struct Resolving {
    int priority = PRIORITY_AT_ONCE;
    int focus = NO_ACTOR;  // whose turn it is
    bool unfinished = false;
};
Resolving resolving;

// A turn lasts until somebody else's begins or nothing is left to do.
void btl_focus_actor_set(int actor) {
    int last = std::exchange(resolving.focus, actor);
    if (last == NO_ACTOR || last == actor || btl_action_list_has_turn_of(last)) return;
    btl_timing(last).action_count++;
    btl_item_reservations_release(last);
    btl_event_post(EVENT_TURN_OVER, last);
}

std::optional<QueuedAction> take_next(int limit) {
    for (int priority = 0; priority < limit; priority++) {
        resolving.priority = priority;
        if (std::optional<QueuedAction> action = btl_action_list_take(priority)) return action;
    }
    return std::nullopt;
}

bool admit(const QueuedAction& action) {
    int actor = action.actor;
    if (actor == SPECIAL_ROW) return true;
    if (actor == NO_ACTOR || btl_is_absent(actor)) return false;
    if (action.priority != PRIORITY_AT_ONCE && btl_has(actor, STATUS_FALLEN)) return false;
    if (action.priority < PRIORITY_LIMIT) return true;
    if (btl_timing(actor).gauge_speed == 0) {
        btl_queues.deferred[actor] = action;
        return false;
    }
    btl_focus_actor_set(actor);
    return true;
}

bool attacks_blindly(int actor, const EnemyRecord& enemy) {
    bool dumb = btl_has(actor, STATUS_HUSHED) && !(enemy.flags & ENEMY_THINKS_WHEN_HUSHED);
    return dumb || btl_has(actor, STATUS_FRENZY);
}

// True when a script has run, whose choice is served at once.
bool take_scripted_turn(int actor) {
    if (const EnemyRecord* enemy = btl_enemy_record(actor); enemy && attacks_blindly(actor, *enemy)) {
        int attack = btl_scene_attack_index(enemy->coaxed_attacks[0]);
        btl_action_list_add(actor, PRIORITY_SCRIPTED, COMMAND_ENEMY_ATTACK, attack);
        return false;
    }
    if (!(btl_record(actor).flags & ACTOR_SCRIPTED)) return false;
    btl_wait_event_post(true);
    btl_ai_event_run(actor, AI_TURN, PRIORITY_SCRIPTED);
    if (!btl_action_list_has(PRIORITY_SCRIPTED)) btl_focus_actor_set(actor);
    return true;
}

void begin(QueuedAction action) {
    // A duel gives one chance: whoever has not chosen when somebody acts chooses no more.
    if (btl_state.mode_flags & BTL_MODE_DUEL)
        for (int row : RowsOf{MEMBER_ROWS}) btl_event_post(EVENT_UNREADY, row);

    if (btl_member(action.actor) && action.priority >= PRIORITY_LIMIT && btl_has(action.actor, STATUS_FRENZY)) {
        action = {action.actor, action.priority, btl_preset_command(action.actor)};
        btl_action_list_cancel_of(action.actor, PRIORITY_TURN);
    }
    btl_action_setup(action);
}

Resolved finish() {
    resolving.unfinished = !btl_action_finish();
    if (resolving.unfinished) return RESOLVED_NOT_YET;
    btl_formation_events_run();
    return RESOLVED_ONE;
}

}  // namespace

Resolved btl_action_resolve_step(int limit) {
    if (resolving.unfinished) return finish();
    for (int round = 0; round < MOST_ROUNDS; round++) {
        std::optional<QueuedAction> action = take_next(limit);
        if (!action) {
            btl_focus_actor_set(NO_ACTOR);
            return RESOLVED_ALL;
        }
        if (!admit(*action)) break;
        if (action->command != COMMAND_BY_SCRIPT) {
            begin(*action);
            return finish();
        }
        if (btl_has(action->actor, STATUS_COAXED)) break;
        bool has_chosen = take_scripted_turn(action->actor);
        btl_formation_events_run();
        if (!has_chosen) break;
    }
    return RESOLVED_ONE;
}

int btl_priority_served() { return resolving.priority; }

void btl_focus_release(int actor) {
    if (resolving.focus == actor) resolving.focus = NO_ACTOR;
}

void btl_resolve_clear() {
    resolving = {};
    btl_action_history_clear();
}
