// What a member does while the show of a limit runs: a script, and the animation that it plays.
#pragma once

#include "sample/content/battle/limits/routine.h"
#include "sample/formats/battle_script.h"

namespace sample {

struct LimitAct {
    int id;                             // of the effect program; it names the animation's file
    int place;                          // among the member's limit scripts
    Bytes script = {};                  // none for a second half, which runs the script of the first again
    void (*moves)(Routine&) = nullptr;  // FIRST_LIMIT_ANIMATION; only ids 0 to 55, 77 and 79 can have one
};

using LimitActs = std::vector<LimitAct>;

LimitActs limit_acts_of(int character);

// ---- For the tables

// Turns to the target, glows and names the limit. It takes no time.
BattleScript limit_announced();
BattleScript limit_gathered();  // the same, and braces until the glow has passed

// Starts the show and plays the limit's animation.
Bytes limit_in_place(BattleScript opening = limit_gathered());
// Runs up to the target first, and hops home afterwards.
Bytes limit_up_close(int reach);
// Ends a script from wherever the member has got to.
Bytes hopping_home(BattleScript script);
// For a show that moves the member about.
Bytes limit_roaming();

LimitActs maren_limits(), tobrik_limits(), corvin_limits(), junia_shape_spells();
LimitActs ilsa_limits(), pell_limits(), odile_limits(), hollis_limits(), junia_limits(), wick_limits();

}  // namespace sample
