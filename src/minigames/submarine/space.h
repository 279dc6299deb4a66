// The sea's measures. x runs east, y down and z north. A place has 4096 steps to a unit, and a cell is 64 units wide.
#pragma once

#include "engine/numbers.h"
#include "model/fixed_matrix.h"

constexpr int SUB_UNIT = 4096;
constexpr int SUB_CELL_SIZE = 64, SUB_GRID = 64;
constexpr int SUB_HALF_MAP = SUB_GRID * SUB_CELL_SIZE / 2;
constexpr int SUB_SURFACE = 0, SUB_DEEPEST = 1024;

struct SubAngles {
    int pitch = 0;    // positive: the bow is up
    int heading = 0;  // 0 is north, 1024 east
    int roll = 0;
    bool operator==(const SubAngles&) const = default;
};

struct SubAxes {
    PsxVector right = {PSX_ONE, 0, 0}, up = {0, PSX_ONE, 0}, forward = {0, 0, PSX_ONE};  // `up` points along +y
};

constexpr PsxVector submarine_units(const PsxVector& place) { return place >> 12; }
constexpr PsxVector submarine_place_of(const PsxVector& cells) { return cells * (SUB_CELL_SIZE * SUB_UNIT); }
constexpr int submarine_dot(const PsxVector& a, const PsxVector& b) {
    return (a.x * b.x + a.y * b.y + a.z * b.z) >> 12;
}
constexpr PsxVector submarine_advance(const PsxVector& place, const PsxVector& direction, int speed) {
    return place + (direction * speed >> 12);
}

// Cells count row by row from the north-west corner. A place beyond the map's edge gets the nearest.
int submarine_cell_at(const PsxVector& place);
PsxVector submarine_cell_centre(int cell, int depth);  // in units

bool submarine_is_over_map(const PsxVector& place);
bool submarine_is_in_area(const PsxVector& place);  // ... and between the surface and the greatest depth

int submarine_wrap_angle(int angle);             // by one turn, into -2048..2048
int submarine_turn_between(int from, int to);    // the short way round
int submarine_atan2(int sine, int cosine);       // -2048..2048
SubAngles submarine_angles_toward(PsxVector v);  // of any length

// These need the column-vector mode.
PsxVector submarine_angles_to_dir(const SubAngles& angles);
SubAxes submarine_orientation(const SubAngles& angles);      // roll, then pitch, then heading
PsxMatrix submarine_camera_matrix(const SubAngles& angles);  // heading, then pitch, then roll
