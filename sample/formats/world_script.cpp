/*
 * Builds scripts for a stack machine, in which operands come before their operator. A `Value`
 * holds the words of an expression, and `Code` strings statements together, each begun with RESET.
 * Jumps hold absolute word positions, so `targets` remembers where they stand and `then` moves
 * them whenever code is joined. `encode_script` joins all functions behind a table of their
 * starts.
 */
#include "sample/formats/world_script.h"

#include <stdexcept>

namespace sample::world {
namespace {

enum : uint16_t { NEGATE = 0x15, SHIFT_LEFT = 0x50, BIT_OR = 0xA0, ASSIGN = 0xE0, RESET = 0x100 };
enum : uint16_t { NUMBER = 0x110, BIT = 0x114, BYTE = 0x118, WORD = 0x11C, SCRATCH_BANK = 1, SPECIAL = 0x11B };
enum : uint16_t { JUMP = 0x200, JUMP_UNLESS = 0x201, RETURN = 0x203, CALL = 0x204 };

constexpr size_t TABLE_ENTRIES = 256, LARGEST_FILE = 0x7000;

Value pushed(int kind, int operand) { return Value(Words{uint16_t(kind), uint16_t(operand)}); }

// Answers the place of the target, which is known only later.
size_t add_jump(uint16_t kind, Code& code) {
    code.raw({kind, 0});
    return code.targets.emplace_back(code.words.size() - 1);
}

}  // namespace

// An operand has 16 bits, so other numbers are computed by the script: -5 is 5 and NEGATE, and
// 0x12345 is 1 shifted left by 16, joined with 0x2345.
Value::Value(int number) {
    if (number < 0) {
        *this = operate(NEGATE, {-number});
    } else if (number > 0xFFFF) {
        *this = operate(BIT_OR, {operate(SHIFT_LEFT, {number >> 16, 16}), number & 0xFFFF});
    } else {
        *this = pushed(NUMBER, number);
    }
}

// Bits are numbered through all bytes: bit 2 of byte 3 is 26.
Value saved_bit(int offset, int bit) { return pushed(BIT, 8 * offset + bit); }
Value saved_byte(int offset) { return pushed(BYTE, offset); }
Value saved_word(int offset) { return pushed(WORD, offset); }
Value scratch_byte(int offset) { return pushed(BYTE + SCRATCH_BANK, offset); }
Value special(int which) { return pushed(SPECIAL, which); }

Value operate(int word, const std::vector<Value>& operands) {
    Code code;
    for (const Value& operand : operands) code.raw(operand.words);
    return Value(code.raw({uint16_t(word)}).words);
}

Code& Code::raw(const Words& more) {
    words.insert(words.end(), more.begin(), more.end());
    return *this;
}

Code& Code::run(Op op, const std::vector<Value>& operands) {
    return raw({RESET}).raw(operate(int(op), operands).words);
}

Code& Code::set(const Value& variable, const Value& value) {
    return raw({RESET}).raw(operate(ASSIGN, {variable, value}).words);
}

Code& Code::call(int model, int function) { return raw({RESET}).raw(operate(CALL + function, {model}).words); }

Code& Code::wait(int frames) { return run(Op::WaitCount, {frames}).run(Op::MoveAndWait); }

Code& Code::then(const Code& more) {
    const size_t start = words.size();
    raw(more.words);
    // Appended behind 10 words, a target of 7 at word 4 becomes 17 at word 14. The place is
    // recorded anew, so that the next joining can move it again.
    for (size_t target : more.targets) words[targets.emplace_back(start + target)] += start;
    return *this;
}

Code& Code::when(const Value& condition, const Code& body, const Code& otherwise) {
    // With a condition of two words and a body of three, the body runs from word 5 to 7, its
    // closing JUMP takes 8 and 9, and `otherwise` starts at 10. Both targets are filled in once
    // the code before them is complete.
    const size_t to_otherwise = add_jump(JUMP_UNLESS, raw({RESET}).raw(condition.words));
    const size_t to_end = add_jump(JUMP, then(body));
    words[to_otherwise] = words.size();
    then(otherwise);
    words[to_end] = words.size();
    return *this;
}

// No function may have entry 0 of the table, or start at word 0.
Bytes encode_script(const Script& script) {
    Writer out;
    // This lone RETURN takes up word 0, so the first function starts at word 1.
    Code code = {{RETURN}};
    out.u32(0);
    for (const auto& [key, function] : script.functions) {
        // The start must be noted before the function is appended.
        out.u16(key).u16(code.words.size());
        code.then(function).raw({RETURN});
    }
    for (size_t entry = script.functions.size() + 1; entry < TABLE_ENTRIES; entry++) out.u16(0xFFFF).u16(0);
    for (uint16_t word : code.words) out.u16(word);
    // Entry 0 is taken, which leaves room for 255 functions. The limit on size also keeps the
    // starts within 16 bits.
    if (script.functions.size() >= TABLE_ENTRIES || out.size() > LARGEST_FILE)
        throw std::invalid_argument("the world's script is too long");
    return out.bytes;
}

}  // namespace sample::world
