#include "minigames/condor/mesh.h"

namespace {

constexpr int WEDGE_SLACK = 8;

int heading_between(CondorPoint from, CondorPoint to) { return condor_step_heading(condor_step_toward(from, to)); }

// Bounds that lie half a turn or more apart enclose heading 0.
bool in_wedge(int heading, int one_bound, int other_bound) {
    const auto [low, high] = std::minmax(one_bound, other_bound);
    if (high - low >= HALF_TURN) return heading <= low || heading >= high;
    return heading >= low && heading <= high;
}

}  // namespace

// By the wedges at two corners. That is only nearly exact: moves look ahead to get over the cracks.
bool condor_point_in_region(const CondorRegion& region, CondorPoint place) {
    if (place.x < region.low.x || place.x > region.high.x || place.y < region.low.y || place.y > region.high.y)
        return false;
    const auto [a, b, c] = region.corners;
    return in_wedge(heading_between(a, place), heading_between(a, b), heading_between(a, c) + WEDGE_SLACK) &&
           in_wedge(heading_between(b, place), heading_between(b, c), heading_between(b, a));
}

int condor_mesh_find(const CondorData& data, CondorPoint place) {
    for (int region = 0; region < std::ssize(data.regions); region++)
        if (condor_point_in_region(data.regions[region], place)) return region;
    return CONDOR_NO_REGION;
}

int condor_mesh_find_near(const CondorData& data, int region, CondorPoint place) {
    for (int neighbour : data.regions[region].neighbours)
        if (neighbour != CONDOR_NO_REGION && condor_point_in_region(data.regions[neighbour], place)) return neighbour;
    return condor_mesh_find(data, place);
}
