// A visit from the betting to the results, a frame at a time. It needs no window.
#pragma once

#include "minigames/zandrel/state.h"

constexpr int ZAN_STEPS_PER_SECOND = 30;

ZanState zan_setup_race(ZanEntry entry, ZanCourse course);

// `held` and `pressed` are this frame's buttons. The visit is over in ZanPhase::Left.
void zan_phase_step(uint32_t held, uint32_t pressed, ZanState& race);

int zan_runner_of_place(int place, const ZanState& race);  // once all have theirs
