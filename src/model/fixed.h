// Fixed-point numbers: 4096 is 1.0, and an angle of 4096 is a full turn.
#pragma once

#include <cstdint>

int psx_sin(int angle);
int psx_cos(int angle);

struct PsxVector {
    int32_t x = 0, y = 0, z = 0;
};

int psx_sqrt(int value);
int psx_sqrt12(int value);

// Scales `in` to the length 4096; answers the square of its old length.
int psx_vector_normal(const PsxVector& in, PsxVector& out);
