// The scripts' variables: five banks in the saved game and a temporary one, named by bank ids. Most banks have two
// ids, and only through the second does a 16-bit access reach both bytes. What lies outside the banks reads 0 and is
// never written.
#pragma once

#include <cstdint>
#include <span>

constexpr int BANK_LITERAL = 0;  // the operand itself is the value

// The five saved banks are one array, so an index can run on from one into the next.
struct VariableBank {
    std::span<uint8_t> array;  // empty for an id that names no bank
    int start = 0;
    bool words = false;
};
VariableBank fld_bank(int id);

uint8_t fld_var_get8(int bank, int index);
uint16_t fld_var_get16(int bank, int index);
void fld_var_set8(int bank, int index, int value);
void fld_var_set16(int bank, int index, int value);

// Shows play time and countdown to the scripts; once a frame.
void fld_clock_vars_update();
