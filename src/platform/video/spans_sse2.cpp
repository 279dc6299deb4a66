// The span code with four pixels at a time, for every processor.
#include <emmintrin.h>

#include <algorithm>
#include <cstring>
#include <span>
#include <utility>

#include "platform/video/triangle.h"

namespace {

constexpr int LANES = 4;
using Floats = float __attribute__((vector_size(16)));
using Ints = int32_t __attribute__((vector_size(16)));
using Words = uint32_t __attribute__((vector_size(16)));
using Pairs = uint16_t __attribute__((vector_size(16)));
constexpr Ints LANE_NUMBERS{0, 1, 2, 3};

inline bool any(Ints mask) { return _mm_movemask_epi8(__m128i(mask)) != 0; }
// Rounds by the processor's current mode, by default to the even number on a tie, so 2.5 gives 2
// and 3.5 gives 4.
inline Ints nearest(Floats value) { return Ints(_mm_cvtps_epi32(value)); }
inline Floats clamp_to_unit(Floats value) { return _mm_min_ps(_mm_max_ps(value, Floats{}), Floats{} + 1); }
inline Pairs multiply_high(Pairs a, Pairs b) { return Pairs(_mm_mulhi_epu16(__m128i(a), __m128i(b))); }

// These three are for numbers that fit 16 bits with a sign.
inline Ints multiply_small(Ints a, int b) { return Ints(_mm_madd_epi16(__m128i(a), _mm_set1_epi32(b))); }
inline Pairs smaller(Pairs a, Pairs b) { return Pairs(_mm_min_epi16(__m128i(a), __m128i(b))); }
inline Pairs larger(Pairs a, Pairs b) { return Pairs(_mm_max_epi16(__m128i(a), __m128i(b))); }

template <class Vector>
inline Vector select(Ints mask, Vector where_set, Vector otherwise) {
    // Works bit by bit, so a mask lane must be all ones or all zeros; a partly set one would mix
    // the two values.
    return Vector((Ints(where_set) & mask) | (Ints(otherwise) & ~mask));
}

template <class Lane>
inline Words from_lanes(Lane lane) {
    return Words{lane(0), lane(1), lane(2), lane(3)};
}

constexpr bool CAN_PERMUTE = false;
// SSE2 has no instruction that moves 32-bit lanes by variable numbers. The input comes back
// unchanged, so the result is a permutation only where CAN_PERMUTE is true.
inline Words permuted(Words from, Ints) { return from; }

inline Words load_pixels(const uint16_t* pixels) {
    // Reads just the eight bytes of four pixels and puts zeros between them, so 0xF800 stays
    // positive when widened.
    return Words(_mm_unpacklo_epi16(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(pixels)), __m128i{}));
}

inline void store_pixels(uint16_t* pixels, Words values) {
    // SSE2 packs 32-bit numbers only with signed clamping, which would turn 0xF800 into 0x7FFF.
    // Extending the sign of the low 16 bits first makes it -2048, which packs to the bits 0xF800
    // again.
    __m128i signed_values = _mm_srai_epi32(__m128i(values << 16), 16);
    _mm_storel_epi64(reinterpret_cast<__m128i*>(pixels), _mm_packs_epi32(signed_values, signed_values));
}

#include "platform/video/spans.h"

}  // namespace

void draw_rows_sse2(const RasterTarget& target, const RasterState& state, const RasterTriangle& triangle, int top,
                    int bottom) {
    draw_rows(target, state, triangle, top, bottom);
}
