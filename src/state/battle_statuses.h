// What can be the matter with an actor. The bits are those of the data files and of the enemies' scripts.
#pragma once

#include <cstdint>

using Statuses = uint32_t;

enum : Statuses {
    STATUS_FALLEN = 1u << 0,
    STATUS_FAILING = 1u << 1,  // a quarter of the HP or less; the rules work it out and never set it
    STATUS_DROWSY = 1u << 2,
    STATUS_VENOM = 1u << 3,
    STATUS_GLOOM = 1u << 4,
    STATUS_WRATH = 1u << 5,
    STATUS_MUDDLED = 1u << 6,
    STATUS_HUSHED = 1u << 7,
    STATUS_QUICK = 1u << 8,
    STATUS_SLUGGISH = 1u << 9,
    STATUS_HALTED = 1u << 10,
    STATUS_FROG = 1u << 11,
    STATUS_SMALL = 1u << 12,
    STATUS_HARDENING = 1u << 13,  // counts down to STATUS_STONE
    STATUS_STONE = 1u << 14,
    STATUS_MENDING = 1u << 15,
    STATUS_BLOW_GUARD = 1u << 16,   // halves physical damage
    STATUS_SPELL_GUARD = 1u << 17,  // halves magical damage
    STATUS_MIRROR = 1u << 18,
    STATUS_MARKED = 1u << 19,
    STATUS_WARDED = 1u << 20,  // against the elements
    STATUS_DOOMED = 1u << 21,  // counts down to a fall
    STATUS_COAXED = 1u << 22,  // an enemy that does what a member says
    STATUS_FRENZY = 1u << 23,
    STATUS_UNTOUCHED = 1u << 24,  // by damage and by statuses
    STATUS_NUMB = 1u << 25,
    STATUS_DAZZLED = 1u << 26,
    STATUS_WANING = 1u << 27,
    STATUS_DEATHLESS = 1u << 28,  // nothing fells it outright
    STATUS_STEADFAST = 1u << 29,  // its statuses stay as they are
    STATUS_KEEN = 1u << 30,       // every blow is critical
    STATUS_CAPTIVE = 1u << 31,    // the attack that inflicts it says what it means
};

constexpr Statuses STATUSES_SHOWN = STATUS_DEATHLESS - 1;
