// The script language as a table. A row gives an instruction's operands in a short notation, from which the places of
// the operands and the instruction's length are worked out at compile time:
//
//     b, w        a literal byte, a literal word
//     v1 ... V6   an 8- or 16-bit operand, read through bank selector 1-6
//     d1 ... D6   the same, written to; it takes one byte, the variable's index
//
// The selectors are the nibbles of the bank bytes that follow the opcode, high nibble first; there is one bank byte
// for each pair of selectors up to the highest used.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string_view>

// Whether the entity runs its next instruction in the same frame.
enum class Turn { GoesOn, Ends };

using FieldOpHandler = Turn (*)();

struct Operand {
    uint8_t offset = 0;    // from the opcode
    uint8_t selector = 0;  // 0: a literal
    bool wide = false;
};

struct OperandLayout {
    std::array<Operand, 8> operands;
    uint8_t length = 0;  // of the whole instruction

    consteval OperandLayout(const char* text, int least_bank_bytes = 0) {
        std::string_view notation = text;
        int bank_bytes = least_bank_bytes;
        for (char letter : notation) {
            if (letter >= '1' && letter <= '6') bank_bytes = std::max(bank_bytes, (letter - '0' + 1) / 2);
        }
        length = 1 + bank_bytes;
        for (size_t at = 0, count = 0; at < notation.size(); at++) {
            char kind = notation[at];
            if (kind == ' ') continue;
            if (std::string_view("bwvVdD").find(kind) == std::string_view::npos) throw "unknown kind of operand";
            bool literal = kind == 'b' || kind == 'w';
            uint8_t selector = literal ? 0 : notation.at(++at) - '0';
            operands.at(count++) = {length, selector, kind == 'w' || kind == 'V' || kind == 'D'};
            length += kind == 'w' || kind == 'V' ? 2 : 1;
        }
    }
};

struct FieldOpcode {
    uint8_t code;
    const char* name;
    OperandLayout layout;
    FieldOpHandler handler;
};

enum : uint8_t { FOP_RETURN = 0x00 };

extern const std::array<FieldOpcode, 256> FIELD_OPCODE_TABLE;
