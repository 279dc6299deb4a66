// For the benchmarks that start the whole game.
#pragma once

#include <algorithm>

#include "engine/config.h"
#include "platform/settings.h"
#include "tests/support/files.h"

// The sample game of the build folder, with a copy of its settings: the tests share the original.
inline void bench_use_sample_game(DriverType driver = DriverType::Direct3D) {
    write_file("settings.ini", read_text(build_path("sample-game/settings.ini")));
    settings_use_file(build_path("bench/settings.ini"));
    settings_set_number(KEY_GRAPHICS, "Driver",
                        std::ranges::find(DRIVER_OF_SETTING, driver) - DRIVER_OF_SETTING.begin());
}
