#include "sample/space.h"

namespace sample {

Turn turn_by(Point3 degrees) {
    Point3 angle = degrees * DEGREE;
    Point3 c = {std::cos(angle.x), std::cos(angle.y), std::cos(angle.z)};
    Point3 s = {std::sin(angle.x), std::sin(angle.y), std::sin(angle.z)};
    return Turn{.x = {c.z, s.z, 0}, .y = {-s.z, c.z, 0}} * Turn{.y = {0, c.x, s.x}, .z = {0, -s.x, c.x}} *
           Turn{.x = {c.y, 0, -s.y}, .z = {s.y, 0, c.y}};
}

Point3 angles_of(const Turn& turn) {
    float level = std::hypot(turn.z.x, turn.z.z);
    float about_x = std::atan2(-turn.z.y, level);
    // Straight up or down, the other two turn about the same line.
    if (level < 1e-4f) return Point3{about_x, std::atan2(-turn.x.z, turn.x.x), 0} * (1 / DEGREE);
    return Point3{about_x, std::atan2(turn.z.x, turn.z.z), std::atan2(turn.x.y, turn.y.y)} * (1 / DEGREE);
}

Turn aimed_along(Point3 direction) {
    if (length(direction) == 0) return {};
    Point3 z = unit(direction) * -1;
    Point3 x = std::abs(z.y) > 0.9f ? unit(cross(z, {0, 0, 1})) : unit(cross({0, 1, 0}, z));
    return {x, cross(z, x), z};
}

Turn turn_between(Point3 from, Point3 to) {
    const Point3 axis = cross(unit(from), unit(to));
    const float cosine = dot(unit(from), unit(to));
    if (cosine < -0.9999f) return inverse(aimed_along(from)) * aimed_along(to);
    auto turned = [&](Point3 p) { return p * cosine + cross(axis, p) + axis * (dot(axis, p) / (1 + cosine)); };
    return {turned({1, 0, 0}), turned({0, 1, 0}), turned({0, 0, 1})};
}

}  // namespace sample
