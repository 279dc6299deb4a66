// The colours of the effects. Pictures and shapes are made of levels from 0 to 1, and a ramp gives each level a colour.
#pragma once

#include <algorithm>
#include <array>

#include "sample/picture.h"

namespace sample {

// The colours at the levels 0, 1/3, 2/3 and 1.
struct ColourRamp {
    std::array<uint32_t, 4> stops;
    bool operator==(const ColourRamp&) const = default;

    Colour at(float level) const {
        const float place = std::clamp(level, 0.0f, 1.0f) * 3;
        const int stop = std::min(int(place), 2);
        return mix(rgb(stops[stop]), rgb(stops[stop + 1]), place - float(stop));
    }
};

// For what is added to the picture: these start at black, so that nothing has an edge.
constexpr ColourRamp WHITE_LIGHT = {{0x000000, 0x484C58, 0xA4A8B4, 0xFFFFFF}};
constexpr ColourRamp FIRE = {{0x000000, 0x8C1804, 0xF87C14, 0xFFF0A8}};
constexpr ColourRamp EMBER = {{0x000000, 0x6C0808, 0xE02C10, 0xFFA860}};
constexpr ColourRamp AMBER = {{0x000000, 0x6C3404, 0xE08C20, 0xFFE4B0}};
constexpr ColourRamp GOLD = {{0x000000, 0x644808, 0xE0B830, 0xFFFCD0}};
constexpr ColourRamp LIGHTNING = {{0x000000, 0x38386C, 0xD8D078, 0xFFFFF0}};
constexpr ColourRamp VENOM = {{0x000000, 0x244C08, 0x70B818, 0xE0FC88}};
constexpr ColourRamp LEAF = {{0x000000, 0x0C5820, 0x40D060, 0xE4FFDC}};
constexpr ColourRamp MINT = {{0x000000, 0x085448, 0x38D8B0, 0xE4FFF8}};
constexpr ColourRamp CYAN = {{0x000000, 0x04486C, 0x20C0EC, 0xDCFCFF}};
constexpr ColourRamp FROST = {{0x000000, 0x1C3870, 0x70ACE8, 0xF4FCFF}};
constexpr ColourRamp AZURE = {{0x000000, 0x0C207C, 0x3470F8, 0xD0E4FF}};
constexpr ColourRamp VIOLET = {{0x000000, 0x38106C, 0x9844EC, 0xF0D8FF}};
constexpr ColourRamp MAGENTA = {{0x000000, 0x640850, 0xE434B8, 0xFFD8F4}};
constexpr ColourRamp ROSE = {{0x000000, 0x6C1C34, 0xF4709C, 0xFFE8F0}};
constexpr ColourRamp BLOOD = {{0x000000, 0x600008, 0xD81420, 0xFFB0A0}};
constexpr ColourRamp MIST = {{0x000000, 0x20262C, 0x485058, 0x808890}};
constexpr ColourRamp DUST = {{0x000000, 0x30241C, 0x6C543C, 0xB49870}};

// For what is opaque or half blended: from the shade to the light.
constexpr ColourRamp STONE = {{0x24201C, 0x544C44, 0x8C8274, 0xC8C0B0}};
constexpr ColourRamp EARTH = {{0x24160C, 0x583820, 0x906438, 0xC8A068}};
constexpr ColourRamp STEEL = {{0x1C2028, 0x505C6C, 0x9CACBC, 0xF4F8FC}};
constexpr ColourRamp BRASS = {{0x382408, 0x886018, 0xD8AC38, 0xFFF4B8}};
constexpr ColourRamp ICE = {{0x24488C, 0x5890D0, 0xA4D4F4, 0xF8FFFF}};
constexpr ColourRamp NIGHT = {{0x6C30B0, 0x381464, 0x180830, 0x080410}};  // darkest in its middle

}  // namespace sample
