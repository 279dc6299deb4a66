#include "model/minigame_maths.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/numbers.h"

namespace {

// The sum is one of 32 bits, and wraps.
int row_times(const PsxMatrix& m, int row, int64_t x, int64_t y, int64_t z) {
    return wrap32(m.m[row * 3] * x + m.m[row * 3 + 1] * y + m.m[row * 3 + 2] * z) / PSX_ONE;
}

struct Turn {
    int16_t cos, sin, minus_sin;
};

Turn turn_of(int angle) {
    const double radians = int16_t(angle) * double{std::numbers::pi_v<float>} / HALF_TURN;
    const auto sine = int16_t(std::sin(radians) * PSX_ONE);
    return {int16_t(std::cos(radians) * PSX_ONE), sine, int16_t(-sine)};
}

struct AxisTurns {
    PsxMatrix x, y, z;
};

AxisTurns axis_turns(int x, int y, int z) {
    AxisTurns turns;
    mg_rot_matrix_x(x, turns.x);
    mg_rot_matrix_y(y, turns.y);
    mg_rot_matrix_z(z, turns.z);
    return turns;
}

// Rounded to floats, and multiplied as doubles.
std::array<double, 6> cosines_and_sines(const Vec3& radians) {
    const auto cos = [](double angle) { return float(std::cos(angle)); };
    const auto sin = [](double angle) { return float(std::sin(angle)); };
    return {cos(radians.x), sin(radians.x), cos(radians.y), sin(radians.y), cos(radians.z), sin(radians.z)};
}

void store_rows(const double (&rows)[3][3], MATRIX& out) {
    for (int i = 0; i < 9; i++) out[i / 3][i % 3] = float(rows[i / 3][i % 3]);
}

}  // namespace

void mg_mat_identity(PsxMatrix& m) { m = psx_matrix_identity(); }
void mg_mat3_set(PsxMatrix& m, const std::array<int16_t, 9>& elements) { std::ranges::copy(elements, m.m); }
void mg_mat3_copy(PsxMatrix& to, const PsxMatrix& from) { psx_copy_rotation(from, to); }
void mg_set_translation(PsxMatrix& m, int x, int y, int z) { psx_trans_matrix(m, {x, y, z}); }
void mg_set_translation_v(PsxMatrix& m, const PsxVector& translation) { psx_trans_matrix(m, translation); }

void mg_mat3_mul(const PsxMatrix& a, const PsxMatrix& b, PsxMatrix& out) {
    std::array<int16_t, 9> product;
    for (int i = 0; i < 9; i++) product[i] = int16_t(row_times(a, i / 3, b.m[i % 3], b.m[3 + i % 3], b.m[6 + i % 3]));
    mg_mat3_set(out, product);
}

PsxMatrix mg_mat_compose(const PsxMatrix& a, const PsxMatrix& b) {
    PsxMatrix out;
    mg_mat3_mul(a, b, out);
    return psx_trans_matrix(out, mg_apply_matrix(a, psx_short(b.translation())));
}

PsxVector mg_apply_matrix(const PsxMatrix& m, const PsxSVector& v) {
    return {row_times(m, 0, v.x, v.y, v.z), row_times(m, 1, v.x, v.y, v.z), row_times(m, 2, v.x, v.y, v.z)};
}

PsxSVector mg_apply_matrix_sv(const PsxMatrix& m, const PsxSVector& v) {
    const PsxVector whole = mg_apply_matrix(m, v);
    const auto clamped = [](int value) { return std::clamp(value, INT16_MIN, INT16_MAX); };
    return psx_short(clamped(whole.x), clamped(whole.y), clamped(whole.z));
}

PsxVector mg_apply_matrix_lv(const PsxMatrix& m, const PsxVector& v) {
    const Vec3 f = psx_floats(v);
    const auto row = [&](int first) {
        return float_to_int((m.m[first] * double{f.x} + m.m[first + 1] * double{f.y} + m.m[first + 2] * double{f.z}) /
                            PSX_ONE);
    };
    return {row(0), row(3), row(6)};
}

void mg_rot_matrix_x(int angle, PsxMatrix& m) {
    const Turn t = turn_of(angle);
    mg_mat3_set(m, {PSX_ONE, 0, 0, 0, t.cos, t.minus_sin, 0, t.sin, t.cos});
}

void mg_rot_matrix_y(int angle, PsxMatrix& m) {
    const Turn t = turn_of(angle);
    mg_mat3_set(m, {t.cos, 0, t.sin, 0, PSX_ONE, 0, t.minus_sin, 0, t.cos});
}

void mg_rot_matrix_z(int angle, PsxMatrix& m) {
    const Turn t = turn_of(angle);
    mg_mat3_set(m, {t.cos, t.sin, 0, t.minus_sin, t.cos, 0, 0, 0, PSX_ONE});
}

void mg_rot_matrix(const PsxSVector& angles, PsxMatrix& m) {
    const AxisTurns turns = axis_turns(angles.x, angles.y, -angles.z);
    mg_mat3_mul(turns.x, turns.y, m);
    mg_mat3_mul(m, turns.z, m);
}

void mg_rot_matrix_yxz(const PsxSVector& angles, PsxMatrix& m) {
    const AxisTurns turns = axis_turns(angles.x, angles.y, angles.z);
    mg_mat3_mul(turns.y, turns.x, m);
    mg_mat3_mul(m, turns.z, m);
}

void mg_euler_to_matrix_yxz(const Vec3& radians, MATRIX& out) {
    const auto [cx, sx, cy, sy, cz, sz] = cosines_and_sines(radians);
    store_rows({{cy * cz + sx * sy * sz, -cy * sz + sx * sy * cz, sy * cx},
                {cx * sz, cx * cz, -sx},
                {-sy * cz + sx * cy * sz, sy * sz + sx * cy * cz, cy * cx}},
               out);
}

void mg_euler_to_matrix_xyz(const Vec3& radians, MATRIX& out) {
    const auto [cx, sx, cy, sy, cz, sz] = cosines_and_sines(radians);
    store_rows({{cy * cz, -cy * sz, sy},
                {cx * sz + sx * sy * cz, cx * cz - sx * sy * sz, -sx * cy},
                {sx * sz - cx * sy * cz, sx * cz + cx * sy * sz, cx * cy}},
               out);
}
