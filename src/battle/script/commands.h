// What the interpreter and its commands share.
#pragma once

#include <array>
#include <string_view>

#include "arena/actor.h"
#include "platform/bytes.h"

// What a command leaves to the interpreter.
enum class Flow {
    Next,     // read on
    Animate,  // the script's frame is over; step the animation
    Rest,     // ... and the animation stands still too
    Broken,
};

// A script while it runs.
struct ScriptRun {
    const int row;
    BattleActor& actor;
    // A copy, since a command may free the model that holds it. The position has 8 bits, so no script is longer.
    std::array<uint8_t, 256> storage = {};
    ByteView code = {};
    uint8_t command_position = 0;
    std::array<int, 7> args = {};

    void select();                   // the script of the actor's index
    void restart();                  // ... from its start
    void repeat_command();           // in the next frame
    Flow skip_past(uint8_t marker);  // byte by byte, operands included
    void play(int animation);
};

struct ScriptCommand {
    uint8_t code;
    std::string_view operands;  // a letter each: 'b' an unsigned byte, 'w' a signed 16-bit word
    Flow (*run)(ScriptRun&);
};

// Null for a byte that names an animation.
const ScriptCommand* bas_command(uint8_t code);

// The script that all models share under that index; empty for an index that is the model's own.
ByteView bas_built_in_script(int index);
constexpr int SCRIPT_ENTER_FIELD = 57;
