// A unit's life: how it comes onto the map, plays its animations, and leaves the count.
#pragma once

#include "minigames/condor/state.h"

inline auto condor_units_in(auto& state, CondorSlots slots) {
    return std::span(state.units).subspan(slots.first, slots.end - slots.first);
}

// Into the first free one of `slots`. Null when there is none; for a fighter also when the place is taken or off the
// mesh. A fighter is counted and gets its serial number.
CondorUnit* condor_unit_spawn(CondorState& state, CondorSlots slots, const CondorSpawnEntry& entry);
// An object of that type with the source's place and heading.
CondorUnit* condor_effect_spawn(CondorState& state, const CondorUnit& source, int type);
int condor_next_serial(const CondorState& state, int type);

// It starts to die, and no longer counts. Nothing happens to one that is dying already.
void condor_unit_kill(CondorState& state, CondorUnit& unit);
// Not engaged, blocked, stunned or about to be healed any more.
void condor_unit_disengage(CondorUnit& unit);

bool condor_kind_fights(const CondorUnit& unit);

void condor_deploy_initial(CondorState& state);
void condor_carry_units_store(CondorState& state);
void condor_wave_step(CondorState& state);

// This also ends a strike and forgets the projectile. False when the type has no such script: then the frame stays.
bool condor_anim_start(const CondorData& data, CondorUnit& unit, CondorAnim anim);
bool condor_anim_change(const CondorData& data, CondorUnit& unit, CondorAnim anim);  // false: it is playing already
void condor_anim_script_step(CondorUnit& unit);
void condor_unit_animation_step(CondorUnit& unit);
void condor_units_animate(CondorState& state);
