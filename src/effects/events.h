// How a program tells the battle what has happened. The battle reads all events in its next frame, oldest first.
#pragma once

#include <optional>

#include "effects/point.h"
#include "state/battle_rows.h"

enum EffectEventKind {
    EFF_EVENT_CREATURE_SHOW = 1,  // for eff_creature_event_read (creature.h), as is the next
    EFF_EVENT_CREATURE_HIDE = 2,
    EFF_EVENT_HIT = 4,      // the row's result is shown, and its look brought up to date
    EFF_EVENT_REFLECT = 6,  // the shell of reflection in place of a result
    EFF_EVENT_LOADER_POLL = 7,
    EFF_EVENT_HIT_PLAIN = 9,    // the result alone
    EFF_EVENT_HIT_LISTED = 10,  // entry `index` of the target list
};

struct EffectEvent {
    EffectEventKind kind = EFF_EVENT_HIT;
    int row = 0;
    int index = 0;
    Xyz point = {};  // where the creature appears,
    int facing = 0;  // and how it is turned
    bool operator==(const EffectEvent&) const = default;
};

void eff_event_post(const EffectEvent& event);  // none is ever lost
std::optional<EffectEvent> eff_event_pop();
bool eff_events_pending();
void eff_events_clear();

// A hit, or a reflection for a row of btl_reflect_mask.
void eff_hit_post(int row);
void eff_hit_all(RowMask targets);  // lowest row first
// Entry `index` of the target list. False, and nothing is posted, beyond the list's end.
bool eff_hit_listed(int index);
