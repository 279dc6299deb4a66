// Steps for playing at the fairground.
#pragma once

#include "sample/content/rooms/fair.h"
#include "state/field_words.h"
#include "state/save_vars.h"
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

// Just where a game brings the player back to.
inline Road& stand_before_the_booth(Road& road, sample::FairGame game) {
    return road.then([=] {
        const sample::Place place = sample::before_booth(game);
        fld_player().position = {place.x << FIELD_UNIT_SHIFT, place.y << FIELD_UNIT_SHIFT, 0};
        fld_player().triangle = place.triangle;
    });
}

// With everybody holding still.
inline Road& look_at_the_room(Road& road, std::function<void(const Picture&)> viewer) {
    road.then([] { save_var_set(VAR_FIELD_POINTER, 0); }).until([] { return fld.fade.type == FADE_NONE; });
    road.then([] {
        for (FieldModel& model : fld_models()) {
            model.anim_state = ANIM_HOLD;
            model.anim_frame = model.anim_last = 0;
            model.blink_mode = 1;
        }
        fld.control_lock = 1;
    });
    return road.frames(3).look(viewer).then([] { fld.control_lock = 0; });
}
