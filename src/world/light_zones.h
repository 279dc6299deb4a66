// Points near which the ground's light and the sky take other colours. Scripts also use them as landmarks.
#pragma once

#include <array>
#include <cstdint>

#include "world/geometry.h"

using Rgb = std::array<uint8_t, 3>;

struct WmLightZone {
    bool active = false;
    WmVector position;
    Rgb light{}, sky_top{}, sky_horizon{};
    int fade_width = 0, radius = 0;  // in units of 1024
};

// What the player's place comes to.
struct WmDaylight {
    Rgb light = {0x6E, 0x6E, 0x6E};
    Rgb sky_top = {48, 104, 208}, sky_horizon = {192, 216, 240};
};
inline WmDaylight wm_daylight;

void wm_zones_reset();

// A number that no zone has keeps the selection. Answers the selected zone; null before the first.
WmLightZone* wm_zone_select(int number);
WmLightZone* wm_zone_selected();

int wm_zone_direction(const WmVector& from);  // to the selected zone, or 0

void wm_zones_apply(const WmVector& player);
