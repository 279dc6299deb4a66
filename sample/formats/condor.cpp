/*
 * Encodes the rules, camera, triangle count and mesh of a battle as packed records.
 * encode_pass_rules reserves a zeroed header and then builds section after section in one Writer;
 * point_here notes the current size in a header slot, so it must be called right before its
 * section is written. These offsets have 16 bits, and point_here throws once the output has
 * outgrown them. The other three encoders work on their own.
 */
#include "sample/formats/condor.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace sample {
namespace {

// Offsets in data.bin's header.
enum : size_t {
    TYPES = 0,
    ROUTES = 4,
    SCRIPTS = 6,
    LINE_UP = 8,
    // The seven stages take two bytes each, 10 to 23, and so end where DAMAGE begins.
    WAVES = 10,
    DAMAGE = 24,
    HEAL_AMOUNT = 28,
    HEADER = 32
};

constexpr int ANIMATIONS = 8, NONE = 0xFFFF, LOOP = 0xFFFE, BIAS = 0x4000;
constexpr Point MIDDLE = {256, 512};

void point_here(Writer& out, size_t offset_at) { put_u16(out.bytes, offset_at, out.size()); }
// y is turned over to count from the bottom edge: (256, 0) gives 16 and 64.
Writer& put_place(Writer& out, Point place) { return out.u8(place.x / 16).u8((2 * MIDDLE.y - place.y) / 16); }

// With its zeroed gaps a type takes 32 bytes.
void put_type(Writer& out, const PassUnitType& type) {
    out.u16(type.price).u8(type.hp).fill(2).u8(type.attack).u8(type.kind).u8(type.range).fill(2).u8(type.sight).fill(1);
    out.u8(type.period).u8(type.width).u8(type.depth).u8(type.reload_after_shot).u8(type.reload_after_search).fill(15);
}

// All offsets are even, so none ends in the 0xFF that means no script.
void put_scripts(Writer& out, const PassRules& rules) {
    const size_t table = out.size();
    // An animation that a type lacks keeps FF FF. Ids must lie between 0 and 7: id 3 of type 2 has
    // its slot at 2 * (8 * 2 + 3) = 38, while an id of 8 would fall into the next type's slots.
    out.fill(2 * ANIMATIONS * rules.types.size(), 0xFF);
    for (size_t type = 0; type < rules.types.size(); type++) {
        for (const auto& [id, animation] : rules.types[type].animations) {
            point_here(out, table + 2 * (ANIMATIONS * type + id));
            for (auto [model, hold] : animation.frames) out.u8(model).u8(hold);
            out.u16(animation.loops ? LOOP : NONE);
        }
    }
}

void put_routes(Writer& out, const PassRules& rules) {
    const size_t table = out.size();
    out.fill(2 * rules.routes.size());
    for (size_t route = 0; route < rules.routes.size(); route++) {
        point_here(out, table + 2 * route);
        for (Point waypoint : rules.routes[route]) put_place(out, waypoint);
        out.u16(NONE);
    }
}

void put_waves(Writer& out, const std::vector<PassWave>& waves) {
    for (const PassWave& wave : waves)
        put_place(out.u8(wave.type), wave.place).u8(wave.route).u16(wave.time).u8(wave.target_mode).u8(0);
    // The closing record is as long as a wave, 8 bytes. Without waves it stands alone, as in the
    // section at LINE_UP.
    out.fill(8, 0xFF);
}

// Both triangles run clockwise, so the neighbour has the shared edge from `to` to `from`. An edge
// on the rim finds no such partner and gives NONE.
int neighbour_across(const std::vector<PassTriangle>& mesh, Point from, Point to) {
    auto same = [](Point a, Point b) { return a.x == b.x && a.y == b.y; };
    for (size_t other = 0; other < mesh.size(); other++)
        for (int edge = 0; edge < 3; edge++)
            if (same(mesh[other][edge], to) && same(mesh[other][(edge + 1) % 3], from)) return int(other);
    return NONE;
}

}  // namespace

Bytes encode_pass_rules(const PassRules& rules) {
    Writer out;
    out.fill(HEADER);
    put_u16(out.bytes, HEAL_AMOUNT, rules.heal_amount);
    point_here(out, TYPES);
    for (const PassUnitType& type : rules.types) put_type(out, type);
    point_here(out, SCRIPTS);
    put_scripts(out, rules);
    point_here(out, ROUTES);
    put_routes(out, rules);
    point_here(out, LINE_UP);
    put_waves(out, {});
    for (size_t stage = 0; stage < rules.stages.size(); stage++) {
        point_here(out, WAVES + 2 * stage);
        put_waves(out, rules.stages[stage]);
    }
    point_here(out, DAMAGE);
    for (const auto& row : rules.damage_percents) out.append(row);
    return out.bytes;
}

Bytes encode_pass_camera(int turn_about_x, int shift_y, int distance) {
    const double angle = turn_about_x * std::numbers::pi / 2048;
    // 4096 stands for 1: a turn of 512 is 45 degrees, and sine and cosine both come to 2896.
    const long sine = std::lround(4096 * std::sin(angle)), cosine = std::lround(4096 * std::cos(angle));
    Writer out;
    for (long element : {4096L, 0L, 0L, 0L, cosine, -sine, 0L, sine, cosine}) out.u16(element);
    return out.fill(2).u32(0).u32(shift_y).u32(0).fill(4).u16(distance).bytes;
}

Bytes encode_pass_ids(size_t triangle_count) { return Writer().u16(triangle_count).bytes; }

Bytes encode_pass_mesh(const std::vector<PassTriangle>& mesh, int tilt_x) {
    Writer out;
    for (const PassTriangle& corners : mesh) {
        out.fill(32);
        for (int edge = 0; edge < 3; edge++) out.u16(neighbour_across(mesh, corners[edge], corners[(edge + 1) % 3]));
        out.fill(2);
        for (Point corner : corners) out.u16(corner.x - MIDDLE.x).u16(corner.y - MIDDLE.y).fill(4);
        for (int Point::*axis : {&Point::x, &Point::y}) {
            const auto [low, high] = std::ranges::minmax(corners, {}, axis);
            // BIAS lifts the bounds above zero, x = 0 becoming 0 - 256 + 0x4000 = 16128, while the
            // corners before them keep their sign.
            out.u16(low.*axis - MIDDLE.*axis + BIAS).u16(high.*axis - MIDDLE.*axis + BIAS);
        }
        out.u16(tilt_x).u16(0);
    }
    return out.bytes;
}

}  // namespace sample
