/*
 * Flattens a ride into sixteen tables, laid end to end in one block, and lists where each of them
 * starts. The addresses count from BASE_ADDRESS, which itself stands first in their list. Nothing
 * in the output names a table, so their order must stay as it is. Rails and paths go through
 * PathTables, and models and scenery share one table of triangles.
 */
#include "sample/formats/coaster.h"

#include <stdexcept>

namespace sample {
namespace {

constexpr uint32_t BASE_ADDRESS = 0x400000;
constexpr size_t MOST_TRIANGLES = 12000, MOST_PATHS = 256, TRIANGLE_SIZE = 36;

void put_point(Writer& out, RidePoint point) {
    for (int value : {point.x, point.y, point.z}) {
        // Writer::u16 alone would accept 40000, which reads as -25536 with a sign.
        if (value != int16_t(value)) throw std::out_of_range("a point of the ride lies too far out");
        out.u16(value);
    }
    out.u16(0);
}

void put_triangles(Writer& out, const std::vector<RideTriangle>& triangles) {
    for (const RideTriangle& triangle : triangles) {
        for (RidePoint corner : triangle.corners) put_point(out, corner);
        // Three corners of 8 bytes and three colours of 4, the flag included, make up
        // TRIANGLE_SIZE.
        for (Colour colour : triangle.colours) out.u8(colour.r).u8(colour.g).u8(colour.b).u8(triangle.glows ? 2 : 0);
    }
}

Writer lists_table(const RideLists& lists) {
    Writer out;
    for (const std::vector<int>& list : lists) {
        for (int index : list) out.u16(index);
        // Stored as FF FF, this ends the list, so a block with an empty list still keeps its place
        // among the others.
        out.u16(-1);
    }
    return out;
}

struct PathTables {
    Writer points, offsets, counts;

    void add(const std::vector<RidePoint>& path, int sign) {
        // Offsets are in bytes but counts in points: after a first path of 3 points the second
        // starts at 24.
        offsets.u32(points.size());
        counts.u32(path.size());
        for (RidePoint point : path) put_point(points, {point.x, sign * point.y, sign * point.z});
    }
};

}  // namespace

RideFiles encode_ride(const Ride& ride) {
    Writer models, triangles, angles, spawns, spawn_counts;
    for (const RideModel& model : ride.models) {
        // A model's record says how many triangles it has, not where they start, so they must be
        // appended in the order of the models and ahead of the scenery.
        models.u16(model.triangles.size()).u16(0);
        put_point(models, model.low);
        put_point(models, model.high);
        put_triangles(triangles, model.triangles);
    }
    put_triangles(triangles, ride.scenery);
    if (triangles.size() > MOST_TRIANGLES * TRIANGLE_SIZE || ride.paths.size() > MOST_PATHS)
        throw std::length_error("the ride has too many triangles or paths");

    PathTables rails, paths;
    rails.add(ride.left_rail, 1);
    rails.add(ride.right_rail, 1);
    for (RidePoint angle : ride.angles) put_point(angles, angle);
    for (const std::vector<RidePoint>& path : ride.paths) paths.add(path, -1);

    for (const std::vector<RideSpawn>& block : ride.spawns) {
        spawn_counts.u8(block.size());
        for (const RideSpawn& spawn : block) {
            spawns.u32(spawn.kind).u32(spawn.model).u32(spawn.path).u32(spawn.path_speed);
            for (int parameter : spawn.parameters) spawns.u32(parameter);
        }
    }

    // The last table, of quads, stays empty.
    Writer block, addresses;
    addresses.u32(BASE_ADDRESS);
    for (const Writer& table :
         {models, lists_table(ride.track_added), lists_table(ride.track_removed), rails.points, rails.offsets,
          rails.counts, angles, lists_table(ride.scenery_added), lists_table(ride.scenery_removed), triangles,
          paths.points, paths.offsets, paths.counts, spawns, spawn_counts, Writer()}) {
        addresses.u32(BASE_ADDRESS + block.size());
        block.append(table.bytes).fill(table.size() == 0);  // so that each has a place of its own
    }
    return {block.bytes, addresses.bytes};
}

}  // namespace sample
