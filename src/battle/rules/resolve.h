// Which action comes next, and when a turn is over.
#pragma once

#include "battle/rules/queues.h"

enum Resolved {
    RESOLVED_NOT_YET,  // the action waits for a message to end: call again in the next frame
    RESOLVED_ONE,      // or dropped one
    RESOLVED_ALL,      // nothing was left
};

// Takes the first action whose priority comes before `limit`.
Resolved btl_action_resolve_step(int limit);

int btl_priority_served();

// The actor's turn is under way, and is now left open.
void btl_focus_release(int actor);

void btl_resolve_clear();
