// Pieces that are torn out of the floor, and show its picture.
//
//     const auto soil = std::make_shared<const Soil>(centre, 4000, std::vector{mesh_rough_rock({300, 200, 300}, 1)});
//     eff_task_add(Clod{.soil = soil, .at = centre, .velocity = {0, -200, 0}, .life = 15, .fade = fading_out(10, 5)});
#pragma once

#include "effects/kit/chance.h"
#include "effects/kit/ground_picture.h"
#include "effects/kit/particles.h"

// It takes two capture slots, and can be drawn from the frame after it was made.
struct Soil {
    Soil(Xyz centre, int reach, const std::vector<EffectMesh>& clod_shapes);  // in battle space

    GroundPicture solid, fading;  // the second is added to the picture
    std::vector<EffectMesh> clods;
};
using SharedSoil = std::shared_ptr<const Soil>;

std::vector<EffectMesh> eff_three_stones();  // for that, of radius 2,600 at most

// On an even floor a heave shows only by its shade. Level faces get the full tint, and slopes less, most so where they
// turn from the sun.
EffectMesh slope_shaded(EffectMesh ground);

// A task, which also fits into a Swarm. It moves as a Prop does.
struct Clod {
    SharedSoil soil;
    int shape = rand_below(int(soil->clods.size()));
    Xyz at = {}, velocity = {}, gravity = {};
    int drag = 0;
    Bounce bounce = {};
    int life = 1;
    int scale = PSX_ONE;
    Ramp fade = 0;
    Xyz angles = rand_angles(), spin = {};
    Order order = Order::Yxz;
    Space in = {};

    bool run(int frame);
};
