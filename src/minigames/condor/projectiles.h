// What flies, rolls and bursts.
#pragma once

#include "minigames/condor/state.h"

// A projectile's frame says how it flies.
enum CondorShot {
    CONDOR_SHOT_STRAIGHT = 0,
    CONDOR_SHOT_LOB = 2,
    CONDOR_SHOT_WIDE_LOB = 3,
    CONDOR_SHOT_ARROW = 4,
    CONDOR_SHOT_ENEMY_ARROW = 5,
};
constexpr int CONDOR_LOB_START_ABOVE = 40;

// A CONDOR_PROJECTILE or a CONDOR_BOMB along the source's heading. Null when no slot is free.
CondorUnit* condor_projectile_spawn(CondorState& state, const CondorUnit& source, int type);
void condor_objects_step(CondorState& state);

struct CondorBlastFrame {
    enum Look { Solid, Glowing, Faint } look;
    int hold, cell;
};
const CondorBlastFrame* condor_blast_frame(const CondorBlast& blast);  // null when there is nothing to see
void condor_blasts_step(CondorState& state);
