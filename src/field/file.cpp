#include "field/file.h"

#include "engine/lgp.h"
#include "engine/log.h"
#include "engine/unpack.h"
#include "field/picture/palettes.h"
#include "field/script/script_block.h"

namespace {

constexpr size_t MAP_NAME_SIZE = 32;
constexpr size_t MOST_MAPS = 1200;
constexpr size_t SECTION_LENGTH_SIZE = 4;
constexpr size_t SCRIPT_HEADER_SIZE = 32;
constexpr size_t TRIANGLE_SIZE = 24 + 6;  // corners and neighbours

std::vector<std::string> map_names;

ScreenPoint read_pair(ByteReader& in) { return {in.s16(), in.s16()}; }
Point16 read_point(ByteReader& in) { return {in.s16(), in.s16(), in.s16()}; }
FieldSegment read_segment(ByteReader& in) { return {read_point(in), read_point(in)}; }

// The length words in front of the sections may be wrong, so a section ends where the next one in the file begins.
bool find_sections(FieldFile& file) {
    ByteReader in(file.bytes, 2);
    if (in.u32() < FIELD_SECTION_COUNT) return false;
    std::array<size_t, FIELD_SECTION_COUNT> offsets;
    for (size_t& offset : offsets) offset = in.u32();
    offsets[FIELD_SECTION_SPRITES] = offsets[FIELD_SECTION_SCRIPT];  // nothing reads it, so it may lie anywhere

    for (int section = 0; section < FIELD_SECTION_COUNT; section++) {
        size_t start = offsets[section] + SECTION_LENGTH_SIZE, end = file.bytes.size();
        for (size_t other : offsets) {
            if (other > offsets[section]) end = std::min(end, other);
        }
        if (start > end) return false;
        file.sections[section] = ByteView(file.bytes).subspan(start, end - start);
    }
    return in.ok();
}

void read_script_header(ByteReader& in, FieldFile&) { in.skip(SCRIPT_HEADER_SIZE); }

void read_camera(ByteReader& in, FieldFile& file) { file.camera = ffile_camera_read(in); }

void read_palettes(ByteReader& in, FieldFile& file) {
    std::optional<FieldPaletteBlock> palettes = fbg_palettes_load(file.sections[FIELD_SECTION_PALETTES]);
    if (!palettes) return in.fail();
    file.palettes = std::move(*palettes);
}

void read_walkmesh(ByteReader& in, FieldFile& file) {
    auto count = static_cast<uint16_t>(in.u32());
    if (!in.has(count, TRIANGLE_SIZE)) return in.fail();
    file.walkmesh.resize(count);
    for (WalkTriangle& triangle : file.walkmesh) {
        for (Point16& corner : triangle.corners) {
            corner = read_point(in);
            in.skip(2);
        }
    }
    for (WalkTriangle& triangle : file.walkmesh) triangle.neighbours = {in.s16(), in.s16(), in.s16()};
}

// A map may have both tables, only the first, or none.
void read_encounters(ByteReader& in, FieldFile& file) {
    for (FieldEncounterTable& table : file.encounters) {
        if (!in.has(sizeof table)) return;
        for (uint16_t& word : table) word = in.u16();
    }
}

void read_triggers(ByteReader& in, FieldFile& file) {
    FieldTriggers& map = file.triggers;
    in.skip(9);
    map.control_direction = in.s8();
    for (int16_t* word : {&map.focus_height, &map.left, &map.top, &map.right, &map.bottom}) *word = in.s16();
    map.rail_mode = in.u8();
    in.skip(3);
    for (auto pair : {&ScrollingLayer::size, &ScrollingLayer::position, &ScrollingLayer::parallax}) {
        map.layer2.*pair = read_pair(in);
        map.layer3.*pair = read_pair(in);
    }
    in.skip(8);
    for (FieldGateway& gateway : map.gateways) {
        gateway = {read_segment(in), in.s16(), in.s16(), in.u16(), in.u16(), in.u8()};
        in.skip(3);
    }
    for (FieldTrigger& trigger : map.triggers) trigger = {read_segment(in), in.u8(), in.u8(), in.u8(), in.u8()};

    ByteReader rest = in;  // a map may do without arrows: past the end there are zeros, which show none
    for (FieldGateway& gateway : map.gateways) gateway.arrow = rest.u8();
    for (FieldArrow& arrow : map.arrows) arrow = {fld_point16({rest.s32(), rest.s32(), rest.s32()}), rest.s32()};
}

// The models and the background are read by those who build them, anew after every battle.
constexpr std::pair<FieldSection, void (*)(ByteReader&, FieldFile&)> SECTION_READERS[] = {
    {FIELD_SECTION_SCRIPT, read_script_header},  {FIELD_SECTION_PALETTES, read_palettes},
    {FIELD_SECTION_TRIGGERS, read_triggers},     {FIELD_SECTION_CAMERA, read_camera},
    {FIELD_SECTION_ENCOUNTERS, read_encounters}, {FIELD_SECTION_WALKMESH, read_walkmesh},
};

bool refuse(const std::string& name, const std::string& reason) {
    eng_log("ERROR: FIELD FILE %s %s \n", name.c_str(), reason.c_str());
    return false;
}

}  // namespace

FieldCamera ffile_camera_read(ByteReader& in) {
    FieldCamera camera;
    for (int16_t& element : camera.rotation) element = in.s16();
    in.skip(2);
    camera.translation = {in.s32(), in.s32(), in.s32()};
    camera.offset = read_pair(in);
    camera.zoom = in.s16();
    return camera;
}

bool ffile_maplist_load() {
    ffile_maplist_free();
    Bytes list = lgp_load("MAPLIST", LGP_FIELD_MAPS).value_or(Bytes{});
    ByteReader in(list);
    size_t count = std::min<size_t>(in.u16(), MOST_MAPS);
    while (map_names.size() < count && in.has(MAP_NAME_SIZE)) map_names.push_back(in.text(MAP_NAME_SIZE));
    return !map_names.empty();
}

void ffile_maplist_free() { map_names.clear(); }

std::optional<std::string> ffile_map_name(int map) {
    auto number = static_cast<uint16_t>(map);
    if (number >= map_names.size()) return {};
    return map_names[number];
}

bool ffile_load(const std::string& name, size_t capacity) {
    ffile_unload();
    std::optional<Bytes> packed = lgp_load(name, LGP_FIELD_MAPS);
    if (!packed) return refuse(name, "IS MISSING");
    std::optional<Bytes> bytes = lzss_decode(*packed, capacity, LzssEnd::OneByteEarlier);
    if (!bytes) return refuse(name, "CANNOT BE UNPACKED");

    FieldFile file;
    file.name = name;
    file.bytes = std::move(*bytes);
    if (!find_sections(file)) return refuse(name, "HAS A DAMAGED SECTION TABLE");
    for (auto [section, read] : SECTION_READERS) {
        ByteReader in(file.sections[section]);
        read(in, file);
        if (!in.ok()) return refuse(name, eng_format("IS CUT SHORT IN SECTION %d", section));
    }
    fld_file = std::move(file);
    fld_script_block = fld_file.sections[FIELD_SECTION_SCRIPT];
    return true;
}

void ffile_unload() {
    fld_script_block = {};
    fld_file = {};
}
