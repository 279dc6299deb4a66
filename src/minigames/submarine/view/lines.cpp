// The poles that show how deep a craft is, and the boxes that show what the sonar knows of it.
#include <algorithm>
#include <cmath>

#include "minigames/submarine/view/scene.h"

namespace {

// The table is indexed by the value of `SubSonar`, so its order must follow the enum.
uint32_t sonar_colour(SubSonar sonar) {
    constexpr uint32_t COLOURS[] = {COLOUR_WHITE, 0xFF00FF00, 0xFF404000, 0xFFC0C000, 0xFFFF0000};
    return COLOURS[int(sonar)];
}

// Works on a projected point, so the offsets are in screen pixels and don't shrink with distance.
SubCorner shifted(Vec4 at, float right, float down, uint32_t colour) {
    return {Vec4{at.x + right, at.y + down, at.z, at.w}, colour};
}

// Below `craft`, with a tick at its upper end.
void draw_segment(const SubScene& scene, const PsxVector& craft, int lower_y, int upper_y, uint32_t colour) {
    const SubProjected lower = submarine_project(scene.to_screen, {craft.x, lower_y, craft.z});
    const SubProjected upper = submarine_project(scene.to_screen, {craft.x, upper_y, craft.z});
    // A segment is left out entirely if either end can't be projected.
    if (!lower || !upper) return;
    submarine_queue(scene.batches.lines, {{lower, colour}, {upper, colour}});
    submarine_queue(scene.batches.lines, {{upper, colour}, shifted(*upper, 2, 0, colour)});
}

// y grows downwards, so this climbs from the foot to the craft, a cell's height at a time, and the
// last piece is cut off at the craft. Each piece has its own tick, which makes the pole a scale,
// and one that can't be projected doesn't take the others with it.
void draw_pole(const SubScene& scene, const PsxVector& craft, int foot, uint32_t colour) {
    for (int y = foot; y > craft.y; y -= SUB_CELL_SIZE)
        draw_segment(scene, craft, y, std::max(y - SUB_CELL_SIZE, craft.y), colour);
}

// In pixels, whatever the graphics mode.
float box_half_size(const PsxVector& offset) {
    // Distance counts in whole hundreds: up to 199 gives 8, 250 gives 7, 599 gives 4, and from 600
    // on it is 1.
    const int hundreds = int(std::hypot(offset.x, offset.y, offset.z) / 100);
    return hundreds > 5 ? 1 : float(9 - std::max(hundreds, 1));
}

}  // namespace

void submarine_draw_depth_line(const SubScene& scene) {
    const PsxVector& place = scene.state.camera.shown_place;
    const PsxVector craft = submarine_units(place);
    const int ground = scene.state.cells[submarine_cell_at(place)].depth;
    // There is no line to draw when the craft is level with the ground or below it.
    if (ground <= craft.y) return;
    // A segment of no length, for the sake of its tick: the pole puts ticks at upper ends only, so
    // its foot would have none.
    draw_segment(scene, craft, ground, ground, COLOUR_WHITE);
    draw_pole(scene, craft, ground, COLOUR_WHITE);
}

// These poles start from `SUB_DEEPEST`, not from the ground under the craft as the player's line
// does.
void submarine_draw_depth_poles(const SubScene& scene) {
    for (const SubEnemy& enemy : scene.state.enemies)
        if (enemy.is_sensed()) draw_pole(scene, submarine_units(enemy.place), SUB_DEEPEST, sonar_colour(enemy.sonar));
}

void submarine_draw_target_markers(const SubScene& scene) {
    for (const SubEnemy& enemy : scene.state.enemies) {
        const PsxVector craft = submarine_units(enemy.place);
        const SubProjected at = submarine_project(scene.to_screen, craft);
        // An enemy without a sonar state gets no box, nor does one whose centre can't be
        // projected.
        if (enemy.sonar == SubSonar::None || !at) continue;
        const float half = box_half_size(craft - submarine_units(scene.state.player.place));
        const uint32_t colour = sonar_colour(enemy.sonar);
        const SubCorner box[] = {shifted(*at, -half, -half, colour), shifted(*at, half, -half, colour),
                                 shifted(*at, half, half, colour), shifted(*at, -half, half, colour)};
        // The remainder joins the last corner to the first and closes the box.
        for (int i = 0; i < 4; i++) submarine_queue(scene.batches.lines, {box[i], box[(i + 1) % 4]});
    }
}
