/*
 * Lets the battle rules leave work for later instead of doing it on the spot. btl_event_post looks
 * up the event in EVENT_RULES and puts it into one of the rings, for a tick, a frame or a pass;
 * btl_event_queue_run empties one ring in the order of posting and calls each event's handler.
 * Handlers change the shared turn masks, gauges and records, and may post events in their turn,
 * which is how news moves from one queue to another.
 */
#include "battle/rules/events.h"

#include "battle/rules/action.h"
#include "battle/rules/gauges.h"
#include "battle/rules/items.h"
#include "battle/rules/list_states.h"
#include "battle/rules/statuses.h"
#include "state/battle_display.h"
#include "state/kernel.h"

namespace {

constexpr int LIMIT_READY_FRAMES = 15;

struct Posted {
    BattleEvent event;
    int actor, value;
};

struct Ring {
    // A circle: the events begin at first and may run over the end of the array to its start.
    std::array<Posted, 128> posted;
    size_t first = 0, count = 0;
};
std::array<Ring, EVENT_QUEUE_COUNT> rings;

// The gauge belongs to whoever controls the actor, so a controlled enemy's turn is paid for by its
// controller. The queued bit is the actor's own.
void turn_over(int actor, int) {
    btl_timing(btl_controller_of(actor)).gauge = 0;
    btl_turns.queued &= ~row_bit(actor);
}

void limit_gone(int actor, int) {
    if (row_is_member(actor)) btl_limit_clear(actor);
}

// Calls the other handlers directly, so the actor is out of every list of turns at once and not
// only when further events are run.
void actor_out(int actor, int) {
    turn_over(actor, 0);
    limit_gone(actor, 0);
    btl_ready_queue_remove(actor);
    btl_turns.waiting &= ~row_bit(actor);
    btl_turns.automatic &= ~row_bit(actor);
}

// Taken out first, so the actor can't stand in the queue twice. With a gauge that isn't full he
// stops waiting; with a full one that doesn't move, speed 0, he goes on waiting but stays out of
// the queue.
void ready_again(int actor, int) {
    btl_ready_queue_remove(actor);
    if (!row_in(btl_turns.waiting, actor)) return;
    if (btl_timing(actor).gauge != GAUGE_FULL)
        btl_turns.waiting &= ~row_bit(actor);
    else if (btl_timing(actor).gauge_speed != 0)
        btl_ready_queue_add(actor);
}

void automatic_on(int actor, int) {
    btl_ready_queue_remove(actor);
    btl_turns.automatic |= row_bit(actor);
    // A member already waiting would otherwise stand there with nobody to choose for him, so his
    // preset command goes in now.
    if (row_in(btl_turns.waiting, actor)) btl_action_queue_push(actor, btl_preset_command(actor), 0, 0);
}

// actor_out drops whatever was queued or waiting before the bit is set. On release, an actor whose
// turn has come meanwhile acts by his script at once.
void coaxed(int actor, int is_now) {
    if (is_now) {
        actor_out(actor, 0);
        btl_turns.coaxed |= row_bit(actor);
        return;
    }
    btl_turns.coaxed &= ~row_bit(actor);
    if (row_in(btl_turns.waiting, actor)) btl_action_queue_push(actor, COMMAND_BY_SCRIPT, 0, 0);
}

// The theft goes through three queues: it is picked here in a tick, held from a frame event on,
// and told in a pass. A thief who holds something already takes nothing more.
void thief_grabs(int thief, int) {
    if (btl_record(thief).stolen_item != NO_ITEM) return;
    int item = btl_item_stolen(btl_data.random_word);
    if (item != NO_ITEM) btl_event_post(EVENT_THIEF_HOLDS, thief, item);
}

void thief_holds(int thief, int item) {
    btl_record(thief).stolen_item = item;
    btl_event_post(EVENT_THEFT_TOLD, thief, item);
}

void lists_stale(int actor, int lists) {
    // Bits are added, not replaced, so several changes posted before the lists are rebuilt all
    // count.
    if (MemberBattleRecord* member = btl_member(actor)) member->stale_lists |= lists;
}

// What the members had chosen has been cancelled. They choose again; those who don't choose need a new turn.
void new_bout(int, int) {
    for (int row : RowsOf{btl_turns.queued & MEMBER_ROWS}) {
        if (row_in(btl_turns.automatic | btl_masks.acting, row))
            btl_timing(row).gauge = 0;
        else
            btl_turns.waiting |= row_bit(row);
    }
    btl_turns.queued &= ~MEMBER_ROWS;
}

void limit_ready(int member, int) {
    btl_info_text_show(btl_message_fill(MESSAGE_LIMIT_READY, {btl_displays[member].character}), LIMIT_READY_FRAMES);
}

void limit_used(int actor, int) {
    if (MemberBattleRecord* member = btl_member(actor)) member->limit_gauge = member->shown_limit_gauge = 0;
    // Posted for an actor who is no member too; limit_gone ignores those.
    btl_event_post(EVENT_LIMIT_GONE, actor);
}

// Takes the member out of the saved party as well as out of the battle, so he is missing
// afterwards too. Presence, timers, control over an enemy, queued actions and reserved items all
// have to go, or something would still act for an empty row. EVENT_ACTOR_OUT clears his turns at
// the next tick.
void member_leaves(int row, int) {
    if (!btl_member(row)) return;
    btl_state.present &= ~row_bit(row);
    btl_state.party_present &= ~row_bit(row);
    save_record.party[row] = NO_CHARACTER;
    btl_displays[row].character = NO_MEMBER;

    BattleStatusRecord& record = btl_record(row);
    record.slot = record.instance = ACTOR_ABSENT;
    record.status = record.flags = 0;
    btl_timing(row).hp_drift = 0;
    btl_timing(row).timers = {};
    btl_coaxed_enemy_release(row);
    btl_action_list_cancel_of(row, PRIORITY_AT_ONCE);
    btl_timing_recompute(row);
    btl_item_reservations_release(row);
    btl_event_post(EVENT_ACTOR_OUT, row);
}

void spell_shown(int actor, int attack) {
    btl_effect_result_post({.actor = actor,
                            .script = SCRIPT_EFFECT_ONLY,
                            .command = COMMAND_MAGIC,
                            .action_id = kernel_attack(attack).effect.presentation,
                            .name_id = attack});
}

// A value other than 0 takes over the maxima of the battle; 0 brings back those the member started
// with.
void maxima_changed(int actor, int for_now) {
    const MemberBattleRecord* member = btl_member(actor);
    if (!member) return;
    party_battle_records[actor].max_hp = for_now ? btl_record(actor).max_hp : member->start_max_hp;
    party_battle_records[actor].max_mp = for_now ? btl_record(actor).max_mp : member->start_max_mp;
}

// Moves news from one queue to another under a second name: EVENT_LISTS_CHANGED, run in a pass,
// becomes EVENT_LISTS_STALE for the tick.
template <BattleEvent EVENT>
void pass_on(int actor, int value) {
    btl_event_post(EVENT, actor, value);
}

struct EventRule {
    BattleEvent event;
    EventQueue queue;
    void (*handle)(int actor, int value);
};

// Indexed by the event's number, so the rows must keep the order of the enum. A new event needs
// its row at the same place; one forgotten leaves a zeroed row at the end, which breaks the order
// that is asserted below.
constexpr std::array<EventRule, EVENT_COUNT> EVENT_RULES = {{
    {EVENT_TURN_OVER, EVENTS_OF_TICK, turn_over},
    {EVENT_LIMIT_GONE, EVENTS_OF_TICK, limit_gone},
    {EVENT_ACTOR_OUT, EVENTS_OF_TICK, actor_out},
    {EVENT_ITEM_GAINED, EVENTS_OF_TICK, [](int, int item) { btl_item_reserve(NOBODYS_ROW, item); }},
    {EVENT_UNREADY, EVENTS_OF_TICK, [](int actor, int) { btl_ready_queue_remove(actor); }},
    {EVENT_READY_AGAIN, EVENTS_OF_TICK, ready_again},
    {EVENT_WAIT_STATE, EVENTS_OF_TICK, [](int, int state) { btl_wait_state_set(state); }},
    {EVENT_AUTOMATIC_ON, EVENTS_OF_TICK, automatic_on},
    {EVENT_AUTOMATIC_OFF, EVENTS_OF_TICK, [](int actor, int) { btl_turns.automatic &= ~row_bit(actor); }},
    {EVENT_COAXED, EVENTS_OF_TICK, coaxed},
    {EVENT_THIEF_GRABS, EVENTS_OF_TICK, thief_grabs},
    {EVENT_LISTS_STALE, EVENTS_OF_TICK, lists_stale},
    {EVENT_SKILL_LISTED, EVENTS_OF_TICK, btl_enemy_skill_learn},
    {EVENT_NEW_BOUT, EVENTS_OF_TICK, new_bout},
    {EVENT_WEAPON_THROWN, EVENTS_OF_TICK, [](int, int item) { btl_item_thrown(item); }},

    {EVENT_LIMIT_READY, EVENTS_OF_FRAME, limit_ready},
    {EVENT_THIEF_HOLDS, EVENTS_OF_FRAME, thief_holds},

    {EVENT_TIMER_ENDED, EVENTS_OF_PASS, btl_status_timer_ended},
    {EVENT_LIMIT_USED, EVENTS_OF_PASS, limit_used},
    {EVENT_SKILL_LEARNT, EVENTS_OF_PASS, pass_on<EVENT_SKILL_LISTED>},
    {EVENT_MEMBER_LEAVES, EVENTS_OF_PASS, member_leaves},
    {EVENT_THEFT_TOLD, EVENTS_OF_PASS, [](int thief, int item) { btl_message_post(thief, MESSAGE_ITEM_LOST, {item}); }},
    {EVENT_LISTS_CHANGED, EVENTS_OF_PASS, pass_on<EVENT_LISTS_STALE>},
    {EVENT_STUDIED, EVENTS_OF_PASS, [](int actor, int) { btl_timing(actor).studied = true; }},
    {EVENT_SPELL_SHOWN, EVENTS_OF_PASS, spell_shown},
    {EVENT_MAXIMA_CHANGED, EVENTS_OF_PASS, maxima_changed},
}};
static_assert(std::ranges::is_sorted(EVENT_RULES, {}, &EventRule::event));

}  // namespace

void btl_event_post(BattleEvent event, int actor, int value) {
    Ring& ring = rings[EVENT_RULES[event].queue];
    // When 128 events are waiting, a new one is dropped without a word, so a caller can't count on
    // its being handled.
    if (ring.count == ring.posted.size()) return;
    // Wraps round the end: with first at 126 and three waiting, the new event goes to 129 % 128 =
    // 1.
    ring.posted[(ring.first + ring.count++) % ring.posted.size()] = {event, actor, value};
}

void btl_event_queue_run(EventQueue queue) {
    Ring& ring = rings[queue];
    while (ring.count > 0) {
        // Copied and taken off before it is handled, because the handler may post into this same
        // ring. Such an event still runs in this loop, while one for another queue waits until
        // that is run.
        Posted next = ring.posted[ring.first];
        ring.first = (ring.first + 1) % ring.posted.size();
        ring.count--;
        EVENT_RULES[next.event].handle(next.actor, next.value);
    }
}

// Events still waiting are dropped without being handled.
void btl_event_queues_clear() { rings = {}; }
