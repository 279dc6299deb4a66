// The span code with eight pixels at a time, for processors with AVX2.
#include <immintrin.h>

#include <algorithm>
#include <cstring>
#include <span>
#include <utility>

#include "platform/video/triangle.h"

// After the includes: inline functions that other files share must not get the wider instructions.
#pragma GCC push_options
#pragma GCC target("avx2")

namespace {

constexpr int LANES = 8;
using Floats = float __attribute__((vector_size(32)));
using Ints = int32_t __attribute__((vector_size(32)));
using Words = uint32_t __attribute__((vector_size(32)));
using Pairs = uint16_t __attribute__((vector_size(32)));
constexpr Ints LANE_NUMBERS{0, 1, 2, 3, 4, 5, 6, 7};

inline bool any(Ints mask) { return _mm256_movemask_epi8(__m256i(mask)) != 0; }
inline Ints nearest(Floats value) { return Ints(_mm256_cvtps_epi32(value)); }
// The order of the operands matters: for a NaN the maximum returns its second operand, so a NaN
// becomes 0.
inline Floats clamp_to_unit(Floats value) { return _mm256_min_ps(_mm256_max_ps(value, Floats{}), Floats{} + 1); }
inline Pairs multiply_high(Pairs a, Pairs b) { return Pairs(_mm256_mulhi_epu16(__m256i(a), __m256i(b))); }

// These three are for numbers that fit 16 bits with a sign.
inline Ints multiply_small(Ints a, int b) { return Ints(_mm256_madd_epi16(__m256i(a), _mm256_set1_epi32(b))); }
inline Pairs smaller(Pairs a, Pairs b) { return Pairs(_mm256_min_epi16(__m256i(a), __m256i(b))); }
inline Pairs larger(Pairs a, Pairs b) { return Pairs(_mm256_max_epi16(__m256i(a), __m256i(b))); }

template <class Vector>
inline Vector select(Ints mask, Vector where_set, Vector otherwise) {
    // Only the top bit of each mask lane decides here, so masks must be full lanes of ones or
    // zeros to agree with the SSE2 version, which uses every bit.
    return Vector(_mm256_blendv_ps(Floats(otherwise), Floats(where_set), Floats(mask)));
}

template <class Lane>
inline Words from_lanes(Lane lane) {
    return Words{lane(0), lane(1), lane(2), lane(3), lane(4), lane(5), lane(6), lane(7)};
}

constexpr bool CAN_PERMUTE = true;
// Lane i of the result is from[lanes[i]]; only the low three bits of each lane number count.
inline Words permuted(Words from, Ints lanes) {
    return Words(_mm256_permutevar8x32_epi32(__m256i(from), __m256i(lanes)));
}

inline Words load_pixels(const uint16_t* pixels) {
    return Words(_mm256_cvtepu16_epi32(_mm_loadu_si128(reinterpret_cast<const __m128i*>(pixels))));
}

inline void store_pixels(uint16_t* pixels, Words values) {
    __m128i low = _mm256_castsi256_si128(__m256i(values)), high = _mm256_extracti128_si256(__m256i(values), 1);
    // The 256-bit pack works within each half and would mix up the order of the pixels, so the
    // halves are packed as two 128-bit operands. A value above 0xFFFF is clamped, not cut.
    _mm_storeu_si128(reinterpret_cast<__m128i*>(pixels), _mm_packus_epi32(low, high));
}

#include "platform/video/spans.h"

}  // namespace

// Needs a processor with AVX2. spans.h is included inside the unnamed namespace, so its draw_rows
// is a private copy built on the eight-lane helpers above.
void draw_rows_avx2(const RasterTarget& target, const RasterState& state, const RasterTriangle& triangle, int top,
                    int bottom) {
    draw_rows(target, state, triangle, top, bottom);
}

#pragma GCC pop_options
