// Hushwood: music, drifting mist, random battles, a mossling who knows when the star rises, and another star.
#include "sample/content/kernel/kernel.h"
#include "sample/content/people/people.h"
#include "sample/content/rooms/square_ways.h"
#include "sample/content/sound/songs.h"
#include "sample/content/world/places.h"

namespace sample {
namespace {

enum { SHOW_CLOCK = 3 };                    // of the director
enum { LEADER_HIDES = 3, LEADER_RETURNS };  // of the leader

constexpr int CLOCK_WINDOW = 2;
constexpr int COUNTDOWN_SECONDS = 3, FRAMES_PER_SECOND = 30;
constexpr int MOVIE_STAR = 10;
constexpr int UPPER_LAYER = 3;
constexpr int ENCOUNTER_RATE = 0x20, WOOD_FORMATION = 4;

const std::string MOSSLING = speaker("Mossling");

Script clock_window(ScriptBlock& block) {
    return Script()
        .window(CLOCK_WINDOW, 200, 12, 108, 49)
        .window_flags(CLOCK_WINDOW, 0, WINDOW_STAYS_OPEN)
        .window_mode(CLOCK_WINDOW, EXTRA_CLOCK, 16, 22)
        .message(CLOCK_WINDOW, block.text("Star-rise in"));
}

// People are drawn over a movie, so they hide while it plays.
Script star(ScriptBlock& block) {
    return say(block, MOSSLING + "Any moment now. I have never\nbeen wrong, except on Tuesdays.")
        .timer_set(0, 0, COUNTDOWN_SECONDS)
        .call_entity(ENTITY_DIRECTOR, CALL_LEVEL, SHOW_CLOCK)
        .wait(COUNTDOWN_SECONDS * FRAMES_PER_SECOND)
        .window_close(CLOCK_WINDOW)
        .movie_set(MOVIE_STAR)
        .call_entity(ENTITY_LEADER, CALL_LEVEL, LEADER_HIDES)
        .visible(false)
        .movie_play()
        .call_entity(ENTITY_LEADER, CALL_LEVEL, LEADER_RETURNS)
        .visible(true)
        .hand(true)
        .fade(DARKEN_IN, 0, 0, 0, 16, 255)
        .fade_wait()
        .then(say(block, MOSSLING + "Same time tomorrow. Bring a cushion."));
}

// The view travels to the fallen star, and back to the leader.
Script down_the_path(ScriptBlock& block) {
    return Script()
        .scroll_smooth(160, 0, 90)
        .scroll_wait()
        .if_u8(STAR_TAKEN, EQUALS, 0,
               say(block, MOSSLING + "Tuesday's star. It came down early.\nI'd fetch it, but for my roots."),
               say(block, MOSSLING + "Just ashes now. I had got used\nto a light in the evening."))
        .scroll_to_player(60)
        .scroll_wait()
        .scroll_follow();
}

ScriptEntity fallen_star(ScriptBlock& block, const FieldMap& map) {
    const auto [x, y, z] = FALLEN_STAR;
    const Script gone = Script().visible(false).solid(false).cant_talk().bg_off(GROUP_STARLIGHT, 0);
    Script taking = Script().control_lock(true).menu_lock(true).then(gone).set_u8(STAR_TAKEN, 1);
    taking.item_add(ITEM_STAR_STONE, 3).sound(SOUND_FANFARE);
    taking.then(say(block, "It comes apart in your hands:\nthree " + highlight("Star Stones") + ", still warm."));
    return {.start = Script()
                         .model_assign(3)
                         .place_xyi(x, y, triangle_at(map.floor, x, y))
                         .bg_on(GROUP_STARLIGHT, 0)
                         .if_u8(STAR_TAKEN, EQUALS, 1, gone),
            .base = Script().glow(),
            .scripts = {{SCRIPT_TALK, taking.menu_lock(false).control_lock(false)}}};
}

ScriptEntity mossling(ScriptBlock& block, const FieldMap& map) {
    const FieldExit& path = map.exits[0];
    Script questions = choose(
        block, highlight("Mossling") + "  Mind my roots!",
        {{"Wait for the star", star(block)},
         {"What lies down the path?", down_the_path(block)},
         {"Back to the Green",
          Script().set_u8(CAME_FROM_ISLAND, 0).map_change(path.map, path.x, path.y, path.triangle, path.direction)},
         {"Out of the wood", Script().map_change(world::ENTRY_WOOD, 0, 0, 0, 0)},
         {"Tiptoe away"}});
    return {.start = Script().model_assign(2).place_xyi(-440, 100, triangle_at(map.floor, -440, 100)).dir_set(SOUTH),
            .scripts = {{SCRIPT_TALK, conversation(questions)}}};
}

// It lies before the path to the square, for who has come from outside.
ScriptEntity way_to_the_island() {
    return {.start = Script().line(-585, -150, -585, 150),
            .scripts = {{SCRIPT_LINE_ENTER, Script().if_u8(CAME_FROM_ISLAND, EQUALS, 1,
                                                           Script().map_change(world::ENTRY_WOOD, 0, 0, 0, 0))}}};
}

}  // namespace

// The lowest row is shorter, since its end would lie outside the picture.
std::vector<FloorTriangle> wood_floor() {
    return floor_of(-650, 150, {std::string(14, '.'), std::string(14, '.'), std::string(13, '.')});
}

Place wood_arrival() { return place_on(MAP_WOOD, wood_floor(), -540, 0, EAST); }

FieldMap wood_room() {
    FieldMap map;
    map.camera = ROOM_CAMERA;
    map.floor = wood_floor();
    map.view.left = -320;
    map.view.right = 320;
    map.view.upper = {.width = 512, .height = 256, .parallax_x = 320, .parallax_y = 256};
    map.exits = {exit_to({-600, -150}, {-600, 150}, square_arrival(Way::Wood))};
    map.encounters[0][0] = ENCOUNTER_RATE << 8 | 1;
    map.encounters[0][6] = WOOD_FORMATION;  // the one that is taken when no other is drawn

    ScriptBlock block;
    add_party_entities(block, map, "Hushwood");
    ScriptEntity& director = block.entities[ENTITY_DIRECTOR];
    director.base = Script().music(block.song(SONG_WOOD)).bg_on(GROUP_MIST, 0).bg_layer_scroll(UPPER_LAYER, 4, 0);
    director.base.battle_music(block.song(SONG_BATTLE));
    director.scripts[SHOW_CLOCK] = clock_window(block);
    block.entities[ENTITY_LEADER].scripts = {{LEADER_HIDES, Script().visible(false)},
                                             {LEADER_RETURNS, Script().visible(true)}};
    block.entities.push_back(mossling(block, map));
    block.entities.push_back(fallen_star(block, map));
    block.entities.push_back(way_to_the_island());
    map.people.push_back(room_person("mossling", MONSTER_HIERARCHY));
    map.people.back().animations = {MONSTER_HOP};
    map.people.push_back(room_person("star", STAR_HIERARCHY));
    map.people.back().animations = {STAR_LIES};

    block.model_count = static_cast<int>(map.people.size());
    map.scripts = encode_scripts(block);
    return map;
}

}  // namespace sample
