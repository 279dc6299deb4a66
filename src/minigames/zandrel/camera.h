// The race's one camera. It watches the selected runner, and is mostly carried by a seventh, unseen one: the lead.
#pragma once

#include "minigames/zandrel/state.h"

void zan_camera_reset(ZanState& race);
void zan_camera_update(ZanState& race);      // before the runners' step
void zan_camera_ghost_move(ZanState& race);  // after it

// A runner is the first at a point that names a record, from 1.
void zan_camera_event(int record, int runner, ZanState& race);
