// How actors get about: placing one in front of another, and the tasks of the small pool that move them.
// A move of no frames takes one.
#pragma once

#include "model/fixed.h"

// Where `row` stands to strike `other`, which looks toward `facing`: `distance` beyond that one's size.
PsxSVector bas_point_before(int row, int other, int facing, int distance);
constexpr int bas_approach_angle(int facing) { return PSX_TURN - (facing + HALF_TURN); }

// The way to a point in front of the action's targets, which stand at `destination`.
struct Approach {
    int row = 0;
    int distance = 0, frames = 0;
    PsxSVector destination = {};
};

void bas_walk_start(const Approach& approach);
void bas_hop_start(Approach approach, int arc);  // which decides its frames
// Straight up, and then down on the slant.
void bas_leap_start(const Approach& approach, int rise_a_frame, int rise_frames, int landing_height);
// Up on the slant, and then straight down.
void bas_jump_start(const Approach& approach, int peak_height, int fall_frames, int landing_height);

void bas_move_home_start(int row, int frames, int delay);
void bas_slide_start(int row, const PsxVector& step, int frames);  // these two stand still for 0 frames
void bas_turn_start(int row, int step, int frames);

constexpr int bas_share(int total, int frames) { return frames > 0 ? total / frames : total; }
