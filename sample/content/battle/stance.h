// A person's posture in the terms in which one thinks of it, and the pose that follows from it.
#pragma once

#include "sample/content/battle/body.h"

namespace sample {

// Places are in the figure's space, angles in degrees. A positive x leans forward or points the weapon down;
// a positive y turns to the figure's right.
struct Stance {
    Point3 sink = {0, 22, 0};  // of the hips; the hands go along, the feet stay
    Point3 hips = {0, 15, 0};
    Point3 chest = {};          // on top of the hips' turn
    Point3 head = {0, -16, 0};  // whatever the trunk does
    Point3 hand = {};
    Point3 aim = {};  // of the weapon
    Point3 free_hand = {180, -470, -70};
    float hold = 0;  // at 1 the free hand is on the weapon, `spacing` ahead of the other
    float spacing = -110;
    Point3 left_foot = {90, -ANKLE_HEIGHT, -95}, right_foot = {-90, -ANKLE_HEIGHT, 95};
    float wind = 4;  // how far scarf and hair stand off

    // Last of all the whole is turned about the point between the feet, and then moved.
    Point3 spin = {}, travel = {};
};

Stance between(const Stance& from, const Stance& to, float share);
Pose pose_of(const Stance& stance, const Figure& figure);
std::vector<Pose> poses_of(const std::vector<Stance>& stances, const Figure& figure);

}  // namespace sample
