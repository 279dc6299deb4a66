// The stack machine that runs the scripts of enemies, formations and transformed members. README.md lists its opcodes.
#pragma once

#include "battle/rules/queues.h"
#include "platform/bytes.h"

constexpr int NO_OWNER = -1;

// Runs the section that begins at `start` of the area, to its end. One that goes astray ends with a log line.
// `owner` is the character whose script it is.
void ai_script_run(int actor, ByteView area, size_t start, int owner = NO_OWNER);

// The variables. An address counts bits: below 0x2000 the actor's own locals, then the BattleState, and from 0x4000 the
// actor's status record. One without storage reads 0 and takes nothing.
enum AiSize : int { AI_BIT, AI_BYTE, AI_WORD, AI_LONG };
constexpr int AI_GLOBALS = 0x2000, AI_RECORD = 0x4000;
uint32_t ai_var_read(int actor, int size, int address);
void ai_var_write(int actor, int size, int address, uint32_t value);

// What the opcodes do to the battle.

// Tells the script who is who, unless the actor is NO_ACTOR. What it queues gets that priority.
void ai_context_setup(int actor, Priority priority);
void ai_action_queue(int actor, int command, int sub_id);  // at the script's targets
int ai_attack_cost(uint32_t attack);
void ai_story_byte(uint32_t direction, uint32_t index);
void ai_actor_copy(int to, int from);
