// The player's own key map in "vmrinput.cfg", which input_config_read (service.h) takes over at the start.
#pragma once

#include <cstdint>

#include "engine/input.h"

// The controller mode in the SaveRecord's options word.
constexpr uint16_t OPTIONS_CONTROLLER_BITS = 0x000C, OPTIONS_CONTROLLER_CUSTOM = 0x0004;

// The map to go back to when the player returns from the normal keys to the custom ones.
inline ButtonMap keymap_backup{};

// Stores the controller mode and the live map.
void input_config_write();
