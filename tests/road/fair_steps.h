// Steps for playing at the fairground.
#pragma once

#include "sample/content/rooms/fair.h"
#include "tests/road/rooms.h"

// From the start of the game, on foot.
inline Road& walk_to_the_fair(Road& road) {
    read_page(arrive(skip_to_new_game(road), sample::MAP_SQUARE), "", 1);
    road.hold_until(Right | Cancel, [] { return fld_player_place().x > 130; });
    road.hold_until(Down | Cancel, [] { return fld_current_map_id == sample::MAP_FAIR; });
    return arrive(road, sample::MAP_FAIR);
}

// From the gate, until the attendant can be talked to.
inline Road& walk_to_the_booth(Road& road, sample::FairGame game) {
    const sample::Place goal = sample::before_booth(game);
    road.hold_until(Down | Cancel, [=] { return fld_player_place().y < goal.y - 10; });
    road.hold_until(goal.x < 0 ? Left : Right, [=] { return std::abs(fld_player_place().x) >= std::abs(goal.x); });
    return road.hold(Up, 8);
}
