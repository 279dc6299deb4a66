#include "sample/content/rooms/square_ways.h"

#include "sample/content/rooms/fair.h"
#include "sample/content/rooms/yard.h"

namespace sample {
namespace {

struct WayOut {
    FieldPoint from, to;
    FieldPoint arrival;
    Heading inwards;
    std::optional<Place> leads_to;
    const char* excuse = "";  // while it leads nowhere
};

WayOut way_out(Way way) {
    switch (way) {
    case Way::Wood: return {{300, -50}, {300, 50}, {240, 0}, WEST, place_on(MAP_WOOD, wood_floor(), -540, 0, EAST)};

    case Way::World:
        return {{-305, -210}, {-305, -70}, {-250, -190},
                EAST,         {},          "The west road is washed out, {EA}.\nTry it another day."};

    case Way::Yard: return {{-250, -275}, {-50, -275}, {-150, -215}, NORTH, yard_arrival()};

    case Way::Fair: break;
    }
    return {{50, -275}, {250, -275}, {150, -215}, NORTH, fair_arrival()};
}

ScriptEntity closed_way(ScriptBlock& block, const WayOut& way) {
    Script excuse =
        Script().control_lock(true).then(say_above(block, speaker("Berrit") + way.excuse)).control_lock(false);
    return {.start = Script().line(way.from.x, way.from.y, way.to.x, way.to.y),
            .scripts = {{SCRIPT_LINE_ENTER, excuse}}};
}

}  // namespace

Place square_arrival(Way way) {
    const WayOut out = way_out(way);
    return place_on(MAP_SQUARE, square_floor(), out.arrival.x, out.arrival.y, out.inwards);
}

void add_square_ways(ScriptBlock& block, FieldMap& map) {
    for (Way way : {Way::Wood, Way::World, Way::Yard, Way::Fair}) {
        const WayOut out = way_out(way);
        if (out.leads_to) {
            map.exits.push_back(exit_to(out.from, out.to, *out.leads_to));
        } else {
            block.entities.push_back(closed_way(block, out));
        }
    }
}

}  // namespace sample
