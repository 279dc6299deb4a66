// The script's stack of four values, the variables that they may stand for, and the operators.
#pragma once

#include <cstdint>

void wm_values_reset();  // also clears the scratch variables
void wm_values_clear();

void wm_script_push(int32_t value, uint16_t kind);
int32_t wm_value_pop();
void wm_script_operator(uint16_t word);
