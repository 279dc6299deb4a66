// The engine's entry, its main loop, and the switch from one module to the next.
#pragma once

#include "engine/context.h"

// Runs the program and answers its exit status. `setup` makes the context and fills its callbacks; false ends the run.
int eng_win_main(bool (*setup)());

// Queues the switch for the top of the next frame. Refused while another one is pending, so also inside begin and end.
bool eng_request_module(const ModuleCallbacks& module, EngineContext& ctx);
void eng_switch_module(EngineContext& ctx);

// Handles one waiting window message; false when none waits. For code that has a frame loop of its own.
bool eng_pump_message();

// False when a lost display surface could not be restored.
bool eng_surfaces_check(EngineContext& ctx);

// Called after each present: keeps `frames_per_second` up to date.
void eng_frame_rate_sample(EngineContext& ctx);
