#include "battle/rules/ai_stack.h"

#include <algorithm>

#include "battle/rules/ai_machine.h"

namespace {

constexpr int STACK_BYTES = 512;

struct AiStack {
    std::array<AiOperand, STACK_BYTES / 2> operands;
    int depth = 0, bytes = 0;
    const char* fault = nullptr;
};
AiStack stack;

// On the stack even the widest value has only three bytes.
int width_of(const AiOperand& operand) { return operand.shape == AI_ADDRESS ? 2 : std::clamp(operand.size, 1, 3); }

int stack_bytes_of(const AiOperand& operand) {
    return 1 + (operand.shape == AI_LIST ? 2 + std::popcount(operand.rows) * width_of(operand) : width_of(operand));
}

}  // namespace

AiOperand ai_single(int size, uint32_t value, AiShape shape) {
    AiOperand operand{shape, size, ALL_ROWS, {}};
    operand.values.fill(value);
    return operand;
}

uint32_t ai_collapse(const AiOperand& operand) {
    return operand.rows ? operand.values[std::countr_zero(operand.rows)] : 0;
}

bool ai_any_set(const AiOperand& operand) {
    for (int row : RowsOf{operand.rows})
        if (operand.values[row] != 0) return true;
    return false;
}

void ai_stack_clear() {
    stack.depth = stack.bytes = 0;
    stack.fault = nullptr;
}

void ai_push(AiOperand operand) {
    if (stack.bytes + stack_bytes_of(operand) > STACK_BYTES) {
        stack.fault = "OVERFLOWS ITS STACK";
        return;
    }
    for (uint32_t& value : operand.values) value &= (1u << 8 * width_of(operand)) - 1;
    stack.bytes += stack_bytes_of(operand);
    stack.operands[stack.depth++] = operand;
}

AiOperand ai_pop() {
    if (stack.depth == 0) {
        stack.fault = "POPS AN EMPTY STACK";
        return ai_single(AI_BIT, 0);
    }
    stack.bytes -= stack_bytes_of(stack.operands[stack.depth - 1]);
    return stack.operands[--stack.depth];
}

const char* ai_stack_fault() { return stack.fault; }
