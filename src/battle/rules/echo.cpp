// The command that does again what the party did last: one action, or both of a double command.
#include "battle/rules/action.h"

namespace {

struct Deed {
    int actor = NO_ACTOR;
    int action_count = 0;  // the actor's, which tells his turns apart
    int command = COMMAND_NOTHING;
    int sub_id = 0;
    RowMask targets = 0;
    Supports supports;
};

// The second place is filled only by a later action of the same turn as the first.
std::array<Deed, 2> deeds;
// Echoes queued by step_mimic and not yet claimed; act_echo_is_pending takes off one at a time.
int pending = 0;

void fail_to_echo(bool foreign_limit) {
    act_present_kind(foreign_limit ? SCRIPT_LIMIT_FAILS : SCRIPT_STEP_FORWARD);
    btl_message_post(btl_act.actor, foreign_limit ? MESSAGE_ECHO_OF_LIMIT : MESSAGE_NOTHING_TO_ECHO, {btl_act.actor});
    if (foreign_limit) return;
    act_present_kind(SCRIPT_PAUSE);
    act_present_kind(SCRIPT_STEP_BACK);
}

}  // namespace

// Queues the remembered deeds again in the mimic's own name, with their old targets. The supports
// don't fit in the queue, so they wait in echoes under the deed's index. A limit the mimic doesn't
// have is left out, but the other deed is still echoed; failure is shown only if neither could be.
void step_mimic() {
    MemberBattleRecord* member = btl_member(btl_act.actor);
    if (!member) return;
    Priority priority = btl_act.priority == PRIORITY_COUNTER ? PRIORITY_COUNTER : PRIORITY_ECHO;
    bool foreign_limit = false, echoed = false;
    member->echoes = {};
    for (size_t index = 0; index < deeds.size(); index++) {
        const Deed& deed = deeds[index];
        if (deed.actor == NO_ACTOR) continue;
        if (deed.command == COMMAND_LIMIT && act_limit_rank(btl_act.actor, deed.sub_id) < 0) {
            btl_act.name_id = deed.sub_id;
            foreign_limit = true;
            continue;
        }
        btl_action_list_add(btl_act.actor, priority, deed.command | COMMAND_ECHOED, deed.sub_id, deed.targets);
        member->echoes[index] = deed.supports;
        pending++;
        echoed = true;
    }
    if (!echoed) fail_to_echo(foreign_limit);
}

void act_echo_note() {
    const ActionRecord& act = btl_act;
    bool worth_it = act.chosen_command != COMMAND_ECHO && act.chosen_command < COMMAND_ENEMY_ATTACK;
    if (!act_by_member() || !worth_it || act.priority == PRIORITY_FORCED) return;

    Deed deed{act.actor,   btl_timing(act.actor).action_count, act.chosen_command, act.sub_id, act.chosen_targets,
              act.supports};
    auto of_this_turn = [&](const Deed& other) {
        return other.actor == deed.actor && other.action_count == deed.action_count;
    };
    // A single command replaces both deeds. For a double command, the first action finds another
    // turn in deeds[0] and starts afresh, which also empties deeds[1]; the second goes to
    // deeds[1], and a third of that turn is ignored.
    if (deed.command < COMMAND_DUET || !of_this_turn(deeds[0]))
        deeds = {deed};
    else if (!of_this_turn(deeds[1]))
        deeds[1] = deed;
}

bool act_echo_is_pending() {
    if (pending == 0) return false;
    pending--;
    return true;
}

void act_echoes_clear() {
    deeds = {};
    pending = 0;
}
