// MAIN, the module that runs between any two others: it does the bookkeeping for `app_next_mode` and requests its
// module.
#pragma once

#include "engine/context.h"

constexpr int SWIRL_EFFECT = 43;

inline bool app_ending_movie_started = false;

void app_main_begin(EngineContext& ctx);
void app_main_end(EngineContext& ctx);
void app_main_frame(EngineContext& ctx);

// Hands the requested battle's number and options to the battle.
void app_battle_request_start();

// Stops the other effects for it, unless a script has silenced the swirl.
void app_swirl_sound(int effect);
