// What each kind of object does in a step.
#pragma once

#include "minigames/coaster/state.h"

enum class Fate { Stays, Ends };
using CoasterBehaviour = Fate(CoasterState& state, CoasterObject& object);

CoasterBehaviour coaster_behave;  // by its kind; an unknown one just stands there

// targets.cpp: what is shot at, or at least follows a path
CoasterBehaviour coaster_obj_path, coaster_obj_sway, coaster_obj_riser, coaster_obj_spinner, coaster_obj_turner,
    coaster_obj_rocket, coaster_obj_jumper, coaster_obj_delayed_path, coaster_obj_homing, coaster_obj_timed,
    coaster_obj_cart;

// pieces.cpp: what flies about for a while
CoasterBehaviour coaster_obj_debris, coaster_obj_burst, coaster_obj_spray, coaster_obj_drop, coaster_obj_ring,
    coaster_obj_smoke, coaster_obj_spark, coaster_obj_chip;

// script.cpp: what starts, holds, brakes and ends the ride
CoasterBehaviour coaster_obj_follow_camera, coaster_obj_score_gate, coaster_obj_ride_start, coaster_obj_ride_end,
    coaster_obj_hold_and_go, coaster_obj_brake;

// For counts from the data: far more than the pool holds, and still done in no time.
constexpr int COASTER_MOST_PIECES = 1000;
