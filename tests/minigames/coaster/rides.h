// Rides without a screen: a straight one to put things on, and the sample's.
#pragma once

#include <gtest/gtest.h>

#include "engine/input.h"
#include "engine/lgp.h"
#include "engine/random.h"
#include "minigames/coaster/step.h"
#include "minigames/coaster/view.h"
#include "model/fixed_matrix.h"
#include "tests/support/files.h"

inline CoasterView small_view() {
    EngineContext ctx;
    ctx.viewport_width = 320;
    ctx.viewport_height = 240;
    return coaster_view(ctx);
}

struct Rider {
    CoasterState state;
    int steps = 0;

    explicit Rider(const CoasterData& data) : state(coaster_reset(data, small_view())) {
        psx_set_column_vector_mode(false);  // as the module does
        eng_srand(1);
    }
    void step(int count = 1, uint32_t buttons = 0) {
        while (count-- > 0) coaster_step(state, buttons, steps++ * 1000 / COASTER_STEPS_PER_SECOND);
    }
};

// Level along z, with the eye at the origin. Every model is a box of 400, and there is a path of each of these:
enum { PATH_AHEAD, PATH_LINE, PATH_HIGH };
inline CoasterData straight_ride() {
    CoasterData data;
    for (int z = 0; z < 800 * 40; z += 40) {
        data.rail_a.push_back(psx_short(-50, 100, z));
        data.rail_b.push_back(psx_short(50, 100, z));
    }
    data.rail_angles.resize(data.rail_a.size());
    data.triangles.resize(10);
    for (CoasterModel& model : data.models)
        model = {0, 2, {{{0, 0, 200}, {0, 0, -200}, {0, 200, 0}, {0, -200, 0}, {200, 0, 0}, {-200, 0, 0}}}};
    data.paths = {{{0, 400, -2900}},  // just under the sight
                  {{0, 0, -1000}, {100, 0, -1000}, {100, 100, -1100}, {0, 100, -1100}},
                  {{0, 100, -1000}}};
    return data;
}

struct SampleFiles {
    Bytes addresses, block;
};

inline SampleFiles sample_ride_files() {
    EXPECT_TRUE(lgp_open(build_path("sample-game/data/minigame/coaster.lgp"), LGP_COASTER));
    return {lgp_load("xbinadr.bin", LGP_COASTER).value(), lgp_load("xbin.bin", LGP_COASTER).value()};
}

inline CoasterData sample_ride() {
    const SampleFiles files = sample_ride_files();
    return coaster_data_parse(files.addresses, files.block).value();
}
