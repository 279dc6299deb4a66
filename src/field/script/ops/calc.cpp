// Opcodes that move and work out values: assignment, bits, arithmetic, chance, and the banks as arrays.
#include "field/script/ops/op.h"
#include "field/script/variables.h"
#include "model/fixed.h"

namespace {

// Saturation knows only the limit that the operation usually runs into.
int calculate(Operation operation, int a, int b) {
    bool word = arg_is_word(0);
    uint32_t bit = 1u << (b & 31);
    switch (operation) {
    case CALC_SET: return b;
    case CALC_ADD: return a + b;
    case CALC_ADD_SATURATING: return std::min(a + b, word ? INT16_MAX : UINT8_MAX);
    case CALC_SUB: return a - b;
    case CALC_SUB_SATURATING: return std::max(a - b, word ? INT16_MIN : 0);
    case CALC_MUL: return a * b;
    case CALC_DIV: return b == 0 ? 0 : a / b;
    case CALC_MOD: return b == 0 ? 0 : a % b;
    case CALC_AND: return a & b;
    case CALC_OR: return a | b;
    case CALC_XOR: return a ^ b;
    case CALC_BIT_SET: return a | bit;
    case CALC_BIT_CLEAR: return a & ~bit;
    case CALC_BIT_TOGGLE: return a ^ bit;
    }
    return a;
}

// The bank of selector 1 as an array. Only the byte ids name one.
VariableBank array_bank() {
    VariableBank bank = fld_bank(bank_id(1));
    return bank.words ? VariableBank{} : bank;
}

// Too high an index means the last byte; a negative one stays outside.
int array_place(const VariableBank& bank, int index) {
    return std::min<int>(static_cast<int16_t>(index) + bank.start, std::ssize(bank.array) - 1);
}

// The first byte of the index operand counts once more.
uint8_t* indexed_byte() {
    VariableBank bank = array_bank();
    return element(bank.array, array_place(bank, arg(0) + fld_script_byte(arg_place(0))));
}

}  // namespace

Turn fop_calc(Operation operation) {
    store(0, calculate(operation, number_arg(0), number_arg(1)));
    return next();
}

Turn fop_count(Operation operation) {
    store(0, calculate(operation, number_arg(0), 1));
    return next();
}

Turn fop_high_byte() {
    store(0, arg(1) >> 8);
    return next();
}

Turn fop_make_u16() {
    store(0, arg(1) | arg(2) << 8);
    return next();
}

Turn fop_set_indexed() {
    if (uint8_t* byte = indexed_byte()) *byte = arg(1);
    return next();
}

Turn fop_get_indexed() {
    uint8_t* byte = indexed_byte();
    store(1, byte ? *byte : 0);
    return next();
}

Turn fop_search() {
    VariableBank bank = array_bank();
    int at = std::max(array_place(bank, arg(0) + arg(1)), 0);
    int last = array_place(bank, arg(0) + arg(2));
    while (at <= last && bank.array[at] != arg(3)) at++;
    store(4, at <= last ? at : -1);
    return next();
}

Turn fop_random() {
    fld.random_index += fld.random_step;
    store(0, FIELD_RANDOM_TABLE[fld.random_index]);
    return next();
}

// An odd step still visits the whole table.
Turn fop_random_step() {
    fld.random_step = arg(0) * 16 + 1;
    return next();
}

Turn fop_wave(Wave wave) {
    int value = (wave == WAVE_SINE ? psx_sin : psx_cos)(signed_arg(0));
    store(3, (value * signed_arg(1) + signed_arg(2)) >> 12);
    return next();
}
