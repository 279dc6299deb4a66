// What appears at one target and then hits it, alike for a spell or skill and for an enemy's card.
#pragma once

#include "effects/program.h"

// It grows out of the ground, stands, and sinks back. The model's radius is 600.
void eff_raise_spike(ModelLook spike, int row);

// It spins up out of nothing in front of the target, stands, and slides into it as it fades. Its radius is 250.
constexpr int SEAL_FRAMES = 28;
void eff_press_seal(ModelLook seal, ModelLook fading, int row);

// A face grows in front of the target, with a ring and a hand on either side. The hands sweep up to twelve and stop;
// then all of it spins and shrinks away. The face's radius is 1000.
struct ClockLook {
    ModelLook face, ring, hand, afterimage;
    bool afterimages_shrink_too = false;  // each is as large as the hand was there; else all as it last was
};
constexpr int CLOCK_FRAMES = 35;
void eff_stop_clock(const ClockLook& look, int row);

// The program's creature appears on that row's head, and pronounces the doom of those who are `hit`.
constexpr int PERCH_FRAMES = 50;
void eff_perch_creature(int row, RowMask hit);
