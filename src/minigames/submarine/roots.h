// Lengths and unit vectors from two small tables. They fall a little short, and ranges and steering rest on that.
#pragma once

#include "model/fixed.h"

// The leading zeros of a positive number, else the leading ones.
int submarine_lead_bits(int32_t n);

int submarine_table_root(int32_t squared);
int submarine_length(const PsxVector& v);

// Scales `v` to 4096 and answers the length that it had. A zero vector stays.
int submarine_vector_normalize(PsxVector& v);
