// Round every summon's program: the party fades away before it, and comes back when its last task has ended.
#pragma once

#include "effects/programs.h"

// The program starts in the sequence's frame 15. One without a creature has to start the return itself.
void eff_summon_sequencer_start(const EffectProgram& program, const Cast& cast);
void eff_summon_return_start();
