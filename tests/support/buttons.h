// Short names for the buttons that a test presses. Several are joined with |.
#pragma once

#include "engine/input.h"

constexpr uint32_t Confirm = BUTTON_CONFIRM, Cancel = BUTTON_CANCEL, Menu = BUTTON_MENU, Switch = BUTTON_SWITCH;
constexpr uint32_t Up = BUTTON_UP, Down = BUTTON_DOWN, Left = BUTTON_LEFT, Right = BUTTON_RIGHT;
constexpr uint32_t PageUp = BUTTON_PAGE_UP, PageDown = BUTTON_PAGE_DOWN, Camera = BUTTON_CAMERA, Target = BUTTON_TARGET;
constexpr uint32_t Assist = BUTTON_ASSIST, Pause = BUTTON_PAUSE, Escape = BUTTON_ESCAPE, Enter = BUTTON_ENTER;
