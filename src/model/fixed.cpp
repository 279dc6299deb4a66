/*
 * Works out fixed-point angles, roots and vectors in floating point and cuts the results back to
 * whole numbers. Vectors are widened by psx_floats, and scaled() brings them back with a factor
 * that restores the 4096 scale where needed. The functions keep no state, and inputs are copied to
 * floats before a result is written.
 */
#include "model/fixed.h"

#include <cmath>

#include "engine/numbers.h"

namespace {

constexpr float ANGLE_UNITS_PER_DEGREE = PSX_TURN / 360.0f;

float squared_length(const Vec3& v) { return float(double(v.x) * v.x + double(v.y) * v.y + double(v.z) * v.z); }

// `target` / length, or 0 for a vector without a length.
float factor_to_length(double target, float squared) {
    // A zero vector gets the factor 0 and so stays zero, instead of being divided by 0.
    const float length = std::sqrt(squared);
    return length > 0 ? float(target / length) : 0;
}

PsxVector scaled(const Vec3& v, double factor) {
    return {float_to_int(v.x * factor), float_to_int(v.y * factor), float_to_int(v.z * factor)};
}

Vec3 cross(const Vec3& a, const Vec3& b) {
    return {float(double(a.y) * b.z - double(a.z) * b.y), float(double(a.z) * b.x - double(a.x) * b.z),
            float(double(a.x) * b.y - double(a.y) * b.x)};
}

}  // namespace

PsxVector psx_truncate(const Vec3& v) { return scaled(v, 1); }

float psx_degrees(int angle) { return float(angle * (360.0 / PSX_TURN)); }
// 512 is 45 degrees: 0.7071 x 4096 = 2896.3, cut to 2896.
int psx_sin(int angle) { return int(std::sin(mat_deg_to_rad(psx_degrees(angle))) * PSX_ONE); }
int psx_cos(int angle) { return int(std::cos(mat_deg_to_rad(psx_degrees(angle))) * PSX_ONE); }
int psx_atan2(int y, int x) { return int(mat_rad_to_deg(float(std::atan2(y, x))) * ANGLE_UNITS_PER_DEGREE); }

int psx_sqrt(int value) { return value > 0 ? int(std::sqrt(value)) : 0; }
// 8192 is 2.0: its root 1.41421 x 4096 = 5792.6 is cut to 5792.
int psx_sqrt12(int value) { return value > 0 ? int(std::sqrt(double(value) / PSX_ONE) * PSX_ONE) : 0; }

int psx_vector_normal(const PsxVector& in, PsxVector& out) {
    const Vec3 v = psx_floats(in);
    const float squared = squared_length(v);
    // (3, 4, 0) has the square 25 and the factor 4096 / 5 = 819.2, which gives (2457, 3276, 0).
    out = scaled(v, factor_to_length(PSX_ONE, squared));
    return float_to_int(squared);
}

int psx_vector_normal_s(const PsxVector& in, PsxSVector& out) {
    const Vec3 v = psx_floats(in);
    const float squared = squared_length(v);
    const PsxVector unit = scaled(v, double(factor_to_length(1, squared)) * PSX_ONE);
    out = {int16_t(unit.x), int16_t(unit.y), int16_t(unit.z), out.pad};
    return float_to_int(squared);
}

int psx_vector_normal_ss(const PsxSVector& in, PsxSVector& out) { return psx_vector_normal_s(psx_long(in), out); }

PsxVector psx_outer_product0(const PsxVector& a, const PsxVector& b) {
    return psx_truncate(cross(psx_floats(a), psx_floats(b)));
}

PsxVector psx_outer_product12(const PsxVector& a, const PsxVector& b) {
    constexpr float UNIT = 1.0f / PSX_ONE;
    // Both inputs are brought down to 1.0 = 1 first, so two unit vectors give 4096, not 4096 x
    // 4096.
    return scaled(cross(psx_floats(a) * UNIT, psx_floats(b) * UNIT), PSX_ONE);
}
