#include "minigames/zandrel/course.h"

#include <set>

#include "engine/log.h"

namespace {

constexpr uint8_t OPAQUE_TRIANGLE = 0x30, OPAQUE_QUAD = 0x38;
constexpr uint8_t LOOK_DOME = 0x01, LOOK_TINT = 0x02;
constexpr int DOME_TRIANGLES = 414, SPARE_INDEXES = 4;
constexpr size_t SPRITE_SIZE = 40;

// The short course passes under open sky here, whatever its file says.
constexpr int FIRST_OPEN_POINT = 54, LAST_OPEN_POINT = 154;

uint32_t colour_of(uint8_t red, uint8_t green, uint8_t blue) { return 0xFF000000 | red << 16 | green << 8 | blue; }

ZanTrackPoint read_track_point(ByteReader& in) {
    ZanTrackPoint point;
    point.left = psx_read_short(in);
    point.sound_event = in.s16();
    point.right = psx_read_short(in);
    point.trigger = in.s16();
    point.camera_event = in.u8();
    point.object = in.s8();
    point.look_ahead = in.u8();
    point.terrain = in.u8() & 3;
    const uint8_t red = in.u8(), green = in.u8(), blue = in.u8(), look = in.u8();
    point.shows_dome = look & LOOK_DOME;
    if (look & LOOK_TINT) point.tint = colour_of(red, green, blue);
    return point;
}

// Corners lie eight bytes apart. The colours' bytes are tucked into the gaps between them, and behind them.
template <size_t CORNERS>
struct PolygonLayout {
    size_t size;
    std::array<std::array<uint8_t, 3>, CORNERS> colour_bytes;
    std::optional<uint8_t> opaque_code;  // in its last byte
};
constexpr PolygonLayout<3> DOME = {36, {{{24, 25, 26}, {28, 29, 30}, {32, 33, 34}}}};
constexpr PolygonLayout<3> TRIANGLE = {28, {{{24, 25, 26}, {6, 7, 14}, {22, 23, 15}}}, OPAQUE_TRIANGLE};
constexpr PolygonLayout<4> QUAD = {40, {{{36, 37, 38}, {22, 23, 15}, {30, 31, 35}, {32, 33, 34}}}, OPAQUE_QUAD};

template <size_t CORNERS>
std::vector<ZanPolygon<CORNERS>> read_polygons(int count, const PolygonLayout<CORNERS>& layout, ByteReader& in) {
    std::vector<ZanPolygon<CORNERS>> polygons(count);
    for (ZanPolygon<CORNERS>& polygon : polygons) {
        const ByteView record = in.bytes(layout.size);
        if (record.empty()) break;
        for (size_t corner = 0; corner < CORNERS; corner++) {
            ByteReader place(record, 8 * corner);
            const auto [red, green, blue] = layout.colour_bytes[corner];
            polygon.corners[corner] = psx_floats(psx_read_short(place));
            polygon.colours[corner] = colour_of(record[red], record[green], record[blue]);
        }
        polygon.blended = layout.opaque_code && record.back() != layout.opaque_code;
    }
    return polygons;
}

// The sign marks a point's last entry, which is drawn like the others.
ZanDrawEntry read_draw_entry(ByteReader& in) {
    using enum ZanDrawEntry::Kind;
    const int32_t word = in.s32();
    if (word == -1) return {End};
    const int kind = word >> 16 & 0xFF;
    return {kind == 0 ? Triangle : kind == 1 ? Quad : kind == 33 ? Sprite : Nothing, int16_t(word), word < 0};
}

ZanSprite read_sprite(ByteReader& in) {
    ByteReader record(in.bytes(SPRITE_SIZE));
    const PsxSVector base = psx_read_short(record);
    record.seek(10);
    return {base, record.s16(), record.s16()};
}

// Each array follows a gap of its own odd size.
void read_arrays(ZanCourse& course, ByteReader& in) {
    const ZanFileLayout& counts = course.tables->file;
    in.skip(2);
    for (int n = 0; n < counts.points; n++) course.points.push_back(read_track_point(in));
    in.skip(6);
    for (ZanTrackPoint& point : course.points) {
        for (uint8_t& lane : point.lanes) lane = in.u8();
        for (int8_t& factor : point.speed_factors) factor = in.s8();
    }
    in.skip(12);
    for (int n = 0; n < counts.points + SPARE_INDEXES; n++) course.draw_index.push_back(in.u16());
    in.skip(11);
    for (int n = 0; n < counts.draw_entries; n++) course.draw_list.push_back(read_draw_entry(in));
    in.skip(9);
    course.dome = read_polygons(DOME_TRIANGLES, DOME, in);
    in.skip(6);
    course.triangles = read_polygons(counts.triangles, TRIANGLE, in);
    in.skip(6);
    course.quads = read_polygons(counts.quads, QUAD, in);
    in.skip(9);
    // The last ones may be missing: then they aren't drawn.
    for (int n = 0; n < counts.sprites && in.has(SPRITE_SIZE); n++) course.sprites.push_back(read_sprite(in));
}

void drop_stray_numbers(ZanCourse& course) {
    std::set<std::string> strays;
    const auto within = [&](int number, size_t count, const char* what) {
        if (size_t(number) >= count) strays.insert(what);
        return size_t(number) < count;
    };
    const ZanCourseTables& tables = *course.tables;
    for (ZanTrackPoint& point : course.points) {
        const int triggered = point.trigger - (point.trigger > ZAN_TRIGGER_BACKWARDS ? ZAN_TRIGGER_BACKWARDS : 0);
        if (!within(point.sound_event, tables.sound_events.size() + 1, "sound event")) point.sound_event = 0;
        if (!within(point.camera_event, ZAN_CAMERAS.size() + 1, "camera event")) point.camera_event = 0;
        if (!within(point.object, tables.objects.size() + 1, "object")) point.object = 0;
        if (!within(triggered, tables.objects.size(), "trigger")) point.trigger = 0;
    }
    const size_t counts[] = {course.triangles.size(), course.quads.size(), course.sprites.size()};
    for (ZanDrawEntry& entry : course.draw_list)
        if (entry.kind < ZanDrawEntry::Nothing && !within(entry.index, counts[entry.kind], "draw-list entry"))
            entry.kind = ZanDrawEntry::Nothing;
    for (const std::string& what : strays)
        eng_log("zandrel.wat: a %s outside its table is passed over\n", what.c_str());
}

// One stretch, or two when the window lies across the lap's end.
std::vector<ZanWindow> stretches_of(const ZanCourse& course, ZanWindow window) {
    const int first = course.wrapped(window.first), last = course.wrapped(window.last);
    if (last < first) return {{0, last}, {first, course.point_count()}};
    return {{first, last}};
}

}  // namespace

std::optional<ZanCourse> zan_course_load(ByteView file, bool short_course) {
    ZanCourse course = {.tables = short_course ? &ZAN_SHORT_COURSE : &ZAN_LONG_COURSE};
    ByteReader in(file, course.tables->file.offset);
    read_arrays(course, in);
    if (!in.ok()) return std::nullopt;
    drop_stray_numbers(course);
    for (int point = FIRST_OPEN_POINT; short_course && point <= LAST_OPEN_POINT; point++) {
        course.points[point].shows_dome = true;
        course.points[point].tint.reset();
    }
    return course;
}

PsxSVector zan_lane_position(const ZanTrackPoint& point, int lane) {
    const auto between = [=](int left, int right) { return (left * lane + right * (256 - lane)) / 256; };
    return psx_short(between(point.left.x, point.right.x), between(point.left.y, point.right.y),
                     between(point.left.z, point.right.z));
}

bool zan_line_reached(const ZanTrackPoint& point, const PsxSVector& position) {
    const PsxSVector& left = point.left;
    const PsxVector line = {point.right.x - left.x, 0, point.right.z - left.z};
    return psx_outer_product12(line, {position.x - left.x, 0, position.z - left.z}).y >= 0;
}

std::vector<ZanDrawEntry> zan_window_entries(const ZanCourse& course, ZanWindow window) {
    std::vector<ZanDrawEntry> entries;
    for (auto [point, last] : stretches_of(course, window)) {
        for (size_t at = course.draw_index[point]; at < course.draw_list.size() && point <= last; at++) {
            const ZanDrawEntry& entry = course.draw_list[at];
            if (entry.kind == ZanDrawEntry::End) break;
            if (entry.ends_point) point++;
            if (entry.kind < ZanDrawEntry::Nothing) entries.push_back(entry);
        }
    }
    return entries;
}

std::vector<int> zan_window_points(const ZanCourse& course, ZanWindow window) {
    std::vector<int> points;
    for (auto [point, last] : stretches_of(course, window))
        while (point < last) points.push_back(point++);
    return points;
}
