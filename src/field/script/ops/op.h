// What an opcode's handler is written with. It reads the operands of its table row by their number, and ends with one
// of next(), rest() and again().
#pragma once

#include "field/globals.h"
#include "field/script/opcodes.h"
#include "field/script/ops/handlers.h"
#include "field/script/script_block.h"

// Runs the instruction at the current entity's position by this row.
Turn fld_op_run(const FieldOpcode& row);

inline FieldEntityState& this_entity() { return fld.entities[fld.current_entity]; }
inline FieldModel* this_model() { return fld_entity_model(fld.current_entity); }

int arg(int operand);         // 0-255, or 0-65535
int signed_arg(int operand);  // the same bits with a sign
int number_arg(int operand);  // a byte without a sign, a word with one
void store(int operand, int value);

inline int divisor_arg(int operand) { return std::max(arg(operand), 1); }
inline uint32_t long_arg(int low) { return arg(low) + (static_cast<uint32_t>(arg(low + 1)) << 16); }
inline int position_arg(int operand) { return signed_arg(operand) << FIELD_UNIT_SHIFT; }
inline Point16 point_arg(int first) { return fld_point16({arg(first), arg(first + 1), arg(first + 2)}); }
inline ScreenPoint screen_point_arg(int first) {
    return {static_cast<int16_t>(arg(first)), static_cast<int16_t>(arg(first + 1))};
}

bool arg_is_word(int operand);
int bank_id(int selector);
int arg_place(int operand);  // in the script block

Turn next();   // on to the next instruction
Turn rest();   // the same, but not before the next frame
Turn again();  // this instruction once more, in the next frame

inline Turn next_when(bool done) { return done ? next() : again(); }

// Goes on as far behind that operand as it says.
Turn skip(int operand);
inline Turn next_or_skip(bool condition, int operand) { return condition ? next() : skip(operand); }

// Null for an index outside the array: an opcode with an unknown number only moves on.
template <class Array>
auto* element(Array& array, int index) {
    return index >= 0 && index < std::ssize(array) ? &array[index] : nullptr;
}
