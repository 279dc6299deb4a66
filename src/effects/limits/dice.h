// The dice of limit 42: they fly, hop, slide and roll until each shows the face that the rules have thrown.
#pragma once

#include <vector>

#include "effects/space.h"

// Face k has k + 1 pips.
constexpr Xyz DIE_FACE_NORMALS[] = {{0, -4096, 0}, {0, 0, -4096}, {4096, 0, 0},
                                    {-4096, 0, 0}, {0, 0, 4096},  {0, 4096, 0}};

struct Die {
    enum class Motion { Flying, Hopping, Rolling };  // a slide is a hop without height

    int face = 0;
    Xyz at, velocity;
    int gravity = 0;
    Xyz tumble_speed;

    Motion motion = Motion::Flying;
    Xyz tumble = {};
    // From its landing on it only rolls about one axis, on which `upright` is the angle that brings its face up.
    Xyz axis = {PSX_ONE, 0, 0};
    int upright = 0;
    int roll = 0, roll_step = 0, steps_left = 0;
};

std::vector<Die> dice_throw(Xyz hand, int facing);  // those of btl_dice_faces
void dice_move(std::vector<Die>& dice, int age);
PsxMatrix die_matrix(const Die& die);
