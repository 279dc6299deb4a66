// The three drivers in the three graphics modes, for tests that look at a game in each.
#pragma once

#include <gtest/gtest.h>

#include "tests/support/screen.h"

using Setting = std::tuple<DriverType, GraphicsMode>;

inline std::string name_of(const Setting& setting) {
    constexpr const char *DRIVERS[] = {"direct3d", "software", "", "opengl"}, *MODES[] = {"low", "centred", "high"};
    return DRIVERS[int(std::get<0>(setting))] + std::string("_") + MODES[std::get<1>(setting)];
}

inline auto every_setting() {
    return testing::Combine(testing::Values(DriverType::Direct3D, DriverType::Software, DriverType::OpenGL),
                            testing::Values(GRAPHICS_MODE_LOW, GRAPHICS_MODE_CENTRED, GRAPHICS_MODE_HIGH));
}
