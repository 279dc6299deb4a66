// The course of a battle, from its set-up to its end: what the module calls. See README.md.
#pragma once

#include "state/save_record.h"

enum BattlePhase : int {
    BTL_PHASE_START,
    BTL_PHASE_PRE,
    BTL_PHASE_SETUP,
    BTL_PHASE_STATUS_SEED,
    BTL_PHASE_LOAD,
    BTL_PHASE_PREPARE,
    BTL_PHASE_OPENING,
    BTL_PHASE_IDLE,
    BTL_PHASE_ACTION,
    BTL_PHASE_AFTER_ACTION,
    BTL_PHASE_REACTION,
    BTL_PHASE_JUDGE,
    BTL_PHASE_PROMPT,
    BTL_PHASE_CONTINUE,
    BTL_PHASE_OVER,
    BTL_PHASE_FOLLOW_ON,
    BTL_PHASE_END,
    BTL_PHASE_LEFT,  // and before the first visit
};

// Between two frames it is mostly BTL_PHASE_ACTION while something is played, and BTL_PHASE_AFTER_ACTION when nobody
// does anything: a pass without an action goes the same way. BTL_PHASE_IDLE is hardly ever seen.
inline BattlePhase btl_phase = BTL_PHASE_LEFT;

inline Party btl_party_saved{};  // as the visit found it: members can depart during a battle

// Begins a visit of the module with the battle that `btl_battle_id` and `btl_flags` ask for. Nothing is left of the
// last visit, however that ended.
void btl_visit_begin();

// In any phase. The party is as it was again.
void btl_visit_end();

void btl_state_clear();

// One frame, 15 times a second.
void btl_main_loop();
