// What comes out of the moon's card: a small hooded ghost, which hovers over its victim and tolls a bell.
#include "sample/content/battle/beasts.h"
#include "sample/effects/folder.h"

namespace sample {

void card_creature(EffectFolder& folder) {
    constexpr Colour CLOAK = rgb(0x8070C8), GLEAM = rgb(0xFFE870);
    // These two points shape the arm and the bell and also place the bones below, so moving one
    // moves mesh and joint together.
    constexpr Point3 SHOULDER = {-170, -620, 0}, HAND = {-300, -560, -260};
    // The arm needs a group of its own, because a group is handed to a bone whole and the arm must
    // swing apart from the body.
    MeshGroup body, arm;
    add_tube(body,
             {{{0, -1120, 120}},
              {{0, -930, 20}, 170, 180},
              {{0, -720, 0}, 150, 150},
              {{0, -560, 0}, 230, 190},
              {{0, -300, 40}, 260, 220},
              {{0, -60, 200}}},
             9, CLOAK);
    add_ball(body, {0, -830, -80}, {115, 115, 110}, 8, rgb(0x100818));
    // The eyes sit right at the surface of the dark face, about half sunk into it.
    for (float side : {-1.0f, 1.0f}) add_ball(body, {48 * side, -845, -182}, {26, 34, 14}, 5, GLEAM);
    add_rod(arm, SHOULDER, HAND, 60, 85, CLOAK);
    add_tube(arm,
             {{HAND},
              {HAND + Point3{0, 70, 0}, 75, 75},
              {HAND + Point3{0, 230, 0}, 100, 100},
              {HAND + Point3{0, 290, 0}, 150, 150},
              {HAND + Point3{0, 260, 0}}},
             8, rgb(0xE0B040));
    // The collar has no mesh; it is there only to link the arm to the body at the shoulder.
    Figure figure = {
        {0, -400, 0},
        {{"body", "root", {0, -620, 0}, {body}}, {"collar", "body", SHOULDER}, {"arm", "collar", HAND, {arm}}}};
    // The light goes into the figure before its bones and keyframes are taken from it.
    bake_light(figure, SUN_ON_PARTY);

    const auto holding = [](float raised, float lean, float lift) {
        return Pose{{{"arm", {-raised, 0, 0}}, {"body", {lean, 0, 0}}}, lift};
    };
    Keyframes toll;
    // The first number of each key is its frame. The ghost sinks from 400 to the floor of its path
    // at frame 16, just as the arm swings through to -25, and then rises again to 300.
    for (const Pose& pose : through_keys<Pose>({{0, holding(0, 0, 400)},
                                                {12, holding(95, -14, 120)},
                                                {16, holding(-25, 18, 0)},
                                                {21, holding(35, 4, 60)},
                                                {26, holding(-10, 6, 120)},
                                                {32, holding(0, 0, 300)}}))
        toll.push_back(figure_keyframe(figure, pose));
    // The second animation is the last keyframe alone, which holds the pose that the toll ends in.
    // `toll` must therefore be filled first.
    folder.creature("5DETHDAT", {.bones = figure_bones(figure), .animations = {toll, {toll.back()}}});
}

}  // namespace sample
