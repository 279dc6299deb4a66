// The cursor, the target point, and the view that goes along with them.
#pragma once

#include "minigames/condor/state.h"

constexpr CondorPoint CONDOR_VIEW_SIZE = {320, 220}, CONDOR_VIEW_CENTRE = {160, 104}, CONDOR_LAST_VIEW = {192, 804};

// One move in the buttons' directions. The view scrolls for as long as it can keep the point in its centre.
void condor_point_move(CondorState& state, CondorPoint& point, uint32_t directions, CondorPoint stride = {1, 1});
// By the pad, and faster the longer a direction is held. False when none is.
bool condor_point_steer(CondorState& state, CondorPoint& point);
void condor_view_scroll(CondorState& state, uint32_t directions);

// Carries the view from one place to another, ever faster. The step answers true at the end.
void condor_scroll_start(CondorState& state, CondorPoint from, CondorPoint to);
bool condor_scroll_advance(CondorState& state, CondorPoint& point);  // by one map unit
bool condor_scroll_step(CondorState& state, CondorPoint& point);

int condor_deploy_limit(const CondorState& state);  // new units stand above this y
bool condor_ground_is_free(const CondorState& state, CondorPoint place);

void condor_free_cursor_step(CondorState& state);  // it selects whom it rests on, and follows them
void condor_target_point_step(CondorState& state);
void condor_select_under_cursor(CondorState& state);
void condor_cursor_free(CondorState& state);  // out of a menu, with nobody selected
