#include "field/script/ops/op.h"

#include "field/script/party.h"
#include "field/script/variables.h"

namespace {

// The instruction that is running.
const OperandLayout* layout;
uint16_t start;

}  // namespace

Turn fld_op_run(const FieldOpcode& row) {
    layout = &row.layout;
    start = this_entity().pc;
    return row.handler();
}

int bank_id(int selector) {
    if (selector == 0) return BANK_LITERAL;
    uint8_t pair = fld_script_byte(start + (selector + 1) / 2);
    return selector % 2 ? pair >> 4 : pair & 0xF;
}

bool arg_is_word(int operand) { return layout->operands[operand].wide; }

int arg_place(int operand) { return start + layout->operands[operand].offset; }

int arg(int operand) {
    auto [offset, selector, wide] = layout->operands[operand];
    int bank = bank_id(selector);
    if (bank == BANK_LITERAL) return wide ? fld_script_word(start + offset) : fld_script_byte(start + offset);
    int index = fld_script_byte(start + offset);
    return wide ? fld_var_get16(bank, index) : fld_var_get8(bank, index);
}

int signed_arg(int operand) {
    return arg_is_word(operand) ? static_cast<int16_t>(arg(operand)) : static_cast<int8_t>(arg(operand));
}

int number_arg(int operand) { return arg_is_word(operand) ? signed_arg(operand) : arg(operand); }

void store(int operand, int value) {
    auto [offset, selector, wide] = layout->operands[operand];
    (wide ? fld_var_set16 : fld_var_set8)(bank_id(selector), fld_script_byte(start + offset), value);
}

Turn next() {
    this_entity().pc = start + layout->length;
    return Turn::GoesOn;
}

Turn rest() {
    next();
    return Turn::Ends;
}

Turn again() { return Turn::Ends; }

Turn skip(int operand) {
    this_entity().pc = arg_place(operand) + arg(operand);
    return Turn::GoesOn;
}

int named_entity(int operand) { return arg(operand) < fld.entity_count ? arg(operand) : FIELD_NONE; }

int member_entity(int operand) { return fld_party_entity(arg(operand)); }

int own_member_entity(int operand) {
    const int slot = arg(operand);
    return slot < PARTY_ROWS && fld_party()[slot] < CHARACTER_COUNT ? fld_party_entity(slot) : FIELD_NONE;
}
