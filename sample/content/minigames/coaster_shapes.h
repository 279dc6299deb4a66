// What the ride's models and scenery are made of. They have no lighting of their own: it is all in their colours.
#pragma once

#include "sample/formats/coaster.h"
#include "sample/space.h"

namespace sample::flyer {

struct Corner {
    Point3 place;
    Colour colour;
};

struct Face {
    std::array<Corner, 3> corners;
    bool glows = false;
};
using Faces = std::vector<Face>;

Point3 outwards(const Face& face);  // towards those who can see it, and not of length 1

// One that is seen from `side`, and a pair that is seen from both.
void add_face(Faces& faces, Face face, Point3 side);
void add_leaf(Faces& faces, const Face& face);
void add_quad(Faces& faces, const std::array<Corner, 4>& round, Point3 side);

// A shape turned about the y axis, from the top down. Every second of its sides has `stripe`, if that is given.
struct Ring {
    float y, radius;
    Colour colour, stripe = CLEAR;
};
Faces turned(const std::vector<Ring>& rings, int sides);

// Flat, upright and seen from both sides. A glow is bright in the middle and nothing at the rim.
Faces star(int points, float radius, float waist, Colour middle, Colour tips);
Faces glow(float radius, Colour colour, int sides = 6);

Faces operator+(Faces faces, const Faces& more);
Faces moved(Faces faces, Point3 to, const Turn& turn = {}, float scale = 1);
Faces moonlit(Faces faces);
Faces seen_from(Point3 side, Faces faces);  // drops the others

Turn heading(float degrees);  // 0 leaves +z ahead, 90 turns it to +x

RidePoint rounded(Point3 place);
std::vector<RideTriangle> ride_triangles(const Faces& faces);

constexpr Colour AMBER = rgb(0xFFB838), ROSE = rgb(0xFF5078), MINT = rgb(0x58F0A8), AZURE = rgb(0x50A8FF);
constexpr Colour CREAM = rgb(0xFFF4D0), VIOLET = rgb(0xB078FF);
constexpr Colour FESTIVE[] = {AMBER, ROSE, MINT, AZURE, VIOLET};
constexpr Point3 TO_THE_MOON = {0.72f, -0.36f, 0.59f};

inline Colour dimmed(Colour colour, float share) { return mix(BLACK, colour, share); }

}  // namespace sample::flyer
