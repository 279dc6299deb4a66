// The zandrel, a long-legged runner with a fan of a tail, for the world map and for the race. Its saddle is 30 high.
#pragma once

#include "sample/figure.h"

namespace sample {

// The game tints it, so the colours had best be dull.
Figure bird_figure(Colour feathers, Colour plumes);

// How it carries itself, in degrees but for the hop.
struct BirdGait {
    float stride, neck, nod, wings, flap, hop;
};
constexpr BirdGait BIRD_RUNNING = {48, 16, 6, 12, 6, 2.5f};

// The game steps through a running animation at about its own pace, so a cycle holds two strides.
Pose bird_pose(const BirdGait& gait, float phase);
float bird_lift(const BirdGait& gait, float phase);

}  // namespace sample
