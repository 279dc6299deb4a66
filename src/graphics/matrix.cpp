/*
 * Builds, multiplies and inverts 4 x 4 matrices and carries points and directions through them.
 * Products and transforms rest on a few dot-product helpers that sum in double, and the callers
 * round the finished sum to float. Results are completed in a local or a temporary before they are
 * stored, which is what lets an output be the same object as an input.
 */
#include "graphics/matrix.h"

#include <cmath>

namespace {

// Row i of a times column j of b, over the first `terms` elements.
double row_times_column(const MATRIX& a, int i, const MATRIX& b, int j, int terms) {
    // With 4 terms this is an element of the full product; with 3 it leaves out row 3 of b and
    // column 3 of a, so no translation enters.
    double sum = 0;
    for (int k = 0; k < terms; k++) sum += double{a[i][k]} * b[k][j];
    return sum;
}

// Treats v as a direction, since row 3 is not added. Column 3 is allowed too: point_by_column uses
// it to get w.
double dot_column(const MATRIX& m, int column, const Vec3& v) {
    return double{v.x} * m[0][column] + double{v.y} * m[1][column] + double{v.z} * m[2][column];
}

double dot_row(const MATRIX& m, int row, const Vec3& v) {
    return double{v.x} * m[row][0] + double{v.y} * m[row][1] + double{v.z} * m[row][2];
}

// The translation is added while the sum is still double, so rounding happens once.
float point_by_column(const MATRIX& m, int column, const Vec3& v) {
    return float(dot_column(m, column, v) + m[3][column]);
}

float point_by_row(const MATRIX& m, int row, const Vec3& v) { return float(dot_row(m, row, v) + m[row][3]); }

void copy3(const MATRIX& from, MATRIX& to) {
    for (int i = 0; i < 3; i++)
        for (int j = 0; j < 3; j++) to[i][j] = from[i][j];
}

double cofactor(const MATRIX& m, int row, int column) {
    // Steps over the removed row and column: with row 1, the indices 0, 1, 2 read rows 0, 2, 3.
    auto at = [&](int i, int j) { return double{m[i + (i >= row)][j + (j >= column)]}; };
    double minor = at(0, 0) * (at(1, 1) * at(2, 2) - at(1, 2) * at(2, 1)) -
                   at(0, 1) * (at(1, 0) * at(2, 2) - at(1, 2) * at(2, 0)) +
                   at(0, 2) * (at(1, 0) * at(2, 1) - at(1, 1) * at(2, 0));
    // Signs alternate like a chessboard, so an odd index sum such as row 0, column 1 is negated.
    return (row + column) % 2 ? -minor : minor;
}

}  // namespace

double mat_deg_to_rad(float degrees) { return degrees * 0.017453292519944444; }
double mat_rad_to_deg(float radians) { return radians * 57.29577951307855; }

MATRIX mat_uniform_scale(float scale) { return mat_scale({scale, scale, scale}); }

MATRIX mat_scale(const Vec3& scale) {
    MATRIX out;
    out[0][0] = scale.x;
    out[1][1] = scale.y;
    out[2][2] = scale.z;
    return out;
}

MATRIX mat_translation(const Vec3& offset) {
    MATRIX out;
    mat_set_translation(offset, out);
    return out;
}

MATRIX mat_rotation(Axis axis, float degrees) {
    double radians = mat_deg_to_rad(degrees);
    float cosine = float(std::cos(radians));
    // The cosine takes the angle in double, the sine the same angle rounded to float first. Making
    // them alike can change the last bits of a result.
    float sine = float(std::sin(double{float(radians)}));
    // The two axes that turn, in the cyclic order x, y, z.
    int first = (int(axis) + 1) % 3, second = (int(axis) + 2) % 3;
    MATRIX out;
    // For Axis::Z first is 0 and second is 1, so 90 degrees takes the row vector (1, 0, 0) to
    // about (0, 1, 0). The column form needs the transpose.
    out[first][first] = cosine;
    out[first][second] = sine;
    out[second][first] = -sine;
    out[second][second] = cosine;
    return out;
}

MATRIX mat_rotation_x(float degrees) { return mat_rotation(Axis::X, degrees); }
MATRIX mat_rotation_y(float degrees) { return mat_rotation(Axis::Y, degrees); }
MATRIX mat_rotation_z(float degrees) { return mat_rotation(Axis::Z, degrees); }
MATRIX mat_rotation_x_col(float degrees) { return mat_transpose(mat_rotation_x(degrees)); }
MATRIX mat_rotation_y_col(float degrees) { return mat_transpose(mat_rotation_y(degrees)); }
MATRIX mat_rotation_z_col(float degrees) { return mat_transpose(mat_rotation_z(degrees)); }

void mat_set_translation(const Vec3& offset, MATRIX& m) {
    m[3][0] = offset.x;
    m[3][1] = offset.y;
    m[3][2] = offset.z;
}

void mat_clear_column3(MATRIX& m) {
    m[0][3] = m[1][3] = m[2][3] = 0;
    m[3][3] = 1;
}

void mat_clear_row3(MATRIX& m) {
    mat_set_translation({}, m);
    m[3][3] = 1;
}

void mat_rotation_only(MATRIX& m) {
    mat_clear_column3(m);
    mat_clear_row3(m);
}

MATRIX mat_mul(const MATRIX& a, const MATRIX& b) {
    MATRIX out;
    for (int i = 0; i < 4; i++)
        for (int j = 0; j < 4; j++) out[i][j] = float(row_times_column(a, i, b, j, 4));
    return out;
}

MATRIX mat_mul_transposed(const MATRIX& a, const MATRIX& b) { return mat_mul(a, mat_transpose(b)); }
void mat_post_multiply(const MATRIX& m, MATRIX& inout) { inout = mat_mul(inout, m); }
// In row form the right-hand factor acts last, so the turn is about the axes of the space that m
// leads into, and it swings m's translation round as well.
MATRIX mat_rotate_axis(Axis axis, float degrees, const MATRIX& m) { return mat_mul(m, mat_rotation(axis, degrees)); }
void mat_rotate_axis_self(Axis axis, float degrees, MATRIX& m) { m = mat_rotate_axis(axis, degrees, m); }

void mat_mul3(const MATRIX& a, const MATRIX& b, MATRIX& out) {
    MATRIX product;
    for (int i = 0; i < 3; i++)
        for (int j = 0; j < 3; j++) product[i][j] = float(row_times_column(a, i, b, j, 3));
    copy3(product, out);
}

void mat_mul3_transposed(const MATRIX& a, const MATRIX& b, MATRIX& out) { mat_mul3(a, mat_transpose(b), out); }
void mat_transpose3(const MATRIX& m, MATRIX& out) { copy3(mat_transpose(m), out); }

void mat_mul_affine(const MATRIX& a, const MATRIX& b, MATRIX& out) {
    // The translation of a goes through b as a point: (1, 0, 0) through a scale of 2 with offset
    // (0, 5, 0) gives (2, 5, 0). It must be worked out before mat_mul3, which overwrites the upper
    // part of b when out is b.
    Vec3 translation = mat_transform_row(b, {a[3][0], a[3][1], a[3][2]});
    mat_mul3(a, b, out);
    mat_set_translation(translation, out);
}

MATRIX mat_mul_affine(const MATRIX& a, const MATRIX& b) {
    // Starting from the identity supplies the column 3 that the other overload does not write.
    MATRIX out;
    mat_mul_affine(a, b, out);
    return out;
}

MATRIX mat_transpose(const MATRIX& m) {
    MATRIX out;
    for (int i = 0; i < 4; i++)
        for (int j = 0; j < 4; j++) out[i][j] = m[j][i];
    return out;
}

void mat_transpose_self(MATRIX& m) { m = mat_transpose(m); }

std::optional<MATRIX> mat_inverse(const MATRIX& m) {
    double determinant = 0;
    // Expands the determinant along row 0.
    for (int j = 0; j < 4; j++) determinant += m[0][j] * cofactor(m, 0, j);
    // Tested after rounding to float, so a determinant too small for a float counts as 0 as well.
    // A uniform scale of 1e-16 has about 1e-48 and gives no inverse.
    if (float(determinant) == 0) return {};
    MATRIX out;
    // The cofactor indices are swapped on purpose: the inverse is the transposed cofactor matrix
    // divided by the determinant.
    for (int i = 0; i < 4; i++)
        for (int j = 0; j < 4; j++) out[i][j] = float(cofactor(m, j, i) / determinant);
    return out;
}

Vec3 mat_rotate_row(const MATRIX& m, const Vec3& v) {
    return {float(dot_column(m, 0, v)), float(dot_column(m, 1, v)), float(dot_column(m, 2, v))};
}

Vec3 mat_transform_row(const MATRIX& m, const Vec3& v) {
    return {point_by_column(m, 0, v), point_by_column(m, 1, v), point_by_column(m, 2, v)};
}

Vec4 mat_transform_row4(const MATRIX& m, const Vec3& v) {
    return {point_by_column(m, 0, v), point_by_column(m, 1, v), point_by_column(m, 2, v), point_by_column(m, 3, v)};
}

float mat_transform_row_z(const MATRIX& m, const Vec3& v) { return point_by_column(m, 2, v); }

Vec3 mat_rotate_col(const MATRIX& m, const Vec3& v) {
    return {float(dot_row(m, 0, v)), float(dot_row(m, 1, v)), float(dot_row(m, 2, v))};
}

Vec3 mat_transform_col(const MATRIX& m, const Vec3& v) {
    return {point_by_row(m, 0, v), point_by_row(m, 1, v), point_by_row(m, 2, v)};
}

Vec4 mat_transform_point_col(const MATRIX& m, const Vec3& v) {
    return {point_by_row(m, 0, v), point_by_row(m, 1, v), point_by_row(m, 2, v), point_by_row(m, 3, v)};
}

bool mat_project_divide_rhw(const Vec4& p, Vec4& out) {
    // Written as a negated test so that a NaN w is turned away along with zero and negative ones.
    if (!(p.w > 0)) return false;
    float rhw = 1 / p.w;
    // For example (2, 4, 6, 2) becomes (1, 2, 3, 0.5). All four values are ready before the
    // assignment, so out may be p.
    out = {p.x * rhw, p.y * rhw, p.z * rhw, rhw};
    return true;
}

bool mat_project_divide(const Vec4& p, Vec4& out) {
    if (!mat_project_divide_rhw(p, out)) return false;
    out.w = 1;
    return true;
}

bool mat_homogeneous_divide(const Vec4& p, ProjectedVertex& out) {
    // Stored ahead of the test, so a caller can still use w after a false answer, when screen
    // holds its old contents.
    out.w = p.w;
    return mat_project_divide_rhw(p, out.screen);
}
