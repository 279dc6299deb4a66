// How the battle follows the actors' statuses. Rules and scripts change the bits freely; after each action this finds
// what has changed, and starts and stops gauges, timers and menus to match.
#pragma once

#include "battle/rules/actors.h"

// True when that has changed further statuses, so that it must be called again.
bool btl_status_changes_dispatch();

// Whether a status keeps the actor from taking a turn.
bool btl_is_held(int row);

void btl_coaxed_enemy_release(int member);

// The timers and the HP drift. Time gathers in each tick and is spent between two actions.
void btl_status_time_accumulate();
void btl_status_timers_step();
int btl_status_time_pending(int row);  // counts that the two countdowns have not taken yet
void btl_shown_hp_drift(int member);   // gives the menu his HP, MP and guards, with the time not spent yet

// These do nothing for a status without a timer.
void btl_status_timer_start(int row, Statuses status);
void btl_status_timer_stop(int row, Statuses status);
void btl_status_timer_ended(int row, int timer);
