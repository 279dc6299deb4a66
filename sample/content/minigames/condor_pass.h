// What the pieces of Condor Pass share: the plan of its paths, its kinds of unit, and the look of its signs.
#pragma once

#include <string>

#include "sample/formats/condor.h"
#include "sample/formats/lgp.h"
#include "sample/formats/polygons.h"
#include "sample/sheet.h"

namespace sample::pass {

// The plan (condor_pass.cpp) and its painting (condor_map.cpp)
constexpr Point MAP_SIZE = {512, 1024}, MILL = {304, 416};
enum Way { MIDDLE_WAY, WEST_WAY, EAST_WAY, WAYS };

const std::vector<Point>& waypoints(Way way);  // from the bottom of the map to the mill
float distance_to_line(float x, float y, const std::vector<Point>& line);
float beyond_paths(float x, float y);  // how far from where one can walk; negative there
std::vector<PassTriangle> walk_mesh();
std::vector<ArchiveMember> map_tiles();

// The units (condor_units.cpp) and their models (condor_figures.cpp)
enum Type {
    GUARD = 1,
    PIKEMAN,
    MAULER,
    ARCHER,
    CHUTE,
    ROCKSLIDE,
    SLING,
    FIREPOT,
    BOMB = 11,
    HERBALIST,
    SAPPER,
    CHIEF = 16,
    RAIDER,
    TUSKER,
    BRUTE,
    PROJECTILE = 24,
    SELECTION_MARKER = 26,
    AIM_MARKER,
};
enum PersonFrame {
    STANDING,
    BREATHING,
    FIRST_STRIDE,
    WINDING_UP = 8,
    STRIKING,
    REELING,
    NOTHING,
    SPARK,
    STOOPING,
    RAISING
};
enum EngineFrame { LOADED, LETTING_GO, LET_GO, EMPTY, SHAKEN };

struct Description {
    Type type;
    const char* name;
    const char* caption = "";  // three lines of thirteen letters
    Type beats = {}, fears = {};
};
std::span<const Description> descriptions();
const char* name_of(Type type);
PassRules rules();

Mesh model(int type, int frame);
std::vector<ArchiveMember> model_files();

// The sheets (condor_sheets.cpp), the blasts and the help (condor_pictures.cpp)
constexpr Colour INK = rgb(0x10142C), PAPER = rgb(0xF8F4E8), GOLD = rgb(0xFFD060), NAVY = rgb(0x081440);
constexpr Colour OUR_BLUE = rgb(0x88B8FF), THEIR_RED = rgb(0xFF8870);

// With a dark rim or a shadow, so that they stand out from the map.
void rimmed_oval(Sheet& sheet, Rect rect, Colour colour);
void rimmed_shape(Sheet& sheet, std::vector<Point> corners, Colour colour);
void shadowed_text(Sheet& sheet, Point at, std::string_view words, Colour colour);
void shadowed_text_centred(Sheet& sheet, Point top_middle, std::string_view words, Colour colour);

std::vector<ArchiveMember> sheets(int scale);
Bytes blast_sheet();
Bytes help_picture(int scale);

}  // namespace sample::pass
