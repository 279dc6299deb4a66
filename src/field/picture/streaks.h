// Rain: thin grey streaks that fall around the player while a bit of the scripts' variables is set.
#pragma once

#include <array>

#include "field/globals.h"

struct EngineContext;

struct StreakDrop {
    Point16 upper, lower;
    int16_t counter = 0;  // frames left of this fall
    int16_t random_index = 0;
    int16_t top = 0;  // heights count from here
    bool active = false;
};

inline std::array<StreakDrop, 64> fld_streaks;
inline uint8_t fld_streak_level = 0;  // a quarter of it is the number of drops

// At a field start. The rain begins at full strength or not at all.
void fld_streaks_init(EngineContext& ctx);
void fld_streak_level_reset();
void fld_streaks_free();

// In a frame's logic: move the drops, then fill their batch.
void fld_streaks_step();
void fld_streaks_draw();

// In its drawing, and after it.
void fld_streaks_present(EngineContext& ctx);
void fld_streaks_clear();
