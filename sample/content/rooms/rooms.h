// The sample's rooms: what their floors, scripts and pictures must agree on.
#pragma once

#include "sample/formats/field.h"
#include "sample/game.h"

namespace sample {

constexpr int MAP_SQUARE = 116, MAP_WOOD = 118;
constexpr int MAP_YARD = 378;  // one of the three that can have lessons: see src/field/tutorial.cpp

// All are seen from the south, 45 degrees down. The field point (x, y, z) has the depth d = 0.70703 (y - z) + 1200
// and lies at (500 x / d, -353.5 (y + z) / d) from the middle of the picture.
constexpr MovieCamera ROOM_CAMERA = {{4096, 0, 0, 0, -2896, -2896, 0, 2896, -2896}, {0, 0, 1200}, 0, 0, 500};

// The direction in which the evening sun's light travels, for the painter and for the people. 4096 is 1.
constexpr FieldPoint ROOM_SUNLIGHT = {2700, 1900, -2420};

// The background groups that scripts and triggers switch, each with its bit 0.
constexpr int GROUP_LAMP = 1, GROUP_DOOR = 2, GROUP_MIST = 3, GROUP_DUSK = 4, GROUP_STARLIGHT = 5;

// The palettes of the square. Its picture at dusk is added to that by day, in colours that are black until a script
// makes them rise to COLOURS_OF_DUSK.
enum SquareColours { COLOURS_BY_DAY, COLOURS_OF_OPEN_DOOR, COLOURS_OF_DUSK, COLOURS_THAT_RISE };

constexpr FieldPoint FALLEN_STAR = {680, 100, 0};  // in the wood

constexpr int FLOOR_SQUARE = 100;

// Rows of squares from the upper left corner (left, top) on. '#' is none; the square 'S' gets triangles 0 and 1.
std::vector<FloorTriangle> floor_of(int left, int top, const std::vector<std::string>& plan);
int triangle_at(const std::vector<FloorTriangle>& floor, int x, int y);

// Where an exit or a script puts the player.
struct Place {
    int map = 0, x = 0, y = 0, triangle = 0, direction = 0;
};
Place place_on(int map, const std::vector<FloorTriangle>& floor, int x, int y, int direction);
FieldExit exit_to(FieldPoint from, FieldPoint to, const Place& place);

std::vector<FloorTriangle> square_floor();
std::vector<FloorTriangle> wood_floor();
Place wood_arrival();

// Whole but for their pictures, which are slow to paint.
FieldMap square_room();
FieldMap wood_room();

// "MAPLIST" calls a map by this name.
std::string map_name(int map);
std::vector<ArchiveMember> map_lists();  // that list, and "flevel.siz"

void add_rooms(Game& game);

}  // namespace sample
