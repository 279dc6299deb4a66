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

// For what is added to the picture: these start at black, so that nothing has an edge. The stages are bright, so only a
// strong hue is still a colour once it is added.
constexpr ColourRamp WHITE_LIGHT = {{0x000000, 0x484C58, 0xA4A8B4, 0xFFFFFF}};
constexpr ColourRamp FIRE = {{0x000000, 0x981004, 0xF05808, 0xFFC050}};
constexpr ColourRamp EMBER = {{0x000000, 0x6C0404, 0xD81C08, 0xFF7830}};
constexpr ColourRamp AMBER = {{0x000000, 0x6C2804, 0xD87010, 0xFFC878}};
constexpr ColourRamp GOLD = {{0x000000, 0x604004, 0xD09C18, 0xFFF090}};
constexpr ColourRamp LIGHTNING = {{0x000000, 0x28287C, 0xA8A070, 0xFFFFD8}};
constexpr ColourRamp VENOM = {{0x000000, 0x184804, 0x48A80C, 0xB0F048}};
constexpr ColourRamp LEAF = {{0x000000, 0x045018, 0x18C048, 0xA0FFA8}};
constexpr ColourRamp MINT = {{0x000000, 0x045048, 0x10C8A0, 0x98FFE8}};
constexpr ColourRamp CYAN = {{0x000000, 0x003C78, 0x08A0F0, 0x90F0FF}};
constexpr ColourRamp FROST = {{0x000000, 0x102C78, 0x4888E8, 0xD0F0FF}};
constexpr ColourRamp AZURE = {{0x000000, 0x041490, 0x1850FC, 0x90C0FF}};
constexpr ColourRamp VIOLET = {{0x000000, 0x300478, 0x7820F0, 0xD0A0FF}};
constexpr ColourRamp MAGENTA = {{0x000000, 0x640058, 0xD818C0, 0xFF98F0}};
constexpr ColourRamp ROSE = {{0x000000, 0x6C0C30, 0xE84088, 0xFFB8D8}};
constexpr ColourRamp BLOOD = {{0x000000, 0x680004, 0xD80410, 0xFF6858}};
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
