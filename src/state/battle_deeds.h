// What an attack does, in the words of its formula byte and of its added effect. They have no prefix, since whole
// tables are written in them: see party/limits.cpp, and the sample game's spells and items.
#pragma once

#include <cstdint>

// The high half says how it hits, the low half how much it does.
enum Formula : uint8_t {
    // For certain, and as a blow rather than as magic.
    FOR_CERTAIN = 0x00,
    SURE_SHARE_OF_MAXIMUM = 0x04,
    SURE_FULL_RECOVERY = 0x08,
    SURE_THROW = 0x09,
    SURE_AND_SHARED_OUT = 0x0A,

    BLOW = 0x11,

    // By the attack's accuracy, as magic.
    STATUS_ONLY = 0x20,
    MAGICAL = 0x22,
    SHARE_OF_CURRENT = 0x23,  // in 32nds
    SHARE_OF_MAXIMUM = 0x24,
    RESTORING = 0x25,
    TWENTY_TIMES = 0x26,
    FIXED_BUT_DEFENDED = 0x27,
    FULL_RECOVERY = 0x28,
    SHARED_OUT = 0x2A,

    // The same, but the damage is counted or thrown.
    OWN_HP = 0x70,
    OWN_WOUNDS = 0x71,
    DICE = 0x78,
    TIMES_RUN_AWAY = 0x79,
    ALL_BUT_ONE_HP = 0x7A,
    PLAY_TIME = 0x7B,
    KILL_COUNT = 0x7C,
    ORBS_WORN = 0x7D,

    MAGICAL_BY_LEVEL = 0x82,  // only at levels that are multiples of the accuracy
    COAXING = 0x90,
    SPECIAL_BLOW = 0xA0,  // + 0-8: a blow that gains from the attacker's plight, orbs, kills ...
    BLOW_WITHOUT_DAMAGE = 0xB0,
    BLOW_NEVER_CRITICAL = 0xB1,
};

// "Then" names an ability; "by" is 100 + a percentage.
enum AddedEffect : uint8_t {
    RANDOM_HITS = 0,
    OR_ELSE_ABILITY_97 = 1,
    SOMETIMES_ABILITY_96 = 2,  // so often in 256
    TRANSFORMS = 3,
    FROM_BEHIND = 4,
    ENDS_THE_BATTLE = 5,
    STEALS_COINS = 6,
    STEALS_AN_ITEM = 7,
    RANDOM_OBJECT = 8,
    HARD_ON_EQUALS = 9,
    HARDER_WHEN_AILING = 10,
    HARDER_IN_PERIL = 11,
    HARDER_FOR_THE_FALLEN = 12,
    HARD_ON_HIGH_LEVELS = 13,
    RAISES_THE_FALLEN = 14,
    PLAYS_REELS = 15,
    MERGES_THE_PARTY = 16,
    SWALLOWS_A_MEMBER = 17,
    BLOWS_A_MEMBER_AWAY = 18,
    PLAYS_SLOTS = 19,
    FILLS_LIMIT_GAUGES = 20,
    ALL_STATS_BY = 21,
    OWN_EVADE_BY = 22,
    OWN_ATTACK_BY = 23,
    THEN_SAME_TARGETS = 24,
    CHANGES_ROW = 25,
    THEN_THE_OTHERS = 26,
    DRIVES_OFF = 27,
    DEFENCES_BY = 28,
    ALSO_THE_FALLEN = 29,
    POWER_OF_HP = 30,
    POWER_OF_MP = 31,
    POWER_OF_ORBS = 32,
    POWER_OF_KILLS = 33,
    POWER_OF_LIMIT_GAUGE = 34,
    LEAVES_NO_SPOILS = 35,
};
constexpr int ADDED_EFFECT_COUNT = 36;
