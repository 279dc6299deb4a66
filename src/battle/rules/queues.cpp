#include "battle/rules/queues.h"

#include "battle/rules/actors.h"
#include "battle/rules/items.h"

namespace {

std::span<int> ready() { return std::span(btl_queues.ready).first(btl_queues.ready_count); }
std::span<QueuedAction> listed() { return std::span(btl_queues.list).first(btl_queues.list_count); }

bool takes_an_item(int command) {
    return command == COMMAND_ITEM || command == COMMAND_HURL || command == COMMAND_RUMMAGE;
}

}  // namespace

void btl_ready_queue_add(int actor) {
    if (btl_state.over_flags || std::ranges::count(ready(), actor)) return;
    btl_queues.ready[btl_queues.ready_count++] = actor;
}

void btl_ready_queue_remove(int actor) { btl_queues.ready_count -= std::ranges::remove(ready(), actor).size(); }

int btl_ready_queue_head() {
    if (ready().empty()) return NO_ACTOR;
    const MemberBattleRecord* member = btl_member(ready().front());
    return member && row_in(btl_turns.coaxed, member->coaxed) ? member->coaxed : ready().front();
}

void btl_ready_queue_rotate() {
    if (ready().empty()) return;
    int head = ready().front();
    btl_ready_queue_remove(head);
    btl_ready_queue_add(head);
}

int btl_controller_of(int actor) {
    if (!row_in(btl_turns.coaxed & ENEMY_SIDE, actor)) return actor;
    for (int row : RowsOf{MEMBER_ROWS})
        if (btl_data.members[row].coaxed == actor) return row;
    return actor;
}

void btl_action_queue_push(int actor, int command, int sub_id, RowMask targets) {
    if (!row_is_valid(actor) || btl_queues.chosen_count == std::ssize(btl_queues.chosen)) return;
    Priority priority = command == COMMAND_LIMIT ? PRIORITY_LIMIT : PRIORITY_TURN;
    btl_queues.chosen[btl_queues.chosen_count++] = {actor, priority, command & 0xFF, sub_id & 0xFFFF, targets};
    if (takes_an_item(command)) btl_item_reserve(actor, sub_id & 0xFFFF);
    btl_ready_queue_remove(btl_controller_of(actor));
    btl_turns.waiting &= ~row_bit(actor);
    btl_turns.queued |= row_bit(actor);
}

void btl_action_queue_drain() {
    for (const QueuedAction& action : std::span(btl_queues.chosen).first(btl_queues.chosen_count))
        btl_action_list_push(action);
    btl_queues.chosen_count = 0;
}

void btl_action_list_push(const QueuedAction& action) {
    if (btl_queues.list_count == std::ssize(btl_queues.list)) return;
    btl_queues.list[btl_queues.list_count++] = action;
    btl_queues.pushes++;

    // A guard goes up as soon as it is chosen, and holds until the actor is given something else to do.
    if (action.priority < PRIORITY_SCRIPTED) return;
    uint32_t& flags = btl_record(action.actor).flags;
    flags &= ~ACTOR_DEFENDING;
    if (btl_plain_command(action) == COMMAND_DEFEND) flags |= ACTOR_DEFENDING;
}

void btl_action_list_add(int actor, Priority priority, int command, int sub_id, RowMask targets) {
    btl_action_list_push({actor, priority, command & 0xFF, sub_id & 0xFFFF, targets});
}

std::optional<QueuedAction> btl_action_list_take(int priority) {
    std::span<QueuedAction> list = listed();
    auto oldest = std::ranges::find(list, priority, &QueuedAction::priority);
    if (oldest == list.end()) return std::nullopt;
    QueuedAction taken = *oldest;
    std::shift_left(oldest, list.end(), 1);
    btl_queues.list_count--;
    return taken;
}

bool btl_action_list_has(Priority priority) { return std::ranges::count(listed(), priority, &QueuedAction::priority); }

bool btl_action_list_has_turn_of(int actor) {
    return std::ranges::any_of(listed(), [actor](const QueuedAction& action) {
        return action.actor == actor && action.priority == PRIORITY_TURN;
    });
}

void btl_action_list_cancel_of(int actor, Priority from) {
    btl_action_queue_drain();  // what he has only just chosen goes too
    for (QueuedAction& action : listed())
        if (action.actor == actor && action.priority >= from) action.actor = NO_ACTOR;
}
