// From the buttons to the player's move, facing, climb and bank. Whether the ground allows the move is seen later.
#pragma once

#include <cstdint>

#include "engine/input.h"

// Only who took the control away can give it back.
enum class ControlReason { HandOver, Menu, Boarding, Script, Stall, Track, Anybody };

constexpr int DEEP_TOP = -3000;  // the submarine rises no higher on the deep map

struct WmMovement {
    bool control = true;
    ControlReason reason = ControlReason::HandOver;
    uint32_t previous_buttons = 0;
    uint32_t carried_buttons = 0;  // down since before the map came, or came back
    int thrust = 0;
    int tilt = 0;        // of the nose
    bool aloft = false;  // clear of the ground, so that it may descend
};
inline WmMovement wm_movement;

void wm_control_set(bool on, ControlReason reason);

// What is down now is nothing that the map was asked for, such as the page keys that ended a battle or the cancel that
// closed the menu.
void wm_buttons_carry();
uint32_t wm_buttons_held();  // of the carried ones only those that go and drive, until they are pressed anew

void wm_move_step();
void wm_height_clamp();  // keeps what flies or dives above the ground
