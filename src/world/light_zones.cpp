/*
 * Keeps a fixed set of zones and works out from them the daylight at the player's place. A zone is
 * picked by number and filled in through the pointer that comes back, which stays valid because
 * the array never moves. Each wm_zones_apply starts again from the default daylight.
 */
#include "world/light_zones.h"

#include <algorithm>

namespace {

constexpr int ZONE_UNIT = 1024;
constexpr int64_t PLAIN_LIGHT = 1774;  // 4096 is 1.0
constexpr int LIGHT_PER_BYTE = 7;      // so a zone's 255 is about the plain light

std::array<WmLightZone, 16> zones;
WmLightZone* selected = nullptr;

// `outside` is the distance beyond the radius. With a width of 2048 and 512 outside, a light byte
// of 255 gives (443 + 1338) >> 4 = 111, and a byte of 0 gives 443 >> 4 = 27.
WmDaylight daylight_in(const WmLightZone& zone, int64_t outside, int64_t width) {
    const int64_t inside = width - outside;
    WmDaylight day;
    for (size_t i = 0; i < day.light.size(); i++) {
        day.light[i] = (PLAIN_LIGHT * outside / width + zone.light[i] * LIGHT_PER_BYTE * inside / width) >> 4;
        day.sky_top[i] = (day.sky_top[i] * outside + zone.sky_top[i] * inside) / width;
        day.sky_horizon[i] = (day.sky_horizon[i] * outside + zone.sky_horizon[i] * inside) / width;
    }
    return day;
}

}  // namespace

void wm_zones_reset() {
    zones = {};
    selected = nullptr;
    wm_daylight = {};
}

WmLightZone* wm_zone_select(int number) {
    if (number >= 0 && number < std::ssize(zones)) selected = &zones[number];
    return selected;
}

WmLightZone* wm_zone_selected() { return selected; }

int wm_zone_direction(const WmVector& from) {
    return selected ? modulo(wm_direction_to(from, selected->position), PSX_TURN) : 0;
}

void wm_zones_apply(const WmVector& player) {
    wm_daylight = {};
    for (const WmLightZone& zone : zones) {
        const int64_t outside =
            std::max<int64_t>(wm_distance(player, zone.position) - int64_t{zone.radius} * ZONE_UNIT, 0);
        const int64_t width = int64_t{zone.fade_width} * ZONE_UNIT;
        // Zones aren't mixed: where several reach the player, the last in the array wins. A fade
        // width of 0 never passes this test, which also keeps daylight_in from dividing by zero.
        if (zone.active && outside < width) wm_daylight = daylight_in(zone, outside, width);
    }
}
