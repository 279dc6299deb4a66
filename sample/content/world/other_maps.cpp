// The floor of the sea, and the snowfield.
#include "sample/content/world/places.h"
#include "sample/content/world/props.h"
#include "sample/shading.h"

namespace sample::world {

// One can dive anywhere, so all of it is free.
Land sea_floor() {
    Land land = {BLOCK_CELLS, BLOCK_CELLS};
    for (int z = 0; z < land.depth; z++) {
        for (int x = 0; x < land.width; x++) {
            const float dunes = 0.6f * noise(x / 4.0f, z / 4.0f, 8) + 0.4f * noise(x / 2.0f, z / 2.0f, 16);
            const float trench = ramp(0.09f, 0.02f, std::abs(noise(x / 8.0f + 1, z / 8.0f + 2, 4) - 0.5f));
            const Surface look = trench > 0.5f ? Surface::Rock : dunes > 0.58f ? Surface::Weed : Surface::Silt;
            land.at(x, z) = {std::lerp(-4500 + 900 * dunes, -5200.0f, trench), look, SEA, OPEN_SEA};
        }
    }
    for (int i = 0; i < 400; i++) {
        const Spot spot = {chance(i, 1) * land.width, chance(i, 2) * land.depth};
        if (land.at(int(spot.x), int(spot.z)).look == Surface::Weed) add_kelp(land, spot, 0.6f + 0.5f * chance(i, 3));
    }
    return land;
}

// A beaten track to the hut, which monsters keep off. Drifts have covered it here and there.
void add_track(Land& land) {
    auto across = [](int z) { return int(std::lround(32 + 3 * std::sin(0.4f * float(z)))); };
    for (int z = SNOWFIELD_EXIT.plot.z; z < int(SNOWFIELD_ARRIVAL.z); z++) {
        const auto [west, east] = std::minmax({across(z), across(z + 1)});
        for (int x = west; x <= east && z % 7 != 0; x++) land.at(x, z).look = Surface::Road;
    }
}

// A bowl in the rock, with a gap in the north that leads to a hut.
Land snowfield() {
    Land land = {2 * BLOCK_CELLS, 2 * BLOCK_CELLS};
    const Plot exit = SNOWFIELD_EXIT.plot;
    const Plot gap = {exit.x, exit.z - 2, exit.width + 1, 8};
    for (int z = 0; z < land.depth; z++) {
        for (int x = 0; x < land.width; x++) {
            const float rough = noise(x / 2.0f, z / 2.0f, 32);
            const float beyond =
                gap.has(x, z) ? -1 : std::hypot(x - 32.0f, z - 32.0f) - 12 - 2 * noise(x / 4.0f, z / 4.0f, 16);
            const float height = 330 * noise(x / 4.0f + 3, z / 4.0f, 16) + (700 + 900 * rough) * ramp(-1, 3, beyond);
            land.at(x, z) = beyond > 0 ? GroundPoint{height, Surface::Rock, MOUNTAIN, BOWL_RIM}
                                       : GroundPoint{height, Surface::Snow, SNOW, beyond > -4 ? BOWL_RIM : BOWL};
        }
    }
    add_track(land);
    land.marks.push_back({exit, {}, SNOWFIELD_EXIT.trigger});
    add_house(land, exit.x + 1, exit.z - 1, true);
    for (Spot spot : {Spot{29.4f, 19.5f}, {34.6f, 19.5f}, {25, 28}, {39, 35}, {28, 38}}) add_fir(land, spot, 1.1f);
    return land;
}

}  // namespace sample::world
