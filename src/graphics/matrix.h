// Float vectors and 4 x 4 matrices.
//
// Row form is the default: p' = (x, y, z, 1) x M, the translation is row 3, and mat_mul(a, b) applies a first.
// The `_col` operations use the column form: p' = M x (x, y, z, 1), with the translation in column 3.
// Angles are degrees. Sums are worked out in double and rounded once. An `out` is only partly written, and may be an
// input.
#pragma once

#include <optional>

struct Vec3 {
    float x = 0, y = 0, z = 0;
    bool operator==(const Vec3&) const = default;
};

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    bool operator==(const Vec4&) const = default;
};

constexpr Vec3 operator+(const Vec3& a, const Vec3& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Vec3 operator-(const Vec3& a, const Vec3& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Vec3 operator*(const Vec3& v, float factor) { return {v.x * factor, v.y * factor, v.z * factor}; }

// Starts as the identity. matrix[row][column].
struct MATRIX {
    float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    constexpr float* operator[](int row) { return m[row]; }
    constexpr const float* operator[](int row) const { return m[row]; }
    bool operator==(const MATRIX&) const = default;
};

enum class Axis { X, Y, Z };

double mat_deg_to_rad(float degrees);
double mat_rad_to_deg(float radians);

// Making matrices
constexpr MATRIX mat_identity() { return {}; }
MATRIX mat_uniform_scale(float scale);
MATRIX mat_scale(const Vec3& scale);
MATRIX mat_translation(const Vec3& offset);
MATRIX mat_rotation(Axis axis, float degrees);
MATRIX mat_rotation_x(float degrees);
MATRIX mat_rotation_y(float degrees);
MATRIX mat_rotation_z(float degrees);
MATRIX mat_rotation_x_col(float degrees);
MATRIX mat_rotation_y_col(float degrees);
MATRIX mat_rotation_z_col(float degrees);

// Changing a part of one
void mat_set_translation(const Vec3& offset, MATRIX& m);
void mat_clear_column3(MATRIX& m);  // to (0, 0, 0, 1)
void mat_clear_row3(MATRIX& m);     // to (0, 0, 0, 1)
void mat_rotation_only(MATRIX& m);  // both

// Products
MATRIX mat_mul(const MATRIX& a, const MATRIX& b);
MATRIX mat_mul_transposed(const MATRIX& a, const MATRIX& b);        // a x transpose(b)
void mat_post_multiply(const MATRIX& m, MATRIX& inout);             // inout = inout x m
MATRIX mat_rotate_axis(Axis axis, float degrees, const MATRIX& m);  // m x rotation
void mat_rotate_axis_self(Axis axis, float degrees, MATRIX& m);
// These write the upper 3 x 3 only.
void mat_mul3(const MATRIX& a, const MATRIX& b, MATRIX& out);
void mat_mul3_transposed(const MATRIX& a, const MATRIX& b, MATRIX& out);
void mat_transpose3(const MATRIX& m, MATRIX& out);
// Rotation and translation of a x b. Column 3 of `out` is left alone; that of the result is (0, 0, 0, 1).
void mat_mul_affine(const MATRIX& a, const MATRIX& b, MATRIX& out);
MATRIX mat_mul_affine(const MATRIX& a, const MATRIX& b);

MATRIX mat_transpose(const MATRIX& m);
void mat_transpose_self(MATRIX& m);
std::optional<MATRIX> mat_inverse(const MATRIX& m);  // nothing when the determinant is 0

// Vectors through matrices
Vec3 mat_rotate_row(const MATRIX& m, const Vec3& v);
Vec3 mat_transform_row(const MATRIX& m, const Vec3& v);
Vec4 mat_transform_row4(const MATRIX& m, const Vec3& v);
float mat_transform_row_z(const MATRIX& m, const Vec3& v);
Vec3 mat_rotate_col(const MATRIX& m, const Vec3& v);
Vec3 mat_transform_col(const MATRIX& m, const Vec3& v);
Vec4 mat_transform_point_col(const MATRIX& m, const Vec3& v);

// The perspective division. Behind the eye (w <= 0) these answer false and leave `out` alone.
bool mat_project_divide(const Vec4& p, Vec4& out);      // out.w = 1
bool mat_project_divide_rhw(const Vec4& p, Vec4& out);  // out.w = 1 / w

struct ProjectedVertex {
    Vec4 screen;  // x, y, depth, 1 / w
    float w = 0;
};
// As mat_project_divide_rhw, but w is stored on either side of the eye.
bool mat_homogeneous_divide(const Vec4& p, ProjectedVertex& out);
