// Changes that are decided at one moment and must happen at another. Each event belongs to one of three queues, and
// each queue runs at its own point of the frame. An event that is posted while its queue runs is part of that run.
#pragma once

enum EventQueue : int { EVENTS_OF_TICK, EVENTS_OF_FRAME, EVENTS_OF_PASS, EVENT_QUEUE_COUNT };

// In brackets: the value.
enum BattleEvent : int {
    // In the next tick of the gauges, when the menu is between two steps.
    EVENT_TURN_OVER,
    EVENT_LIMIT_GONE,
    EVENT_ACTOR_OUT,
    EVENT_ITEM_GAINED,  // (the item)
    EVENT_UNREADY,      // he keeps his turn
    EVENT_READY_AGAIN,
    EVENT_WAIT_STATE,  // (the state)
    EVENT_AUTOMATIC_ON,
    EVENT_AUTOMATIC_OFF,
    EVENT_COAXED,  // (whether it is now)
    EVENT_THIEF_GRABS,
    EVENT_LISTS_STALE,   // (their bits)
    EVENT_SKILL_LISTED,  // (the attack)
    EVENT_NEW_BOUT,
    EVENT_WEAPON_THROWN,  // (the item)

    // In the next frame.
    EVENT_LIMIT_READY,
    EVENT_THIEF_HOLDS,  // (the item)

    // When the action under way has been played. Several only pass a matter on to the tick from there.
    EVENT_TIMER_ENDED,  // (the StatusTimer)
    EVENT_LIMIT_USED,
    EVENT_SKILL_LEARNT,  // (the attack)
    EVENT_MEMBER_LEAVES,
    EVENT_THEFT_TOLD,     // (the item)
    EVENT_LISTS_CHANGED,  // (their bits)
    EVENT_STUDIED,
    EVENT_SPELL_SHOWN,     // (the attack)
    EVENT_MAXIMA_CHANGED,  // (false: back to what they were)

    EVENT_COUNT,
};

// A full queue drops the event.
void btl_event_post(BattleEvent event, int actor, int value = 0);
void btl_event_queue_run(EventQueue queue);
void btl_event_queues_clear();
