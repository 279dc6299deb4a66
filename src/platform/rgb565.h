// The pixel of the screen: five bits of red, six of green, five of blue.
#pragma once

#include <cstdint>

// From 0x00RRGGBB; the low bits are cut off, not rounded.
constexpr uint16_t rgb_to_565(uint32_t rgb) {
    return static_cast<uint16_t>((rgb >> 8 & 0xF800) | (rgb >> 5 & 0x07E0) | (rgb >> 3 & 0x001F));
}
