// Encoder of the zandrel race's "zandrel.wat". y runs up.
#pragma once

#include <array>
#include <optional>

#include "sample/formats/polygons.h"
#include "sample/picture.h"

namespace sample {

struct RaceCorner {
    Point3 place;
    Colour colour;
};
using RaceTriangle = std::array<RaceCorner, 3>;
using RaceQuad = std::array<RaceCorner, 4>;  // two corners of one side, then those opposite them

// Its number decides its picture, and whether it hangs from its base or, with a negative height, stands on it.
struct RaceSprite {
    int number;
    Point3 base;
    float width, height;
};

struct RacePoint {
    Point3 left, right;
    int terrain = 0;
    int sound_event = 0, camera_event = 0, object = 0;  // from 1
    int trigger = 0;
    int look_ahead = 0;
    bool shows_dome = true;
    std::optional<Colour> tint;
    std::array<int, 4> lanes = {}, speed_factors = {};

    // What is drawn while the point is near the camera
    std::vector<RaceTriangle> triangles;
    std::vector<RaceQuad> quads;
    std::vector<RaceSprite> sprites;
};

struct RaceCourse {
    std::vector<RacePoint> points;
    std::vector<RaceTriangle> dome;
};

constexpr int LONG_RACE_POINTS = 1181, SHORT_RACE_POINTS = 945;

// The file's arrays have fixed sizes. Throws for a course that doesn't fit into them.
Bytes encode_race_courses(const RaceCourse& long_course, const RaceCourse& short_course);

}  // namespace sample
