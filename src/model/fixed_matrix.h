// Fixed-point matrices, and the current one with its stack.
//
//     PsxMatrix place;
//     psx_rot_matrix_yxz(angles, place);
//     psx_trans_matrix(place, position);
//     psx_geom_matrix() = psx_comp_matrix(camera, place);
//
// A module says at its start how matrices act on vectors: in column-vector mode v' = R v + t, otherwise v' = v R + t.
// Calls that write into a matrix answer that matrix, and it may also be one of their inputs.
#pragma once

#include <cstdint>

#include "model/fixed.h"

// Lies in game data as these 30 bytes. The words of `t` are not aligned: read and assign them, but never take a
// reference or pointer to one (as std::min does); translation() makes a copy.
#pragma pack(push, 2)
struct PsxMatrix {
    int16_t m[9] = {};  // row by row
    int32_t t[3] = {};

    constexpr PsxVector translation() const { return {t[0], t[1], t[2]}; }
    bool operator==(const PsxMatrix&) const;
};
#pragma pack(pop)
static_assert(sizeof(PsxMatrix) == 30);

constexpr PsxMatrix psx_matrix_identity() { return {{PSX_ONE, 0, 0, 0, PSX_ONE, 0, 0, 0, PSX_ONE}}; }
PsxMatrix& psx_trans_matrix(PsxMatrix& m, const PsxVector& translation);
PsxMatrix& psx_copy_rotation(const PsxMatrix& from, PsxMatrix& to);

// The float forms
MATRIX psx_matrix_to_float(const PsxMatrix& m);             // translation in row 3
MATRIX psx_matrix_to_float_col(const PsxMatrix& m);         // ... in column 3
MATRIX psx_matrix_to_float_transposed(const PsxMatrix& m);  // R v + t as the row form that the graphics take
PsxMatrix psx_matrix_from_float(const MATRIX& in);
PsxMatrix psx_matrix_from_float_col(const MATRIX& in);
PsxMatrix psx_matrix_from_float_transposed(const MATRIX& in);

// The mode and the current matrix
void psx_set_column_vector_mode(bool on);
PsxMatrix& psx_geom_matrix();
void psx_set_rot_matrix(const PsxMatrix& m);
void psx_set_trans_matrix(const PsxMatrix& m);
void psx_read_rot_matrix(PsxMatrix& out);
// The stack holds twenty; one more replaces the last. Overflow and underflow are logged.
void psx_push_matrix();
void psx_pop_matrix();

// Rotating a vector, by the mode; the translation is not added.
Vec3 psx_rotate_floats(const PsxMatrix& m, const Vec3& v);
PsxVector psx_apply_matrix(const PsxMatrix& m, const PsxSVector& v);
PsxVector psx_apply_matrix_lv(const PsxMatrix& m, const PsxVector& v);
PsxSVector psx_apply_matrix_sv(const PsxMatrix& m, const PsxSVector& v);
PsxVector psx_apply_rot_matrix(const PsxSVector& v);  // by the current matrix

// a x b with the translations: in column-vector mode b acts first, otherwise a.
PsxMatrix psx_comp_matrix(const PsxMatrix& a, const PsxMatrix& b);
PsxMatrix psx_transpose_matrix_full(const PsxMatrix& m);  // with m's translation

// Everything below writes the 3 x 3 only and keeps the translation of the matrix written.
PsxMatrix& psx_transpose_matrix(const PsxMatrix& m, PsxMatrix& out);
PsxMatrix& psx_mul_matrix(PsxMatrix& a, const PsxMatrix& b);                         // a = a x b
PsxMatrix& psx_mul_matrix0(const PsxMatrix& a, const PsxMatrix& b, PsxMatrix& out);  // out = a x b
PsxMatrix& psx_mul_matrix2(const PsxMatrix& a, PsxMatrix& b);                        // b = a x b
PsxMatrix& psx_mul_rot_matrix(PsxMatrix& m);                                         // m = current x m
PsxMatrix& psx_mul_rot_matrix0(const PsxMatrix& a, PsxMatrix& out);                  // out = current x a

// One more turn, which acts after those that m holds.
PsxMatrix& psx_rotate_matrix_x(int angle, PsxMatrix& m);
PsxMatrix& psx_rotate_matrix_y(int angle, PsxMatrix& m);
PsxMatrix& psx_rotate_matrix_z(int angle, PsxMatrix& m);
// A new rotation: the product of three turns, in the order of the name.
PsxMatrix& psx_rot_matrix_xyz(const PsxSVector& angles, PsxMatrix& m);
PsxMatrix& psx_rot_matrix_yxz(const PsxSVector& angles, PsxMatrix& m);
PsxMatrix& psx_rot_matrix_zyx(const PsxSVector& angles, PsxMatrix& m);

PsxMatrix& psx_scale_matrix(PsxMatrix& m, const PsxVector& scale);    // its columns
PsxMatrix& psx_scale_matrix_l(PsxMatrix& m, const PsxVector& scale);  // its rows

// 4,096 bytes of working memory that anybody may overwrite.
constexpr int PSX_SCRATCH_SIZE = 4096;
uint8_t* psx_scratch_ptr(int offset);

// Hooks of the geometry unit that have nothing to do on this machine.
inline void psx_stub_enable(bool) {}
inline void psx_stub_error_begin() {}
inline void psx_stub_error_begin2() {}
inline void psx_stub_error_halt(int /*code*/, int /*count*/) {}
