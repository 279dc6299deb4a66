// Steps for crossing the sample's world, by keys alone.
#pragma once

#include "sample/content/world/places.h"
#include "state/message_window.h"
#include "tests/road/rooms.h"
#include "world/camera.h"
#include "world/entities/pool.h"
#include "world/mode.h"
#include "world/movement.h"
#include "world/view/overlays.h"

namespace island = sample::world;

inline WmVector way_to(island::Spot spot) {
    return wm_way(wm_player_position(), {int(spot.x * island::CELL), 0, int(spot.z * island::CELL)});
}

inline bool in_play() {
    return app_next_mode == MAIN_MODE_WORLD_MAP && wm_mode.step == STEP_PLAY && wm_fade_level() == 0 &&
           wm_movement.control && wm_camera.takeoff == 0;
}

inline Road& until_in_play(Road& road) { return road.until(in_play); }

// From above the keys are directions; from behind one turns first and then goes ahead.
inline uint32_t keys_towards(island::Spot spot) {
    const WmVector way = way_to(spot);
    if (wm_camera.view_mode < VIEW_BEHIND) {
        const WmVector seen = wm_turn_vector(way, wm_camera.target_angle);
        return (seen.x > 100 ? Right : seen.x < -100 ? Left : 0) | (seen.z > 100 ? Down : seen.z < -100 ? Up : 0);
    }
    const int off = modulo_signed(HALF_TURN - wm_atan2(way.x, way.z) - wm_camera.target_angle, PSX_TURN);
    const uint32_t ahead = wm_camera.view_mode == VIEW_FLIGHT || wm_on(MapKind::Deep) ? Confirm : Up;
    return (off > 24 ? PageDown : off < -24 ? PageUp : 0) | (std::abs(off) < 200 ? ahead : 0);
}

inline Road& head_for(Road& road, island::Spot spot, std::function<bool()> until,
                      std::source_location where = std::source_location::current()) {
    return road.steer([=] { return keys_towards(spot); }, until, where);
}

// In flight it stops thrusting early enough to coast there.
inline Road& go(Road& road, std::vector<island::Spot> spots,
                std::source_location where = std::source_location::current()) {
    for (island::Spot spot : spots) {
        head_for(
            road, spot, [=] { return wm_flat_length(way_to(spot)) < (wm_camera.view_mode == VIEW_FLIGHT ? 900 : 260); },
            where);
    }
    return road;
}

inline bool window_is_open() { return MessageWindows[0].state != MESSAGE_IDLE; }

// Walks onto a sign's ground, and chooses an answer, counted from 0.
inline Road& ask_sign(Road& road, const island::Door& sign, int answer, const std::string& picture = "") {
    head_for(road, {sign.plot.x + 0.5f, sign.plot.z + 0.7f}, window_is_open).until([] {
        return MessageWindows[0].cursor_on;
    });
    road.press(Up, 5).press(Down, answer);
    return read_page(road, picture).until(std::not_fn(window_is_open));
}

// Walks up to a vehicle, reads what it has to say, and gets in.
inline Road& board(Road& road, int model, std::source_location where = std::source_location::current()) {
    auto towards_it = [=] {
        const WmVector at = wm_entity_with(model)->position;
        return keys_towards({float(at.x) / island::CELL, float(at.z) / island::CELL});
    };
    road.steer(
            towards_it, [=] { return wm_entities.player->contact == wm_entity_with(model); }, where)
        .frames(3);
    return road
        .press_until(
            Confirm, [=] { return wm_player_model() == model; }, where)
        .until(in_play, where);
}

// Taps cancel; `model` is who the player then is.
inline Road& alight(Road& road, int model, std::source_location where = std::source_location::current()) {
    road.frames(2).press(Cancel).frames(4).until(in_play, where).frames(4).until(in_play, where);
    return road.check([=] { return wm_player_model() == model; }, where);
}

inline Road& stands_on(Road& road, int type, std::source_location where = std::source_location::current()) {
    return road.then([=] { EXPECT_EQ(wm_entities.player->ground.type, type) << "line " << where.line(); });
}

// Continues a game that was saved at the square's west way in that chapter, and walks out. There are no random battles,
// and the view is from above.
Road& set_out(Road& road, int chapter = island::CHAPTER_WHEELS);
