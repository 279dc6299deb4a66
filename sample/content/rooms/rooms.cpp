#include "sample/content/rooms/rooms.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "sample/content/content.h"
#include "sample/content/kernel/kernel.h"
#include "sample/content/people/people.h"
#include "sample/content/rooms/fair.h"
#include "sample/content/rooms/room_kit.h"
#include "sample/content/rooms/room_pictures.h"
#include "sample/content/rooms/yard.h"
#include "sample/content/window_text.h"
#include "sample/formats/text.h"
#include "sample/mistakes.h"

namespace sample {
namespace {

constexpr int WINDOW_BOTTOM = 218;
constexpr int TALK_WINDOW = 0;
constexpr size_t PAGE_BYTES = 256;  // the rest goes on a second page, where the hand would point at the wrong answers

// Each start of a map greys the menu's Party and Save by these bits.
constexpr Operand MENU_GREYED = saved(1, 0x1F);
constexpr int PARTY_BIT = 0, SAVE_BIT = 1;

constexpr Operand CHOSEN_ROW = temp(0);

Script talk_window(int lines, int width) {
    int height = window_height(lines);
    return Script().window(TALK_WINDOW, (320 - width) / 2, WINDOW_BOTTOM - height, width, height);
}

int lines_of(const std::string& words) {
    return 1 + static_cast<int>(std::ranges::count(words.substr(0, words.find(NEXT_PAGE)), '\n'));
}

bool contains(const FloorTriangle& triangle, int x, int y) {
    for (int edge = 0; edge < 3; edge++) {
        FieldPoint from = triangle.corners[edge], to = triangle.corners[(edge + 1) % 3];
        if ((to.y - from.y) * (x - from.x) < (to.x - from.x) * (y - from.y)) return false;
    }
    return true;
}

// People are lit in the camera's view, not in the field. For the direction in which a light travels, their list takes
// x to the right, y towards the camera and z down the screen.
FieldPoint model_light(FieldPoint travels) {
    auto seen = [&](int row) {
        const auto* turn = &ROOM_CAMERA.rotation[3 * row];
        return (turn[0] * travels.x + turn[1] * travels.y + turn[2] * travels.z) / 4096;
    };
    return {seen(0), -seen(2), seen(1)};
}

struct Room {
    int map;
    const char* name;
    FieldMap (*make)();
    FieldPictures (*paint)();
};

constexpr Room ROOMS[] = {
    {MAP_SQUARE, "green", square_room, square_sections},
    {MAP_WOOD, "hushwood", wood_room, wood_sections},
    {MAP_FAIR, "fair", fair_room, fair_sections},
    {MAP_YARD, "yard", yard_room, yard_sections},
    {MAP_OLD_YARD, "yard119", old_yard_room, blank_sections},
};

void add_room(Game& game, size_t row) {
    const Room& room = ROOMS[row];
    const Room& first = *std::ranges::find(ROOMS, room.map, &Room::map);
    if (&first != &room)
        throw std::invalid_argument("map " + std::to_string(room.map) + " is given twice: to " + first.name + " and " +
                                    room.name);
    add_member(game, FIELD_MAPS_ARCHIVE, room.name, made_for(room.name, [&] {
                   FieldMap map = room.make();
                   map.pictures = room.paint();
                   return encode_field(map);
               }));
}

}  // namespace

std::vector<FloorTriangle> floor_of(int left, int top, const std::vector<std::string>& plan) {
    std::vector<FloorTriangle> floor;
    for (int row = 0; row < std::ssize(plan); row++)
        for (int column = 0; column < std::ssize(plan[row]); column++) {
            if (plan[row][column] == '#') continue;
            int x0 = left + column * FLOOR_SQUARE, x1 = x0 + FLOOR_SQUARE;
            int y1 = top - row * FLOOR_SQUARE, y0 = y1 - FLOOR_SQUARE;
            FloorTriangle upper = {{{{x0, y0}, {x0, y1}, {x1, y1}}}}, lower = {{{{x0, y0}, {x1, y1}, {x1, y0}}}};
            floor.insert(plan[row][column] == 'S' ? floor.begin() : floor.end(), {upper, lower});
        }
    join_triangles(floor);
    return floor;
}

int triangle_at(const std::vector<FloorTriangle>& floor, int x, int y) {
    auto found = std::ranges::find_if(floor, [&](const FloorTriangle& triangle) { return contains(triangle, x, y); });
    if (found == floor.end())
        throw std::invalid_argument("there is no floor at " + std::to_string(x) + ", " + std::to_string(y));
    return static_cast<int>(found - floor.begin());
}

Place place_on(int map, const std::vector<FloorTriangle>& floor, int x, int y, int direction) {
    const int triangle = made_for("a way to " + map_name(map), [&] { return triangle_at(floor, x, y); });
    return {map, x, y, triangle, direction};
}

FieldExit exit_to(FieldPoint from, FieldPoint to, const Place& place) {
    return {from, to, place.map, place.x, place.y, place.triangle, place.direction};
}

FieldPerson room_person(const std::string& name, const std::string& hierarchy) {
    FieldLight sun = {{150, 125, 90}, model_light(ROOM_SUNLIGHT)}, sky = {{30, 40, 65}, model_light({0, 0, -4096})};
    return {.name = name,
            .hierarchy = hierarchy,
            .scale = PERSON_SCALE_TEXT,
            .animations = {PERSON_STAND, PERSON_WALK, PERSON_RUN},
            .lights = {sun, sky},
            .ambient = {120, 114, 124}};
}

void add_party_entities(ScriptBlock& block, FieldMap& map, const std::string& place_name) {
    block.entities = {
        {.start = Script()
                      .map_name(block.text(place_name))
                      .bit_clear(MENU_GREYED, PARTY_BIT)
                      .bit_clear(MENU_GREYED, SAVE_BIT)},
        {.start = Script().model_assign(0).party_bind(MAREN).player_set(ENTITY_LEADER)},
        {.start = Script().model_assign(1).party_bind(TOBRIK)},  // binding hides everybody but the leader
    };
    map.people = {room_person("leader", LEADER_HIERARCHY), room_person("friend", FRIEND_HIERARCHY)};
}

Script say(ScriptBlock& block, const std::string& words) {
    constexpr int WIDTH = 272;
    check_lines(words, WIDTH);
    return talk_window(lines_of(words), WIDTH).message(TALK_WINDOW, block.text(words));
}

Script choose(ScriptBlock& block, const std::string& question, const std::vector<Answer>& answers) {
    std::string words = question;
    for (const Answer& answer : answers) words += "\n      " + answer.words;  // indented, to leave room for the hand
    if (encode_window_text(words).size() > PAGE_BYTES) throw std::length_error("too long for one window: " + question);
    constexpr int WIDTH = 224;
    check_lines(words, WIDTH);

    // Each test is the one before's `otherwise`, since an answer may ask a question of its own.
    Script branches;
    int rows = static_cast<int>(answers.size());
    for (int row = rows; row >= 1; row--)
        branches = Script().if_u8(CHOSEN_ROW, EQUALS, row, answers[row - 1].script, branches);
    Script asking = talk_window(1 + rows, WIDTH).set_u8(CHOSEN_ROW, 1);
    return asking.ask(TALK_WINDOW, block.text(words), 1, rows, CHOSEN_ROW).then(branches);
}

Script orbs_left_over(ScriptBlock& block, const std::string& speaker) {
    constexpr Operand LAST_FOUND_NO_ROOM = saved(4, 0x1F);  // the game sets it
    return Script().if_u8(LAST_FOUND_NO_ROOM, EQUALS, 1,
                          say(block, speaker + "You can't carry more than 200 orbs.\nThe rest stays with me."));
}

Script conversation(const Script& body) {
    Script talk = Script().control_lock(true).menu_lock(true).turn_to_member(0, 6);
    return talk.then(body).menu_lock(false).control_lock(false);
}

Script fight_after_talk(int battle) { return Script().wait(1).battle(battle).fade_wait(); }

std::string name_of(int character) {
    constexpr int FIRST_NAME = 0xEA;
    std::ostringstream code;
    code << '{' << std::hex << FIRST_NAME + character << '}';
    return code.str();
}

std::string highlight(const std::string& words) { return "{FE D8}" + words + "{FE D9}"; }
std::string speaker(const std::string& name) { return highlight(name) + "\n"; }

std::string map_name(int map) {
    const Room* room = std::ranges::find(ROOMS, map, &Room::map);
    return room != std::end(ROOMS) ? room->name : "map" + std::to_string(map);
}

std::vector<ArchiveMember> map_lists() {
    const int last = std::ranges::max(ROOMS, {}, &Room::map).map;
    std::vector<std::string> names;
    for (int map = 0; map <= last; map++) names.push_back(map_name(map));
    return {{"MAPLIST", encode_map_list(names)}, {"flevel.siz", encode_map_sizes()}};
}

void add_rooms(Game& game) {
    add_members(game, FIELD_MAPS_ARCHIVE, map_lists());
    add_pieces(game, std::size(ROOMS), add_room);
}

}  // namespace sample
