#include "sample/content/rooms/square_ways.h"

#include "sample/content/rooms/fair.h"
#include "sample/content/rooms/yard.h"
#include "sample/content/world/places.h"

namespace sample {
namespace {

struct WayOut {
    FieldPoint from, to;
    FieldPoint arrival;
    Heading inwards;
    Place leads_to;
};

// Each line runs from edge to edge of the floor, so that nobody walks past its end.
WayOut way_out(Way way) {
    switch (way) {
    case Way::Wood: return {{300, -250}, {300, 50}, {240, 0}, WEST, wood_arrival()};

    case Way::World: return {{-285, -250}, {-350, -60}, {-250, -190}, EAST, {world::ENTRY_VILLAGE}};

    case Way::Yard: return {{-250, -275}, {-50, -275}, {-150, -215}, NORTH, yard_arrival()};

    case Way::Fair: break;
    }
    return {{50, -275}, {250, -275}, {150, -215}, NORTH, fair_arrival()};
}

}  // namespace

Place square_arrival(Way way) {
    const WayOut out = way_out(way);
    return place_on(MAP_SQUARE, square_floor(), out.arrival.x, out.arrival.y, out.inwards);
}

void add_square_ways(FieldMap& map) {
    for (Way way : {Way::Wood, Way::World, Way::Yard, Way::Fair}) {
        const WayOut out = way_out(way);
        map.exits.push_back(exit_to(out.from, out.to, out.leads_to));
    }
}

}  // namespace sample
