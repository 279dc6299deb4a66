// Who is near. Every search passes over free slots and the dying.
#pragma once

#include "minigames/condor/state.h"

struct CondorBox {
    CondorPoint place;
    int width, depth;
};
inline CondorBox condor_box_of(const CondorUnit& unit) { return {unit.place, unit.width, unit.depth}; }

struct CondorFound {
    std::vector<int> slots;
    int nearest = CONDOR_NOBODY;  // by the smaller of the two distances; the first of equals
};

// A box reaches `depth` up the map from its place, and half its width to either side.
bool condor_in_contact(const CondorBox& box, const CondorUnit& other);
CondorFound condor_find_contacts(const CondorState& state, const CondorBox& box, CondorSlots slots);

// This box reaches its whole width and depth in both directions.
CondorFound condor_find_in_box(const CondorState& state, const CondorBox& box, CondorSlots slots);

CondorFound condor_unit_at_cursor(const CondorState& state, CondorPoint cursor);

// Whether a new unit would stand clear of the others, the dying included.
bool condor_place_is_clear(const CondorState& state, CondorPoint place);
