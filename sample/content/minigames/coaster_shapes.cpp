/*
 * Builds models as lists of coloured triangles and converts them to the ride's whole-numbered
 * ones. The builders all pass through add_face, which orders the corners so that a face is seen
 * from the side asked for. Shapes are then joined with +, placed with moved and shaded with
 * moonlit. Shading is baked into the colours from the direction a face has at that moment, so any
 * turning has to come first. Rounding comes last, in ride_triangles.
 */
#include "sample/content/minigames/coaster_shapes.h"

#include <algorithm>

namespace sample::flyer {
namespace {

// Clockwise from the top, as seen along +z.
Point3 on_circle(float radius, int step, int steps) {
    const float angle = 360 * DEGREE * step / steps;
    return {radius * std::sin(angle), -radius * std::cos(angle), 0};
}

}  // namespace

Point3 outwards(const Face& face) {
    // Its length is twice the area. Corners (0,0,0), (1,0,0), (0,1,0) give (0,0,-1): they run
    // clockwise for someone looking along +z, with y downwards.
    const auto& [a, b, c] = face.corners;
    return cross(c.place - a.place, b.place - a.place);
}

void add_face(Faces& faces, Face face, Point3 side) {
    // Drops slivers, above all the empty half of a quad whose ring has radius 0.
    if (length(outwards(face)) < 1) return;
    // Swapping two corners turns the face round; their colours go with them.
    if (dot(outwards(face), side) < 0) std::swap(face.corners[0], face.corners[2]);
    faces.push_back(face);
}

void add_leaf(Faces& faces, const Face& face) {
    for (float side : {1, -1}) add_face(faces, face, outwards(face) * side);
}

void add_quad(Faces& faces, const std::array<Corner, 4>& round, Point3 side) {
    // The corners must follow one another round the edge; a bent quad folds along the line from
    // the first to the third.
    add_face(faces, {{round[0], round[1], round[2]}}, side);
    add_face(faces, {{round[0], round[2], round[3]}}, side);
}

Faces turned(const std::vector<Ring>& rings, int sides) {
    Faces faces;
    for (size_t ring = 1; ring < rings.size(); ring++) {
        const Ring &upper = rings[ring - 1], &lower = rings[ring];
        // The ends stay open unless a ring there has radius 0. The hint is the slope's normal:
        // from y -1000, radius 0 to y -450, radius 230 it is 550 outwards and 230 up. Rings listed
        // from the bottom up would come out inside out.
        for (int side = 0; side < sides; side++) {
            auto around = [&](float step, float radius, float y) {
                return Point3{0, y, radius} * heading(360 * step / sides);
            };
            auto corner = [&](const Ring& at, int step) {
                return Corner{around(step, at.radius, at.y), side % 2 && at.stripe != CLEAR ? at.stripe : at.colour};
            };
            add_quad(faces,
                     {corner(upper, side), corner(upper, side + 1), corner(lower, side + 1), corner(lower, side)},
                     around(side + 0.5f, lower.y - upper.y, upper.radius - lower.radius));
        }
    }
    return faces;
}

Faces star(int points, float radius, float waist, Colour middle, Colour tips) {
    Faces faces;
    auto rim = [&](int step) { return Corner{on_circle(step % 2 ? radius * waist : radius, step, 2 * points), tips}; };
    for (int step = 0; step < 2 * points; step++) add_leaf(faces, {{Corner{{}, middle}, rim(step), rim(step + 1)}});
    return faces;
}

Faces glow(float radius, Colour colour, int sides) {
    // An odd number of sides loses one.
    Faces faces = star(sides / 2, radius, 1, colour, BLACK);
    for (Face& face : faces) face.glows = true;
    return faces;
}

Faces operator+(Faces faces, const Faces& more) {
    faces.insert(faces.end(), more.begin(), more.end());
    return faces;
}

Faces moved(Faces faces, Point3 to, const Turn& turn, float scale) {
    for (Face& face : faces)
        for (Corner& corner : face.corners) corner.place = corner.place * scale * turn + to;
    return faces;
}

Faces moonlit(Faces faces) {
    for (Face& face : faces) {
        // Runs from about 0.52 facing away to 1 facing the moon. Shading twice darkens twice.
        const float light = 0.76f + 0.24f * dot(unit(outwards(face)), TO_THE_MOON);
        for (Corner& corner : face.corners) corner.colour = mix(rgb(0x080820), corner.colour, light);
    }
    return faces;
}

Faces seen_from(Point3 side, Faces faces) {
    // Faces seen exactly edge-on go too.
    std::erase_if(faces, [=](const Face& face) { return dot(outwards(face), side) <= 0; });
    return faces;
}

Turn heading(float degrees) {
    const float sine = std::sin(degrees * DEGREE), cosine = std::cos(degrees * DEGREE);
    return {{cosine, 0, -sine}, {0, 1, 0}, {sine, 0, cosine}};
}

RidePoint rounded(Point3 place) {
    return {int(std::lround(place.x)), int(std::lround(place.y)), int(std::lround(place.z))};
}

std::vector<RideTriangle> ride_triangles(const Faces& faces) {
    std::vector<RideTriangle> triangles;
    for (const auto& [corners, glows] : faces) {
        const auto& [a, b, c] = corners;
        triangles.push_back(
            {{rounded(a.place), rounded(b.place), rounded(c.place)}, {a.colour, b.colour, c.colour}, glows});
    }
    return triangles;
}

}  // namespace sample::flyer
