// The values of the enemies' scripts, and the stack on which they lie.
#pragma once

#include "state/battle_rows.h"

enum AiShape { AI_SINGLE, AI_ADDRESS, AI_LIST };

// A value for each actor in `rows`. A single value or an address is the same for all.
struct AiOperand {
    AiShape shape;
    int size;  // an AiSize; an address has that of its variable
    RowMask rows;
    std::array<uint32_t, BATTLE_ROWS> values;
};

AiOperand ai_single(int size, uint32_t value, AiShape shape = AI_SINGLE);
uint32_t ai_collapse(const AiOperand& operand);  // a list stands for its first actor
bool ai_any_set(const AiOperand& operand);

void ai_stack_clear();
void ai_push(AiOperand operand);  // cuts its values to their width
AiOperand ai_pop();
const char* ai_stack_fault();  // what has gone wrong since it was cleared, for the log; or null
