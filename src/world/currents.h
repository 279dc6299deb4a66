// Three bridges that swing under the player's steps.
#pragma once

#include <array>
#include <cstdint>

#include "world/geometry.h"

struct WmMesh;

struct WmCurrents {
    std::array<uint8_t, 3> strengths{};
    uint8_t phase = 0;
    WmVector push;  // on whoever stands there
};
inline WmCurrents wm_currents;

void wm_currents_step();

// Swings the bridge of the player's mesh, if it has one, and works out the push.
void wm_currents_apply(WmMesh& mesh, const WmVector& player);

// As the saved game keeps them.
uint32_t wm_currents_pack();
void wm_currents_unpack(uint32_t word);
