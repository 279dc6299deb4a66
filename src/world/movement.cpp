/*
 * Turns the held buttons into one move of the player for each update. wm_move_step drops released
 * buttons from the carried ones, then controlled_move reads the input, lets steer or walk make a
 * move of it, and serves sounds and the other buttons. wm_height_clamp compares the height with
 * the ground and sets `aloft`, which climb and dive read before they let the player descend. The
 * camera's target angle is shared: steering changes it, and both the facing and the move are taken
 * from it.
 */
#include "world/movement.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

#include "engine/input.h"
#include "ui/input.h"
#include "world/camera.h"
#include "world/currents.h"
#include "world/drift.h"
#include "world/entities/placing.h"
#include "world/mode.h"
#include "world/music.h"
#include "world/random.h"
#include "world/script/calls.h"
#include "world/steps.h"
#include "world/terrain/move_fan.h"
#include "world/view/mini_map.h"

namespace {

constexpr uint32_t SHOULDERS = BUTTON_PAGE_UP | BUTTON_PAGE_DOWN;
constexpr uint32_t TURNING = BUTTON_LEFT | BUTTON_RIGHT | SHOULDERS;

constexpr int CLIMB = 50 * WM_FRAME_STEP, DIVE = 30 * WM_FRAME_STEP;
constexpr int LOWEST_FLIGHT = 500, DEEP_BOTTOM = -5000, CLEARANCE = 200, HIGHEST_GROUND_FOR_PLANES = 2000;
constexpr int NOSE_DOWN = 10, FULL_ROLL = 128;
constexpr int DRIVING_PITCH = 32, PITCH_STEPS = 8;

// What the buttons ask for in one update.
struct Input {
    uint32_t held = 0, pressed = 0;
    int speed = 0;
    std::optional<int> direction;  // on the screen: 0 is down
    WmVector move;
};

int speed_of(int model) {
    if (model == MODEL_AIRSHIP) return 120 * WM_FRAME_STEP;
    if (BIRDS.has(model) || model == MODEL_PLANE) return 60 * WM_FRAME_STEP;
    return (model == MODEL_BUGGY ? 45 : 30) * WM_FRAME_STEP;
}

void switch_view(const Input& input) {
    if (wm_camera.view_mode == VIEW_FLIGHT || wm_on(MapKind::Small)) return;
    // The page keys turn the camera, so holding one goes over to the view in which that works.
    if (wm_camera.view_mode != VIEW_BEHIND && input.held & SHOULDERS) wm_view_mode_set(VIEW_BEHIND);
    if (input.pressed & (BUTTON_CAMERA | BUTTON_TARGET) && !wm_camera.pitch_override && !wm_on(MapKind::Deep)) {
        wm_view_mode_set(wm_camera.view_mode == VIEW_ABOVE ? VIEW_BEHIND : VIEW_ABOVE);
    }
}

void read_direction(Input& input) {
    const int side = input.held & BUTTON_RIGHT ? 1 : input.held & BUTTON_LEFT ? -1 : 0;
    const int along = input.held & BUTTON_DOWN ? 1 : input.held & BUTTON_UP ? -1 : 0;
    input.move = {side * input.speed, 0, along * input.speed};
    // A diagonal keeps three quarters on each axis: a speed of 60 becomes 45 and 45, a length of
    // about 64. The shift rounds down, so 90 becomes 67 one way and -68 the other.
    if (side && along) input.move = {3 * input.move.x >> 2, 0, 3 * input.move.z >> 2};
    if (side) {
        // Right gives 1024, right with down 512, and right with up 1536; left gives the same
        // numbers negated.
        input.direction = side * (QUARTER_TURN - along * QUARTER_TURN / 2);
    } else if (along) {
        input.direction = along < 0 ? HALF_TURN : 0;
    }
}

Input read_input(int model) {
    Input input = {.held = wm_buttons_held(), .speed = speed_of(model)};
    // Carried buttons are taken out here too, because wm_buttons_held lets those that drive
    // through: a confirm held since before the map came drives, but doesn't count as pressed.
    input.pressed = input.held & ~(wm_movement.previous_buttons | wm_movement.carried_buttons);
    switch_view(input);
    if (model == MODEL_PLANE && input.held & BUTTON_CANCEL) input.held &= ~DIRECTION_BUTTONS;
    // On the surface too, confirm drives the submarine ahead.
    if (model == MODEL_SUBMARINE && wm_camera.view_mode == VIEW_BEHIND && !wm_on(MapKind::Deep) &&
        input.held & BUTTON_CONFIRM) {
        // Down has to be cleared, since read_direction prefers it to up.
        input.held = (input.held & ~BUTTON_DOWN) | BUTTON_UP;
    }
    read_direction(input);
    return input;
}

// Each key is worth 16 an update while up or down is held, else 32, and an arrow together with its
// page key counts twice. The deep map halves this unless the page key is held. In reverse the
// arrows change sides but the page keys don't.
int steered_turn(uint32_t held) {
    const bool deep = wm_on(MapKind::Deep);
    const bool reversing = wm_camera.view_mode == VIEW_BEHIND && !deep && held & BUTTON_DOWN;
    auto towards = [&](uint32_t key, uint32_t shoulder) {
        const int keys = ((held & key) != 0) + ((held & shoulder) != 0);
        const int turn = keys * 8 * WM_FRAME_STEP * (held & (BUTTON_UP | BUTTON_DOWN) ? 1 : 2);
        return deep && !(held & shoulder) ? turn / 2 : turn;
    };
    return towards(reversing ? BUTTON_LEFT : BUTTON_RIGHT, BUTTON_PAGE_DOWN) -
           towards(reversing ? BUTTON_RIGHT : BUTTON_LEFT, BUTTON_PAGE_UP);
}

WmVector thrust_move(const Input& input, bool gliding) {
    const int wanted = input.held & (gliding ? DIRECTION_BUTTONS : BUTTON_CONFIRM) ? input.speed : 0;
    // Thrust closes a quarter of the gap in each update: from 0 towards 240 it goes 60, 105, 138,
    // and rounding down lets it settle at 237. On the deep map it changes at once.
    const int thrust = wm_movement.thrust = wm_on(MapKind::Deep) ? wanted : (3 * wm_movement.thrust + wanted) >> 2;
    if (!gliding) return {0, 0, -thrust};
    // Only the signs of the move are used, so a diagonal glide has the full thrust on both axes,
    // and letting go of the arrows stops it at once.
    return {sign_of(input.move.x) * thrust, 0, sign_of(input.move.z) * thrust};
}

// These two answer how the nose is to tilt.
int climb(uint32_t held, WmEntity& player) {
    int& y = player.position.y;
    const bool may_descend = y > LOWEST_FLIGHT && wm_movement.aloft && player.ground.type != TERRAIN_CRATER;
    // Up pushes the nose down. Above the height limit the player sinks without any key, and even
    // where it may not descend.
    if ((held & BUTTON_UP && may_descend) || y > wm_camera.height_limit) {
        y -= CLIMB;
        return NOSE_DOWN;
    }
    // A climb begins only if a whole step still ends below the limit, so climbing never passes it.
    if (!(held & BUTTON_DOWN) || y >= wm_camera.height_limit - CLIMB) return 0;
    y += CLIMB;
    return -NOSE_DOWN;
}

int dive(uint32_t held, WmEntity& player) {
    int& y = player.position.y;
    if (held & BUTTON_UP && wm_movement.aloft && y > DEEP_BOTTOM) {
        y -= DIVE;
        return NOSE_DOWN;
    }
    if (!(held & BUTTON_DOWN) || y >= DEEP_TOP) return 0;
    y += DIVE;
    return -NOSE_DOWN;
}

void lean(int roll, int nose, const WmEntity& player) {
    int& bank = wm_camera.bank;
    if (wm_camera.view_mode == VIEW_FLIGHT) {
        const int inertia = roll != 0 || (player.moved && std::abs(bank) > 15) ? 5 : 3;
        // A rounded running average: with an inertia of 5 and a roll of 128, the bank goes 0, 4, 8
        // and so on. The weights add up to a power of two, which lets the shift divide.
        bank = (((1 << inertia) - 1) * bank + roll + (1 << (inertia - 1))) >> inertia;
        wm_movement.tilt = (3 * wm_movement.tilt + nose) >> 2;
        wm_entities.attitude = {.pitch = wm_movement.tilt + 4, .yaw = 4 * bank, .roll = -2 * bank};
    }
    // The rounding would otherwise hold a small bank for good: at an inertia of 3, (7 * 4 + 4) >>
    // 3 is 4 again. With a roll asked for, the bank must be left alone, as its first step is no
    // bigger than 4.
    if (roll == 0 && std::abs(bank) <= 4) bank = 0;
}

void face_ahead(const Input& input, WmEntity& player) {
    if (input.direction) {
        // Up comes out as 0, straight ahead, and right as -1024. Without down the offset is
        // halved, so right alone turns the player by only an eighth of a turn. With no arrow held
        // the last offset stays.
        const int offset = modulo_signed(*input.direction + HALF_TURN, PSX_TURN);
        wm_camera.angle_offset = input.held & BUTTON_DOWN ? offset : offset / 2;
    }
    const int offset = wm_camera.view_mode == VIEW_BEHIND && !wm_on(MapKind::Deep) ? wm_camera.angle_offset : 0;
    wm_entity_face(offset - wm_camera.target_angle + HALF_TURN, player);
}

// Where the camera turns with the player.
WmVector steer(const Input& input, WmEntity& player) {
    const bool flying = wm_camera.view_mode == VIEW_FLIGHT;
    const bool gliding = flying && input.held & BUTTON_SWITCH;
    int turn = gliding ? 0 : steered_turn(input.held);
    if (wm_on(MapKind::Small))
        turn = wm_drift_step(input.held & DIRECTION_BUTTONS, input.pressed & BUTTON_CONFIRM, player);
    // The turn comes before the facing and the move, so that both use this update's angle.
    wm_camera.target_angle = modulo(wm_camera.target_angle + turn, PSX_TURN);

    int roll = input.held & BUTTON_RIGHT ? -FULL_ROLL : input.held & BUTTON_LEFT ? FULL_ROLL : 0;
    WmVector move = input.move;
    if (flying || wm_on(MapKind::Deep)) {
        move = thrust_move(input, gliding);
        // Flying and diving bank only under thrust; otherwise the roll goes back to level.
        if (!(input.held & BUTTON_CONFIRM)) roll = 0;
    } else if (input.direction) {
        wm_entity_face(*input.direction - wm_camera.target_angle, player);
    }

    int nose = flying && !gliding ? climb(input.held, player) : 0;
    if (wm_on(MapKind::Deep)) nose = dive(input.held, player);
    lean(roll, nose, player);
    // Sets the facing anew from the camera. On the small map the one set from the arrows above
    // stands.
    if (!wm_on(MapKind::Small)) face_ahead(input, player);
    // Up to here the move is in the screen's axes, with -z ahead; this turns it into the world's.
    return wm_turn_vector(move, -wm_camera.target_angle);
}

WmVector walk(const Input& input, WmEntity& player) {
    wm_camera.bank /= 2;
    if (input.direction) wm_entity_face(*input.direction, player);
    return input.move;
}

void serve_buttons(uint32_t pressed, const WmEntity& player) {
    if (player.model == MODEL_SUBMARINE && pressed & BUTTON_CANCEL && player.ground.type == TERRAIN_SEA) {
        if (wm_on(MapKind::Deep))
            wm_go_up();
        else
            wm_go_down();
    }
    if (pressed & (BUTTON_PAUSE | BUTTON_ASSIST)) wm_map_mode_next();
    // The menu button counts only during play, not while the map opens, fades or changes. Models
    // other than the airship, the walkers and the buggy have no menu.
    if (!(pressed & BUTTON_MENU) || wm_mode.step != STEP_PLAY) return;
    if (player.model == MODEL_AIRSHIP) wm_call_system(SYSTEM_AIRSHIP_MENU);
    if ((WALKERS | ids(MODEL_BUGGY)).has(player.model) && player.ground.type != TERRAIN_SWINGING_BRIDGE) wm_open_menu();
}

void sound_engine(uint32_t held, const WmVector& move, int model) {
    // Compares with the previous update, so this must run before controlled_move stores the new
    // buttons. The buggy's pitch is then changed only when driving starts or ends.
    const bool driving = held & DIRECTION_BUTTONS, was_driving = wm_movement.previous_buttons & DIRECTION_BUTTONS;
    if (model == MODEL_BUGGY && driving != was_driving) wm_engine_pitch(PITCH_STEPS, driving ? DRIVING_PITCH : 0);
    if (model != MODEL_PLANE) return;
    if (move == WmVector{})
        wm_engine_stop(SOUND_PLANE);
    else
        wm_engine_start(SOUND_PLANE);
}

WmVector controlled_move(WmEntity& player) {
    const Input input = read_input(player.model);
    const bool steered = wm_camera.view_mode >= VIEW_BEHIND || wm_on(MapKind::Small);
    const WmVector move = steered ? steer(input, player) : walk(input, player);
    sound_engine(input.held, move, player.model);
    serve_buttons(input.pressed, player);
    if (input.held & TURNING) wm_random();  // so that the battles depend on the way taken
    // Stored last, as read_input and sound_engine need the old value. With control off this isn't
    // reached, so a button taken down meanwhile counts as pressed on return unless
    // wm_buttons_carry was called.
    wm_movement.previous_buttons = menu_held_mask();
    return move;
}

}  // namespace

// Taking control away always replaces the reason, so the last taker owns it: after Menu and then
// Script, giving back for Menu does nothing. If the stored reason is Anybody, any caller may give
// it back.
void wm_control_set(bool on, ControlReason reason) {
    if (!on) {
        wm_movement.control = false;
        wm_movement.reason = reason;
        return;
    }
    const bool for_anybody = wm_movement.reason == ControlReason::Anybody;
    if (reason != wm_movement.reason && !for_anybody) return;
    wm_movement.control = true;
    // A script that gives control back leaves the camera's focus where it is.
    if (wm_entities.player && (reason != ControlReason::Script || for_anybody)) {
        wm_focus_follow(wm_entities.player->position, FocusEase::Start);
    }
}

void wm_buttons_carry() { wm_movement.carried_buttons = menu_held_mask(); }

uint32_t wm_buttons_held() {
    constexpr uint32_t DRIVING = DIRECTION_BUTTONS | BUTTON_CONFIRM | BUTTON_SWITCH;
    return menu_held_mask() & (DRIVING | ~wm_movement.carried_buttons);
}

void wm_move_step() {
    // A button let go is no longer carried, so its next press counts in full.
    wm_movement.carried_buttons &= menu_held_mask();
    if (WmEntity* player = wm_entities.player) {
        WmVector move = wm_movement.control && wm_ground_known() ? controlled_move(*player) : WmVector{};
        // The bridge's push works even while the player has no control.
        if (player->ground.type == TERRAIN_SWINGING_BRIDGE) move = move + wm_currents.push;
        wm_entity_move_by(move, *player);
    }
    wm_camera_ease();
}

void wm_height_clamp() {
    WmEntity* player = wm_entities.player;
    // On the deep map the height is free in any view, but ground_y is of use only once the ground
    // is known.
    const bool free_in_height = wm_on(MapKind::Deep) ? wm_ground_known() : wm_camera.view_mode == VIEW_FLIGHT;
    if (!player || !free_in_height || wm_camera.takeoff != 0) return;
    // Over ground at 300 the lowest height is 500. At exactly 500 the player isn't aloft and can't
    // descend further.
    const int lowest = player->ground_y + CLEARANCE;
    wm_movement.aloft = player->position.y > lowest;
    if (wm_movement.aloft) return;
    if (player->model == MODEL_SUBMARINE) {
        // Ground above -3200 would otherwise lift the submarine past DEEP_TOP.
        player->position.y = std::min(lowest, DEEP_TOP);
    } else if (player->model == MODEL_AIRSHIP || player->ground_y < HIGHEST_GROUND_FOR_PLANES) {
        player->position.y = lowest;
    } else {
        // Other craft aren't lifted over ground of 2000 or more; their move is taken back, so high
        // ground acts as a wall.
        wm_entity_undo_move(*player);
    }
}
