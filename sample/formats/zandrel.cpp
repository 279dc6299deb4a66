#include "sample/formats/zandrel.h"

#include <cmath>
#include <stdexcept>

namespace sample {
namespace {

struct Room {
    size_t points, draw_entries, triangles, quads, sprites;
};
constexpr Room LONG_ROOM = {LONG_RACE_POINTS, 15416, 11849, 4713, 255};
constexpr Room SHORT_ROOM = {SHORT_RACE_POINTS, 12170, 10146, 4157, 90};
constexpr size_t SHORT_COURSE_AT = 647288, FILE_SIZE = 1197039;
constexpr size_t DOME_TRIANGLES = 414, SPARE_INDEXES = 4, SPRITE_SIZE = 40;

constexpr int TRIANGLE_ENTRY = 0, QUAD_ENTRY = 1 << 16, SPRITE_ENTRY = 33 << 16, NOTHING = 0xFF << 16, LIST_END = -1;
constexpr uint8_t POINTS_LAST = 0x80;  // in an entry's highest byte
constexpr int OPAQUE_TRIANGLE = 0x30, OPAQUE_QUAD = 0x38;

Writer& write_place(Writer& out, Point3 place) {
    return out.u16(std::lround(place.x)).u16(std::lround(place.y)).u16(std::lround(place.z));
}
Writer& write_colour(Writer& out, Colour colour) { return out.u8(colour.r).u8(colour.g).u8(colour.b); }

void write_point(Writer& out, const RacePoint& point) {
    write_place(out, point.left).u16(point.sound_event);
    write_place(out, point.right).u16(point.trigger);
    out.u8(point.camera_event).u8(point.object).u8(point.look_ahead).u8(point.terrain);
    write_colour(out, point.tint.value_or(BLACK)).u8(point.shows_dome | point.tint.has_value() << 1);
}

void write_dome_triangle(Writer& out, const RaceTriangle& triangle) {
    for (const RaceCorner& corner : triangle) write_place(out, corner.place).fill(2);
    for (const RaceCorner& corner : triangle) write_colour(out, corner.colour).fill(1);
}

// The colours' bytes fill the gaps between the corners.
void write_triangle(Writer& out, const RaceTriangle& triangle) {
    const auto& [a, b, c] = triangle;
    write_place(out, a.place).u8(b.colour.r).u8(b.colour.g);
    write_place(out, b.place).u8(b.colour.b).u8(c.colour.b);
    write_place(out, c.place).u8(c.colour.r).u8(c.colour.g);
    write_colour(out, a.colour).u8(OPAQUE_TRIANGLE);
}

void write_quad(Writer& out, const RaceQuad& quad) {
    const auto& [a, b, c, d] = quad;
    write_place(out, a.place).fill(2);
    write_place(out, b.place).fill(1).u8(b.colour.b);
    write_place(out, c.place).u8(b.colour.r).u8(b.colour.g);
    write_place(out, d.place).u8(c.colour.r).u8(c.colour.g);
    write_colour(out, d.colour).u8(c.colour.b);
    write_colour(out, a.colour).u8(OPAQUE_QUAD);
}

Bytes sprite_record(const RaceSprite& sprite) {
    Writer out;
    write_place(out, sprite.base).fill(4).u16(std::lround(sprite.width / 4)).u16(std::lround(sprite.height / 4));
    return out.bytes;
}

void write_array(Writer& out, size_t gap, const Writer& array, size_t size, const std::string& what) {
    if (array.size() > size) throw std::invalid_argument("a race course has too many " + what);
    out.fill(gap).append(array.bytes).fill(size - array.size());
}

void write_course(Writer& out, const RaceCourse& course, const Room& room) {
    Writer points, lanes, index, list, dome, triangles, quads, sprites;
    sprites.fill(room.sprites * SPRITE_SIZE);
    int triangle_count = 0, quad_count = 0;
    for (const RacePoint& point : course.points) {
        write_point(points, point);
        for (int lane : point.lanes) lanes.u8(lane);
        for (int factor : point.speed_factors) lanes.u8(factor);

        const size_t start = list.size();
        index.u16(int(start / 4));
        for (const RaceTriangle& triangle : point.triangles) {
            write_triangle(triangles, triangle);
            list.u32(TRIANGLE_ENTRY | triangle_count++);
        }
        for (const RaceQuad& quad : point.quads) {
            write_quad(quads, quad);
            list.u32(QUAD_ENTRY | quad_count++);
        }
        for (const RaceSprite& sprite : point.sprites) {
            std::ranges::copy(sprite_record(sprite), &sprites.bytes.at(sprite.number * SPRITE_SIZE));
            list.u32(SPRITE_ENTRY | sprite.number);
        }
        if (list.size() == start) list.u32(NOTHING);
        list.bytes.back() |= POINTS_LAST;
    }
    list.u32(LIST_END);
    for (const RaceTriangle& triangle : course.dome) write_dome_triangle(dome, triangle);

    write_array(out, 2, points, room.points * 24, "points");
    write_array(out, 6, lanes, room.points * 8, "points");
    write_array(out, 12, index, (room.points + SPARE_INDEXES) * 2, "points");
    write_array(out, 11, list, room.draw_entries * 4, "things to draw");
    write_array(out, 9, dome, DOME_TRIANGLES * 36, "triangles in its dome");
    write_array(out, 6, triangles, room.triangles * 28, "triangles");
    write_array(out, 6, quads, room.quads * 40, "quads");
    write_array(out, 9, sprites, room.sprites * SPRITE_SIZE, "sprites");
}

}  // namespace

Bytes encode_race_courses(const RaceCourse& long_course, const RaceCourse& short_course) {
    Writer out;
    write_course(out, long_course, LONG_ROOM);
    out.fill(SHORT_COURSE_AT - out.size());
    write_course(out, short_course, SHORT_ROOM);
    return out.fill(FILE_SIZE - out.size()).bytes;
}

}  // namespace sample
