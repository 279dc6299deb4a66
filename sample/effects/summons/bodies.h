// The body plans of the summoned creatures. All stand on y = 0 and look along -z, unlit and with their root in the
// trunk. Each is varied by its plan, and further with anatomy.h. "l_" also stands for "r_" in the names of limbs.
#pragma once

#include "sample/effects/summons/anatomy.h"

namespace sample {

// body, neck, head, tail, l_wing, l_wingtip, l_leg, l_leg_low
struct BirdPlan {
    Point3 trunk = {190, 190, 250};  // its radii
    float legs = 250, neck = 150;    // their lengths
    float head = 130;                // its radius
    float wing = 400, tail = 300;
    Point3 trailing = {0, 0.9f, 0.4f};  // of the wings
    Colour plumage, breast, tips, beak;
    Colour eyes = CLEAR;  // CLEAR: the caller gives it some
};
Figure bird_figure(const BirdPlan& plan);
Point3 bird_head_centre(const BirdPlan& plan);

// body, head, l_arm, l_forearm, l_leg, l_leg_low. Modelled 1,000 high and then scaled: the hips are at 480, the
// shoulders at 790, the middle of the head at 915, and the hands, which are the forearms' tips, at 460.
enum Attire {
    GOWN = 1 << 0,  // down to the floor, in place of a kilt and legs
    MANTLE = 1 << 1,
    PAULDRONS = 1 << 2,
    TRESSES = 1 << 3,
    BEARD = 1 << 4,
    CROWN = 1 << 5,
    RAM_HORNS = 1 << 6,
    HELM = 1 << 7,
    BARE_CHEST = 1 << 8,
};
struct GiantPlan {
    float height = 1000;
    float girth = 1;  // 0.8 is slender, 1.7 a brute
    int attire = 0;
    Colour skin, cloth, trim, hair, eyes;
};
Figure giant_figure(const GiantPlan& plan);

// On four or six legs: body, neck0, neck1, head, jaw, tail0 to tail2, l_fore, l_hind, l_mid and each with "_low".
// Modelled with its back at 1,000 and its trunk 1,400 long, and then scaled.
struct BeastPlan {
    float back_height = 1000;
    float girth = 1;
    bool six_legs = false, claws = false;
    Colour hide, belly, mane, feet, eyes;
    Colour horns = CLEAR;
};
Figure beast_figure(const BeastPlan& plan);
Pose galloping(int frame, float period, float degrees = 35);

// Upright on its hind legs: body, neck0 to neck2, head, jaw, tail0 to tail4, l_wing, l_wingtip, l_arm, l_leg and these
// two with "_low". Modelled with the head's joint at (0, -1000, -170), and then scaled.
struct DragonPlan {
    float height = 1000;
    float girth = 1;
    float wing = 0.95f;  // the span of one, by the height; 0: it has none
    Colour hide, belly, webs, horns, eyes;
};
Figure dragon_figure(const DragonPlan& plan);

// It lies straight along +z behind its root, which is its nape and at the origin: head, jaw, coil0, coil1, ...
struct SerpentPlan {
    float length = 8000, radius = 400;
    int coils = 14;
    Colour hide, belly, fins, eyes;
};
Figure serpent_figure(const SerpentPlan& plan);
// Lays the root on the first point and the coils towards the following ones, as far as there are any.
Pose serpent_through(const Figure& serpent, const std::vector<Point3>& points);

}  // namespace sample
