#include "minigames/condor/data.h"

#include "engine/log.h"
#include "minigames/visit.h"

namespace {

// Where data.bin's header has the tables' offsets.
constexpr size_t AT_TYPES = 0, AT_ROUTES = 4, AT_SCRIPTS = 6, AT_WAVES = 10, AT_DAMAGE = 24, AT_HEAL_AMOUNT = 28;
constexpr size_t HEADER_SIZE = 30, TYPE_SIZE = 32, ENTRY_SIZE = 8, REGION_SIZE = 76;
constexpr uint8_t LIST_END = 0xFF, FRAME_IS_FIRST = 0x80;
constexpr uint16_t SCRIPT_END = 0xFFFF, SCRIPT_LOOP = 0xFFFE;
constexpr int COORDINATE_BIAS = 0x4000;

// What the offset that stands at `position` leads to. The reader is spoilt if either lies outside the file.
ByteReader follow(ByteView file, size_t position) {
    ByteReader in(file, position);
    in.seek(in.u16());
    if (in.remaining() == 0) in.fail();
    return in;
}

CondorPoint coarse_place(int across, int up) { return {16 * across, CONDOR_MAP_SIZE.y - 16 * up}; }

CondorType read_type(ByteView record) {
    return {.price = ByteReader(record).u16(),
            .hp = record[2],
            .attack = record[5],
            .kind = CondorKind(record[6]),
            .range = record[7],
            .sight = record[10],
            .period = record[12],
            .width = record[13],
            .depth = record[14],
            .reload_after_shot = record[15],
            .reload_after_search = record[16]};
}

std::optional<CondorScript> read_script(ByteView file, uint16_t offset) {
    if (uint8_t(offset) == LIST_END || offset >= file.size()) return {};
    CondorScript script;
    for (ByteReader in(file, offset); in.has(2);) {
        const uint16_t word = in.u16();
        script.loops = word == SCRIPT_LOOP;
        if (script.loops || word == SCRIPT_END) break;
        script.frames.push_back({uint8_t(word & FRAME_IS_FIRST ? 0 : word), uint8_t(word >> 8)});
    }
    if (script.loops && script.frames.empty()) return {};
    return script;
}

bool read_types(ByteView file, CondorData& data) {
    ByteReader records = follow(file, AT_TYPES), scripts = follow(file, AT_SCRIPTS);
    if (!records.has(CONDOR_TYPES, TYPE_SIZE)) return false;
    for (CondorType& type : data.types) {
        type = read_type(records.bytes(TYPE_SIZE));
        for (auto& script : type.scripts) script = read_script(file, scripts.u16());
    }
    return scripts.ok();
}

// False for one that leads out of the file.
bool read_route(ByteView file, int number, CondorData& data) {
    if (data.routes.contains(number)) return true;
    ByteReader in = follow(file, follow(file, AT_ROUTES).position() + 2 * number);
    if (!in.ok()) return false;
    std::vector<CondorPoint>& route = data.routes[number];
    while (in.has(2)) {
        const int across = in.u8(), up = in.u8();
        if (across == LIST_END) break;
        route.push_back(coarse_place(across, up));
    }
    return true;
}

// A stage that nobody plays may have none, or hold anything.
void read_waves(ByteView file, int stage, CondorData& data) {
    ByteReader in = follow(file, AT_WAVES + 2 * stage);
    int strangers = 0;
    while (in.has(ENTRY_SIZE)) {
        const int type = in.u8(), across = in.u8(), up = in.u8();
        if (type == LIST_END) break;
        const CondorSpawnEntry entry = {type, coarse_place(across, up), in.u8(), in.u16(), CondorTargetMode(in.u8())};
        in.skip(1);
        if (type >= CONDOR_LEADER && type < CONDOR_TYPES && read_route(file, entry.route, data))
            data.waves[stage].push_back(entry);
        else
            strangers++;
    }
    if (strangers > 0) eng_log("data.bin: stage %d goes without %d enemies of no type or route\n", stage, strangers);
}

// The file's coordinates count from the map's middle.
CondorPoint from_world(int x, int y) { return {x + CONDOR_MAP_SIZE.x / 2, y + CONDOR_MAP_SIZE.y / 2}; }

// The box always has the bias added; a corner may have it or not.
int without_bias(int coordinate) {
    return coordinate >= COORDINATE_BIAS / 2 ? coordinate - COORDINATE_BIAS : coordinate;
}

CondorRegion read_region(ByteReader& in, int region_count) {
    CondorRegion region;
    in.skip(32);
    for (int& neighbour : region.neighbours)
        if (const int number = in.u16(); number < region_count) neighbour = number;
    in.skip(2);
    for (CondorPoint& corner : region.corners) {
        const int x = in.s16(), y = in.s16();
        corner = from_world(without_bias(x), without_bias(y));
        in.skip(4);
    }
    const int left = in.s16(), right = in.s16(), top = in.s16(), bottom = in.s16();
    region.low = from_world(left - COORDINATE_BIAS, top - COORDINATE_BIAS);
    region.high = from_world(right - COORDINATE_BIAS, bottom - COORDINATE_BIAS);
    region.tilt_x = in.s16();
    region.tilt_z = in.s16();
    return region;
}

}  // namespace

bool condor_data_parse(ByteView file, CondorData& data) {
    if (file.size() < HEADER_SIZE || !read_types(file, data)) return false;
    for (int stage = 0; stage < CONDOR_STAGES; stage++) read_waves(file, stage, data);
    // Whoever runs for one that is missing stays where he is.
    for (int route : {CONDOR_SIDE_ESCAPE_ROUTE, CONDOR_ESCAPE_ROUTE}) read_route(file, route, data);

    ByteReader damage = follow(file, AT_DAMAGE);
    const ByteView percents = damage.bytes(damage.remaining());
    data.damage_percents.assign(percents.begin(), percents.end());
    data.heal_amount = ByteReader(file, AT_HEAL_AMOUNT).u16();
    return damage.ok();
}

bool condor_camera_parse(ByteView file, CondorData& data) {
    ByteReader in(file);
    for (int16_t& element : data.camera.m) element = in.s16();
    in.skip(2);
    psx_trans_matrix(data.camera, {in.s32(), in.s32(), in.s32()});
    in.skip(4);
    data.ground_height = in.s16();
    return in.ok() && data.ground_height > 0;
}

bool condor_ids_parse(ByteView file, CondorData& data) {
    data.regions.resize(ByteReader(file).u16());
    return !data.regions.empty();
}

bool condor_regions_parse(ByteView file, CondorData& data) {
    ByteReader in(file);
    if (!in.has(data.regions.size(), REGION_SIZE)) return false;
    for (CondorRegion& region : data.regions) region = read_region(in, int(data.regions.size()));
    return true;
}

std::optional<CondorData> condor_data_load() {
    constexpr std::pair<const char*, bool (*)(ByteView, CondorData&)> FILES[] = {{"data.bin", condor_data_parse},
                                                                                 {"camera.bin", condor_camera_parse},
                                                                                 {"id.bin", condor_ids_parse},
                                                                                 {"vert.bin", condor_regions_parse}};
    CondorData data;
    for (const auto& [name, parse] : FILES) {
        if (parse(lgp_load(name, LGP_CONDOR).value_or(Bytes()), data)) continue;
        minigame_report_file(name);
        return {};
    }
    return data;
}
