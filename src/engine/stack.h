// A stack of fixed capacity whose slots keep what they hold. Overflow and underflow are logged and change nothing.
#pragma once

#include <vector>

#include "engine/log.h"

template <class Value>
struct Stack {
    std::vector<Value> slots;
    size_t depth = 0;
};

template <class Value>
Stack<Value> stack_new(size_t capacity) {
    return {std::vector<Value>(capacity)};
}

// One deeper, onto whatever that slot held before.
template <class Value>
bool stack_advance(Stack<Value>& stack) {
    if (stack.depth == stack.slots.size()) {
        if (!stack.slots.empty()) d3d_log_line("ERROR: STACK OVERFLOW \n");
        return false;
    }
    stack.depth++;
    return true;
}

// Null when the stack is empty.
template <class Value>
Value* stack_top(Stack<Value>& stack) {
    return stack.depth > 0 ? &stack.slots[stack.depth - 1] : nullptr;
}

template <class Value>
void stack_push(const std::type_identity_t<Value>& value, Stack<Value>& stack) {
    if (stack_advance(stack)) stack.slots[stack.depth - 1] = value;
}

template <class Value>
Value stack_pop(Stack<Value>& stack) {
    if (stack.depth > 0) return stack.slots[--stack.depth];
    d3d_log_line("ERROR: STACK UNDERFLOW \n");
    return {};
}
