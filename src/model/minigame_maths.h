// The mini-games' own matrix kit. Unlike model/fixed_matrix.h it works in integers, always as R v, and has no state.
// Calls that write a 3 x 3 keep the translation of the matrix written, which may also be an input.
#pragma once

#include <array>

#include "model/fixed_matrix.h"

void mg_mat_identity(PsxMatrix& m);
void mg_mat3_set(PsxMatrix& m, const std::array<int16_t, 9>& elements);
void mg_mat3_copy(PsxMatrix& to, const PsxMatrix& from);
void mg_set_translation(PsxMatrix& m, int x, int y, int z);
void mg_set_translation_v(PsxMatrix& m, const PsxVector& translation);

void mg_mat3_mul(const PsxMatrix& a, const PsxMatrix& b, PsxMatrix& out);
inline constexpr auto& mg_mat3_mul_full = mg_mat3_mul;
// The translation is a x (the low 16 bits of b's); a's own is not added.
PsxMatrix mg_mat_compose(const PsxMatrix& a, const PsxMatrix& b);

PsxVector mg_apply_matrix(const PsxMatrix& m, const PsxSVector& v);
PsxSVector mg_apply_matrix_sv(const PsxMatrix& m, const PsxSVector& v);  // clamped
PsxVector mg_apply_matrix_lv(const PsxMatrix& m, const PsxVector& v);

// A quarter turn has the sine 4095. Z turns the other way than X and Y.
void mg_rot_matrix_x(int angle, PsxMatrix& m);
void mg_rot_matrix_y(int angle, PsxMatrix& m);
void mg_rot_matrix_z(int angle, PsxMatrix& m);
void mg_rot_matrix(const PsxSVector& angles, PsxMatrix& m);      // X x Y x Z(-z)
void mg_rot_matrix_yxz(const PsxSVector& angles, PsxMatrix& m);  // Y x X x Z(z)

// In column form; only the 3 x 3 of `out` is written.
void mg_euler_to_matrix_yxz(const Vec3& radians, MATRIX& out);
void mg_euler_to_matrix_xyz(const Vec3& radians, MATRIX& out);
