// Points and matrices between battle space, camera space and the screen. Matrices act on columns: R v + t.
#pragma once

#include <optional>

#include "effects/point.h"
#include "model/fixed_matrix.h"
#include "state/battle_rows.h"

// The turns in the order of the product: with Yxz a thing is turned about z first, and about y last.
enum class Order { Yxz, Xyz, Zyx };

MATRIX eff_rotation(Xyz angles, Order order = Order::Yxz);  // in the graphics' row form
Xyz eff_turned(Xyz v, Xyz angles, Order order = Order::Yxz);
PsxMatrix eff_matrix(Xyz angles, Xyz translation = {}, Order order = Order::Yxz);
Xyz eff_rotate(const PsxMatrix& matrix, Xyz v);
Xyz eff_transform(const PsxMatrix& matrix, Xyz point);
Xyz eff_untransform(const PsxMatrix& matrix, Xyz point);  // the way back, for a matrix without scale

// b in the frame of a. With the camera for a, it brings a bone's matrix to battle space.
PsxMatrix eff_matrix_relative(const PsxMatrix& a, const PsxMatrix& b);

// `push` moves the point along the line of sight: below 0 towards the eye.
Vec3 eff_pushed(const Vec3& in_camera_space, int push);
Xyz eff_point_to_camera(Xyz point, int push = 0);

// In units of the 320x240 layout, whatever the graphics mode. Depth runs from 0 (near) to 1 (far).
struct ScreenSpot {
    float x = 0, y = 0, depth = 0;
    float zoom = 0;  // screen units to a battle unit at that distance
};
std::optional<ScreenSpot> eff_project(Xyz point);  // nothing behind the eye
std::optional<ScreenSpot> eff_project_from_camera(const Vec3& in_camera_space);

Xyz eff_targets_part_centroid(RowMask mask);  // of their anchor parts

// Its z axis along the direction, its x axis level. Straight up or down it has no x axis.
PsxMatrix eff_matrix_from_direction(Xyz direction);
// Keeps the direction of the y axis, and puts the x axis into the x-y plane.
void eff_matrix_orthonormalise(PsxMatrix& matrix);
// The turn that takes a to b, and such a turn as a matrix. The axis has the length 4096.
int eff_vector_angle_axis(Xyz a, Xyz b, Xyz& axis);
PsxMatrix eff_matrix_axis_angle(int angle, Xyz axis);
// How far above `point` the plane lies that has this normal and goes through `in_plane`. 0 for an upright plane.
int eff_plane_distance(Xyz point, Xyz in_plane, Xyz normal);

Vec3 eff_cross(const Vec3& a, const Vec3& b);
float eff_dot(const Vec3& a, const Vec3& b);
