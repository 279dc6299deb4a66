// A mine belongs to a cell, and goes off when the player or a torpedo passes through that cell at its depth.
#include <algorithm>
#include <cstdlib>

#include "engine/random.h"
#include "minigames/submarine/rules.h"
#include "minigames/submarine/sounds.h"

namespace {

constexpr int CLEAR_CELLS = 2;  // round the player's start
constexpr int CHANCE = 127;     // in 32768, for a cell in one pass: so small that the first rows aren't preferred
constexpr int DEPTHS = 8, GREATEST_RANDOM = 32767;
constexpr int WRECK_STEPS = 128;

bool is_near(int cell, int other) {
    return std::abs(cell / SUB_GRID - other / SUB_GRID) <= CLEAR_CELLS &&
           std::abs(cell % SUB_GRID - other % SUB_GRID) <= CLEAR_CELLS;
}

}  // namespace

void submarine_mines_place(SubState& state) {
    for (int index = 0, left = SUB_MINES; left > 0; index = (index + 1) % std::ssize(state.cells)) {
        SubCell& cell = state.cells[index];
        if (cell.mine != SubMine::None || is_near(index, state.player.cell) || eng_rand() >= CHANCE) continue;
        const int depth = SUB_DEEPEST - eng_rand() * DEPTHS / GREATEST_RANDOM * SUB_CELL_SIZE;
        cell.mine = SubMine::Live;
        cell.mine_depth = std::min(int16_t(depth), cell.depth);
        left--;
    }
}

bool submarine_mine_is_at(const SubCell& cell, const PsxVector& place) {
    const int above = cell.mine_depth - submarine_units(place).y;
    return cell.mine == SubMine::Live && above > 0 && above < SUB_CELL_SIZE;
}

bool submarine_mine_set_off(SubCell& cell, const PsxVector& place) {
    if (!submarine_mine_is_at(cell, place)) return false;
    cell.mine = SubMine::Hit;
    cell.countdown = WRECK_STEPS;
    submarine_sound_play(SUB_SOUND_MINE);
    return true;
}

void submarine_mines_clear_away(SubState& state) {
    for (SubCell& cell : state.cells)
        if (cell.mine == SubMine::Hit && --cell.countdown < 0) cell = {.depth = cell.depth};
}
