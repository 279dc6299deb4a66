#include "minigames/coaster/windows.h"

#include <utility>

namespace {

constexpr int BLOCK_SHIFT = 18;
constexpr int16_t END_OF_LIST = -1;
constexpr int MOST_TRACK_INDEXES = 9000;

// A stream that has run out gives empty lists.
void take_lists(const std::vector<int16_t>& stream, size_t& cursor, int lists, const auto& take) {
    while (lists > 0 && cursor < stream.size()) {
        const int16_t index = stream[cursor++];
        if (index == END_OF_LIST) {
            lists--;
        } else {
            take(index);
        }
    }
}

void add_lists(CoasterState& state, CoasterWindow& window, const CoasterWindowLists& lists, int count, int limit,
               CoasterFault fault) {
    window.removals_due = count;
    take_lists(lists.additions, window.next_addition, count, [&](int16_t index) {
        if (index < 0 || index >= limit) return coaster_skip(state, fault);
        if (!window.holds[index]) window.indexes.push_back(index);
        window.holds[index] = true;
    });
}

void remove_lists(CoasterWindow& window, const CoasterWindowLists& lists) {
    if (window.removals_due <= 0) return;
    take_lists(lists.removals, window.next_removal, std::exchange(window.removals_due, 0), [&](int16_t index) {
        if (size_t(index) < window.holds.size()) window.holds[index] = false;
    });
    std::erase_if(window.indexes, [&](int16_t index) { return !window.holds[index]; });
}

}  // namespace

void coaster_windows_advance(CoasterState& state) {
    const CoasterData& data = *state.data;
    const int before = state.block_accumulator >> BLOCK_SHIFT;
    state.block_accumulator += state.speed;
    const int crossed = int(state.block_accumulator >> BLOCK_SHIFT) - before;
    state.block_counter += crossed;

    const int triangles = std::min(data.triangles.size(), CoasterWindow::MOST_INDEXES);
    const int pieces = std::min<int>(std::ssize(data.rail_a) - COASTER_PIECE_POINTS - 1, MOST_TRACK_INDEXES);
    add_lists(state, state.scenery, data.scenery_lists, crossed + std::exchange(state.first_block, false), triangles,
              CoasterFault::Triangle);
    add_lists(state, state.track, data.track_lists, crossed, pieces, CoasterFault::Rail);
}

void coaster_windows_retire(CoasterState& state) {
    remove_lists(state.scenery, state.data->scenery_lists);
    remove_lists(state.track, state.data->track_lists);
}
