// Getting into vehicles and out again. A bird carries its rider as an entity; the others only remember who is inside.
#pragma once

#include <vector>

#include "world/geometry.h"

// Leaving takes two updates. In the second the vehicle is pushed to where its rider would stand, to see if that is
// ground.
enum class BoardState { Idle, LeaveRequested, TryingGround };

struct WmBoardState {
    BoardState state = BoardState::Idle;
    int press_frames = 0;         // for which cancel has been held
    bool plane_switch = false;    // "boarding" makes the plane take off
    std::vector<uint8_t> riders;  // their model ids; the party's is the first
    WmVector left_at;             // the ground beside the bird that was left last
};
inline WmBoardState wm_boarding;

void wm_vehicle_stack_push(int model);
int wm_vehicle_stack_top();  // 0 when it is empty

// Once an update, and with `board` when a script asks.
void wm_board_step(bool board);

void wm_board();     // the focus
void wm_take_off();  // in the vehicle that the player sits in
void wm_leave_step();
void wm_board_state_leave();
