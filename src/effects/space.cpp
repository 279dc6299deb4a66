#include "effects/space.h"

#include <cmath>
#include <numbers>

#include "arena/actor.h"
#include "arena/camera/view.h"
#include "arena/screen.h"
#include "engine/numbers.h"
#include "graphics/scene_matrices.h"

namespace {

float length_of(const Vec3& v) { return std::sqrt(eff_dot(v, v)); }

Vec3 with_length(const Vec3& v, float length) {
    const float old = length_of(v);
    return old > 0 ? v * (length / old) : v;
}

Vec3 unit(const Vec3& v) { return with_length(v, 1); }

void set_columns(const Vec3& x, const Vec3& y, const Vec3& z, PsxMatrix& matrix) {
    int column = 0;
    for (const Vec3& axis : {x, y, z}) {
        const Xyz fixed = eff_xyz(axis * PSX_ONE);
        matrix.m[column] = int16_t(fixed.x);
        matrix.m[column + 3] = int16_t(fixed.y);
        matrix.m[column++ + 6] = int16_t(fixed.z);
    }
}

}  // namespace

Vec3 eff_cross(const Vec3& a, const Vec3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

float eff_dot(const Vec3& a, const Vec3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

Xyz eff_xyz(const Vec3& v) { return psx_truncate(v); }
int eff_length(Xyz v) { return float_to_int(std::hypot(double(v.x), double(v.y), double(v.z))); }
Xyz eff_with_length(Xyz v, int length) { return v.scaled(length, eff_length(v)); }

MATRIX eff_rotation(Xyz angles, Order order) {
    constexpr Axis AS_THEY_ACT[][3] = {
        {Axis::Z, Axis::X, Axis::Y}, {Axis::Z, Axis::Y, Axis::X}, {Axis::X, Axis::Y, Axis::Z}};
    MATRIX rotation;
    for (Axis axis : AS_THEY_ACT[int(order)]) {
        const int angle = axis == Axis::X ? angles.x : axis == Axis::Y ? angles.y : angles.z;
        if (angle != 0) mat_mul3(rotation, mat_rotation(axis, psx_degrees(angle % PSX_TURN)), rotation);
    }
    return rotation;
}

Xyz eff_turned(Xyz v, Xyz angles, Order order) {
    return eff_xyz(mat_rotate_row(eff_rotation(angles, order), v.floats()));
}

PsxMatrix eff_matrix(Xyz angles, Xyz translation, Order order) {
    PsxMatrix matrix = psx_matrix_from_float_transposed(eff_rotation(angles, order));
    return psx_trans_matrix(matrix, translation);
}

Xyz eff_rotate(const PsxMatrix& matrix, Xyz v) {
    return eff_xyz(mat_rotate_col(psx_matrix_to_float(matrix), v.floats()));
}
Xyz eff_transform(const PsxMatrix& matrix, Xyz point) { return eff_rotate(matrix, point) + Xyz(matrix.translation()); }

Xyz eff_untransform(const PsxMatrix& matrix, Xyz point) {
    return eff_rotate(psx_transpose_matrix_full(matrix), point - Xyz(matrix.translation()));
}

PsxMatrix eff_matrix_relative(const PsxMatrix& a, const PsxMatrix& b) {
    PsxMatrix relative;
    psx_mul_matrix0(psx_transpose_matrix_full(a), b, relative);
    return psx_trans_matrix(relative, eff_untransform(a, b.translation()));
}

Vec3 eff_pushed(const Vec3& in_camera_space, int push) {
    return push ? in_camera_space + with_length(in_camera_space, float(push)) : in_camera_space;
}

Xyz eff_point_to_camera(Xyz point, int push) {
    return eff_xyz(eff_pushed(eff_transform(btl_camera_matrix, point).floats(), push));
}

std::optional<ScreenSpot> eff_project_from_camera(const Vec3& in_camera_space) {
    Vec4 clip, device;
    if (!mat_project_point(mat_identity(), in_camera_space, clip, device)) return {};
    const float scale = float(btl_pixel_scale);
    return ScreenSpot{(device.x - float(btl_screen.x)) / scale, (device.y - float(btl_screen.y)) / scale, device.z,
                      float(btl_projection_distance) / in_camera_space.z};
}

std::optional<ScreenSpot> eff_project(Xyz point) {
    return eff_project_from_camera(eff_point_to_camera(point).floats());
}

Xyz eff_targets_part_centroid(RowMask mask) {
    Xyz sum;
    for (int row : RowsOf{mask}) sum += eff_actor_part_position(row, btl_actor_special_part(row, SPECIAL_ANCHOR));
    return sum / std::popcount(unsigned(mask & ALL_ROWS));
}

PsxMatrix eff_matrix_from_direction(Xyz direction) {
    const Vec3 z = unit(direction.floats()), x = unit({z.z, 0, -z.x});
    PsxMatrix matrix;
    set_columns(x, unit(eff_cross(z, x)), z, matrix);
    return matrix;
}

void eff_matrix_orthonormalise(PsxMatrix& matrix) {
    const Vec3 y = unit(Xyz(matrix.m[1], matrix.m[4], matrix.m[7]).floats()), x = unit({y.y, -y.x, 0});
    set_columns(x, y, unit(eff_cross(x, y)), matrix);
}

int eff_vector_angle_axis(Xyz a, Xyz b, Xyz& axis) {
    const Vec3 normal = eff_cross(a.floats(), b.floats());
    axis = eff_xyz(with_length(normal, PSX_ONE));
    const double radians = std::atan2(length_of(normal), eff_dot(a.floats(), b.floats()));
    return int(std::lround(radians * PSX_TURN / (2 * std::numbers::pi)));
}

PsxMatrix eff_matrix_axis_angle(int angle, Xyz axis) {
    const Vec3 about = axis.floats() * (1.0f / PSX_ONE);
    const float sine = float(psx_sin(angle)) / PSX_ONE, cosine = float(psx_cos(angle)) / PSX_ONE;
    const auto turned = [&](const Vec3& v) {
        return v * cosine + eff_cross(about, v) * sine + about * (eff_dot(about, v) * (1 - cosine));
    };
    PsxMatrix matrix;
    set_columns(turned({1, 0, 0}), turned({0, 1, 0}), turned({0, 0, 1}), matrix);
    return matrix;
}

int eff_plane_distance(Xyz point, Xyz in_plane, Xyz normal) {
    const Xyz step = in_plane - point;
    const int64_t along_normal = int64_t{step.x} * normal.x + int64_t{step.y} * normal.y + int64_t{step.z} * normal.z;
    return normal.y ? int(along_normal / -normal.y) : 0;
}
