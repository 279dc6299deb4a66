// The race itself, a frame at a time.
#pragma once

#include "minigames/zandrel/state.h"

void zan_race_update(ZanState& race);  // the ranks, and a step of each runner
void zan_runner_step(int number, ZanState& race);
void zan_push_others(ZanRunner& runner, ZanState& race);

// What the rider does besides steering, with this frame's buttons.
void zan_rider_assists(uint32_t buttons, ZanState& race);

void zan_board_rebuild(ZanState& race);
void zan_place_the_rest(ZanState& race);  // those who are still running, by how far they have come
