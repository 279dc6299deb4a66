// Which bytes of a map's files stand for which block of the world. The deep and the small map repeat.
#pragma once

#include <utility>
#include <vector>

#include "platform/bytes.h"
#include "world/geometry.h"
#include "world/kinds.h"

constexpr int BLOCK_COLUMNS = 9, BLOCK_ROWS = 7;

int wm_block_id(int column, int row);  // both wrap
int wm_block_of(MeshPlace mesh);

// The swap level counts how often the story has changed the main world.
int wm_file_block(int id, MapKind kind, int swap_level);

// What the file lacks is zeros.
Bytes wm_block_read(int id, MapKind kind, int swap_level);

// The four blocks around a place, by id: from their start record if there is one.
std::vector<std::pair<int, Bytes>> wm_start_blocks_read(const WmVector& position, MapKind kind, int swap_level);
