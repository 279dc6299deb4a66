// Scales that go by an actor's size.
#pragma once

#include <algorithm>

#include "effects/point.h"

// At which a model that measures `model_size` measures `size`.
constexpr int eff_scale_for(int size, int model_size) { return size * PSX_ONE / model_size; }

// Most programs stop just short of eight times.
constexpr int LARGEST_SCALE = 32767;
constexpr int eff_capped_scale(int scale, int factor = PSX_ONE) {
    return int(std::min<int64_t>(int64_t{scale} * factor >> 12, LARGEST_SCALE));
}

// Growth by `step` a frame that falls back to seven times whenever it would pass that.
constexpr int eff_grown_scale(int start, int step, int frames) {
    for (; frames > 0; frames--) start = start + step > LARGEST_SCALE ? 7 * PSX_ONE : start + step;
    return start;
}
