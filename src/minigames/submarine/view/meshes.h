// The craft's two shapes in their four paints. The bow points along +z, and the light is baked in.
#pragma once

#include "minigames/submarine/missions.h"

struct SubFace {
    std::array<int, 3> corners;  // clockwise from outside
    std::array<uint32_t, 3> colours;
};

struct SubCraftModel {
    std::vector<PsxVector> vertices;  // in units
    std::vector<SubFace> faces;
};

const SubCraftModel& submarine_craft_model(SubModel model);
