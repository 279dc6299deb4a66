// What the mini-games share: they come from the field, keep a pace of their own, and leave all as they found it.
//
//     begin:  minigame_arrive(ctx); load, and on failure minigame_report_file(name) and note a lost game
//     frame:  for (int due = minigame_steps_due(schedule, 2); due > 0; due--) step; draw; snd_update();
//             when it is over or was never loaded: store the result, minigame_leave(MAIN_MODE_..., ctx)
//     end:    free what was loaded; minigame_put_back(ctx)
#pragma once

#include <string>
#include <string_view>

#include "engine/frame_schedule.h"
#include "engine/lgp.h"
#include "graphics/load_options.h"
#include "state/modes.h"

// The first remembers viewport, projection, matrices, the geometry unit, the posing flags and the render states. The
// second restores them, stops the effects, resumes the sound, and makes volumes, pans and pitches normal. The music is
// the game's to stop.
void minigame_arrive(EngineContext& ctx);
void minigame_put_back(EngineContext& ctx);

// Hands back to the field, from a frame: a module can't be left from its begin.
void minigame_leave(MainMode own_mode, EngineContext& ctx);

// Names a missing or damaged file in the log and in a message box. The run goes on.
void minigame_report_file(std::string_view name);
// `name` lies in the mini-games' folder. A failure has been reported.
bool minigame_open_archive(const std::string& name, LgpSlot slot);

// For a batch whose picture, if it has one, is in that archive: "x.tim" is "x.tex" there.
RsdLoadOptions minigame_batch_options(LgpSlot slot, BlendMode blend_mode, uint32_t render_flags = 0);

// A schedule whose first step is due at once. Make it when the loading is done.
FrameSchedule minigame_schedule(int steps_per_second);
// Sleeps until a step is due, and answers how many are: from 1 to `most`. The rest of a stall is dropped.
int minigame_steps_due(FrameSchedule& schedule, int most);
