// Players who have only the buttons.
#pragma once

#include <cstdlib>

#include "engine/input.h"
#include "minigames/submarine/helm.h"
#include "minigames/submarine/roots.h"
#include "minigames/submarine/state.h"

inline uint32_t steer_to(const SubPlayer& player, const SubAngles& wanted) {
    const int right = submarine_turn_between(player.angles.heading, wanted.heading);
    const int up = wanted.pitch - player.angles.pitch;
    uint32_t buttons = 0;
    if (std::abs(right) >= SUB_HEADING_RATE) buttons |= right > 0 ? BUTTON_RIGHT : BUTTON_LEFT;
    if (std::abs(up) >= SUB_PITCH_RATE) buttons |= up > 0 ? BUTTON_DOWN : BUTTON_UP;
    return buttons;
}

inline uint32_t shift_to(const SubPlayer& player, int gear) {
    return gear == 18 || player.gear < gear ? BUTTON_MENU : player.gear > gear ? BUTTON_CANCEL : Button{};
}

// Stays above ground and mines, closes on the nearest craft, and fires whenever one is locked.
inline uint32_t pilot_buttons(const SubState& state) {
    constexpr int CRUISING_DEPTH = 420, SAFE_DEPTH = 444;
    const SubPlayer& player = state.player;
    const SubEnemy* nearest = nullptr;
    bool locked = false;
    for (const SubEnemy& enemy : state.enemies) {
        if (enemy.in_play() && (!nearest || enemy.bearing.range < nearest->bearing.range)) nearest = &enemy;
        locked |= enemy.sonar == SubSonar::Locked;
    }
    if (!nearest) return 0;

    const PsxVector way = submarine_units(nearest->place - player.place);
    const int depth = submarine_units(player.place).y, across = submarine_length({way.x, 0, way.z});
    SubAngles wanted = submarine_angles_toward(way);
    wanted.pitch = across > 320 ? 0 : std::clamp(wanted.pitch, -300, 300);
    const bool ahead = std::abs(submarine_turn_between(player.angles.heading, wanted.heading)) < 600;
    const bool diving_too_deep = depth > SAFE_DEPTH && player.angles.pitch < 0;
    const int gear = !ahead || across < 220 || diving_too_deep ? SUB_GEAR_STOP : across < 300 ? 16 : 18;

    uint32_t buttons = steer_to(player, wanted) | shift_to(player, gear);
    if (depth != CRUISING_DEPTH) buttons |= depth > CRUISING_DEPTH ? BUTTON_PAGE_UP : BUTTON_CAMERA;
    if (locked && state.instruments.steps % 2) buttons |= BUTTON_SWITCH;
    return buttons;
}

// Makes for the nearest of the mines that lie above all ground.
inline uint32_t mine_hunter_buttons(const SubState& state) {
    const SubPlayer& player = state.player;
    const PsxVector at = submarine_units(player.place);
    PsxVector way = {0, 0, 2 * SUB_HALF_MAP};
    for (int cell = 0; cell < SUB_GRID * SUB_GRID; cell++) {
        if (state.cells[cell].mine != SubMine::Live || state.cells[cell].mine_depth != 512) continue;
        const PsxVector to_mine = submarine_cell_centre(cell, 480) - at;
        if (submarine_length(to_mine) < submarine_length(way)) way = to_mine;
    }
    const int heading = submarine_atan2(way.x, way.z);
    const bool ahead = std::abs(submarine_turn_between(player.angles.heading, heading)) < 100;
    return steer_to(player, {0, heading}) | shift_to(player, ahead ? 17 : SUB_GEAR_STOP) |
           (way.y < 0 ? BUTTON_PAGE_UP : Button{});
}
