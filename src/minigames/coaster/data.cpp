#include "minigames/coaster/data.h"

#include "minigames/visit.h"

namespace {

constexpr const char* BLOCK_FILE = "xbin.bin";
constexpr const char* ADDRESS_FILE = "xbinadr.bin";

constexpr size_t POINT_SIZE = 8, TRIANGLE_SIZE = 36, SPAWN_SIZE = 96;
constexpr uint8_t TRIANGLE_TRANSLUCENT = 2;
constexpr size_t MOST_PATHS = 256;
constexpr int MOST_POINTS = 0x8000;  // that a position can count

// They may lie in any order and share their bytes, and no length is given. So each is read to the end of the block, and
// holds more records than anybody asks for.
struct Tables {
    ByteView block;
    std::vector<uint32_t> offsets;

    bool has(CoasterTable table) const { return table < offsets.size() && offsets[table] < block.size(); }
    ByteView from(CoasterTable table) const { return block.subspan(offsets[table]); }
    ByteReader open(CoasterTable table) const { return ByteReader(from(table)); }
};

template <class Record>
std::vector<Record> read_all(ByteReader in, size_t size, Record (*read)(ByteReader&)) {
    std::vector<Record> records(in.remaining() / size);
    for (Record& record : records) record = read(in);
    return records;
}

PsxSVector read_point(ByteReader& in) {
    const PsxSVector point = psx_read_short(in);
    in.skip(2);
    return point;
}

CoasterPath read_path(ByteReader in, int32_t count) {
    if (count < 0 || count > MOST_POINTS || !in.has(count, POINT_SIZE)) return {};
    return read_all(ByteReader(in.bytes(count * POINT_SIZE)), POINT_SIZE, read_point);
}

CoasterTriangle read_triangle(ByteReader& in) {
    CoasterTriangle triangle;
    for (PsxSVector& corner : triangle.corners) corner = read_point(in);
    for (PsxColor& colour : triangle.colours) colour = {in.u8(), in.u8(), in.u8(), in.u8()};
    triangle.translucent = triangle.colours[0].code & TRIANGLE_TRANSLUCENT;
    return triangle;
}

CoasterSpawnEntry read_spawn(ByteReader& in) {
    CoasterSpawnEntry entry = {int16_t(in.u32()), int16_t(in.u32()), uint8_t(in.u32()), in.s32()};
    for (int32_t& parameter : entry.parameters) parameter = in.s32();
    return entry;
}

CoasterWindowLists read_lists(ByteReader additions, ByteReader removals) {
    auto index = +[](ByteReader& in) { return in.s16(); };
    return {read_all(additions, 2, index), read_all(removals, 2, index)};
}

// Each model's triangles follow those of the one before, so behind one that doesn't fit nothing can be found: from
// there on the table is not in use.
bool read_models(ByteReader in, CoasterData& data) {
    size_t next_triangle = 0;
    for (CoasterModel& model : data.models) {
        const int count = in.s16();
        in.skip(2);  // its quads
        const PsxSVector low = read_point(in), high = read_point(in);
        if (!in.ok() || count < 0 || next_triangle + count > data.triangles.size()) break;
        const auto [x, y, z, pad] = psx_short((low.x + high.x) >> 1, (low.y + high.y) >> 1, (low.z + high.z) >> 1);
        model = {next_triangle,
                 size_t(count),
                 {{{x, y, high.z}, {x, y, low.z}, {x, high.y, z}, {x, low.y, z}, {high.x, y, z}, {low.x, y, z}}}};
        next_triangle += count;
    }
    return next_triangle > 0;
}

// The first rail's count serves both.
bool read_rails(const Tables& tables, CoasterData& data) {
    ByteReader offsets = tables.open(XBIN_RAIL_OFFSETS);
    const int32_t count = tables.open(XBIN_RAIL_COUNTS).s32();
    for (CoasterPath* rail : {&data.rail_a, &data.rail_b})
        *rail = read_path(ByteReader(tables.from(XBIN_RAIL_POINTS), offsets.u32()), count);
    data.rail_angles = read_path(tables.open(XBIN_RAIL_ANGLES), count);
    return offsets.ok() && !data.rail_a.empty() && !data.rail_b.empty() && !data.rail_angles.empty();
}

void read_paths(const Tables& tables, CoasterData& data) {
    ByteReader offsets = tables.open(XBIN_PATH_OFFSETS), counts = tables.open(XBIN_PATH_COUNTS);
    while (offsets.has(4) && counts.has(4) && data.paths.size() < MOST_PATHS)
        data.paths.push_back(read_path(ByteReader(tables.from(XBIN_PATH_POINTS), offsets.u32()), counts.s32()));
}

}  // namespace

std::optional<CoasterData> coaster_data_parse(ByteView addresses, ByteView block) {
    Tables tables = {block, read_all(
                                ByteReader(addresses), 4, +[](ByteReader& in) { return in.u32(); })};
    const uint32_t base = ByteReader(addresses).u32();
    for (uint32_t& offset : tables.offsets) offset -= base;
    for (int table = XBIN_MODELS; table < XBIN_QUADS; table++)
        if (!tables.has(CoasterTable(table))) return {};

    CoasterData data;
    data.triangles = read_all(tables.open(XBIN_TRIANGLES), TRIANGLE_SIZE, read_triangle);
    if (!read_models(tables.open(XBIN_MODELS), data) || !read_rails(tables, data)) return {};
    data.track_lists = read_lists(tables.open(XBIN_TRACK_ADD), tables.open(XBIN_TRACK_REMOVE));
    data.scenery_lists = read_lists(tables.open(XBIN_SCENERY_ADD), tables.open(XBIN_SCENERY_REMOVE));
    read_paths(tables, data);
    data.spawns = read_all(tables.open(XBIN_SPAWNS), SPAWN_SIZE, read_spawn);
    data.spawn_counts = read_all(
        tables.open(XBIN_SPAWN_COUNTS), 1, +[](ByteReader& in) { return in.s8(); });
    return data;
}

std::optional<CoasterData> coaster_data_load() {
    const Bytes block = lgp_load(BLOCK_FILE, LGP_COASTER).value_or(Bytes());
    const Bytes addresses = lgp_load(ADDRESS_FILE, LGP_COASTER).value_or(Bytes());
    std::optional<CoasterData> data = coaster_data_parse(addresses, block);
    if (!data) minigame_report_file(addresses.size() / 4 < XBIN_QUADS ? ADDRESS_FILE : BLOCK_FILE);
    return data;
}
