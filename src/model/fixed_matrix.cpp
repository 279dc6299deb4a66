/*
 * Does fixed-point matrix work in floats: a 3 x 3 is widened by rotation_of, multiplied, and cut
 * back to 16-bit words by store_rotation. Calls that change only the rotation end in
 * replace_rotation or psx_copy_rotation, which keep the translation of the matrix written.
 * psx_geom holds the current matrix, its stack and the column-vector mode. The mode is read at
 * each call that builds or applies a turn or composes two matrices, so set it first: switching it
 * later converts nothing already built. Plain products, scalings and transposes don't depend on
 * it.
 */
#include "model/fixed_matrix.h"

#include <cstring>

#include "engine/context.h"
#include "engine/numbers.h"
#include "model/geometry_state.h"

// The current matrix starts as all zeros, not as the identity, so it has to be set before vectors
// are turned by it.
GeomState psx_geom;

namespace {

alignas(16) uint8_t psx_scratch[PSX_SCRATCH_SIZE];

MATRIX rotation_of(const PsxMatrix& m) {
    MATRIX out;
    // Writes the 3 x 3 alone; the fourth row and column stay as MATRIX starts out. 2048 becomes
    // 0.5.
    for (int i = 0; i < 9; i++) out[i / 3][i % 3] = float(m.m[i]) / PSX_ONE;
    return out;
}

PsxMatrix& store_rotation(const MATRIX& in, PsxMatrix& m) {
    // 1.0 becomes 4096. An entry must stay below 8.0 to fit: 8.0 x 4096 = 32768 would wrap to
    // -32768.
    for (int i = 0; i < 9; i++) m.m[i] = int16_t(float_to_int(double(in[i / 3][i % 3]) * PSX_ONE));
    return m;
}

PsxMatrix from_floats(const MATRIX& rotation, const Vec3& translation) {
    PsxMatrix m;
    return psx_trans_matrix(store_rotation(rotation, m), psx_truncate(translation));
}

// The translation that is kept goes through a float like everything else, and so has 24 significant bits.
PsxMatrix& replace_rotation(const MATRIX& in, PsxMatrix& m) { return m = from_floats(in, psx_floats(m.translation())); }

MATRIX product(const MATRIX& a, const MATRIX& b) {
    // A fresh result lets callers store the product over one of its own inputs.
    MATRIX out;
    mat_mul3(a, b, out);
    return out;
}

MATRIX turn(Axis axis, int angle) {
    const MATRIX row_form = mat_rotation(axis, psx_degrees(angle));
    // v R equals R transposed times v, so the transpose makes an angle turn a vector the same way
    // in both modes.
    return psx_geom.column_vectors ? mat_transpose(row_form) : row_form;
}

PsxMatrix& add_turn(Axis axis, int angle, PsxMatrix& m) {
    const MATRIX old = rotation_of(m), more = turn(axis, angle);
    // The new turn stands on the side away from the vector: more (old v) for columns, (v old) more
    // for rows.
    return replace_rotation(psx_geom.column_vectors ? product(more, old) : product(old, more), m);
}

PsxMatrix& three_turns(Axis first, Axis second, Axis third, const PsxSVector& angles, PsxMatrix& m) {
    const auto about = [&](Axis axis) {
        // Angles go by axis, not by place in the order: angles.x always turns about X, even where
        // X comes last.
        return turn(axis, axis == Axis::X ? angles.x : axis == Axis::Y ? angles.y : angles.z);
    };
    // The factors stand in the same order in both modes, so the mode decides which acts first: the
    // third turn on column vectors, the first on row vectors. The old 3 x 3 of `m` plays no part.
    return replace_rotation(product(product(about(first), about(second)), about(third)), m);
}

MATRIX scaling(const PsxVector& scale) { return mat_scale(psx_floats(scale) * (1.0f / PSX_ONE)); }

}  // namespace

// The packed record has no padding, so comparing bytes compares the values, without a reference to
// the unaligned words of `t`.
bool PsxMatrix::operator==(const PsxMatrix& other) const { return std::memcmp(this, &other, sizeof other) == 0; }

PsxMatrix& psx_trans_matrix(PsxMatrix& m, const PsxVector& translation) {
    m.t[0] = translation.x;
    m.t[1] = translation.y;
    m.t[2] = translation.z;
    return m;
}

PsxMatrix& psx_copy_rotation(const PsxMatrix& from, PsxMatrix& to) {
    // memmove, because both may be the same matrix.
    std::memmove(to.m, from.m, sizeof to.m);
    return to;
}

MATRIX psx_matrix_to_float(const PsxMatrix& m) {
    MATRIX out = rotation_of(m);
    mat_set_translation(psx_floats(m.translation()), out);
    return out;
}

MATRIX psx_matrix_to_float_col(const PsxMatrix& m) {
    MATRIX out = rotation_of(m);
    // The translation stays in whole units, while the 3 x 3 was divided by 4096.
    for (int row = 0; row < 3; row++) out[row][3] = float(m.t[row]);
    return out;
}

MATRIX psx_matrix_to_float_transposed(const PsxMatrix& m) { return mat_transpose(psx_matrix_to_float_col(m)); }

PsxMatrix psx_matrix_from_float(const MATRIX& in) { return from_floats(in, {in[3][0], in[3][1], in[3][2]}); }
PsxMatrix psx_matrix_from_float_col(const MATRIX& in) { return from_floats(in, {in[0][3], in[1][3], in[2][3]}); }
PsxMatrix psx_matrix_from_float_transposed(const MATRIX& in) { return psx_matrix_from_float_col(mat_transpose(in)); }

void psx_set_column_vector_mode(bool on) { psx_geom.column_vectors = on; }
PsxMatrix& psx_geom_matrix() { return psx_geom.matrix; }
void psx_set_rot_matrix(const PsxMatrix& m) { psx_copy_rotation(m, psx_geom.matrix); }
void psx_set_trans_matrix(const PsxMatrix& m) { psx_trans_matrix(psx_geom.matrix, m.translation()); }
void psx_read_rot_matrix(PsxMatrix& out) { psx_copy_rotation(psx_geom.matrix, out); }

void psx_push_matrix() {
    // Push and pop both do nothing without a context, so pairs of them still match.
    if (!eng_context_get()) return;
    stack_advance(psx_geom.stack);
    *stack_top(psx_geom.stack) = psx_geom.matrix;
}

void psx_pop_matrix() {
    if (!eng_context_get()) return;
    // On an empty stack the current matrix stays as it is. The pop is called all the same, and
    // underflow gets logged.
    if (const PsxMatrix* top = stack_top(psx_geom.stack)) psx_geom.matrix = *top;
    stack_pop(psx_geom.stack);
}

Vec3 psx_rotate_floats(const PsxMatrix& m, const Vec3& v) {
    return psx_geom.column_vectors ? mat_rotate_col(rotation_of(m), v) : mat_rotate_row(rotation_of(m), v);
}

PsxVector psx_apply_matrix_lv(const PsxMatrix& m, const PsxVector& v) {
    // Fractions are cut after the turn: with 2048 on the diagonal, (3, -3, 0) gives 1.5 and -1.5,
    // and so (1, -1, 0).
    return psx_truncate(psx_rotate_floats(m, psx_floats(v)));
}

PsxVector psx_apply_matrix(const PsxMatrix& m, const PsxSVector& v) { return psx_apply_matrix_lv(m, psx_long(v)); }
PsxSVector psx_apply_matrix_sv(const PsxMatrix& m, const PsxSVector& v) { return psx_short(psx_apply_matrix(m, v)); }
PsxVector psx_apply_rot_matrix(const PsxSVector& v) { return psx_apply_matrix(psx_geom.matrix, v); }

PsxMatrix psx_comp_matrix(const PsxMatrix& a, const PsxMatrix& b) {
    // The 3 x 3 is a x b in both modes; the translations combine differently. Let a move by 10 in
    // x without turning, and b double and move by 1: column vectors get 1 + 10 = 11, row vectors
    // 10 x 2 + 1 = 21.
    if (psx_geom.column_vectors)
        return psx_matrix_from_float_col(mat_mul(psx_matrix_to_float_col(a), psx_matrix_to_float_col(b)));
    return psx_matrix_from_float(mat_mul(psx_matrix_to_float(a), psx_matrix_to_float(b)));
}

PsxMatrix psx_transpose_matrix_full(const PsxMatrix& m) {
    PsxMatrix out = m;
    // Swaps row and column: entry 1 (row 0, column 1) takes entry 3 (row 1, column 0). Reading
    // from `m` and not from `out` keeps written entries from being read again.
    for (int i = 0; i < 9; i++) out.m[i] = m.m[i % 3 * 3 + i / 3];
    return out;
}

PsxMatrix& psx_transpose_matrix(const PsxMatrix& m, PsxMatrix& out) {
    return psx_copy_rotation(psx_transpose_matrix_full(m), out);
}

PsxMatrix& psx_mul_matrix0(const PsxMatrix& a, const PsxMatrix& b, PsxMatrix& out) {
    // The product is complete before `out` is written, so `out` may be a or b, which the calls
    // below rely on. The translation kept is that of `out`.
    return replace_rotation(product(rotation_of(a), rotation_of(b)), out);
}

PsxMatrix& psx_mul_matrix(PsxMatrix& a, const PsxMatrix& b) { return psx_mul_matrix0(a, b, a); }
PsxMatrix& psx_mul_matrix2(const PsxMatrix& a, PsxMatrix& b) { return psx_mul_matrix0(a, b, b); }
PsxMatrix& psx_mul_rot_matrix(PsxMatrix& m) { return psx_mul_matrix0(psx_geom.matrix, m, m); }
PsxMatrix& psx_mul_rot_matrix0(const PsxMatrix& a, PsxMatrix& out) { return psx_mul_matrix0(psx_geom.matrix, a, out); }

PsxMatrix& psx_rotate_matrix_x(int angle, PsxMatrix& m) { return add_turn(Axis::X, angle, m); }
PsxMatrix& psx_rotate_matrix_y(int angle, PsxMatrix& m) { return add_turn(Axis::Y, angle, m); }
PsxMatrix& psx_rotate_matrix_z(int angle, PsxMatrix& m) { return add_turn(Axis::Z, angle, m); }

PsxMatrix& psx_rot_matrix_xyz(const PsxSVector& angles, PsxMatrix& m) {
    return three_turns(Axis::X, Axis::Y, Axis::Z, angles, m);
}

PsxMatrix& psx_rot_matrix_yxz(const PsxSVector& angles, PsxMatrix& m) {
    return three_turns(Axis::Y, Axis::X, Axis::Z, angles, m);
}

PsxMatrix& psx_rot_matrix_zyx(const PsxSVector& angles, PsxMatrix& m) {
    return three_turns(Axis::Z, Axis::Y, Axis::X, angles, m);
}

PsxMatrix& psx_scale_matrix(PsxMatrix& m, const PsxVector& scale) {
    // Scaling on the right: a scale of (8192, 4096, 4096) doubles entries 0, 3 and 6. On the left,
    // as in psx_scale_matrix_l, it doubles 0, 1 and 2.
    return replace_rotation(product(rotation_of(m), scaling(scale)), m);
}

PsxMatrix& psx_scale_matrix_l(PsxMatrix& m, const PsxVector& scale) {
    return replace_rotation(product(scaling(scale), rotation_of(m)), m);
}

// `offset` is in bytes and isn't checked, so it must lie within the 4096. The block starts on a
// multiple of 16, and an offset that is one too keeps that alignment.
uint8_t* psx_scratch_ptr(int offset) { return psx_scratch + offset; }
