// What an actor can be told to do, and at whom. The numbers are those of the kernel's records and of the scripts.
#pragma once

#include <cstdint>

enum BattleCommand : int {
    COMMAND_NOTHING = 0,
    COMMAND_ATTACK = 1,
    COMMAND_MAGIC = 2,
    COMMAND_SUMMON = 3,
    COMMAND_ITEM = 4,
    COMMAND_PILFER = 5,
    COMMAND_STUDY = 6,
    COMMAND_SCATTER = 7,  // coins; its sub-id is a tenth of the amount
    COMMAND_HURL = 8,     // a weapon
    COMMAND_WHITTLE = 9,  // a feeble blow; what it fells turns into an item
    COMMAND_GAMBLE = 10,  // a critical blow or none
    COMMAND_COAX = 11,
    COMMAND_ECHO = 12,  // what the party did last
    COMMAND_SKILL = 13,
    COMMAND_SPREAD_LABEL = 14,  // these two are only names in the magic list
    COMMAND_VOLLEY_LABEL = 15,
    COMMAND_SNATCH = 17,  // a blow that pilfers
    COMMAND_CHANGE_ROW = 18,
    COMMAND_DEFEND = 19,
    COMMAND_LIMIT = 20,
    COMMAND_DUET = 21,     // two spells
    COMMAND_CHORUS = 22,   // two summons
    COMMAND_RUMMAGE = 23,  // two items
    COMMAND_SWEEP = 24,    // a blow at all
    COMMAND_TWICE = 25,
    COMMAND_REAP = 26,    // fells all that it hits
    COMMAND_FLURRY = 27,  // four blows

    // These have no kernel record.
    COMMAND_ENEMY_ATTACK = 32,  // its sub-id is the attack's place among the scene's
    COMMAND_MESSAGE = 33,
    COMMAND_CALL_SCRIPTS = 34,  // runs a section of its targets' scripts
    COMMAND_VENOM = 35,
    COMMAND_AWAIT_MESSAGES = 36,
    COMMAND_DIE = 37,
    COMMAND_BY_SCRIPT = 0xFF,  // a turn: the actor's script chooses
};

// The target flags of a command, a weapon, an attack or an item. Without any, it is the actor itself.
enum : uint8_t {
    TARGET_CHOSEN = 0x01,      // the player may move the pointer
    TARGET_FOES = 0x02,        // to begin with
    TARGET_WHOLE_SIDE = 0x04,  // to begin with
    TARGET_ONE_OR_ALL = 0x08,
    TARGET_FIXED_SIDE = 0x10,
    TARGET_SHORT_RANGE = 0x20,
    TARGET_EVERYONE = 0x40,
    TARGET_RANDOM = 0x80,  // another one for each hit
};
