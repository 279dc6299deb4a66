// What missions are written with: shapes for the seabed, and paths for the craft. All measures are in cells.
#pragma once

#include <initializer_list>

#include "minigames/submarine/missions.h"

struct SubChartPoint {
    int x = 0, z = 0;
};

// All within `width` of a line has `level`; from there the ground slopes away. A line of no length makes it round.
struct SubLandform {
    SubChartPoint from, to;
    int width, level;
    int slope = 4;  // half levels a cell
};

void submarine_chart_dig(SubMission& mission, std::initializer_list<SubLandform> hollows);
void submarine_chart_raise(SubMission& mission, std::initializer_list<SubLandform> heights);
// Along every path, to `clearance` levels below it.
void submarine_chart_dig_paths(SubMission& mission, int width, int clearance, int slope);
void submarine_chart_close_border(SubMission& mission);

// A craft's turning circle has a radius of a cell for each 3,200 of its speed. It orbits for ever a waypoint that lies
// deeper inside that circle than its reach, so fast paths need wide bends.
struct SubRing {
    SubChartPoint centre;
    int half_width, half_height;
    int depth, swing;  // the path rises and falls by `swing`, twice in a round
    int points, speed;
    int first_bearing = 0;  // of the first waypoint from the centre
    bool clockwise = true;
};

// Each adds a closed path and answers the index of its first waypoint.
int submarine_chart_loop(SubMission& mission, int speed, std::initializer_list<PsxVector> points);
int submarine_chart_ring(SubMission& mission, const SubRing& ring);

// A craft that starts on a waypoint, under way to the next.
struct SubPosting {
    int slot, waypoint, strength;
    SubModel model = SubModel::Patrol;
};
void submarine_chart_post(SubMission& mission, std::initializer_list<SubPosting> craft);
