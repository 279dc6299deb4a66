// The map list and the loaded field file with its sections.
#pragma once

#include <array>
#include <bitset>
#include <optional>
#include <string>
#include <vector>

#include "field/globals.h"
#include "platform/bytes.h"

enum FieldSection {
    FIELD_SECTION_SCRIPT,
    FIELD_SECTION_CAMERA,
    FIELD_SECTION_MODELS,
    FIELD_SECTION_PALETTES,
    FIELD_SECTION_WALKMESH,
    FIELD_SECTION_SPRITES,
    FIELD_SECTION_ENCOUNTERS,
    FIELD_SECTION_TRIGGERS,
    FIELD_SECTION_BACKGROUND,
    FIELD_SECTION_COUNT,
};

// A map's camera, and one frame of a movie's.
struct FieldCamera {
    std::array<int16_t, 9> rotation{};  // row by row, 4096 = 1.0
    Point32 translation;
    ScreenPoint offset;  // of the background
    int16_t zoom = 0;    // the projection distance
};
FieldCamera ffile_camera_read(ByteReader& in);

struct WalkTriangle {
    std::array<Point16, 3> corners;
    std::array<int16_t, 3> neighbours{};  // across the edge that begins at that corner; negative: none
};

using FieldEncounterTable = std::array<uint16_t, 12>;

constexpr uint16_t GATEWAY_UNUSED = 0x7FFF;
struct FieldGateway {
    FieldSegment segment;
    int16_t x = 0, y = 0;  // where it leads
    uint16_t triangle = 0;
    uint16_t map = GATEWAY_UNUSED;
    uint8_t direction = 0;
    uint8_t arrow = 0;  // shown when 1
};

// Switches a bit of a background group as the player comes and goes: a door, say.
constexpr uint8_t TRIGGER_UNUSED = 255;
struct FieldTrigger {
    FieldSegment segment;
    uint8_t parameter = TRIGGER_UNUSED;
    uint8_t bit = 0, behaviour = 0, sound = 0;
};

struct FieldArrow {
    Point16 point;
    int32_t kind = 0;  // 0: none
};

struct ScrollingLayer {
    ScreenPoint size;      // it repeats after this many pixels
    ScreenPoint position;  // in 1/16 pixel; changes as the layer moves
    ScreenPoint parallax;  // 256: it moves with the view
};

struct FieldTriggers {
    int8_t control_direction = 0;
    int16_t focus_height = 0;
    int16_t left = 0, top = 0, right = 0, bottom = 0;  // the camera's range
    uint8_t rail_mode = 0;
    ScrollingLayer layer2, layer3;
    std::array<FieldGateway, 12> gateways;
    std::array<FieldTrigger, 12> triggers;
    std::array<FieldArrow, 12> arrows;
};

// The 15-bit colours as scripts have left them.
struct FieldPaletteBlock {
    int row_length = 0, row_count = 0;
    std::vector<uint16_t> colours;   // row after row, then two spare rows
    std::bitset<512> spare_written;  // for each colour of those two
};

// It stays loaded during a battle, and with it the layers' positions and the changed palettes.
struct FieldFile {
    std::string name;
    Bytes bytes;
    std::array<ByteView, FIELD_SECTION_COUNT> sections;  // of `bytes`

    FieldCamera camera;
    std::vector<WalkTriangle> walkmesh;
    std::array<FieldEncounterTable, 2> encounters{};
    FieldTriggers triggers;
    FieldPaletteBlock palettes;
};

// Empty while no map is loaded.
inline FieldFile fld_file;

bool ffile_maplist_load();
void ffile_maplist_free();
std::optional<std::string> ffile_map_name(int map);

// Loads the file that has this name and unpacks to `capacity` bytes at most, parses the sections that FieldFile has
// records for, and points `fld_script_block` at its scripts. A damaged file is refused with a log line.
bool ffile_load(const std::string& name, size_t capacity);
void ffile_unload();
