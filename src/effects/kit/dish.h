// A shallow dish on y = 0, bulging upwards, in two layers: one coloured, and one that shows a texture of 128 texels.
#pragma once

#include "effects/kit/shapes.h"

inline EffectMesh mesh_dish(Rgb middle, Rgb rim) {
    constexpr int SIDES = 16, RADIUS = 1197;
    std::vector<OutlinePoint> outline = {{0, -278},   {112, -274}, {333, -250}, {534, -204},
                                         {704, -140}, {834, -72},  {914, -12},  {RADIUS, -4}};
    const EffectMesh skin = textured(mesh_lathe({outline.begin(), outline.end() - 2}, SIDES), {0, 0, 127, 127}, 0x7800);
    for (OutlinePoint& point : outline) point.colour = eff_mix(middle, rim, point.radius * PSX_ONE / 914);
    outline.back().colour = 0;
    return joined(skin, mesh_lathe(outline, SIDES));
}
