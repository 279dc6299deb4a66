// The player's craft: its controls, and its way between ground, surface, border and mines.
#include "minigames/submarine/helm.h"
#include "minigames/submarine/rules.h"

namespace {

// In sixteenths of SUB_SPEED_FACTOR.
constexpr int GEAR_SPEEDS[] = {-32, -16, -12, -9, -6, -4, -3, -2, -1, 0, 1, 2, 3, 4, 6, 9, 12, 16, 32};
constexpr int FULL_ASTERN = 0, FULL_AHEAD = 18;
constexpr uint32_t FASTER = BUTTON_MENU, SLOWER = BUTTON_CANCEL, FIRE = BUTTON_SWITCH;
constexpr uint32_t RISE = BUTTON_PAGE_UP, SINK = BUTTON_CAMERA;

constexpr int MOST_LEAN = 16, ROLL_PER_LEAN = 8;
// A full hull of 16384 bears seven mines; the eighth brings it to 0.
constexpr int MINE_DAMAGE = 2048;

// The two outermost gears last only while their key is held.
void shift_gear(SubPlayer& player, uint32_t held) {
    // One gear a step. With the key for faster held, gear 17 turns into 18 in the same step; once
    // it is released, the clamp brings 18 back to 17, and the speed from 24576 to 12288.
    player.gear = std::clamp(player.gear + submarine_key_axis(held, FASTER, SLOWER), FULL_ASTERN + 1, FULL_AHEAD - 1);
    if (held & FASTER && player.gear == FULL_AHEAD - 1) player.gear = FULL_AHEAD;
    if (held & SLOWER && player.gear == FULL_ASTERN + 1) player.gear = FULL_ASTERN;
    player.speed = GEAR_SPEEDS[player.gear] * SUB_SPEED_FACTOR / 16;
}

void change_depth(SubState& state, uint32_t held) {
    SubPlayer& player = state.player;
    const int y = std::clamp(player.place.y + submarine_key_axis(held, SINK, RISE) * SUB_UNIT, SUB_SURFACE * SUB_UNIT,
                             SUB_DEEPEST * SUB_UNIT);
    // Depth grows downward, and the ground is that of the cell where the last move ended. A step
    // that would touch it is dropped, and the craft keeps its depth.
    if (y < state.cells[player.cell].depth * SUB_UNIT) player.place.y = y;
}

// With no side given the lean goes back by one a step, so a full lean of 16 is gone after 16
// steps.
void lean_toward(int& lean, int side) {
    lean = std::clamp(lean + (side ? side : -sign_of(lean)), -MOST_LEAN, MOST_LEAN);
}

void bank(SubPlayer& player, uint32_t held) {
    // When both keys of a pair are held, up and right win here, whereas submarine_key_axis lets
    // them cancel out.
    const int down = held & BUTTON_UP ? 1 : held & BUTTON_DOWN ? -1 : 0;
    const int right = held & BUTTON_RIGHT ? 1 : held & BUTTON_LEFT ? -1 : 0;
    lean_toward(player.lean.pitch, down);
    lean_toward(player.lean.heading, -right);
    lean_toward(player.lean.roll, right);
    player.angles.roll = ROLL_PER_LEAN * player.lean.roll;
}

// The camera's pitch goes along.
void level_the_bow(SubState& state) {
    constexpr int RATE = 16;
    int &pitch = state.player.angles.pitch, &camera_pitch = state.camera.rotation.pitch;
    if (std::abs(pitch) < RATE) {
        pitch = camera_pitch = 0;
        return;
    }
    // The camera has to come first, since its direction is taken from the craft's pitch: at 16 the
    // next line makes that 0, and its sign would be lost.
    camera_pitch -= RATE * sign_of(pitch);
    pitch -= RATE * sign_of(pitch);
}

// False when the border or the ground is in the way.
bool advance(SubState& state) {
    SubPlayer& player = state.player;
    PsxVector next = submarine_advance(player.place, player.axes.forward, player.speed);
    // Has to precede the look at the ground, as a place off the map has no cell.
    if (!submarine_is_over_map(next)) return false;
    if (next.y >= state.cells[submarine_cell_at(next)].depth * SUB_UNIT) {
        // A negative pitch is a bow that points down. The craft stays where it is, and the
        // levelled bow counts from the next step, when the axes are made again.
        if (player.angles.pitch < 0) level_the_bow(state);
        return false;
    }
    if (next.y < SUB_SURFACE * SUB_UNIT) {
        if (player.angles.pitch > 0) level_the_bow(state);
        // The surface doesn't stop the craft: it slides along below it, and the move counts as
        // made.
        next.y = SUB_SURFACE * SUB_UNIT;
    }
    player.place = next;
    return true;
}

// A unit vector reaches a cell far.
uint32_t submarine_probe_cell(const SubState& state, const PsxVector& direction) {
    const PsxVector point = state.player.place + direction * SUB_CELL_SIZE;
    const SubCell& cell = state.cells[submarine_cell_at(point)];
    uint32_t status = 0;
    if (submarine_mine_is_at(cell, point)) status |= SUB_STATUS_MINE_NEAR;
    if (cell.depth < submarine_units(point).y) status |= SUB_STATUS_PROBE;
    return status;
}

uint32_t probe_around(const SubState& state) {
    const auto& [right, up, forward] = state.player.axes;
    uint32_t status = 0;
    for (const PsxVector& along : {forward, -forward}) {
        // Near the bottom there is ordinarily ground a cell below the craft, so these slanting
        // probes count for mines only.
        for (const PsxVector& direction : {along + up, along - up})
            status |= submarine_probe_cell(state, direction) & SUB_STATUS_MINE_NEAR;
        // One cell and two cells along, and half a cell along with half a cell to either side.
        for (const PsxVector& direction : {along, along * 2, (along + right) / 2, (along - right) / 2})
            status |= submarine_probe_cell(state, direction);
    }
    return status;
}

}  // namespace

void submarine_player_input(SubState& state, const SubInput& input) {
    SubPlayer& player = state.player;
    shift_gear(player, input.held);
    if (input.pressed & FIRE) submarine_torpedo_fire(state);
    change_depth(state, input.held);
    player.angles = submarine_steered(player.angles, input.held);
    submarine_camera_follow(state, input.held);
    // Without keys the leans run out, so a craft that has stopped, or whose camera preset doesn't
    // bank, rights itself step by step.
    bank(player, state.camera.preset.banks && player.gear != SUB_GEAR_STOP ? input.held : 0);
    submarine_camera_choose(state.camera, input.pressed);
}

void submarine_player_move(SubState& state) {
    SubPlayer& player = state.player;
    player.axes = submarine_orientation(player.angles);
    player.status = 0;
    if (!advance(state)) player.status |= SUB_STATUS_BLOCKED;
    player.cell = submarine_cell_at(player.place);
    // The cell has to be the new one by now. This is asked even after a blocked move, since a
    // change of depth alone can reach a mine. A mine that has gone off is no longer live and can't
    // strike twice.
    if (submarine_mine_set_off(state.cells[player.cell], player.place)) {
        player.hull -= MINE_DAMAGE;
        state.shake.amplitude += 6 * SUB_SHAKE_KICK;
    }
    player.status |= probe_around(state);
    submarine_tubes_reload(player.tubes);
}
