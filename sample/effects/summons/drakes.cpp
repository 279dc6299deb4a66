// The blue drake that breathes from the sky, and the silver one with four wings that fires from beyond it.
#include "sample/effects/folder.h"
#include "sample/effects/summons/bodies.h"

namespace sample {
namespace {

constexpr float HEIGHT = 4000;
// At this height it is {0, -4000, -680}. Both drakes' mouth marks are measured from here.
constexpr Point3 NAPE = Point3{0, -1.0f, -0.17f} * HEIGHT;

// Its legs and tail trail behind it, and its neck is bent by so many degrees.
Pose flying(float lean, float neck, float head, float jaw) {
    // The head's turn takes back the lean and both neck joints, so `head` is the direction in
    // which the mouth points. Half the jaw's angle is taken off too, so that the mouth opens
    // evenly about that line. For flying(12, 6, 10, 42) the head turns by 10 - 12 - 12 - 21 = -35,
    // which leaves the upper half at -11 and the jaw at 31, with 10 in the middle.
    return paired({{"leg", {35, 0, -8}}, {"leg_low", {25, 0, 0}}, {"arm", {-10, 0, -15}}}) +
           Pose{.turns = {{"neck0", {neck, 0, 0}},
                          {"neck1", {neck, 0, 0}},
                          {"head", {head - lean - 2 * neck - jaw / 2, 0, 0}},
                          {"jaw", {jaw, 0, 0}},
                          {"tail0", {-25, 0, 0}}},
                .tilt = {lean, 0, 0}};
}

// Added on top of the keyed poses, so that wings and tail keep moving while an act holds still.
Pose aloft(int frame, float beat) { return beating(frame, 18, beat) + winding("tail", 5, {4, 9, 0}, frame, 36); }

// So that in that pose the mark "mouth" is at that place.
Pose placed_by_mouth(const Figure& figure, const Pose& pose, Point3 place) {
    // Only the shift is returned, to be added to the pose it was measured on. With another pose
    // the mouth ends up elsewhere.
    return {.shift = place - limb_placed(figure, pose, "mouth").joint};
}

}  // namespace

void cloud_drake_creature(EffectFolder& folder) {
    Figure figure = dragon_figure({.height = HEIGHT,
                                   .hide = rgb(0x3860C0),
                                   .belly = rgb(0xE8E0B8),
                                   .webs = rgb(0x88C8F0),
                                   .horns = rgb(0xF0D070),
                                   .eyes = rgb(0xFFF060)});
    add_mark(figure, "mouth", "head", NAPE + Point3{0, 110, -900});
    number_parts(figure, {{"mouth", 6}});

    const Pose diving = flying(35, 0, 45, 0) + paired({{"wing", {0, -25, -40}}});
    const Pose hovering = flying(12, 6, 10, 4), gaping = flying(12, 6, 10, 42), breathing = flying(22, 8, 38, 50);
    // Measured on `gaping` but added in every frame, so the whole flight moves along with it.
    const Pose shift = placed_by_mouth(figure, gaping, {0, -2620, -2050});
    // `shift` is included in the measurement because the act's result gets it as well; otherwise
    // it would count twice. The mouth goes 60 down and 100 forward from its place in `gaping`.
    const Pose thrust = placed_by_mouth(figure, breathing + shift, {0, -2560, -2150});
    // Two equal keys in a row hold a pose, as `hovering` from 146 to 186. The open jaw at 200 is a
    // single cry between two holds.
    const Act act = {{128, diving},   {146, hovering}, {186, hovering}, {200, flying(6, -4, -20, 40)}, {214, hovering},
                     {246, hovering}, {258, gaping},   {282, gaping},   {288, breathing + thrust}};
    folder.creature("SKYDRAKE", performing(figure, 84, 314, [&](int frame) {
                        return pose_at(act, frame) + aloft(frame, frame < 135 ? 8 : 32) + shift;
                    }));
}

void star_drake_creature(EffectFolder& folder) {
    constexpr Colour SILVER = rgb(0xC8CCE0), WEBS = rgb(0x8048D0);
    Figure figure = dragon_figure({.height = HEIGHT,
                                   .girth = 0.9f,
                                   .wing = 1.1f,
                                   .hide = SILVER,
                                   .belly = rgb(0x505890),
                                   .webs = WEBS,
                                   .horns = rgb(0xF8C840),
                                   .eyes = rgb(0x50F0FF)});
    // The prefix "low" names the second pair of wings, so `spread` turns "lowwing" and the second
    // beating below is given "low".
    add_wings(figure, "body", {{240, -2000, 300}, 2900, SILVER, WEBS, true, {0, 0.9f, 0.4f}, "low"});
    add_mark(figure, "mouth", "head", NAPE + Point3{0, -30, -120});
    number_parts(figure, {{"mouth", 6}});

    const Pose soaring = flying(55, -8, -15, 0), upright = flying(5, 4, 5, 3), gaping = flying(5, 4, 20, 46);
    const Pose spread = paired({{"wing", {0, 0, -28}}, {"lowwing", {0, 0, 22}}});
    const Pose shift = placed_by_mouth(figure, gaping, {0, -4150, -250});
    // In the two views from below it keeps to the side that the camera looks at.
    const Pose left = upright + Pose{.shift = {2100, 0, 0}}, right = upright + spread + Pose{.shift = {-2100, 0, 0}};
    // Keys one frame apart, such as 344 and 345, make a jump, since no frame falls between them to
    // be eased. The drake is thus moved by 2100 to one side at once, then by 4200 to the other at
    // 365, and back to the middle at 395.
    const Act act = {{300, soaring},
                     {330, upright},
                     {344, upright},
                     {345, left},
                     {364, left},
                     {365, right},
                     {394, right},
                     {395, upright + spread},
                     {440, upright + spread},
                     {456, gaping + spread},
                     {504, gaping + spread},
                     {514, flying(14, 8, 64, 50) + spread}};
    folder.creature("STARDRAK", performing(figure, 264, 564, [&](int frame) {
                        // It beats hard while it soars and gently from 344 on. The lower pair
                        // follows four frames behind the upper.
                        const float beat = frame < 344 ? 34 : 10;
                        return pose_at(act, frame) + aloft(frame, beat) + beating(frame - 4, 18, beat, "low") + shift;
                    }));
}

}  // namespace sample
