// The ride's track, and what is laid out along it. The lake lies at y 0.
#pragma once

#include "sample/content/minigames/coaster_shapes.h"

namespace sample::flyer {

constexpr int TRACK_POINTS = 5000, BLOCK_POINTS = 4, PIECE_POINTS = 8;
constexpr float HALF_GAUGE = 62;

// Where the track does something in particular.
constexpr int LAKE_BEGINS = 1560, PASSES_THE_ORIGIN = 1900, LAKE_ENDS = 2020;
constexpr int HALF_WAY = 2400, SUMMIT = 3204, HOME_STRAIGHT = 4790;
constexpr Point3 FOUNTAIN = {13382, -10000, 8395};  // where the game has it

struct TrackPoint {
    Point3 place;
    float pitch = 0, heading = 0, bank = 0;  // degrees: climbing, to the right, right side down
    Turn turn;                               // all three

    Point3 beside(float right, float up) const { return place + Point3{right, -up, 0} * turn; }
};

const TrackPoint& track_at(int point);  // the first or the last for any beyond

void add_rails(Ride& ride);

// Works out what is drawn in each block, from the models' number of triangles and the scenery.
void add_windows(Ride& ride, const Faces& scenery);

Faces scenery();              // coaster_scenery.cpp
void add_things(Ride& ride);  // coaster_things.cpp: paths and spawns
void add_models(Ride& ride);  // coaster_models.cpp

// The game knows 29, 30, 41, 42, 59 to 65, 68 to 70, 79, 91 and 92 by their numbers.
enum ModelNumber {
    LANTERN = 1,  // five colours
    BALLOON = 6,  // likewise
    KITE = 11,    // two
    OWL = 13,
    FISH,
    GONG,
    MOON_SIGN,
    FALLING_STAR,
    PINWHEEL,
    BUOY,
    WISP,
    ROCKET,
    NO_MODEL = 29,
    RING = 41,
    DROP = 42,
    SKY = 59,
    CHIP = 60,
    SPARK = 63,
    FIREWORK = 68,
    CART = 79,
    SUN_WHEEL = 91,
};

}  // namespace sample::flyer
