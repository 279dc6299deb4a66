// How an actor takes an element or a status.
#pragma once

#include "state/battle_statuses.h"

// Where several apply, a script's scan finds the first.
enum Affinity : int {
    AFFINITY_DEATH,
    AFFINITY_SURE_HIT,
    AFFINITY_DOUBLE,
    AFFINITY_NONE,
    AFFINITY_HALF,
    AFFINITY_NULLIFY,
    AFFINITY_ABSORB,
    AFFINITY_FULL_RECOVERY,
    AFFINITY_COUNT,
};
constexpr unsigned affinity_bit(Affinity affinity) { return 1u << affinity; }

// The elements that the rules know.
enum : uint16_t {
    ELEMENT_EARTH = 0x0008,  // misses those who ignore it: they fly
    ELEMENT_VENOM = 0x0010,
    ELEMENT_RESTORING = 0x0200,
    ELEMENTS_OF_HANDS = 0x1C00,  // cutting, striking, punching: these don't reach the far ranks
    ELEMENTS_OF_NATURE = 0x01FF,
    ELEMENTS_OF_FORCE = 0x7E00,
};

// What is aimed at an actor.
struct Onset {
    uint16_t elements = 0;
    Statuses statuses = 0;
    bool meets_wards = false;  // the statuses that ward off others; items get through them
    bool revives = false;
};

// The statuses that it can't change.
Statuses btl_status_guard_mask(int target, const Onset& onset);

// The bits of all affinities that it meets. Statuses count as nullified only when all of them are.
unsigned btl_affinity_masks(int target, const Onset& onset, bool with_nullified_statuses = true);

Affinity btl_affinity_class(int target, uint16_t elements);
void btl_affinity_classes_scan(uint16_t rows, uint16_t elements);  // for the scripts
