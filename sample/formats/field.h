// Encoder of field files, one for each map, and of the two lists that go with them in "flevel.lgp".
#pragma once

#include <array>
#include <string>

#include "sample/formats/bytes.h"
#include "sample/formats/cam.h"

namespace sample {

struct FieldPoint {
    int x = 0, y = 0, z = 0;
    bool operator==(const FieldPoint&) const = default;
};

struct FieldLight {
    std::array<int, 3> colour{};
    FieldPoint direction;  // in which its light travels: x right, y towards the camera, z down; 4096 is 1
};

struct FieldPerson {
    std::string name;
    std::string hierarchy;  // "AAAA.HRC"
    std::string scale = "4096";
    std::vector<std::string> animations;
    int speed_factor = 1;  // of them all
    std::array<FieldLight, 3> lights{};
    std::array<int, 3> ambient{};
};

struct FloorTriangle {
    std::array<FieldPoint, 3> corners;
    std::array<int, 3> neighbours = {-1, -1, -1};  // across the edge that begins at that corner
};

// Fills in the neighbours: triangles that share an edge.
void join_triangles(std::vector<FloorTriangle>& floor);

struct FieldExit {
    FieldPoint from, to;
    int map = 0, x = 0, y = 0, triangle = 0, direction = 0;  // where it leads
    bool arrow = true;
};

// Sets and clears a bit of a background group as the player comes and goes.
constexpr int OPEN_WHILE_NEAR = 2, SWITCH_SOUND_LATCH = 1;
struct FieldSwitch {
    FieldPoint from, to;
    int parameter = 0, bit = 0, behaviour = 0, sound = 0;
};

struct FieldMarker {
    FieldPoint place;
    int kind = 1;
};

struct FieldLayer {
    int width = 1024, height = 1024;
    int scroll_x = 0, scroll_y = 0;
    int parallax_x = 0, parallax_y = 0;
};

struct FieldView {
    int control_direction = 0x80;
    int focus_height = 0;
    int left = -160, top = -120, right = 160, bottom = 120;
    int rail_mode = 0;
    FieldLayer lower, upper;
};

// Sections 3 and 8, already encoded.
struct FieldPictures {
    Bytes palettes, background;
};

struct FieldMap {
    Bytes scripts;  // see field_script.h
    MovieCamera camera;
    std::vector<FieldPerson> people;
    std::vector<FloorTriangle> floor;
    std::array<std::array<int, 12>, 2> encounters{};
    FieldView view;
    std::vector<FieldExit> exits;  // at most twelve of each of these three
    std::vector<FieldSwitch> switches;
    std::vector<FieldMarker> markers;
    FieldPictures pictures;
};

// The three steps of encode_field, apart for tests that do damage between them.
using FieldSections = std::array<Bytes, 9>;
FieldSections encode_field_sections(const FieldMap& map);
Bytes join_field_sections(const FieldSections& sections);
Bytes pack_field(std::span<const uint8_t> joined);

Bytes encode_field(const FieldMap& map);

Bytes encode_map_list(const std::vector<std::string>& names);  // "MAPLIST"
Bytes encode_map_sizes();                                      // "flevel.siz", all zero

}  // namespace sample
