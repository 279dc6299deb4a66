// The ground round the player, whose colour tells its depth. Its corners are the centres of the cells.
#include <algorithm>

#include "minigames/submarine/view/scene.h"

namespace {

constexpr int WINDOW = 24;  // cells each way
constexpr int LAST = SUB_GRID - 1;
constexpr uint32_t GRID_COLOUR = 0xFF7F7F7F;

// Drawn a unit above the depth at which things strike it.
PsxVector corner_place(const SubState& state, int cell) {
    return submarine_cell_centre(cell, state.cells[cell].depth - 1);
}

uint32_t corner_colour(const SubState& state, int cell) {
    const int level = state.cells[cell].depth / SUB_CELL_SIZE - SUB_LEVEL_OFFSET;
    return colour_rgb(0, 128 - 16 * level, 192 - 21 * level);
}

// Just before the eye a corner would be flung far across the picture, so it counts as behind.
SubCorner projected_corner(const SubScene& scene, int cell) {
    const SubProjected at = submarine_project(scene.to_screen, corner_place(scene.state, cell));
    return {at && at->w <= 1 ? at : SubProjected(), corner_colour(scene.state, cell)};
}

SubCorner world_corner(const SubScene& scene, int cell) {
    const Vec3 at = psx_floats(corner_place(scene.state, cell));
    return {Vec4{at.x, at.y, at.z}, corner_colour(scene.state, cell)};
}

std::array<SubCorner, 4> square(const SubScene& scene, int cell, SubCorner (*corner)(const SubScene&, int)) {
    return {corner(scene, cell), corner(scene, cell + 1), corner(scene, cell + SUB_GRID),
            corner(scene, cell + SUB_GRID + 1)};
}

void queue_square(const SubBatch& batch, const std::array<SubCorner, 4>& corners) {
    submarine_queue(batch, {corners[0], corners[1], corners[2]});
    submarine_queue(batch, {corners[2], corners[1], corners[3]});
}

// The software driver can't clip what has been projected, so it gets all in world space.
void fill(const SubScene& scene, int cell, DriverType driver) {
    const std::array<SubCorner, 4> corners = square(scene, cell, projected_corner);
    const auto ahead = std::ranges::count_if(corners, [](const SubCorner& corner) { return corner.at.has_value(); });
    if (ahead == 4 && driver != DriverType::Software)
        queue_square(scene.batches.seabed, corners);
    else if (ahead > 0)
        queue_square(scene.batches.seabed_clipped, square(scene, cell, world_corner));
}

// Over the whole map.
void draw_grid(const SubScene& scene) {
    for (int cell = 0; cell < SUB_GRID * SUB_GRID; cell++) {
        const SubCorner here = {projected_corner(scene, cell).at, GRID_COLOUR};
        auto line_to = [&](int other) {
            submarine_queue(scene.batches.lines, {here, {projected_corner(scene, other).at, GRID_COLOUR}});
        };
        if (cell % SUB_GRID < LAST) line_to(cell + 1);
        if (cell / SUB_GRID < LAST) line_to(cell + SUB_GRID);
    }
}

int window_start(int centre) { return std::clamp(centre - WINDOW / 2, 0, LAST - WINDOW); }

}  // namespace

void submarine_draw_seabed(const SubScene& scene, DriverType driver) {
    d3d_sfx_batch_set_matrix(false, psx_matrix_to_float_transposed(scene.state.camera.matrix),
                             scene.batches.seabed_clipped.get());
    const PsxVector player = submarine_units(scene.state.player.place);
    const int left = window_start((player.x + SUB_HALF_MAP) / SUB_CELL_SIZE);
    const int top = window_start(LAST - (player.z + SUB_HALF_MAP) / SUB_CELL_SIZE);
    for (int row = top; row < top + WINDOW; row++)
        for (int column = left; column < left + WINDOW; column++) fill(scene, row * SUB_GRID + column, driver);
    if (scene.state.debug.grid) draw_grid(scene);
}
