// A thrown thing in the air: one task, which a table of paths tells how to move, turn and fade.
#pragma once

#include "effects/kit/kit.h"

enum class Turning {
    PointsAhead,  // its -z leads the way that it last moved
    Tumbles,
    Whirls,  // the others turn against the direction of the throw
    WhirlsFlat,
    WhirlsUpright,
    LiesFlat,
};

enum class Afterwards { Nothing, ArcsAgain, Rebounds, Climbs };

struct FlightPath {
    int hit_frame = 0, sound = 0;
    int pace = 1, pace_divisor = 1;  // the share of the way that one step covers
    Ramp steps = growing(0, 1);      // those that it has taken by each frame
    Turning turning = Turning::PointsAhead;
    int offset = 0;                               // the model is drawn so far back, which brings its tip to the front
    int arc_turn = 0, arc_height = 0;             // the arc is a sine, and lower when the target is straight ahead
    Afterwards afterwards = Afterwards::Nothing;  // once it has taken `pace_divisor` steps
    Ramp fade = fading_out(22, 8);
    bool fades_solid = false;  // it darkens, in place of turning into its blended copy
    int life = 31;
    int scale = PSX_ONE;
};

struct ThrownLook {
    ModelLook solid, fading;
};

struct Flight {
    ThrownLook look;
    FlightPath path;
    Xyz from, velocity;
    int arc_factor = 1;
    int spin = 0, spin_step = 0;

    Xyz heading = velocity, last_place = from - velocity;
    Xyz tumble = {rand_from(180, 200), 0, rand_from(160, 150)};
    int rebound = rand_from(60, 30);

    Xyz place(int frame) const;
    bool run(int frame);
};

// From the attacker's hit point to `to`.
Flight flight_to(Xyz to, int attacker, const ThrownLook& look, const FlightPath& path);
