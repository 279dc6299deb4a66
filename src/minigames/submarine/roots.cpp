/*
 * Gives lengths and unit vectors without a square root at run time. look_up scales a squared
 * length into the range 64 to 255 and finds its root and reciprocal in a table built at compile
 * time; the callers then shift the scale back out.
 */
#include "minigames/submarine/roots.h"

#include <array>
#include <bit>

namespace {

constexpr int whole_root(int n) {
    int root = 0;
    for (int bit = 1 << 14; bit; bit >>= 1)
        if ((root + bit) * (root + bit) <= n) root += bit;
    return root;
}

struct RootEntry {
    int root, reciprocal;  // of the index / 64, in 4096ths
};

constexpr auto ROOTS = [] {
    std::array<RootEntry, 256> table = {};
    for (int i = 64; i < 256; i++) table[i] = {whole_root(i << 18), whole_root((1 << 30) / i)};
    return table;
}();

struct Scaled {
    RootEntry entry;
    int shift;
};

// An even shift brings the number into the table; half of that shift is left over for the root.
Scaled look_up(int32_t squared) {
    // Zero gets an empty entry, so a zero vector keeps its zeros and has length 0.
    if (squared <= 0) return {};
    const int lead = submarine_lead_bits(squared) & ~1;
    // For 10000 the lead is 18, the index 10000 >> 6 = 156 and the shift 6; the root 6394 << 6 >>
    // 12 then gives 99 for a true 100.
    return {ROOTS[lead < 24 ? squared >> (24 - lead) : squared << (lead - 24)], (31 - lead) / 2};
}

// The sum has to fit 32 bits, so lengths may go up to 46340.
int32_t squared_length(const PsxVector& v) { return v.x * v.x + v.y * v.y + v.z * v.z; }

}  // namespace

int submarine_lead_bits(int32_t n) { return n > 0 ? std::countl_zero(uint32_t(n)) : std::countl_one(uint32_t(n)); }

int submarine_table_root(int32_t squared) {
    const auto [entry, shift] = look_up(squared);
    return entry.root << shift >> 12;
}

int submarine_length(const PsxVector& v) { return submarine_table_root(squared_length(v)); }

int submarine_vector_normalize(PsxVector& v) {
    const int32_t squared = squared_length(v);
    const auto [entry, shift] = look_up(squared);
    v = {v.x * entry.reciprocal >> shift, v.y * entry.reciprocal >> shift, v.z * entry.reciprocal >> shift};
    return submarine_table_root(squared);
}
