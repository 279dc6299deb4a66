// The sand pit, as those who stand on it know it.
#pragma once

#include <array>
#include <memory>

#include "effects/program.h"

struct SandPit {
    static constexpr Xyz CENTRE = {0, 0, -2000};  // whatever the battle's layout
    static constexpr int RINGS = 17, RING_STEP = 256, FRAMES = 120;

    int open = 0;  // its scale
    std::array<int, RINGS> depths = {}, greys = {};

    int height_at(Xyz point) const;  // 0 outside
};

// Each member sinks with the surface, and those among the targets spiral in.
void eff_sand_pit_take_party(const std::shared_ptr<const SandPit>& pit, RowMask targets);
