// Places and rotations in the space of the models: x right, y down, z away from the eye.
#pragma once

#include <cmath>

#include "sample/formats/polygons.h"
#include "sample/numbers.h"

namespace sample {

constexpr Point3 operator+(Point3 a, Point3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Point3 operator-(Point3 a, Point3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Point3 operator*(Point3 a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
constexpr float dot(Point3 a, Point3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Point3 cross(Point3 a, Point3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float length(Point3 a) { return std::hypot(a.x, a.y, a.z); }
inline Point3 unit(Point3 a) { return a * (1 / length(a)); }

// A rotation, as the places to which it takes the three axes.
struct Turn {
    Point3 x = {1, 0, 0}, y = {0, 1, 0}, z = {0, 0, 1};
};

constexpr Point3 operator*(Point3 point, const Turn& turn) {
    return turn.x * point.x + turn.y * point.y + turn.z * point.z;
}
constexpr Turn operator*(const Turn& first, const Turn& then) {
    return {first.x * then, first.y * then, first.z * then};
}
constexpr Turn inverse(const Turn& t) { return {{t.x.x, t.y.x, t.z.x}, {t.x.y, t.y.y, t.z.y}, {t.x.z, t.y.z, t.z.z}}; }

// Degrees about z, then x, then y: the order that the animations are written in.
Turn turn_by(Point3 degrees);
Point3 angles_of(const Turn& turn);

Turn aimed_along(Point3 direction);         // takes -z there; no turn for a direction without length
Turn turn_between(Point3 from, Point3 to);  // the shortest way from one direction to another

}  // namespace sample
