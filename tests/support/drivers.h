// The three drivers and the three graphics modes, for tests that look at something in each.
#pragma once

#include <gtest/gtest.h>

#include "engine/config.h"
#include "engine/context.h"

constexpr DriverType DRIVERS[] = {DriverType::Direct3D, DriverType::Software, DriverType::OpenGL};
constexpr const char* MODE_NAMES[] = {"low", "centred", "high"};

inline std::string driver_name(DriverType driver) {
    return driver == DriverType::Direct3D ? "direct3d" : driver == DriverType::Software ? "software" : "opengl";
}

using Setting = std::tuple<DriverType, GraphicsMode>;

inline std::string name_of(const Setting& setting) {
    return driver_name(std::get<DriverType>(setting)) + "_" + MODE_NAMES[std::get<GraphicsMode>(setting)];
}

inline auto every_setting() {
    return testing::Combine(testing::ValuesIn(DRIVERS),
                            testing::Values(GRAPHICS_MODE_LOW, GRAPHICS_MODE_CENTRED, GRAPHICS_MODE_HIGH));
}

// For a test that takes each driver in one mode only, and is named after the driver.
struct DriverInMode {
    GraphicsMode mode;
    DriverType driver;

    std::string name() const { return driver_name(driver); }
};
