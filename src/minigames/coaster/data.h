// What a ride is made of. "xbin.bin" is one block of tables, and "xbinadr.bin" lists the addresses at which they begin.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "model/fixed.h"
#include "platform/bytes.h"

enum CoasterTable {
    XBIN_BASE,  // the address of the block itself
    XBIN_MODELS,
    XBIN_TRACK_ADD,
    XBIN_TRACK_REMOVE,
    XBIN_RAIL_POINTS,
    XBIN_RAIL_OFFSETS,
    XBIN_RAIL_COUNTS,
    XBIN_RAIL_ANGLES,
    XBIN_SCENERY_ADD,
    XBIN_SCENERY_REMOVE,
    XBIN_TRIANGLES,
    XBIN_PATH_POINTS,
    XBIN_PATH_OFFSETS,
    XBIN_PATH_COUNTS,
    XBIN_SPAWNS,
    XBIN_SPAWN_COUNTS,
    XBIN_QUADS,  // never drawn, so the only one that may be absent
};

constexpr int COASTER_MODELS = 100;

// Seen from the side on which its corners run clockwise.
struct CoasterTriangle {
    std::array<PsxSVector, 3> corners;
    std::array<PsxColor, 3> colours;
    bool translucent = false;
};

struct CoasterModel {
    size_t first_triangle = 0, triangle_count = 0;
    std::array<PsxSVector, 6> hit_points = {};  // the middles of its box's sides
};

using CoasterParameters = std::array<int32_t, 20>;

struct CoasterSpawnEntry {
    int kind = 0, model = 0;
    uint8_t path = 0;
    int32_t path_speed = 0;
    CoasterParameters parameters = {};
};

using CoasterPath = std::vector<PsxSVector>;

// For each block in turn, the indexes that come into a window and those that go. Each list ends with -1.
struct CoasterWindowLists {
    std::vector<int16_t> additions, removals;
};

struct CoasterData {
    std::array<CoasterModel, COASTER_MODELS> models;
    std::vector<CoasterTriangle> triangles;   // the models', then the scenery
    CoasterPath rail_a, rail_b, rail_angles;  // left and right; all three are equally long
    CoasterWindowLists track_lists, scenery_lists;
    std::vector<CoasterPath> paths;  // with y and z negated; one that doesn't fit the file is empty
    std::vector<CoasterSpawnEntry> spawns;
    std::vector<int8_t> spawn_counts;  // for each block

    std::span<const CoasterTriangle> triangles_of(int model) const {
        return std::span(triangles).subspan(models[model].first_triangle, models[model].triangle_count);
    }
};

// Nothing when a table is absent, when there is no model, or when the rails don't fit.
std::optional<CoasterData> coaster_data_parse(ByteView addresses, ByteView block);

// From the open archive. A failure has been reported.
std::optional<CoasterData> coaster_data_load();
