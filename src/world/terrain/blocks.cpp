#include "world/terrain/blocks.h"

#include "world/files.h"
#include "world/terrain/mesh.h"

namespace {

struct BlockSwap {
    int level, block, file_block;
};
constexpr BlockSwap BLOCK_SWAPS[] = {{1, 50, 63}, {2, 41, 64}, {2, 42, 65}, {3, 60, 66}, {4, 47, 67}, {4, 48, 68}};

// The start records that hold a swapped block, by their first block. A later row wins.
struct RecordSwap {
    int level;
    int first_column, columns, first_row, rows;
    int first_record;
};
constexpr RecordSwap RECORD_SWAPS[] = {
    {1, 4, 2, 4, 2, 63}, {2, 4, 3, 3, 2, 67}, {3, 5, 2, 5, 2, 73}, {4, 1, 3, 4, 2, 77}};

// A map's file, in blocks, and where in the world its first block lies.
struct MapShape {
    int columns, rows;
    int home_column = 0, home_row = 0;
};

MapShape shape_of(MapKind kind) {
    if (kind == MapKind::Deep) return {3, 4, 3, 2};
    return kind == MapKind::Small ? MapShape{2, 2} : MapShape{BLOCK_COLUMNS, BLOCK_ROWS};
}

int swapped_record(int column, int row, int swap_level) {
    int record = row * BLOCK_COLUMNS + column;
    for (const RecordSwap& swap : RECORD_SWAPS) {
        const int across = column - swap.first_column, down = row - swap.first_row;
        if (swap_level < swap.level || across < 0 || across >= swap.columns || down < 0 || down >= swap.rows) continue;
        record = swap.first_record + down * swap.columns + across;
    }
    return record;
}

}  // namespace

int wm_block_id(int column, int row) { return modulo(row, BLOCK_ROWS) * BLOCK_COLUMNS + modulo(column, BLOCK_COLUMNS); }

int wm_block_of(MeshPlace mesh) { return wm_block_id(mesh.column / BLOCK_MESHES, mesh.row / BLOCK_MESHES); }

int wm_file_block(int id, MapKind kind, int swap_level) {
    int column = id % BLOCK_COLUMNS, row = id / BLOCK_COLUMNS;
    if (kind == MapKind::Main) {
        for (const BlockSwap& swap : BLOCK_SWAPS) {
            if (swap.block == id && swap_level >= swap.level) return swap.file_block;
        }
        return id;
    }
    // The small map repeats from its home at the world's corner outwards, across the edges too.
    if (kind == MapKind::Small && column > 3) column -= BLOCK_COLUMNS;
    if (kind == MapKind::Small && row > 2) row -= BLOCK_ROWS;
    const MapShape shape = shape_of(kind);
    return modulo(row - shape.home_row, shape.rows) * shape.columns + modulo(column - shape.home_column, shape.columns);
}

Bytes wm_block_read(int id, MapKind kind, int swap_level) {
    Bytes block =
        wm_read_disk(wm_disk_path(kind, ".MAP"), wm_file_block(id, kind, swap_level) * BLOCK_SIZE, BLOCK_SIZE);
    block.resize(BLOCK_SIZE);
    return block;
}

std::vector<std::pair<int, Bytes>> wm_start_blocks_read(const WmVector& position, MapKind kind, int swap_level) {
    const WmVector corner = wm_wrap_position(position - WmVector{BLOCK_SIDE / 2, 0, BLOCK_SIDE / 2});
    const int column = corner.x / BLOCK_SIDE, row = corner.z / BLOCK_SIDE;
    const MapShape shape = shape_of(kind);
    const int first = kind == MapKind::Main ? swapped_record(column, row, swap_level)
                                            : wm_file_block(wm_block_id(column, row), kind, swap_level);
    const Bytes record = wm_read_disk(wm_disk_path(kind, ".BOT"), first * 4 * BLOCK_SIZE, 4 * BLOCK_SIZE);

    std::vector<std::pair<int, Bytes>> blocks;
    ByteReader in(record);
    for (int down : {0, 1}) {
        for (int across : {0, 1}) {
            const int id = wm_block_id(column + across, row + down);
            const ByteView bytes = in.bytes(BLOCK_SIZE);
            // Where two repetitions of a map meet unevenly, the record has another neighbour than the world.
            const int in_record =
                (first / shape.columns + down) % shape.rows * shape.columns + (first + across) % shape.columns;
            const bool fits = kind == MapKind::Main || in_record == wm_file_block(id, kind, swap_level);
            blocks.emplace_back(
                id, in.ok() && fits ? Bytes(bytes.begin(), bytes.end()) : wm_block_read(id, kind, swap_level));
        }
    }
    return blocks;
}
