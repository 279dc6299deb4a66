// Encoder of the roller coaster's "xbin.bin" and "xbinadr.bin". x runs right and y down; 4096 is a full turn.
#pragma once

#include <array>

#include "sample/formats/bytes.h"
#include "sample/picture.h"

namespace sample {

struct RidePoint {
    int x = 0, y = 0, z = 0;
};

// Seen from the side on which its corners run clockwise.
struct RideTriangle {
    std::array<RidePoint, 3> corners;
    std::array<Colour, 3> colours;
    bool glows = false;  // is added to what lies behind it
};

struct RideModel {
    std::vector<RideTriangle> triangles;
    RidePoint low, high;  // the box in which it can be hit
};

struct RideSpawn {
    int kind = 0, model = 0, path = 0, path_speed = 0;
    std::array<int, 20> parameters = {};
};

using RideLists = std::vector<std::vector<int>>;  // one for each block of four rail points

struct Ride {
    std::array<RideModel, 100> models;
    std::vector<RideTriangle> scenery;  // in the lists, these are counted on from the models' triangles
    std::vector<RidePoint> left_rail, right_rail, angles;
    RideLists track_added, track_removed, scenery_added, scenery_removed;
    std::vector<std::vector<RidePoint>> paths;   // in the world's coordinates
    std::vector<std::vector<RideSpawn>> spawns;  // for each block
};

struct RideFiles {
    Bytes block, addresses;
};

// Throws for a point that doesn't fit into 16 bits, or for more triangles or paths than the game can tell apart.
RideFiles encode_ride(const Ride& ride);

}  // namespace sample
